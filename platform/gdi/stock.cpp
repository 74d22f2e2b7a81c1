// The objects that always exist, and the system's colours.
#include <iterator>
#include <winuser.h>

#include "platform/gdi/objects.h"

namespace Layer {

// By their COLOR_ numbers
static constexpr COLORREF systemColors[] = {
    RGB(212, 208, 200), // scroll bar
    RGB(58, 110, 165), // desktop
    RGB(10, 36, 106), // active caption
    RGB(128, 128, 128), // inactive caption
    RGB(212, 208, 200), // menu
    RGB(255, 255, 255), // window
    RGB(0, 0, 0), // window frame
    RGB(0, 0, 0), // menu text
    RGB(0, 0, 0), // window text
    RGB(255, 255, 255), // caption text
    RGB(212, 208, 200), // active border
    RGB(212, 208, 200), // inactive border
    RGB(128, 128, 128), // application workspace
    RGB(10, 36, 106), // highlight
    RGB(255, 255, 255), // highlighted text
    RGB(212, 208, 200), // button face
    RGB(128, 128, 128), // button shadow
    RGB(128, 128, 128), // grey text
    RGB(0, 0, 0), // button text
    RGB(212, 208, 200), // inactive caption text
    RGB(255, 255, 255), // button highlight
    RGB(64, 64, 64), // dark shadow
    RGB(212, 208, 200), // light
    RGB(0, 0, 0), // tip text
    RGB(255, 255, 225), // tip background
};

static HGDIOBJ Keep(HGDIOBJ handle)
{
    FindGraphic(handle)->isPermanent = true;
    return handle;
}

static HGDIOBJ NullBrush()
{
    LOGBRUSH none = { BS_NULL, 0, 0 };
    return CreateBrushIndirect(&none);
}

static HGDIOBJ StockFont(int height, int weight, BYTE pitch, const char* face)
{
    return CreateFontA(height, 0, 0, 0, weight, 0, 0, 0, ANSI_CHARSET, 0, 0, 0, pitch, face);
}

static HGDIOBJ DefaultPalette()
{
    struct {
        WORD version = paletteVersion, count = 20;
        PALETTEENTRY entries[20] = {};
    } palette;
    auto colors = DefaultColors(8);
    for (int i = 0; i < palette.count; i++) {
        uint32_t color = colors[size_t(i < 10 ? i : 236 + i)]; // the first ten and the last ten
        palette.entries[i] = { BYTE(color >> 16), BYTE(color >> 8), BYTE(color), 0 };
    }
    return CreatePalette(reinterpret_cast<const LOGPALETTE*>(&palette));
}

struct StockObjects {
    HGDIOBJ byNumber[DEFAULT_GUI_FONT + 1] = {
        Keep(CreateSolidBrush(RGB(255, 255, 255))), Keep(CreateSolidBrush(RGB(192, 192, 192))),
        Keep(CreateSolidBrush(RGB(128, 128, 128))), Keep(CreateSolidBrush(RGB(64, 64, 64))),
        Keep(CreateSolidBrush(RGB(0, 0, 0))), Keep(NullBrush()),
        Keep(CreatePen(PS_SOLID, 1, RGB(255, 255, 255))), Keep(CreatePen(PS_SOLID, 1, RGB(0, 0, 0))),
        Keep(CreatePen(PS_NULL, 1, 0)), nullptr,
        Keep(StockFont(12, FW_NORMAL, FIXED_PITCH, "Courier New")), // OEM_FIXED_FONT
        Keep(StockFont(12, FW_NORMAL, FIXED_PITCH, "Courier New")), // ANSI_FIXED_FONT
        Keep(StockFont(12, FW_NORMAL, VARIABLE_PITCH, "MS Sans Serif")), // ANSI_VAR_FONT
        Keep(StockFont(16, FW_BOLD, VARIABLE_PITCH, "Arial")), // SYSTEM_FONT
        Keep(StockFont(16, FW_BOLD, VARIABLE_PITCH, "Arial")), // DEVICE_DEFAULT_FONT
        Keep(DefaultPalette()),
        Keep(StockFont(15, FW_NORMAL, FIXED_PITCH, "Courier New")), // SYSTEM_FIXED_FONT
        Keep(StockFont(-11, FW_NORMAL, VARIABLE_PITCH, "MS Shell Dlg")), // DEFAULT_GUI_FONT
    };
    HGDIOBJ systemBrushes[std::size(systemColors)];

    StockObjects()
    {
        for (size_t i = 0; i < std::size(systemColors); i++)
            systemBrushes[i] = Keep(CreateSolidBrush(systemColors[i]));
    }
};

static const StockObjects& AllStock()
{
    static const StockObjects objects;
    return objects;
}

}

using namespace Layer;

HGDIOBJ GetStockObject(int object)
{
    bool known = object >= 0 && object <= DEFAULT_GUI_FONT;
    return known ? AllStock().byNumber[object] : nullptr;
}

COLORREF GetSysColor(int index)
{
    bool known = index >= 0 && index < int(std::size(systemColors));
    return known ? systemColors[index] : 0;
}

HBRUSH GetSysColorBrush(int index)
{
    bool known = index >= 0 && index < int(std::size(systemColors));
    return known ? HBRUSH(AllStock().systemBrushes[index]) : nullptr;
}
