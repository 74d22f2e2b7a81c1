// Opens dialogs from a program's or library's resources, in a font size that fits the system's font.
#pragma once

#include <string>
#include <windows.h>

// A modal dialog's end value, or the window of a modeless one; 0 when there is no such dialog.
INT_PTR LoadDialogTemplate(
    HINSTANCE instance, const char* name, HWND parent, DLGPROC procedure, bool isModal);
INT_PTR LoadDialogTemplateParam(
    HINSTANCE instance, const char* name, HWND parent, DLGPROC procedure, LPARAM parameter, bool isModal);

// For dialogs that ask one question: item 200 has the text, a button's id ends the dialog (Cancel: 0).
INT_PTR SimpleDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
extern std::string simpleDialogText;
extern bool simpleDialogAnswer; // true for OK, false for Cancel
