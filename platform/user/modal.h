// Modal loops, which run inside a message loop: boxes, dialogs, moving and sizing.
#pragma once

#include <functional>
#include <winuser.h>

namespace Layer {

// Handles this thread's messages while goesOn answers true, except those for which takes does. WM_QUIT ends
// the loop too: it returns false, and has posted the message again for the loop outside.
bool RunModal(const std::function<bool()>& goesOn, const std::function<bool(const MSG&)>& takes);

}
