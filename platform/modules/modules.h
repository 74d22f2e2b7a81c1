// The program and its libraries are known by their load addresses, all over the layer.
#pragma once

#include <windef.h>

namespace Layer {

HMODULE ModuleAt(const void* address); // null outside every module
HMODULE MainModule();

}
