// How the calls hand out a text.
#pragma once

#include <string>
#include <windef.h>

namespace Layer {

// The length when the text fits with its closing zero, else the size that it needs; then the buffer is
// untouched.
DWORD GiveText(const std::string& text, LPSTR buffer, DWORD size);

// As much of the text as fits with its closing zero; how much that is.
int CopyText(std::string_view text, LPSTR buffer, int size);

}
