#include "kest/lessons/events/keys/keytree.h"

#include "kest/VIWIN/treeview.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/lessons/model/boxes.h"

#include <algorithm>

using Keystroke = YLPE_Keystroke;

namespace {

enum Image { keyImage, selectedKeyImage, branchImage, imageCount };

}

HIMAGELIST MakeKeyTreeImages()
{
    constexpr int side = 16;
    const HDC screen = GetDC(nullptr), dc = CreateCompatibleDC(screen);
    const HBITMAP strip = CreateCompatibleBitmap(screen, imageCount * side, side);
    ReleaseDC(nullptr, screen);
    SelectObject(dc, strip);
    PatBlt(dc, 0, 0, imageCount * side, side, WHITENESS);
    for (const auto& [image, brush] :
        { std::pair(keyImage, LTGRAY_BRUSH), { selectedKeyImage, GRAY_BRUSH } }) {
        SelectObject(dc, GetStockObject(brush));
        Rectangle(dc, image * side + 2, 3, image * side + 14, 14);
    }
    constexpr int left = branchImage * side;
    const POINT stem[] = { { left + 1, 8 }, { left + 6, 8 } };
    const POINT fork[]
        = { { left + 14, 3 }, { left + 10, 3 }, { left + 6, 8 }, { left + 10, 13 }, { left + 15, 13 } };
    Polyline(dc, stem, std::size(stem));
    Polyline(dc, fork, std::size(fork));
    DeleteDC(dc);

    const HIMAGELIST images = ImageList_Create(side, side, ILC_COLORDDB, imageCount, 1);
    ImageList_Add(images, strip, nullptr);
    DeleteObject(strip);
    return images;
}

static std::string ItemText(const Keystroke& key)
{
    return YLPE_KeystrokeText(key).substr(0, ITreeView::textSize - 1);
}

HTREEITEM YLPE_KeyTreeInsertList(
    HWND tree, std::span<const Keystroke> list, HTREEITEM parent, HTREEITEM after)
{
    for (const Keystroke& key : list) {
        const bool isKey = key.type == Keystroke::keystroke;
        std::string text = ItemText(key);
        TVINSERTSTRUCTA insert = { parent, after };
        insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
        insert.item.pszText = text.data();
        insert.item.iImage = isKey ? keyImage : branchImage;
        insert.item.iSelectedImage = isKey ? selectedKeyImage : branchImage;
        after = ITreeView(tree).InsertItem(&insert);
        YLPE_KeyTreeInsertList(tree, key.children, after, TVI_FIRST);
        ITreeView(tree).Expand(after, TVE_EXPAND);
    }
    return after;
}

void YLPE_KeyTreeFill(HWND tree, YLPE_KeySequence& sequence)
{
    SetCapture(GetParent(tree));
    SetCursor(LoadCursorA(nullptr, IDC_WAIT));
    ITreeView(tree).DeleteAll();
    YLPE_KeyTreeInsertList(tree, sequence.keystrokes, TVI_ROOT, TVI_FIRST);
    ReleaseCapture();
    SetCursor(LoadCursorA(nullptr, IDC_ARROW));
}

namespace {

struct Line {
    Keystroke* key = nullptr;
    HTREEITEM item = nullptr;
};

}

// Walks items and keystrokes together, depth first, and gives the first pair that is wanted.
static Line FindLine(HWND tree, YLPE_KeySequence& sequence, HTREEITEM parent, const auto& isWanted)
{
    const ITreeView view(tree);
    std::vector<std::pair<std::span<Keystroke>, HTREEITEM>> rests
        = { { sequence.keystrokes, parent ? view.GetChild(parent) : view.GetRoot() } };
    while (!rests.empty()) {
        const auto [keys, item] = rests.back();
        rests.pop_back();
        if (keys.empty() || !item)
            continue;
        if (isWanted(Line { &keys.front(), item }))
            return { &keys.front(), item };
        rests.push_back({ keys.subspan(1), view.GetNextSibling(item) }); // its turn comes after the children
        rests.push_back({ keys.front().children, view.GetChild(item) });
    }
    return {};
}

Keystroke* YLPE_KeyTreeKeystrokeOf(HWND tree, YLPE_KeySequence& sequence, HTREEITEM item)
{
    return FindLine(tree, sequence, nullptr, [&](Line line) { return line.item == item; }).key;
}

Keystroke* YLPE_KeyTreeSelected(HWND tree, YLPE_KeySequence& sequence, HTREEITEM* item)
{
    const HTREEITEM selected = ITreeView(tree).GetSelection();
    if (item)
        *item = selected;
    return selected ? YLPE_KeyTreeKeystrokeOf(tree, sequence, selected) : nullptr;
}

void YLPE_KeyTreeRefreshTexts(HWND tree, YLPE_KeySequence& sequence, HTREEITEM parent)
{
    FindLine(tree, sequence, parent, [&](Line line) {
        ITreeView(tree).SetItemText(line.item, ItemText(*line.key).c_str());
        return false;
    });
}

HTREEITEM YLPE_KeyTreeFindByNumber(
    HWND tree, YLPE_KeySequence& sequence, const Keystroke& keystroke, HTREEITEM parent)
{
    auto hasNumber = [&](Line line) { return line.key->outline == keystroke.outline; };
    return FindLine(tree, sequence, parent, hasNumber).item;
}

static bool HasRoomForBranches(YLPE_KeySequence& sequence, const Keystroke* behind)
{
    const auto around = std::ranges::count(PathTo(sequence, behind), Keystroke::branch, &Keystroke::type);
    if (around >= YLPE_KeySequence::deepest)
        YLPE_ErrorBox(
            "Branches can't be nested deeper than " + std::to_string(YLPE_KeySequence::deepest) + " levels");
    return around < YLPE_KeySequence::deepest;
}

bool YLPE_KeyTreeInsertAfterSelection(HWND tree, YLPE_KeySequence& sequence, const Keystroke& keystroke)
{
    HTREEITEM selected = nullptr;
    Keystroke* reference = YLPE_KeyTreeSelected(tree, sequence, &selected);
    if (!reference && !sequence.keystrokes.empty()) {
        YLPE_ErrorBox("No item was selected");
        return false;
    }
    if (keystroke.type == Keystroke::branchPoint && !HasRoomForBranches(sequence, reference))
        return false;
    const bool opensBranch = YLPE_KeystrokeInsert(sequence, reference, keystroke);
    YLPE_KeySeqRenumber(sequence);
    // The new item comes first inside the selected one, or right after it.
    const ITreeView view(tree);
    const HTREEITEM parent = opensBranch ? selected : selected ? view.GetParentItem(selected) : nullptr;
    const HTREEITEM item = YLPE_KeyTreeInsertList(
        tree, { &keystroke, 1 }, parent ? parent : TVI_ROOT, selected && !opensBranch ? selected : TVI_FIRST);
    YLPE_KeyTreeRefreshTexts(tree, sequence);
    if (opensBranch)
        view.Expand(selected, TVE_EXPAND);
    view.SelectItem(item);
    return true;
}

// No sequence is deep enough to make recursion a danger.
static void Number(std::vector<Keystroke>& list, const std::string& stem, int32_t counter)
{
    for (Keystroke& key : list) {
        key.outline = stem + std::to_string(counter++);
        if (key.type == Keystroke::branch)
            key.branchNumber = int32_t(&key - list.data()) + 1;
        Number(key.children, key.outline + '.', 1);
    }
}

void YLPE_KeySeqRenumber(YLPE_KeySequence& sequence)
{
    if (sequence.keystrokes.empty())
        return;
    const std::string first = sequence.keystrokes[0].outline.empty() ? "1" : sequence.keystrokes[0].outline;
    const size_t last = first.rfind('.') + 1;
    Number(sequence.keystrokes, first.substr(0, last), LeadingNumber<int32_t>(first.substr(last)));
}
