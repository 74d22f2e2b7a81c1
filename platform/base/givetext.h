// How system calls copy a text into their caller's buffer.
#pragma once

#include <string>
#include <windef.h>

namespace Layer {

// The length when the text fits with its closing zero, else the size that it needs; then the buffer is
// untouched.
DWORD GiveText(const std::string& text, LPSTR buffer, DWORD size);

// Copies as much of the text as fits with its closing zero, and returns its length.
int CopyText(std::string_view text, LPSTR buffer, int size);

}
