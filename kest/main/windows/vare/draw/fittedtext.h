// A line of text in as large a font as fits.
#pragma once

#include <string_view>
#include <windows.h>

// The size is that of a character; the alignment is DT_LEFT, DT_CENTER or DT_RIGHT.
void DrawFitted(HDC dc, std::string_view text, const RECT& rect, SIZE largest, UINT alignment);
