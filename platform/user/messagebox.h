// For other dialogs that wait for a person's answer: where nobody sits they are cancelled.
#pragma once

#include <string>

namespace Layer {

// True, with an entry in the log, when neither a person nor the control socket nor a test would answer.
bool CancelledAlone(const std::string& caption, const std::string& text);

}
