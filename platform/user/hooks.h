// Procedures that see a thread's messages, and changes of its windows, before the windows do.
#pragma once

#include <winuser.h>

namespace Layer {

// Runs the calling thread's hooks of a kind, the latest first; zero without any.
LRESULT RunHooks(int kind, int code, WPARAM wParam, LPARAM lParam);
void ForgetHooks(); // the calling thread's

}
