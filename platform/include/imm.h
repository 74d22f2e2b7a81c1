// Input methods for other scripts. There are none here, so no window has an input context.
#pragma once

#include <windef.h>

using HIMC = struct HIMC_*;

inline BOOL ImmReleaseContext(HWND, HIMC) { return TRUE; }
