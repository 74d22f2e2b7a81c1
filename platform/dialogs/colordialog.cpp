// The dialog in which the user chooses a colour: from a palette, from 16 of their own, or by its three parts.
#include <algorithm>
#include <commdlg.h>
#include <utility>

#include "platform/dialogs/chooser.h"

namespace Layer {

// Eight hues from light to dark, then the greys.
static constexpr uint32_t palette[] = {
    0xFFC0C0, 0xFFE0B0, 0xFFFFC0, 0xC0FFC0, 0xC0FFFF, 0xC0E0FF, 0xD0C0FF, 0xFFC0FF, //
    0xFF8080, 0xFFC060, 0xFFFF80, 0x80FF80, 0x80FFFF, 0x80B0FF, 0xA080FF, 0xFF80FF, //
    0xFF0000, 0xFF8000, 0xFFFF00, 0x00FF00, 0x00FFFF, 0x0000FF, 0x8000FF, 0xFF00FF, //
    0xC00000, 0xC06000, 0xC0C000, 0x00C000, 0x00C0C0, 0x0000C0, 0x6000C0, 0xC000C0, //
    0x800000, 0x804000, 0x808000, 0x008000, 0x008080, 0x000080, 0x400080, 0x800080, //
    0x000000, 0x202020, 0x404040, 0x606060, 0x808080, 0xC0C0C0, 0xE0E0E0, 0xFFFFFF, //
};

class ColorDialog : public Chooser {
public:
    explicit ColorDialog(CHOOSECOLORA& request)
        : Chooser("Color", 480, 280)
        , color(request.Flags & CC_RGBINIT ? request.rgbResult & 0xFFFFFF : 0)
        , custom(request.lpCustColors)
    {
        Add(-1, "Static", "Basic colors:", SS_LEFT, { 10, 8, 200, 23 });
        Add(-1, "Static", "Custom colors:", SS_LEFT, { 10, 174, 200, 189 });
        for (int part = 0; part < 3; part++) {
            const RECT bar = BarOf(part);
            const char* const names[] = { "&Red:", "&Green:", "&Blue:" };
            Add(-1, "Static", names[part], SS_LEFT, { 250, bar.top + 3, 290, bar.bottom });
            Add(firstPart + part, "Edit", "", ES_NUMBER | WS_TABSTOP, { 430, bar.top, 470, bar.bottom },
                WS_EX_CLIENTEDGE);
        }
        Add(addButton, "Button", "&Add to Custom Colors", BS_PUSHBUTTON | WS_TABSTOP, { 250, 205, 470, 228 });
    }

    COLORREF color;

private:
    enum Id { firstPart = 706, addButton = 712 }; // only tests know these numbers
    static constexpr int basicCount = std::size(palette), customCount = 16, valuesInPixel = 2;
    static constexpr RECT sample = { 250, 26, 470, 96 };

    static RECT CellOf(int index)
    {
        const LONG left = 12 + index % 8 * 28, top = 28 + index / 8 * 23 + (index < basicCount ? 0 : 28);
        return { left, top, left + 23, top + 18 };
    }

    static RECT BarOf(int part) { return { 294, 110 + part * 30, 422, 131 + part * 30 }; }

    COLORREF ColorOf(int index) const
    {
        if (index >= basicCount)
            return custom[index - basicCount];
        return RGB(palette[index] >> 16, palette[index] >> 8 & 255, palette[index] & 255);
    }

    COLORREF WithPart(int part, int value) const
    {
        return (color & ~(255 << part * 8)) | std::clamp(value, 0, 255) << part * 8;
    }

    void Take(COLORREF chosen, int typedPart = -1)
    {
        color = chosen;
        isWriting = true;
        for (int part = 0; part < 3; part++) {
            if (part != typedPart)
                SetDlgItemTextA(dialog, firstPart + part, std::to_string(color >> part * 8 & 255).c_str());
        }
        isWriting = false;
        InvalidateRect(dialog, nullptr, TRUE);
    }

    void Start() override { Take(color); }

    void Paint(HDC dc) override
    {
        for (int index = 0; index < basicCount + customCount; index++) {
            RECT cell = CellOf(index);
            DrawWell(dc, cell, ColorOf(index));
            InflateRect(&cell, 2, 2);
            if (index < basicCount ? ColorOf(index) == color : index == basicCount + nextCustom)
                FrameRect(dc, &cell, GetSysColorBrush(COLOR_WINDOWTEXT));
        }
        DrawWell(dc, sample, color);
        for (int part = 0; part < 3; part++)
            PaintBar(dc, part);
    }

    // What the colour would be with each value of the part, and a mark at the one that it has.
    void PaintBar(HDC dc, int part) const
    {
        RECT bar = BarOf(part);
        for (LONG x = bar.left; x < bar.right; x++) {
            const RECT line = { x, bar.top, x + 1, bar.bottom };
            const HBRUSH brush = CreateSolidBrush(WithPart(part, (x - bar.left) * valuesInPixel));
            FillRect(dc, &line, brush);
            DeleteObject(brush);
        }
        DrawEdge(dc, &bar, EDGE_SUNKEN, BF_RECT);
        const LONG at = bar.left + (color >> part * 8 & 255) / valuesInPixel;
        Rectangle(dc, at - 2, bar.top - 2, at + 3, bar.bottom + 2);
    }

    void OnCommand(int id, int code) override
    {
        if (id == addButton) {
            custom[std::exchange(nextCustom, (nextCustom + 1) % customCount)] = color;
            Take(color);
        } else if (const int part = id - firstPart;
                   part >= 0 && part < 3 && code == EN_CHANGE && !isWriting) {
            Take(WithPart(part, NumberIn(id)), part);
        }
    }

    void OnMouse(POINT point, bool isPress) override
    {
        for (int part = 0; part < 3; part++) {
            RECT bar = BarOf(part);
            InflateRect(&bar, 6, 2);
            if (PtInRect(&bar, point))
                Take(WithPart(part, (point.x - BarOf(part).left) * valuesInPixel));
        }
        for (int index = 0; isPress && index < basicCount + customCount; index++) {
            if (const RECT cell = CellOf(index); !PtInRect(&cell, point))
                continue;
            if (index >= basicCount)
                nextCustom = index - basicCount;
            Take(ColorOf(index));
        }
    }

    COLORREF* const custom; // the caller's, always customCount of them
    int nextCustom = 0;
    bool isWriting = false;
};

}

BOOL ChooseColorA(CHOOSECOLORA* request)
{
    if (!request || request->lStructSize != sizeof *request || !request->lpCustColors)
        return FALSE;
    Layer::ColorDialog dialog(*request);
    if (!dialog.Run(request->hwndOwner))
        return FALSE;
    request->rgbResult = dialog.color;
    return TRUE;
}
