// The text that another program has copied, or this one. SDL gets none that is long, and takes the clipboard
// away from a program that answers late.
#pragma once

#include <string>

namespace Layer {

// In UTF-8; empty where there is none. On a thread that the display can do without: this program answers too.
std::string CopiedText();

}
