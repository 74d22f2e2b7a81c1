#include "kest/lessons/events/ask/menudraw.h"

#include "kest/lessons/events/ask/menubuttons.h"

#include <algorithm>

using Border = YLPE_MenuBorder;

constexpr double darker = -0.2, lighter = 0.1;

MenuRect MenuView::Client() const
{
    RECT client {};
    GetClientRect(window, &client);
    return MenuRect::Of(client);
}

// Measuring.

SIZE YLPE_MenuTextSize(std::string_view text, const LOGFONTA& font)
{
    LONG lines = 0, longest = 0, characters = 0;
    for (const char character : text) {
        if (character == '\n') {
            lines++;
            characters = 0;
        } else if (character != '\r') {
            longest = std::max(longest, ++characters);
        }
    }
    const TEXTMETRICA metrics = MetricsOf(font);
    return { longest * metrics.tmAveCharWidth, (lines + (characters > 0)) * metrics.tmHeight };
}

SIZE YLPE_MenuItemSize(const MenuBoxStyle& style, const YLPE_MenuItem& item)
{
    constexpr SIZE margins = { 20, 10 };
    const SIZE text = YLPE_MenuTextSize(item.text, style.font);
    const int borders = style.border.type == Border::none ? 0 : 2 * style.border.width;
    return { text.cx + borders + margins.cx, text.cy + borders + margins.cy };
}

FittedItems YLPE_MenuFitItems(const MenuColumn& column, std::span<YLPE_MenuItem> items, int top, int bottom)
{
    FittedItems fitted;
    for (YLPE_MenuItem& item : items) {
        const auto [width, height] = YLPE_MenuItemSize(column, item);
        if (top + height > bottom)
            break;
        item.height = height;
        top += height + column.lineSpace;
        fitted.count++;
        fitted.widest = std::max<int>(fitted.widest, width);
    }
    return fitted;
}

MenuRect QuestionRect(const MenuQuestion& question)
{
    const auto [x, y, width, height] = question.rect;
    return { x, y, x + width - 1, y + height - 1 };
}

MenuRect FirstItemRect(const YLPE_MenuEvData& menu, int height)
{
    const LessonRect& question = menu.question.rect;
    const int left = question.x + menu.column.x, top = question.y + question.height + menu.column.y;
    return { left, top, left + menu.column.width - 1, top + height - 1 };
}

void PlaceItems(MenuView& view)
{
    YLPE_MenuEvData& menu = view.menu;
    const std::span<YLPE_MenuItem> items = menu.items;
    MenuRect rect = FirstItemRect(menu, 0);
    int limit = view.Client().Height() - menu.border.width - menuMargin;
    view.hasScrollButtons
        = menu.isScroll && YLPE_MenuFitItems(menu.column, items, rect.top, limit).count < int(items.size());
    if (view.hasScrollButtons)
        limit -= ScrollButtonSize(view.window).cy;

    const std::span<YLPE_MenuItem> following = items.subspan(view.scrollPosition);
    const int count = YLPE_MenuFitItems(menu.column, following, rect.top, limit).count;
    view.shown.clear();
    for (const YLPE_MenuItem& item : following.first(count)) { // YLPE_MenuFitItems reckons one pixel more
        rect.bottom = rect.top + item.height - 1;
        view.shown.push_back(rect);
        rect.top = rect.bottom + menu.column.lineSpace;
    }
}

void SettleMenu(MenuView& view)
{
    constexpr int belowButtons = 5;
    PlaceItems(view);
    if (!view.hasScrollButtons)
        return HideScrollButtons(view.window);
    const int foot = view.Client().Height() - view.menu.question.border.width - belowButtons;
    ShowScrollButtons(view.window,
        { FirstItemRect(view.menu, 0).left, foot - ScrollButtonSize(view.window).cy },
        view.scrollPosition > 0, view.scrollPosition + 1 < int(view.menu.items.size()));
}

// Borders.

namespace {

// A colour, or a change in the brightness of what is there.
struct Ink {
    COLORREF color = 0;
    double shade = 0;
};

struct Ring {
    Ink bottomRight, topLeft;
};

// One ring is the border's sharp edge, all others are its slope.
struct Bevel {
    bool hasEdgeOutside;
    Ring edge, slope;
};

constexpr Ink black = { RGB(0, 0, 0) }, darkGrey = { RGB(128, 128, 128) }, lightGrey = { menuGrey },
              white = { RGB(255, 255, 255) }, shadow = { .shade = darker }, light = { .shade = lighter };

constexpr Bevel bevels[] = {
    { true, { black, lightGrey }, { darkGrey, white } }, // raised
    { false, { lightGrey, black }, { white, darkGrey } }, // sunken
    { true, { black, lightGrey }, { shadow, light } }, // raised, shaded
    { false, { lightGrey, black }, { light, shadow } }, // sunken, shaded
};

}

// Horizontal or vertical, with both its ends.
static void YLPE_MenuDrawLine(MenuCanvas& canvas, const MenuRect& line, const Ink& ink)
{
    if (ink.shade != 0)
        YLPE_ShadeRect(canvas, line, ink.shade);
    else
        canvas.Fill(line, ink.color);
}

static void DrawRing(MenuCanvas& canvas, const MenuRect& rect, const Ring& ring)
{
    const auto [left, top, right, bottom] = rect;
    YLPE_MenuDrawLine(canvas, { left, bottom, right, bottom }, ring.bottomRight);
    YLPE_MenuDrawLine(canvas, { right, top, right, bottom }, ring.bottomRight);
    YLPE_MenuDrawLine(canvas, { left, top, left, bottom - 1 }, ring.topLeft);
    YLPE_MenuDrawLine(canvas, { left, top, right - 1, top }, ring.topLeft);
}

// It leaves the rectangle's last column and row alone.
static void DrawSolidBorder(MenuCanvas& canvas, const Border& border, const MenuRect& rect)
{
    const auto [left, top, right, bottom] = rect;
    const int width = border.width;
    const RECT bars[] = {
        { left, top, right, top + width },
        { right - width, top, right, bottom },
        { left, bottom - width, right, bottom },
        { left, top, left + width, bottom },
    };
    for (const RECT& bar : bars)
        canvas.Fill(MenuRect::Of(bar), border.color);
}

void YLPE_MenuDrawBorder(MenuCanvas& canvas, const Border& border, const MenuRect& rect)
{
    if (border.type == Border::none || border.type > Border::solid || !canvas.Meets(rect))
        return;
    if (border.type == Border::solid)
        return DrawSolidBorder(canvas, border, rect);
    const Bevel& bevel = bevels[border.type - Border::raised];
    const int edge = bevel.hasEdgeOutside ? 0 : border.width - 1;
    for (int ring = 0; ring < border.width && canvas.Meets(rect.Inset(ring)); ring++)
        DrawRing(canvas, rect.Inset(ring), ring == edge ? bevel.edge : bevel.slope);
}

// The part of a box that the background fills: also that beneath a shaded border, which only tints it.
static MenuRect WithinOpaque(const Border& border, const MenuRect& rect)
{
    const bool isOpaque
        = border.type == Border::raised || border.type == Border::sunken || border.type == Border::solid;
    return isOpaque ? rect.Inset(border.width) : rect;
}

// The window.

// Only the tiles that meet the first period are drawn; the others are copies.
static void DrawTiles(MenuCanvas& canvas, const MenuRect& area, const YLPE_BitmapImage& tile)
{
    const SIZE step = ScaledSize(tile);
    const MenuRect seen = canvas.Clipped(area);
    if (step.cx < 1 || step.cy < 1 || seen.IsEmpty())
        return;
    for (int y = seen.top - (seen.top - area.top) % step.cy; y < seen.top + step.cy; y += step.cy) {
        for (int x = seen.left - (seen.left - area.left) % step.cx; x < seen.left + step.cx; x += step.cx)
            YLPE_DrawBitmap(x, y, tile.width, tile.height, 0, 0, tile, canvas.dc);
    }
    canvas.Repeat(seen, step);
}

void YLPE_MenuDrawBackground(MenuCanvas& canvas, const MenuView& view)
{
    const YLPE_MenuEvData& menu = view.menu;
    const MenuRect client = view.Client(), area = WithinOpaque(menu.border, client);
    switch (menu.fill.type) {
    case MenuFill::grey:
        canvas.Fill(area, menuGrey);
        break;
    case MenuFill::colored:
        canvas.Fill(area, menu.fill.color);
        break;
    case MenuFill::tiled:
        DrawTiles(canvas, area, view.tile);
        break;
    case MenuFill::seeThrough:
        if (view.screenCopy)
            BitBlt(canvas.dc, 0, 0, client.Width(), client.Height(), view.screenCopy, 0, 0, SRCCOPY);
        break;
    }
}

static void YLPE_MenuDrawWindowBorder(MenuCanvas& canvas, const MenuView& view)
{
    YLPE_MenuDrawBorder(canvas, view.menu.border, view.Client());
}

// The boxes in the window.

static void FillBox(MenuCanvas& canvas, const MenuBoxStyle& style, const MenuRect& rect)
{
    MenuRect area = WithinOpaque(style.border, rect);
    if (style.border.type == Border::solid) { // its right and bottom bars stand one pixel further in
        area.right--;
        area.bottom--;
    }
    if (style.fill.type == MenuFill::colored)
        canvas.Fill(area, style.fill.color);
    else if (style.fill.type == MenuFill::darkened || style.fill.type == MenuFill::lightened)
        YLPE_ShadeRect(canvas, area, style.fill.type == MenuFill::darkened ? darker : lighter);
}

// Text in a bitmap is antialiased only on request. This one is to look as if drawn straight into the window.
static void Letter(MenuCanvas& canvas, const MenuBoxStyle& style, std::string_view text, const MenuRect& rect)
{
    LOGFONTA font = style.font;
    if (font.lfQuality != NONANTIALIASED_QUALITY)
        font.lfQuality = ANTIALIASED_QUALITY;
    YLPE_DrawTextBox(canvas.dc, { rect.left, rect.top, rect.right, rect.bottom }, text, style.textColor, font,
        style.alignment);
}

static void YLPE_MenuDrawQuestionBackground(MenuCanvas& canvas, const MenuQuestion& question)
{
    FillBox(canvas, question, QuestionRect(question));
}

static void YLPE_MenuDrawQuestionBorder(MenuCanvas& canvas, const MenuQuestion& question)
{
    YLPE_MenuDrawBorder(canvas, question.border, QuestionRect(question));
}

static void YLPE_MenuDrawQuestionText(MenuCanvas& canvas, const MenuQuestion& question)
{
    const MenuRect rect = QuestionRect(question);
    const int inset = question.border.type == Border::none ? 0 : question.border.width;
    if (canvas.Meets(rect))
        Letter(canvas, question, question.text, rect.Inset(inset));
}

static void YLPE_MenuDrawItemBackground(MenuCanvas& canvas, const MenuBoxStyle& style, const MenuRect& rect)
{
    FillBox(canvas, style, rect);
}

static void YLPE_MenuDrawItemText(
    MenuCanvas& canvas, const MenuBoxStyle& style, std::string_view text, const MenuRect& rect)
{
    Letter(canvas, style, text, WithinOpaque(style.border, rect));
}

static MenuBoxStyle Highlighted(const MenuColumn& column)
{
    constexpr Border::Type inverses[] = { Border::none, Border::sunken, Border::raised, Border::sunkenShaded,
        Border::raisedShaded, Border::solid };
    MenuBoxStyle style = column;
    if (column.invertsBorder && style.border.type <= Border::solid)
        style.border.type = inverses[style.border.type];
    style.fill.color = column.highlightFill;
    style.textColor = column.highlightText;
    return style;
}

void YLPE_MenuDrawItem(MenuCanvas& canvas, const MenuColumn& column, std::string_view text,
    const MenuRect& rect, bool isHighlighted)
{
    if (!canvas.Meets(rect))
        return;
    const MenuBoxStyle style = isHighlighted ? Highlighted(column) : MenuBoxStyle(column);
    YLPE_MenuDrawBorder(canvas, style.border, rect);
    YLPE_MenuDrawItemBackground(canvas, style, rect);
    YLPE_MenuDrawItemText(canvas, style, text, rect);
}

static void YLPE_MenuDrawItems(MenuCanvas& canvas, const MenuView& view)
{
    auto draw = [&](size_t line, bool isHighlighted) {
        const std::string& text = view.menu.items[view.scrollPosition + line].text;
        YLPE_MenuDrawItem(canvas, view.menu.column, text, view.shown[line], isHighlighted);
    };
    for (size_t line = 0; line < view.shown.size(); line++)
        draw(line, false);
    if (const size_t line = view.highlighted - view.scrollPosition; line < view.shown.size())
        draw(line, true);
}

void DrawMenu(MenuCanvas& canvas, const MenuView& view)
{
    YLPE_MenuDrawBackground(canvas, view);
    YLPE_MenuDrawWindowBorder(canvas, view);
    YLPE_MenuDrawQuestionBackground(canvas, view.menu.question);
    YLPE_MenuDrawQuestionBorder(canvas, view.menu.question);
    YLPE_MenuDrawQuestionText(canvas, view.menu.question);
    YLPE_MenuDrawItems(canvas, view);
}
