// Window classes that every program has from its start.
#pragma once

#include <winuser.h>

namespace Layer {

// Stands as a static object beside the procedure of a control:
// static Layer::SystemClass button("Button", ButtonProcedure, CS_DBLCLKS, sizeof(Button*));
struct SystemClass {
    SystemClass(const char* name, WNDPROC procedure, UINT style, int extraBytes, LPCSTR cursor = IDC_ARROW,
        int brush = 0); // brush: COLOR_WINDOW + 1 and the like
};

}
