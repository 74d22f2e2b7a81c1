// How programs and libraries are found by name.
#pragma once

#include <string>

namespace Layer {

std::string ProgramPath(); // of this process, as the program sees paths

// A name without a folder is looked up in the program's folder, in the current one and on the search path, in
// this order. The extension is added when the name has none. Empty when there is no such file.
std::string FindFile(const std::string& name, const char* extension);

// The same for a library, which may also lie beside the one whose code asks for it, or for a driver (.drv),
// which may lie beside the layer. Both come before the current folder: that may be the one that the user has
// just opened somebody's file in.
std::string FindLibraryFile(const std::string& name, const void* caller);

// One of the machine's own programs: only on the search path, for the same reason.
std::string FindTool(const std::string& name);

}
