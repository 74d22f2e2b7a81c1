// Windows that are made from a description and know how to lead the focus through their controls.
#pragma once

#include "platform/user/template.h"

namespace Layer {

struct Window;

HWND CreateDialogFrom(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter);

// Until EndDialog: the owner is disabled, other windows of the thread live on. -1 when there is no dialog.
INT_PTR RunDialog(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter);

bool IsDialog(HWND window);
bool IsBox(HWND window); // of RunDialog: somebody waits for its answer

// The control that a key leads to: the next one with WS_TABSTOP, or within the group.
HWND NextTabStop(HWND dialog, HWND control, bool backwards);
HWND NextInGroup(HWND dialog, HWND control, bool backwards);

char MarkedLetter(const std::string& text); // the one behind '&', in lower case; 0 without one

// Gives a control the focus as keys do: texts are selected, the button with the focus is the one for Enter.
void FocusControl(HWND dialog, HWND control);

// The focus goes to a control of the window. If that is a dialog, it remembers: when it hears that it is no
// longer active, the focus may be elsewhere already.
void NoteFocus(HWND topLevel, HWND control);
// The control is no more, such as the field in which a list's entry was renamed: its parent takes its place.
void PassOnFocus(const Window& ended);

}
