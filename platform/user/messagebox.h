// Other dialogs that wait for a person are treated like message boxes where there is none.
#pragma once

#include <string>

namespace Layer {

// True, with an entry in the log, when neither a person nor the control socket nor a test would answer.
bool CancelledAlone(const std::string& caption, const std::string& text);

}
