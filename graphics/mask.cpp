#include "graphics/mask.h"

#include "kest/components/print.h"

#include <vector>

constexpr ARGB opaqueBlack = 0xFF000000;
constexpr COLORREF black = RGB(0, 0, 0), white = RGB(255, 255, 255);

struct DibInfo : BITMAPINFO {
    RGBQUAD moreColors[255];
};

// The bitmap's rows, at 24 bits or at its own depth; none when they can't be had.
static std::vector<BYTE> YLPE_BitmapEvDibFromHbitmap(HDC dc, HBITMAP bitmap, DibInfo& info, bool to24)
{
    BITMAP description;
    if (!bitmap || !GetObjectA(bitmap, sizeof description, &description))
        return {};
    info = {};
    BITMAPINFOHEADER& header = info.bmiHeader;
    header = { sizeof header, description.bmWidth, description.bmHeight, 1, WORD(to24 ? 24 : 0), BI_RGB };
    GetDIBits(dc, bitmap, 0, UINT(header.biHeight), nullptr, &info, DIB_RGB_COLORS);
    std::vector<BYTE> rows(header.biSizeImage);
    if (GetDIBits(dc, bitmap, 0, UINT(header.biHeight), rows.data(), &info, DIB_RGB_COLORS))
        return rows;
    if (const DWORD error = GetLastError()) {
        char reason[256] = "";
        FormatMessageA(FORMAT_MESSAGE_FROM_SYSTEM, nullptr, error, 0, reason, sizeof reason, nullptr);
        MessageBoxA(
            GetActiveWindow(), Printed("YLPE_BitmapEvDibFromHbitmap(): %s", reason).c_str(), nullptr, MB_OK);
    }
    return {};
}

static HBITMAP OnBlack(GpBitmap* picture)
{
    HBITMAP flat = nullptr;
    GdipCreateHBITMAPFromBitmap(picture, &flat, opaqueBlack);
    return flat;
}

// By way of 24 bits: with anything in its fourth byte no pixel would equal the key.
static HBITMAP PlainColorsOf(GpBitmap* picture, HDC dc)
{
    const HBITMAP flat = OnBlack(picture);
    DibInfo info;
    const std::vector<BYTE> rows = YLPE_BitmapEvDibFromHbitmap(dc, flat, info, true);
    DeleteObject(flat);
    if (rows.empty())
        return nullptr;
    return CreateDIBitmap(dc, &info.bmiHeader, CBM_INIT, rows.data(), &info, DIB_RGB_COLORS);
}

ExactMask::ExactMask(GpBitmap* picture, SIZE size, COLORREF key)
    : cutOut(size)
    , mask(CreateBitmap(size.cx, size.cy, 1, 1, nullptr))
{
    const Sheet source(PlainColorsOf(picture, cutOut.dc));
    BitBlt(cutOut.dc, 0, 0, size.cx, size.cy, source.dc, 0, 0, SRCCOPY);
    SetBkColor(source.dc, key);
    BitBlt(mask.dc, 0, 0, size.cx, size.cy, source.dc, 0, 0, SRCCOPY);
    SetBkColor(cutOut.dc, black);
    SetTextColor(cutOut.dc, white);
    BitBlt(cutOut.dc, 0, 0, size.cx, size.cy, mask.dc, 0, 0, SRCAND);
}

void ExactMask::SetBackground(GpBitmap* canvas, SIZE size)
{
    background.emplace(OnBlack(canvas));
    work.emplace(size);
    SetBkColor(work->dc, white);
    SetTextColor(work->dc, black);
    SetStretchBltMode(work->dc, COLORONCOLOR); // else a picture that shrinks gets a black edge
}

void ExactMask::Draw(HWND window, SIZE client, const Area& to, const Area& from) const
{
    auto lay = [&](const Sheet& sheet, DWORD operation) {
        if (to.width > 0 && to.height > 0) {
            StretchBlt(work->dc, to.x, to.y, to.width, to.height, sheet.dc, from.x, from.y, from.width,
                from.height, operation);
        }
    };
    BitBlt(work->dc, 0, 0, client.cx, client.cy, background->dc, 0, 0, SRCCOPY);
    lay(mask, SRCAND);
    lay(cutOut, SRCPAINT);
    const HDC dc = GetDC(window);
    BitBlt(dc, 0, 0, client.cx, client.cy, work->dc, 0, 0, SRCCOPY);
    ReleaseDC(window, dc);
}
