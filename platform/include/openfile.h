// Files by the system's path rules: '\' and '/' alike, any letter case, drive letters.
// Outside the layer these are the only ways to open a file with the C or C++ library.
#pragma once

#include <cstdio>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#pragma GCC visibility push(default)

struct FileCloser {
    void operator()(FILE* file) const { fclose(file); }
};
using FilePointer = std::unique_ptr<FILE, FileCloser>;

FilePointer OpenFilePath(const std::string& path, const char* mode);

// The path under which the operating system knows the file; what doesn't exist yet keeps its spelling.
std::string NativePath(const std::string& path);

std::optional<std::string> ReadWholeFile(const std::string& path);

// Writes beside the file, checks, then renames: the old content stays until the new one is complete.
bool ReplaceWholeFile(const std::string& path, std::string_view content);

#pragma GCC visibility pop
