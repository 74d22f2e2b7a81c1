// A window with one view in it, on which the gallery's pages and the tests draw with a real back end.
#pragma once

#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/files/libraryfile.h"
#include "kest/vlx2/text/text.h"
#include "kest/vlx2/views.h"

enum BackEnd { withGL, withGDI };

// Of the pens that every view has.
enum Pen {
    blackPen = 0,
    skyPen = 1,
    greenPen = 2,
    cyanPen = 3,
    redPen = 4,
    pinkPen = 5,
    earthPen = 6,
    greyPen = 8,
    amberPen = 12,
    whitePen = 15
};

using Pixels = std::vector<uint32_t>;

class Sheet {
public:
    explicit Sheet(BackEnd backEnd, int width = 1024, int height = 768);
    ~Sheet();

    void Begin() const; // black, with a thin white pen
    Pixels Show() const; // row by row from the top, as 0xRRGGBB

    const int width, height;
    const HWND window;
    VLXObjectLibrary library; // the sample, once a page has asked for it
};

std::string Sample(const char* name); // its path
const VLXObjectLibrary& SampleLibrary(Sheet& sheet);
std::string MakeBitmapFile(int bitsPerPixel); // 8, 24 or 32; 48 by 32 pixels
void Caption(const VLXpoint& position, const char* text); // leaves the white pen

void DrawLinesPage(Sheet& sheet);
void DrawTextPage(Sheet& sheet);
void DrawObjectsPage(Sheet& sheet);
void DrawInstrumentsPage(Sheet& sheet);
void DrawBitmapsPage(Sheet& sheet);

// Pieces of the pages
void DrawPlainObjects(const VLXGroup& group, VLXpoint at);
void DrawTables(const VLXObjectLibrary& tables, VLXpoint at);
void DrawFlightFrame(const VLXObjectLibrary& library); // one of each large instrument

constexpr struct {
    const char* name;
    void (*draw)(Sheet&);
} pages[] = {
    { "lines", DrawLinesPage },
    { "text", DrawTextPage },
    { "objects", DrawObjectsPage },
    { "instruments", DrawInstrumentsPage },
    { "bitmaps", DrawBitmapsPage },
};
