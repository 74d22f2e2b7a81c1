// Small helpers for windows, paths, texts and drawing.
#pragma once

#include <string>
#include <windows.h>

void CenterWindow(HWND window); // on the screen
void ScreenToClientRect(HWND window, RECT* rect);
void ClientToScreenRect(HWND window, RECT* rect);

// The default printer, in landscape and high quality where its driver allows; null without a printer.
HDC GetDefaultPrinterDC();
HDC GetFilePrinterDC(); // the same for pages that go to a file, which needs no printer

// "c:\panels\" and "main.ibs" of c:\panels\main.ibs.
std::string SplitPathDirName(const std::string& path);
std::string SplitPathFileName(const std::string& path);
DWORD GetFileSizeByName(const std::string& name); // 0 when it can't be opened

// Blanks count as non-printable too.
void TrimLeadingNonPrintable(std::string& text);
void TrimTrailingNonPrintable(std::string& text);

// The system's text for the last error, in a box; its length, 0 when there is no error.
size_t ShowLastErrorBox(HWND owner, const char* caption);
[[gnu::format(printf, 1, 2)]] void DebugPrintf(const char* format, ...);

HFONT CreateSimpleFont(int height, const char* face, int weight, bool isItalic);
// A copy of a stock font in another size and weight; Arial for stockFont 0.
HFONT CreateSizedFont(int stockFont, int height, int width, int weight);

void DrawRectangle(HDC dc, HPEN pen, HBRUSH brush, int left, int top, int right, int bottom);
void DrawLine(HDC dc, HPEN pen, int x1, int y1, int x2, int y2);
void DrawCircle(HDC dc, HPEN pen, HBRUSH brush, int x, int y, int radius);
