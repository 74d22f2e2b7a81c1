#pragma once

#include <string>

bool CreateFolderPath(const std::string& folder); // with the folders above it
