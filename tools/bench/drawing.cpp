#include "tools/bench/bench.h"

#include <cstdlib>
#include <string>
#include <windows.h>

constexpr int width = 1280, height = 1024;

struct Screen {
    HDC dc = CreateCompatibleDC(nullptr);
    HBITMAP bitmap = CreateBitmap(width, height, 1, 32, nullptr);
    Screen() { SelectObject(dc, bitmap); }
};

static int Random(int limit) { return rand() % limit; }

static void DrawPolygons(HDC dc)
{
    for (int i = 0; i < 10000; i++) {
        POINT corners[6];
        int x = Random(width - 32), y = Random(height - 32);
        for (POINT& corner : corners)
            corner = { x + Random(32), y + Random(32) };
        Polygon(dc, corners, 6);
    }
}

static void FindLine(POINT* ends)
{
    int x = Random(width), y = Random(height);
    ends[0] = { x, y };
    ends[1] = { x + Random(121) - 60, y + Random(121) - 60 };
}

static void DrawLines(HDC dc)
{
    for (int i = 0; i < 10000; i++) {
        POINT ends[2];
        FindLine(ends);
        Polyline(dc, ends, 2);
    }
}

static void DrawLinesAtOnce(HDC dc)
{
    static POINT ends[20000];
    static DWORD counts[10000];
    for (int i = 0; i < 10000; i++) {
        FindLine(ends + 2 * i);
        counts[i] = 2;
    }
    PolyPolyline(dc, ends, counts, 10000);
}

static void DrawTexts(HDC dc)
{
    for (int i = 0; i < 2000; i++) {
        std::string text = "HDG " + std::to_string(100 + i % 260) + " FL310";
        TextOutA(dc, Random(width - 90), Random(height - 20), text.data(), int(text.size()));
    }
}

static void Shapes(HDC dc, const std::string& where)
{
    auto measure = [&](const char* what, void (*draw)(HDC)) {
        Bench::Measure((what + where).c_str(), [&] { draw(dc); });
    };
    SelectObject(dc, CreateSolidBrush(RGB(0, 200, 90)));
    SelectObject(dc, GetStockObject(NULL_PEN));
    measure("10,000 polygons", DrawPolygons);
    SelectObject(dc, GetStockObject(WHITE_PEN));
    measure("10,000 lines", DrawLines);
    measure("10,000 lines in one call", DrawLinesAtOnce);
    SelectObject(dc, CreatePen(PS_SOLID, 3, RGB(90, 0, 0)));
    measure("10,000 lines, 3 pixels wide", DrawLines);
    SetBkMode(dc, TRANSPARENT);
    for (DWORD quality : { NONANTIALIASED_QUALITY, ANTIALIASED_QUALITY }) {
        SelectObject(dc, CreateFontA(-13, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, quality, 0, "Arial"));
        measure(quality == ANTIALIASED_QUALITY ? "2,000 smooth texts" : "2,000 texts", DrawTexts);
    }
}

static Bench::Area drawing("Drawing, 1280 x 1024", [] {
    Screen screen, source;
    Shapes(screen.dc, "");
    HRGN circle = CreateEllipticRgn(100, 100, 900, 900);
    SelectClipRgn(screen.dc, circle);
    Shapes(screen.dc, " in a circle");
    SelectClipRgn(screen.dc, nullptr);

    DrawPolygons(source.dc);
    auto copy = [&](const char* name, HDC from, DWORD code) {
        Bench::Measure(name, [&, from, code] { BitBlt(screen.dc, 0, 0, width, height, from, 0, 0, code); });
    };
    copy("copy", source.dc, SRCCOPY);
    copy("copy with AND", source.dc, SRCAND);
    for (UINT depth : { 1, 8, 24 }) {
        HDC dc = CreateCompatibleDC(nullptr);
        SelectObject(dc, CreateBitmap(width, height, 1, depth, nullptr));
        copy(("copy from " + std::to_string(depth) + " bits").c_str(), dc, SRCCOPY);
    }
    for (int mode : { COLORONCOLOR, HALFTONE }) {
        SetStretchBltMode(screen.dc, mode);
        Bench::Measure(mode == HALFTONE ? "stretch, smooth" : "stretch",
            [&] { StretchBlt(screen.dc, 0, 0, width, height, source.dc, 0, 0, 800, 600, SRCCOPY); });
    }
    Bench::Measure("100,000 pixels read and set", [&] {
        for (int i = 0; i < 100000; i++)
            SetPixelV(screen.dc, i % 1000, i / 1000, GetPixel(source.dc, i / 1000, i % 1000));
    });
});
