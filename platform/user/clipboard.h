// The clipboard's text, as the edits use it.
#pragma once

#include <string>

namespace Layer {

void SetClipboardText(const std::string& text);
std::string ClipboardText();

}
