#include "bootscreen/bootpicture.h"

#include "kest/VIWIN/helpers.h"

constexpr COLORREF textColor = RGB(152, 152, 152), titleColor = RGB(0, 0, 255);

DrawnPicture::~DrawnPicture()
{
    if (!dc)
        return;
    SelectObject(dc, unusedPicture);
    DeleteDC(dc);
    DeleteObject(picture);
}

void DrawnPicture::Take(HBITMAP newPicture)
{
    dc = CreateCompatibleDC(nullptr);
    picture = newPicture;
    unusedPicture = SelectObject(dc, picture);
}

BootPicture::~BootPicture()
{
    DeleteObject(smallFont);
    DeleteObject(titleFont);
}

bool BootPicture::Load(const BootOptions& newOptions)
{
    options = newOptions;
    barPlace = options.barPlace;
    auto loaded
        = HBITMAP(LoadImageA(nullptr, options.background.c_str(), IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE));
    BITMAP description;
    if (!loaded || !GetObjectA(loaded, sizeof description, &description))
        return false;
    size = { description.bmWidth, description.bmHeight };
    background.Take(loaded);
    HDC screen = GetDC(nullptr);
    shown.Take(CreateCompatibleBitmap(screen, size.cx, size.cy));
    ReleaseDC(nullptr, screen);
    BitBlt(shown, 0, 0, size.cx, size.cy, background, 0, 0, SRCCOPY);
    SetBkMode(shown, TRANSPARENT);
    smallFont = CreateSimpleFont(9 * GetDeviceCaps(shown, LOGPIXELSY) / 72, "Arial", FW_NORMAL, false);
    titleFont = CreateSimpleFont(16, "Arial", FW_NORMAL, false);
    return true;
}

RECT BootPicture::Measure(const std::string& text, HFONT font, int left, int top) const
{
    RECT place = { left, top, left, top };
    SelectObject(shown, font);
    DrawTextA(shown, text.c_str(), -1, &place, DT_CALCRECT | DT_NOPREFIX);
    return place;
}

void BootPicture::Replace(TextLine& line, const std::string& text, HFONT font, RECT place, COLORREF color)
{
    if (text == line.text && EqualRect(&place, &line.place))
        return;
    RECT both;
    UnionRect(&both, &place, &line.place);
    both.right += 2;
    both.bottom += 1;
    if (line.isOnWhite)
        FillRect(shown, &both, HBRUSH(GetStockObject(WHITE_BRUSH)));
    else
        BitBlt(shown, both.left, both.top, both.right - both.left, both.bottom - both.top, background,
            both.left, both.top, SRCCOPY);
    SelectObject(shown, font);
    SetTextColor(shown, color);
    DrawTextA(shown, text.c_str(), -1, &place, DT_NOPREFIX);
    changes.push_back(both);
    line.text = text;
    line.place = place;
}

std::vector<RECT> BootPicture::Draw(const std::string& moduleName, int percent)
{
    changes.clear();
    if (options.showsModule) {
        std::string text = "initializing " + moduleName;
        RECT place = Measure(text, smallFont, options.moduleLine.x, options.moduleLine.y);
        Replace(moduleLine, text, smallFont, place, textColor);
        barPlace.y = place.bottom + 2;
    }
    if (!title.empty()) {
        int width = Measure(title, titleFont, 0, 0).right;
        RECT place = Measure(title, titleFont, (size.cx - width) / 2, barPlace.y + options.barSize.cy + 2);
        Replace(titleLine, title, titleFont, place, titleColor);
    }
    if (options.showsPercent) {
        std::string text = std::to_string(percent) + "%";
        RECT place = Measure(text, smallFont, barPlace.x + options.barSize.cx + 6, barPlace.y - 2);
        Replace(percentLine, text, smallFont, place, textColor);
    }
    return changes;
}

void BootPicture::CopyTo(HDC target, const RECT& part) const
{
    BitBlt(target, part.left, part.top, part.right - part.left, part.bottom - part.top, shown, part.left,
        part.top, SRCCOPY);
}
