// How a tree lies in its window, and how it looks.
#include <algorithm>
#include <cstring>

#include "platform/controls/imagelist.h"
#include "platform/controls/treeview/treeview.h"

namespace Layer {

constexpr int margin = 2, gap = 3; // gap: behind an image
constexpr UINT labelFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;

std::optional<LRESULT> TreeView::HandleRows(UINT message, WPARAM wParam, LPARAM lParam)
{
    HIMAGELIST& list = wParam == TVSIL_STATE ? stateImages : images;
    switch (message) {
    case TVM_GETIMAGELIST:
        return reinterpret_cast<LRESULT>(list);
    case TVM_SETIMAGELIST: {
        const HIMAGELIST before = std::exchange(list, reinterpret_cast<HIMAGELIST>(lParam));
        imageSize = ImageSize(images);
        stateImageSize = ImageSize(stateImages);
        Changed();
        return reinterpret_cast<LRESULT>(before);
    }
    case TVM_GETINDENT:
        return Indent();
    case TVM_SETINDENT:
        givenIndent = std::clamp(int(wParam), 1, 1000);
        Changed();
        return 0;
    case TVM_GETITEMHEIGHT:
        return RowHeight();
    case TVM_SETITEMHEIGHT: {
        const int before = RowHeight();
        givenHeight = std::max<int>(SHORT(wParam), 0);
        Changed();
        return before;
    }
    case TVM_GETVISIBLECOUNT:
        Lay();
        return RowsInView();
    case TVM_GETITEMRECT:
        return lParam && GiveRect(*reinterpret_cast<RECT*>(lParam), wParam != 0);
    case TVM_HITTEST:
        return lParam ? HitTest(*reinterpret_cast<TVHITTESTINFO*>(lParam)) : 0;
    case TVM_CREATEDRAGIMAGE:
        return reinterpret_cast<LRESULT>(DragImage(ItemKey(lParam)));
    case TVM_GETTEXTCOLOR:
        return textColor;
    case TVM_SETTEXTCOLOR:
        Repaint();
        return std::exchange(textColor, COLORREF(lParam));
    case TVM_SETTOOLTIPS:
        return reinterpret_cast<LRESULT>(std::exchange(tips, reinterpret_cast<HWND>(wParam)));
    }
    return {};
}

void TreeView::FontChanged()
{
    nodes.ForgetWidths();
    ItemView::FontChanged();
}

// Even, so that the dots of the lines go on from row to row.
int TreeView::RowHeight() const
{
    const int needed = std::max<int>({ textHeight + 3, imageSize.cy, stateImageSize.cy });
    return givenHeight ? givenHeight : (needed + 1) / 2 * 2;
}

int TreeView::Indent() const
{
    constexpr int narrowest = 15, usual = 19;
    return std::max<int>({ givenIndent ? givenIndent : usual, narrowest, imageSize.cx + gap });
}

TreeView::Extent TreeView::Arrange(SIZE)
{
    rows.clear();
    int width = 0;
    for (TreeNode* node = nodes.root.first; node; node = node->NextShown()) {
        node->row = int(rows.size());
        rows.push_back(node->key);
        if (node->textWidth < 0)
            node->textWidth = TextSize(node->text).cx;
        width = std::max<int>(width, PartsOf(*node).label.right + scrolled.x);
    }
    const int height = int(std::min<int64_t>(int64_t(rows.size()) * RowHeight(), INT32_MAX / 2));
    return { { width, height }, { Indent(), RowHeight() }, true };
}

ItemKey TreeView::KeyInRow(int row)
{
    Lay();
    return row >= 0 && row < int(rows.size()) ? rows[size_t(row)] : 0;
}

TreeView::RowParts TreeView::PartsOf(const TreeNode& node) const
{
    const DWORD style = Style();
    const bool isRootIndented = style & TVS_LINESATROOT && style & (TVS_HASLINES | TVS_HASBUTTONS);
    const int columns = node.level + isRootIndented;
    const int top = node.row * RowHeight() - scrolled.y, bottom = top + RowHeight();
    int x = margin + std::max(columns - 1, 0) * Indent() - scrolled.x;
    auto next = [&](int width) { return RECT { std::exchange(x, x + width), top, x, bottom }; };
    const bool hasStateImage = stateImages && node.state & TVIS_STATEIMAGEMASK;
    return { .row = { 0, top, Client().right, bottom },
        .button = next(columns ? Indent() : 0),
        .stateImage = next(hasStateImage ? stateImageSize.cx : 0),
        .image = next(images ? imageSize.cx + gap : 0),
        .label = next(std::max(node.textWidth, 0) + 2 * margin) };
}

bool TreeView::GiveRect(RECT& rect, bool ofLabel)
{
    ItemKey key;
    memcpy(&key, &rect, sizeof key); // the caller passes the item's handle in the rectangle
    Lay();
    const TreeNode* node = nodes.Find(key);
    if (!node || !node->IsShown())
        return false;
    rect = ofLabel ? PartsOf(*node).label : PartsOf(*node).row;
    return true;
}

ItemKey TreeView::HitTest(TVHITTESTINFO& hit)
{
    Lay();
    const RECT client = Client();
    const POINT point = hit.pt;
    hit.hItem = nullptr;
    hit.flags = (point.x < 0 ? TVHT_TOLEFT : 0) | (point.x >= client.right ? TVHT_TORIGHT : 0)
        | (point.y < 0 ? TVHT_ABOVE : 0) | (point.y >= client.bottom ? TVHT_BELOW : 0);
    if (hit.flags)
        return 0;
    hit.flags = TVHT_NOWHERE;
    const TreeNode* node = nodes.Find(KeyInRow((point.y + scrolled.y) / RowHeight()));
    if (!node)
        return 0;
    const RowParts parts = PartsOf(*node);
    const std::pair<LONG, UINT> beginnings[] = {
        { 0, TVHT_ONITEMINDENT },
        { parts.button.left,
            Has(TVS_HASBUTTONS) && node->HasButton() && !IsRectEmpty(&parts.button) ? TVHT_ONITEMBUTTON
                                                                                    : TVHT_ONITEMINDENT },
        { parts.stateImage.left, TVHT_ONITEMSTATEICON },
        { parts.image.left, TVHT_ONITEMICON },
        { parts.label.left, TVHT_ONITEMLABEL },
        { parts.label.right, TVHT_ONITEMRIGHT },
    };
    for (auto [left, part] : beginnings)
        hit.flags = point.x >= left ? part : hit.flags;
    hit.hItem = node->Handle();
    return node->key;
}

HIMAGELIST TreeView::DragImage(ItemKey key)
{
    const TreeNode* node = nodes.Find(key);
    if (!node || !images)
        return nullptr;
    RECT label = { imageSize.cx + gap, 0, imageSize.cx + gap + TextSize(node->text).cx, RowHeight() };
    return PaintedImage({ label.right, label.bottom }, [&](HDC dc) {
        ImageList_DrawEx(images, node->image, dc, 0, (label.bottom - imageSize.cy) / 2, 0, 0, Ground(),
            CLR_NONE, ILD_NORMAL);
        Selection selectedFont(dc, font);
        SetBkMode(dc, TRANSPARENT);
        DrawTextA(dc, node->text.data(), int(node->text.size()), &label, labelFormat);
    });
}

void TreeView::Paint(HDC dc)
{
    RECT rest = Client(), invalid;
    NMTVCUSTOMDRAW drawing = { .nmcd = { .dwDrawStage = CDDS_PREPAINT, .hdc = dc, .rc = rest } };
    const bool asksParent = TellByNotify(NM_CUSTOMDRAW, drawing) & CDRF_NOTIFYITEMDRAW;
    GetClipBox(dc, &invalid);
    SetBkMode(dc, TRANSPARENT);
    const int height = RowHeight();
    for (int row = (std::max(invalid.top, 0) + scrolled.y) / height; row < int(rows.size()); row++) {
        if (row * height - scrolled.y >= invalid.bottom)
            return;
        PaintRow(dc, rows[size_t(row)], asksParent);
    }
    rest.top = int(rows.size()) * height - scrolled.y;
    Fill(dc, rest, Ground());
}

void TreeView::PaintRow(HDC dc, ItemKey key, bool asksParent)
{
    const TreeNode* node = nodes.Find(key);
    if (!node)
        return;
    RowParts parts = PartsOf(*node);
    Fill(dc, parts.row, Ground());
    const bool isSelected = StateOf(*node) & TVIS_SELECTED, isFocused = key == selected && HasFocus();
    LabelColors colors = { textColor == CLR_NONE ? GetSysColor(COLOR_WINDOWTEXT) : textColor, Ground() };
    if (StateOf(*node) & TVIS_DROPHILITED)
        colors = { GetSysColor(COLOR_HIGHLIGHTTEXT), GetSysColor(COLOR_HIGHLIGHT) };
    else if (isSelected && !nodes.Find(dropTarget))
        colors = SelectedColors(colors, Has(TVS_SHOWSELALWAYS));

    const UINT state = (isSelected ? CDIS_SELECTED : 0) | (isFocused ? CDIS_FOCUS : 0);
    NMTVCUSTOMDRAW drawing = { { {}, CDDS_ITEMPREPAINT, dc, parts.row, key, state, node->parameter },
        colors.text, colors.ground, node->level };
    SelectObject(dc, font); // the parent may select another one, for this item
    if ((asksParent && TellByNotify(NM_CUSTOMDRAW, drawing) & CDRF_SKIPDEFAULT) || !(node = nodes.Find(key)))
        return;

    PaintLines(dc, *node, parts);
    PaintImages(dc, *node, parts);
    if (key == editedItem)
        return;
    Fill(dc, parts.label, drawing.clrTextBk);
    SetTextColor(dc, IsWindowEnabled(window) ? drawing.clrText : GetSysColor(COLOR_GRAYTEXT));
    RECT text = parts.label;
    text.left += margin;
    DrawTextA(dc, node->text.data(), int(node->text.size()), &text, labelFormat | DT_NOCLIP);
    if (isFocused)
        DrawFocusRect(dc, &parts.label);
}

static void DrawButton(HDC dc, POINT centre, int radius, bool isExpanded)
{
    const auto around = [&](int x, int y) {
        return RECT { centre.x - x, centre.y - y, centre.x + x + 1, centre.y + y + 1 };
    };
    const RECT box = around(radius, radius), minus = around(radius - 2, 0), upright = around(0, radius - 2);
    FillRect(dc, &box, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(dc, &box, GetSysColorBrush(COLOR_BTNSHADOW));
    FillRect(dc, &minus, GetSysColorBrush(COLOR_WINDOWTEXT));
    if (!isExpanded)
        FillRect(dc, &upright, GetSysColorBrush(COLOR_WINDOWTEXT));
}

// A line comes down from the middle of the parent's image.
void TreeView::PaintLines(HDC dc, const TreeNode& node, const RowParts& parts) const
{
    const RECT& cell = parts.button;
    if (IsRectEmpty(&cell))
        return;
    const POINT centre
        = { cell.left + (images ? imageSize.cx : Indent()) / 2, cell.top + RowHeight() / 4 * 2 };
    const COLORREF color = GetSysColor(COLOR_BTNSHADOW);
    auto down = [&](int x, int top, int bottom) {
        for (int y = top; y < bottom; y += 2)
            SetPixelV(dc, x, y, color);
    };
    if (Has(TVS_HASLINES)) {
        down(centre.x, node.PreviousShown() ? cell.top : centre.y, node.next ? cell.bottom : centre.y);
        for (int x = centre.x; x < cell.right; x += 2)
            SetPixelV(dc, x, centre.y, color);
        int x = centre.x - Indent();
        for (const TreeNode* above = node.parent; above->key && x + scrolled.x > 0;
             above = above->parent, x -= Indent())
            down(x, cell.top, above->next ? cell.bottom : cell.top);
    }
    if (Has(TVS_HASBUTTONS) && node.HasButton())
        DrawButton(dc, centre, std::clamp(RowHeight() / 4, 4, 6), node.IsExpanded());
}

void TreeView::PaintImages(HDC dc, const TreeNode& node, const RowParts& parts) const
{
    const int top = parts.row.top, height = RowHeight();
    if (!IsRectEmpty(&parts.stateImage))
        ImageList_Draw(stateImages, int(node.state & TVIS_STATEIMAGEMASK) >> 12, dc, parts.stateImage.left,
            top + (height - stateImageSize.cy) / 2, ILD_NORMAL);
    ImageList_Draw(images, node.key == selected ? node.selectedImage : node.image, dc, parts.image.left,
        top + (height - imageSize.cy) / 2, node.state & TVIS_OVERLAYMASK);
}

}
