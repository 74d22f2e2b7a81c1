// A file's name in the program's code page and in the operating system's UTF-8. What the code page lacks is
// spelled "^" with four hexadecimal digits, so that every name leads back to its own file. Saved
// settings hold paths in this spelling.
#pragma once

#include <string>
#include <string_view>

namespace Layer {

std::string ShownName(std::string_view native);
// Also spells the comma and semicolon, which separate the folders of a list.
std::string ShownFolderName(std::string_view native);
std::string ShownText(std::string_view native); // that may hold paths: an argument, a command

std::string NativeName(std::string_view shown); // back from any of these

}
