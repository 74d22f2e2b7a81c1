// Printing: a device context of a printer, and the pages that are drawn on it.
#pragma once

#include <wingdi.h>

#pragma GCC visibility push(default)

#define DMORIENT_PORTRAIT 1

struct DOCINFOA {
    int cbSize;
    LPCSTR lpszDocName;
    LPCSTR lpszOutput; // a file that gets the pages as a PDF; null for the printer
};

// All give 0 or less when they fail. Each page begins white, with the pens and fonts of the one before.
int StartDocA(HDC dc, const DOCINFOA* document);
int StartPage(HDC dc);
int EndPage(HDC dc);
int EndDoc(HDC dc); // the printer has taken the pages, or the file is written
int AbortDoc(HDC dc);

#pragma GCC visibility pop
