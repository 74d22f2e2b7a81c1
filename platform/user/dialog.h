// Dialogs: windows that are made from a template and lead the focus through their controls.
#pragma once

#include "platform/user/template.h"

namespace Layer {

struct Window;

HWND CreateDialogFrom(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter);

// Modal, until EndDialog: the owner is disabled, other windows of the thread live on. -1: no dialog was made.
INT_PTR RunDialog(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter);

bool IsDialog(HWND window);
bool IsBox(HWND window); // a modal dialog, made by RunDialog

// The control that a key leads to: the next one with WS_TABSTOP, or within the group.
HWND NextTabStop(HWND dialog, HWND control, bool backwards);
HWND NextInGroup(HWND dialog, HWND control, bool backwards);

char MarkedLetter(const std::string& text); // the one behind '&', in lower case; 0 without one

// Gives a control the focus as keys do: texts are selected, the button with the focus is the one for Enter.
void FocusControl(HWND dialog, HWND control);

// A dialog notes each control that gets the focus, to give it back later: by the time that the dialog hears
// that it is no longer active, the focus may be elsewhere.
void NoteFocus(HWND topLevel, HWND control);
// The control is no more, such as the field in which a list's entry was renamed: its parent takes its place.
void PassOnFocus(const Window& ended);

}
