// A module is known by its load address, in every folder of the layer.
#pragma once

#include <string>
#include <windef.h>

namespace Layer {

HMODULE ModuleAt(const void* address); // null outside every module
HMODULE MainModule();
std::string ModulePath(HMODULE module); // empty for no module

}
