// Modal loops, which run inside a message loop: boxes, dialogs, moving and sizing.
#pragma once

#include <functional>
#include <winuser.h>

namespace Layer {

// Handles this thread's messages for as long as goesOn says; takes may keep one for itself. A quit ends the
// loop too (false) and is posted again, for the loop outside.
bool RunModal(const std::function<bool()>& goesOn, const std::function<bool(const MSG&)>& takes);

}
