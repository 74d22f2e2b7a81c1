// The drawing operations of a back end: a library that carries them out, found by name at start.
#pragma once

#include "kest/generic/include/vlxoperations.h"

#include <string>
#include <windows.h>

// A view's mode names its table: 1, 2 or 3. 0 takes the library's own choice, the default mode.
constexpr int vlxTableCount = 3;
const VLXbackEndTable* VLXtableOf(int mode);
int VLXdefaultMode();

// Which back ends are loaded. These are no view's modes.
enum VLXbackEnds { vlxPreferGL = 0, vlxOnlyGDI = 1, vlxGDIandGL = 2, vlxPreferGLtoo = 7 };
// 1 when views can be drawn.
int VLXinit(HINSTANCE instance, HWND window, int backEnds, const char* folder);
int VLXinitDefault(HINSTANCE instance, HWND window, int backEnds); // finds them by their names alone
int VLXshutdown();

HMODULE VLXloadBackEnd(HMODULE* handle, const char* folder, const char* fileName); // unless it is loaded
void VLXbindGDI(int format, VLXbackEndTable* table);
void VLXbindGL(int format, VLXbackEndTable* table);
void VLXclearTable(VLXbackEndTable* table);

void VLXresetDefaults();
void VLXsetFontDirectory(const char* folder); // of the vector fonts whose names begin with a dot
const std::string& VLXfontDirectory();
void VLXsetSavedString(const char* text);
void VLXfixPath(char* path); // slashes become backslashes

// Debug output for developers, while both switches are on.
void VLXmessage(const std::string& text);
[[gnu::format(printf, 1, 2)]] void VLXmessagef(const char* format, ...);
void VLXenableMessages(bool on);
void VLXenableMessageOutput(bool on);

// An operation that a back end lacks does nothing.
template <typename Result, typename... Parameters, typename... Arguments>
Result VLXcall(Result (*operation)(Parameters...), Arguments... arguments)
{
    return operation ? operation(arguments...) : Result();
}
