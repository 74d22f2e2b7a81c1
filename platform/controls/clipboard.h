// The text that was cut or copied last, for all windows of the program.
#pragma once

#include <string>

namespace Layer {

void SetClipboardText(const std::string& text);
std::string ClipboardText();

}
