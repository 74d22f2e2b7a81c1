#include "kest/main/windows/vare/items/texts.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/colors.h"
#include "kest/main/windows/vare/draw/paint.h"

constexpr size_t longestText = 255;

void RescaleText(VARE_TEXT& text, const VARE_PANEL& panel)
{
    text.position.Rescale(panel.scaleX, panel.scaleY);
    text.clip.Rescale(panel.scaleX, panel.scaleY);
}

static SIZE SizeOf(std::string_view text, HDC dc)
{
    RECT rect {};
    DrawTextA(dc, text.data(), int(text.size()), &rect, DT_CALCRECT);
    return { rect.right, rect.bottom };
}

// The longest beginning that fits, with dots for its last two characters and all that follow.
static std::string Shortened(const std::string& text, int width, HDC dc)
{
    for (size_t length = text.size() - 1; length > 1; length--) {
        if (SizeOf({ text.data(), length }, dc).cx < width)
            return text.substr(0, length - 2) + "...";
    }
    return text.substr(0, 1);
}

static COLORREF ColorOf(const VARE_TEXT& text, const VARE_PANEL& panel)
{
    return text.customColor ? *text.customColor : IBISgetColor(&panel, text.color);
}

static void SelectFontOf(const VARE_TEXT& text, HDC dc)
{
    if (text.font && text.font->font)
        SelectObject(dc, text.font->font);
}

void DrawTextItem(const VARE_TEXT& item, const VARE_PANEL& panel, HDC dc)
{
    if (item.text.empty())
        return;
    int saved = SaveDC(dc);
    SelectFontOf(item, dc);
    SetTextColor(dc, Dimmed(ColorOf(item, panel), panel));
    SetBkMode(dc, TRANSPARENT);
    std::string text = item.text;
    SIZE size = SizeOf(text, dc);
    const RECT& clip = item.clip.current;
    if (item.isClipped) {
        IntersectClipRect(dc, clip.left, clip.top, clip.right, clip.bottom);
        if (Width(clip) < size.cx)
            text = Shortened(text, Width(clip), dc);
    }
    const POINT& at = item.position.current;
    RECT place { at.x, at.y, at.x + size.cx, at.y + size.cy };
    DrawTextA(dc, text.data(), int(text.size()), &place, DT_NOCLIP);
    RestoreDC(dc, saved);
}

static RECT AreaOf(const VARE_TEXT& text)
{
    if (text.isClipped)
        return text.clip.current;
    HDC dc = CreateCompatibleDC(nullptr);
    SelectFontOf(text, dc);
    SIZE size = SizeOf(text.text, dc);
    DeleteDC(dc);
    const POINT& at = text.position.current;
    return { at.x, at.y, at.x + size.cx, at.y + size.cy };
}

static void Invalidate(const VARE_TEXT& text, const VARE_PANEL& panel)
{
    RECT area = AreaOf(text);
    InflateRect(&area, Height(area) / 4, 0); // italic letters reach out of it
    InvalidateArea(panel, area);
}

using FoundText = FoundItem<VARE_TEXT>;

static FoundText Find(VARE_PANEL* root, Text panel, Text name)
{
    return FindItem(&VARE_PANEL::texts, root, panel, name);
}

VARE_TEXT* IBISfindText(Text panel, Text text) { return Find(panelSystem.root, panel, text).item; }

int IBISsetText(VARE_PANEL* root, Text panel, Text text, Text string)
{
    FoundText found = Find(root, panel, text);
    if (!found)
        return 0;
    string = string.substr(0, longestText);
    if (found->text == string)
        return 1;
    Invalidate(*found.item, *found.panel);
    found->text = string;
    Invalidate(*found.item, *found.panel);
    return 1;
}

const char* IBISgetText(VARE_PANEL* root, Text panel, Text text)
{
    FoundText found = Find(root, panel, text);
    return found ? found->text.c_str() : nullptr;
}

int IBISredrawTexts(Text panelName)
{
    VARE_PANEL* panel = IBISfindPanel(panelSystem.root, panelName);
    if (!panel)
        return 0;
    for (const VARE_TEXT& text : panel->texts)
        Invalidate(text, *panel);
    return 1;
}

int IBISinvalidateText(Text panel, Text text, bool)
{
    FoundText found = Find(panelSystem.root, panel, text);
    if (!found)
        return 0;
    Invalidate(*found.item, *found.panel);
    if (found.panel->window)
        UpdateWindow(found.panel->window);
    return 1;
}

int IBISgetTextPos(Text panel, Text text, int* x, int* y)
{
    FoundText found = Find(panelSystem.root, panel, text);
    if (!found)
        return 0;
    const POINT& position = found->position.current;
    if (x)
        *x = position.x;
    if (y)
        *y = position.y;
    return 1;
}

int IBISsetTextPos(Text panel, Text text, int x, int y, bool redraw)
{
    FoundText found = Find(panelSystem.root, panel, text);
    if (!found)
        return 0;
    Invalidate(*found.item, *found.panel);
    found->position.Set({ x, y });
    if (redraw)
        Invalidate(*found.item, *found.panel);
    return 1;
}

int IBISgetTextRect(Text panel, Text text, RECT* rect)
{
    FoundText found = Find(panelSystem.root, panel, text);
    if (found)
        *rect = AreaOf(*found.item);
    return bool(found);
}

int IBISsetTextColorRef(Text panel, Text text, COLORREF color)
{
    FoundText found = Find(panelSystem.root, panel, text);
    if (!found)
        return -1;
    COLORREF before = ColorOf(*found.item, *found.panel);
    found->customColor = color;
    if (color != before)
        Invalidate(*found.item, *found.panel);
    return int(before);
}

int IBISsetTextColorName(Text panel, Text text, Text color)
{
    return IBISsetTextColorRef(
        panel, text, IBISgetColorByName(IBISfindPanel(panelSystem.root, panel), color));
}
