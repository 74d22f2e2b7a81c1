// How programs and libraries are found by name.
#pragma once

#include <string>

namespace Layer {

std::string ProgramPath(); // of this process, as the program sees paths

// A name without a folder is looked up in the program's folder, for a driver (.drv) in the layer's own, in
// the current one and on the search path, in this order. The extension is added when the name has none. Empty
// when there is no such file.
std::string FindFile(std::string name, const char* extension);

// One of the machine's own programs: only on the search path, for the current folder may be the one that the
// user has just opened somebody's file in.
std::string FindTool(const std::string& name);

}
