// Procedures that see messages and windows' changes of a thread before their receivers do.
#pragma once

#include <winuser.h>

namespace Layer {

// Runs the calling thread's hooks of a kind, the latest first; zero without any.
LRESULT RunHooks(int kind, int code, WPARAM wParam, LPARAM lParam);
void ForgetHooks(); // the calling thread's

}
