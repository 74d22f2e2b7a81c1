// How the items of a list view lie in its window, and how they look.
#include <algorithm>

#include "platform/controls/imagelist.h"
#include "platform/controls/listview/listview.h"

namespace Layer {

constexpr int margin = 2; // around an image and a text

RECT ListView::ItemParts::Both() const
{
    RECT both = {};
    UnionRect(&both, &image, &label);
    return both;
}

std::optional<LRESULT> ListView::HandlePlaces(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = int(wParam);
    auto* point = reinterpret_cast<POINT*>(lParam);
    auto* rect = reinterpret_cast<RECT*>(lParam);
    switch (message) {
    case LVM_GETITEMRECT:
        return rect && GiveRect(index, *rect);
    case LVM_GETITEMPOSITION:
        Lay();
        if (!At(index) || !point)
            return FALSE;
        *point = { CellOf(index).left + scrolled.x + ImageOffset().x,
            CellOf(index).top + scrolled.y + ImageOffset().y };
        return TRUE;
    case LVM_SETITEMPOSITION:
        return Place(index, PointOf(lParam));
    case LVM_SETITEMPOSITION32:
        return point && Place(index, *point);
    case LVM_ARRANGE:
        for (ListViewItem& item : items)
            item.place.reset();
        Changed();
        return TRUE;
    case LVM_HITTEST:
        return lParam ? HitTest(*reinterpret_cast<LVHITTESTINFO*>(lParam)) : -1;
    case LVM_ENSUREVISIBLE:
        return EnsureVisible(index, lParam != 0);
    case LVM_SCROLL:
        ScrollTo({ scrolled.x + SHORT(wParam), scrolled.y + SHORT(lParam) });
        return TRUE;
    case LVM_GETORIGIN:
        Lay();
        if (point)
            *point = scrolled;
        return point != nullptr;
    case LVM_GETVIEWRECT:
        Lay();
        if (rect)
            *rect = AroundAll();
        return rect != nullptr;
    case LVM_GETTOPINDEX:
        Lay();
        return grid.hasIcons
            ? 0
            : (grid.runsDown ? scrolled.x / grid.cell.cx : scrolled.y / grid.cell.cy) * grid.perLane;
    case LVM_GETCOUNTPERPAGE:
        Lay();
        return grid.hasIcons ? Count() : grid.perLane * grid.lanesInView;
    case LVM_GETITEMSPACING: {
        const SIZE spacing = wParam ? ListSpacing() : IconSpacing();
        return MAKELONG(spacing.cx, spacing.cy);
    }
    case LVM_SETICONSPACING: { // negative: as the images need; 0: as before
        const SIZE before = IconSpacing();
        const POINT given = PointOf(lParam);
        givenSpacing = { given.x ? std::max(given.x, 0) : givenSpacing.cx,
            given.y ? std::max(given.y, 0) : givenSpacing.cy };
        Changed();
        return MAKELONG(before.cx, before.cy);
    }
    }
    return {};
}

std::optional<LRESULT> ListView::HandleLooks(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto set = [&](COLORREF& color) {
        color = COLORREF(lParam);
        Repaint();
        return TRUE;
    };
    switch (message) {
    case LVM_GETIMAGELIST:
        return wParam <= LVSIL_STATE ? reinterpret_cast<LRESULT>(imageLists[wParam]) : 0;
    case LVM_SETIMAGELIST:
        if (wParam > LVSIL_STATE)
            return 0;
        Changed();
        return reinterpret_cast<LRESULT>(
            std::exchange(imageLists[wParam], reinterpret_cast<HIMAGELIST>(lParam)));
    case LVM_GETBKCOLOR:
        return groundColor;
    case LVM_SETBKCOLOR:
        return set(groundColor);
    case LVM_GETTEXTCOLOR:
        return textColor;
    case LVM_SETTEXTCOLOR:
        return set(textColor);
    case LVM_GETTEXTBKCOLOR:
        return textGroundColor;
    case LVM_SETTEXTBKCOLOR:
        return set(textGroundColor);
    case LVM_SETEXTENDEDLISTVIEWSTYLE: {
        const DWORD mask = wParam ? DWORD(wParam) : ~0u;
        return std::exchange(extendedStyle, (extendedStyle & ~mask) | (DWORD(lParam) & mask));
    }
    case LVM_GETSTRINGWIDTH:
        return lParam ? TextSize(reinterpret_cast<LPCSTR>(lParam)).cx : 0;
    case LVM_UPDATE:
    case LVM_REDRAWITEMS:
        Changed();
        return At(int(wParam)) != nullptr;
    case LVM_CREATEDRAGIMAGE:
        return reinterpret_cast<LRESULT>(DragImage(int(wParam), reinterpret_cast<POINT*>(lParam)));
    }
    return {};
}

void ListView::FontChanged()
{
    for (ListViewItem& item : items)
        item.textWidth = -1;
    ItemView::FontChanged();
}

// The grid

SIZE ListView::IconSpacing() const
{
    constexpr int usualImage = 32, besideImage = 44;
    const SIZE image = ImageSize(imageLists[LVSIL_NORMAL]);
    const int width = givenSpacing.cx ? givenSpacing.cx : std::max<int>(image.cx, usualImage) + besideImage;
    const int height = image.cy + (Has(LVS_NOLABELWRAP) ? 1 : 2) * textHeight + 5 * margin;
    return { std::max<int>(width, image.cx + 2 * margin), givenSpacing.cy ? givenSpacing.cy : height };
}

SIZE ListView::ListSpacing()
{
    constexpr int betweenColumns = 12;
    const SIZE image = ImageSize(imageLists[LVSIL_SMALL]);
    int widest = 0;
    for (int index = 0; !givenColumnWidth && index < Count(); index++)
        widest = std::max(widest, WidthOfText(index));
    return { givenColumnWidth ? givenColumnWidth : image.cx + widest + 4 * margin + betweenColumns,
        std::max<int>(image.cy, textHeight) + margin };
}

int ListView::WidthOfText(int index)
{
    if (At(index) && At(index)->textWidth >= 0)
        return At(index)->textWidth;
    const int width = TextSize(TextOf(index)).cx;
    if (At(index) && !At(index)->text.isOnRequest)
        At(index)->textWidth = width;
    return width;
}

ListView::Extent ListView::Arrange(SIZE room)
{
    const int kind = Kind();
    grid.hasIcons = kind == LVS_ICON;
    grid.image = ImageSize(Images());
    grid.cell = grid.hasIcons ? IconSpacing() : ListSpacing();
    // Columns of icons scroll sideways anyway, so a label that may not wrap widens them.
    for (int index = 0; grid.hasIcons && Has(LVS_ALIGNLEFT | LVS_NOLABELWRAP) && index < Count(); index++)
        grid.cell.cx = std::max<int>(grid.cell.cx, WidthOfText(index) + 3 * margin);
    grid.runsDown = kind == LVS_LIST || (kind != LVS_REPORT && Has(LVS_ALIGNLEFT));
    const int rows = std::max<int>(room.cy / grid.cell.cy, 1),
              across = std::max<int>(room.cx / grid.cell.cx, 1);
    grid.perLane = kind == LVS_REPORT ? 1 : grid.runsDown ? rows : across;
    grid.lanesInView = grid.runsDown ? across : rows;
    const RECT all = AroundAll();
    return { { all.right + scrolled.x, all.bottom + scrolled.y }, grid.cell, kind == LVS_REPORT };
}

RECT ListView::AroundAll() const
{
    RECT all = { -scrolled.x, -scrolled.y, -scrolled.x, -scrolled.y };
    for (int index = 0; index < Count(); index++) {
        const RECT cell = CellOf(index);
        all.right = std::max(all.right, cell.right);
        all.bottom = std::max(all.bottom, cell.bottom);
    }
    return all;
}

RECT ListView::CellOf(int index) const
{
    const int lane = index / grid.perLane, inLane = index % grid.perLane;
    POINT corner
        = { (grid.runsDown ? lane : inLane) * grid.cell.cx, (grid.runsDown ? inLane : lane) * grid.cell.cy };
    if (grid.hasIcons && index < Count())
        corner = items[size_t(index)].place.value_or(corner);
    corner = { corner.x - scrolled.x, corner.y - scrolled.y };
    return { corner.x, corner.y, corner.x + grid.cell.cx, corner.y + grid.cell.cy };
}

POINT ListView::ImageOffset() const
{
    return grid.hasIcons ? POINT { (grid.cell.cx - grid.image.cx) / 2, 2 * margin }
                         : POINT { margin, (grid.cell.cy - grid.image.cy) / 2 };
}

UINT ListView::LabelFormat() const
{
    const bool wraps = grid.hasIcons && !Has(LVS_NOLABELWRAP);
    return DT_NOPREFIX | DT_END_ELLIPSIS | (grid.hasIcons ? DT_CENTER : DT_LEFT)
        | (wraps ? DT_WORDBREAK : DT_SINGLELINE | DT_VCENTER);
}

// A label stays within its cell.
ListView::ItemParts ListView::PartsOf(int index)
{
    const int wanted = WidthOfText(index) + 2 * margin;
    const RECT cell = CellOf(index);
    const POINT at = { cell.left + ImageOffset().x, cell.top + ImageOffset().y };
    const RECT image = { at.x, at.y, at.x + grid.image.cx, at.y + grid.image.cy };
    if (!grid.hasIcons) {
        const int left = image.right + margin;
        return { image, { left, cell.top, std::min<int>(left + wanted, cell.right), cell.bottom } };
    }
    const int width = std::min<int>(wanted, grid.cell.cx), left = cell.left + (grid.cell.cx - width) / 2;
    const int lines = wanted > width && LabelFormat() & DT_WORDBREAK ? 2 : 1, top = image.bottom + margin;
    return { image, { left, top, left + width, top + lines * textHeight + margin } };
}

// The caller passes the wanted part, LVIR_..., in rect.left.
bool ListView::GiveRect(int index, RECT& rect)
{
    Lay();
    if (!At(index))
        return false;
    const ItemParts parts = PartsOf(index);
    rect = rect.left == LVIR_ICON ? parts.image : rect.left == LVIR_LABEL ? parts.label : parts.Both();
    return true;
}

bool ListView::Place(int index, POINT corner)
{
    constexpr int farthest = 1 << 24;
    Lay();
    if (!At(index) || !grid.hasIcons)
        return false;
    if (!Has(LVS_AUTOARRANGE))
        At(index)->place = { std::clamp(corner.x, 0, farthest) - ImageOffset().x,
            std::clamp(corner.y, 0, farthest) - ImageOffset().y };
    Changed();
    return true;
}

// The later of two items lies on top.
int ListView::HitTest(LVHITTESTINFO& hit)
{
    Lay();
    hit.flags = LVHT_NOWHERE;
    for (int index = Count() - 1; index >= 0; index--) {
        const RECT cell = CellOf(index);
        if (!PtInRect(&cell, hit.pt))
            continue;
        const ItemParts parts = PartsOf(index);
        const RECT both = parts.Both();
        if (!PtInRect(&both, hit.pt))
            continue;
        hit.flags = PtInRect(&parts.label, hit.pt) ? LVHT_ONITEMLABEL : LVHT_ONITEMICON;
        return hit.iItem = index;
    }
    return hit.iItem = -1;
}

bool ListView::EnsureVisible(int index, bool partIsEnough)
{
    Lay();
    if (!At(index))
        return false;
    const RECT cell = CellOf(index), client = Client();
    RECT seen;
    if (!partIsEnough || !IntersectRect(&seen, &cell, &client))
        ScrollIntoView(cell);
    return true;
}

// Painting

static void DrawLabel(HDC dc, const std::string& text, RECT label, UINT format)
{
    InflateRect(&label, -margin, 0);
    SetBkMode(dc, TRANSPARENT);
    DrawTextA(dc, text.data(), int(text.size()), &label, format);
}

HIMAGELIST ListView::DragImage(int index, POINT* corner)
{
    Lay();
    if (!At(index))
        return nullptr;
    const int image = At(index)->image;
    const ItemParts parts = PartsOf(index);
    const RECT both = parts.Both();
    if (corner)
        *corner = { both.left, both.top };
    return PaintedImage({ both.right - both.left, both.bottom - both.top }, [&](HDC dc) {
        Selection selectedFont(dc, font);
        SetViewportOrgEx(dc, -both.left, -both.top, nullptr);
        ImageList_DrawEx(
            Images(), image, dc, parts.image.left, parts.image.top, 0, 0, groundColor, CLR_NONE, ILD_NORMAL);
        DrawLabel(dc, TextOf(index), parts.label, LabelFormat());
    });
}

void ListView::Paint(HDC dc)
{
    RECT invalid, seen;
    GetClipBox(dc, &invalid);
    Fill(dc, invalid, IsWindowEnabled(window) ? groundColor : GetSysColor(COLOR_BTNFACE));
    for (int index = 0; index < Count(); index++) {
        const RECT cell = CellOf(index);
        if (IntersectRect(&seen, &cell, &invalid))
            PaintItem(dc, index);
    }
}

void ListView::PaintItem(HDC dc, int index)
{
    const std::string text = TextOf(index);
    const ItemParts parts = PartsOf(index);
    const ListViewItem* item = At(index);
    if (!item)
        return;
    LabelColors colors
        = { IsWindowEnabled(window) ? textColor : GetSysColor(COLOR_GRAYTEXT), textGroundColor };
    if (item->state & LVIS_DROPHILITED)
        colors = { GetSysColor(COLOR_HIGHLIGHTTEXT), GetSysColor(COLOR_HIGHLIGHT) };
    else if (item->state & LVIS_SELECTED)
        colors = SelectedColors(colors, Has(LVS_SHOWSELALWAYS));
    const UINT tint = item->state & LVIS_SELECTED && HasFocus() ? ILD_FOCUS : ILD_NORMAL;
    ImageList_Draw(Images(), item->image, dc, parts.image.left, parts.image.top,
        tint | (item->state & LVIS_OVERLAYMASK));
    if (item->key == editedItem)
        return;
    Fill(dc, parts.label, colors.ground);
    SetTextColor(dc, colors.text);
    DrawLabel(dc, text, parts.label, LabelFormat());
    if (item->state & LVIS_FOCUSED && HasFocus())
        DrawFocusRect(dc, &parts.label);
}

}
