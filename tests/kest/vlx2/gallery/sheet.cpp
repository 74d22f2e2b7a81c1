#include "tests/kest/vlx2/gallery/sheet.h"

#include <layertest.h>

static HWND OpenWindow(int width, int height)
{
    const WNDCLASSA windowClass { .lpfnWndProc = DefWindowProcA, .lpszClassName = "Sheet" };
    RegisterClassA(&windowClass);
    return CreateWindowExA(
        0, "Sheet", "", WS_POPUP | WS_VISIBLE, 0, 0, width, height, nullptr, nullptr, nullptr, nullptr);
}

Sheet::Sheet(BackEnd backEnd, int width, int height)
    : width(width)
    , height(height)
    , window(OpenWindow(width, height))
{
    Layer::AnswerBoxes(IDOK);
    SetCurrentDirectoryA(PROGRAM_FOLDER); // where the back end finds the library that dims
    VLXinit(nullptr, window, backEnd, PROGRAM_FOLDER);
    VLXsetFontDirectory(SAMPLE_FOLDER);
    VLXcreateView(window, "sheet", 0, 0, width, height, 0);
    VLXbuildFontCallLists(VLXgetFont(0), 0); // it was registered before there was a view
    Begin();
}

Sheet::~Sheet()
{
    library.Clear();
    VLXshutdown();
    DestroyWindow(window);
}

void Sheet::Begin() const
{
    VLXsetView("sheet");
    VLXsetCurrentFont(0);
    VLXpenColor(blackPen);
    VLXclearView();
    VLXpenColor(whitePen);
}

Pixels Sheet::Show() const
{
    VLXdrawView();
    Pixels pixels(width * height);
    HDC dc = GetDC(window), copy = CreateCompatibleDC(dc);
    HBITMAP bitmap = CreateCompatibleBitmap(dc, width, height);
    SelectObject(copy, bitmap);
    BitBlt(copy, 0, 0, width, height, dc, 0, 0, SRCCOPY);
    BITMAPINFO info { { sizeof info.bmiHeader, width, -height, 1, 32 } };
    GetDIBits(copy, bitmap, 0, height, pixels.data(), &info, DIB_RGB_COLORS);
    DeleteDC(copy);
    DeleteObject(bitmap);
    ReleaseDC(window, dc);
    for (uint32_t& pixel : pixels)
        pixel &= 0xFFFFFF;
    return pixels;
}

std::string Sample(const char* name) { return SAMPLE_FOLDER "/" + std::string(name); }

const VLXObjectLibrary& SampleLibrary(Sheet& sheet)
{
    if (!sheet.library.FirstObject())
        VLXloadObjectLibrary(&sheet.library, Sample("cockpit.olb").c_str());
    return sheet.library;
}

void Caption(const VLXpoint& position, const char* text)
{
    VLXsetCurrentFont(0);
    VLXpenColor(greyPen);
    VLXtext(position, vlxSizeXS, 0, vlxLeft, vlxTop, text);
    VLXpenColor(whitePen);
}
