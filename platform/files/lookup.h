// How programs and libraries are found by name.
#pragma once

#include <string>

namespace Layer {

std::string ProgramPath(); // of this process, as the program sees paths

// A name without a folder is looked up in the program's folder, the current one and the search path, in this
// order; a driver (.drv) also in the layer's own folder. The extension is added when the name has none. Empty
// when there is no such file.
std::string FindFile(std::string name, const char* extension);

}
