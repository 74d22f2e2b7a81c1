#pragma once

#include <windef.h>

#include <winbase.h>
#include <wingdi.h>
#include <winuser.h>
