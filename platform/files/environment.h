#pragma once

#include <string>
#include <vector>

namespace Layer {

// The folders of the search path, as the program sees paths.
std::vector<std::string> SearchedFolders();

}
