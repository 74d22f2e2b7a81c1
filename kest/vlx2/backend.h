// The drawing operations of a back end: a library that carries them out, found by name at start.
#pragma once

#include "kest/generic/include/vlxoperations.h"

#include <string>
#include <windows.h>

// A back end exports each operation under its prefix and the name here. What it doesn't have is null.
struct VLXbackEndTable {
#define VLX_SLOT(Result, name, parameters) Result(*name) parameters;
    VLX_OPERATIONS(VLX_SLOT)
#undef VLX_SLOT
};
static_assert(sizeof(VLXbackEndTable) == 76 * sizeof(FARPROC));

// A view's mode names its table: 1, 2 or 3. 0 takes the library's own choice.
constexpr int vlxTableCount = 3;
const VLXbackEndTable* VLXtableOf(int mode);
int VLXdefaultMode();

// Which back end draws: mode 0 or 7 prefers OpenGL, 1 is GDI, 2 has both. 1 when views can be drawn.
int VLXinit(HINSTANCE instance, HWND window, int mode, const char* folder);
int VLXshutdown();

void VLXsetFontDirectory(const char* folder); // of the vector fonts
const std::string& VLXfontDirectory();

void VLXmessage(const std::string& text); // for developers
void VLXenableMessages(bool on);

// An operation that a back end lacks does nothing.
template <typename Result, typename... Parameters, typename... Arguments>
Result VLXcall(Result (*operation)(Parameters...), Arguments... arguments)
{
    return operation ? operation(arguments...) : Result();
}
