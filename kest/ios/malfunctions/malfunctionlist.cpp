// The malfunction page with a list box: a row for each chapter, and for each malfunction of an open one.
#include "kest/VIWIN/listbox.h"
#include "kest/components/print.h"
#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"

static IListBox ListBox()
{
    const VARE_LIST* list = IBISfindList(malfunctionsPage.Name(), malfunctionList);
    return IListBox(list ? list->window : nullptr);
}

// Calls visit for each entry that has a row, from the top.
static void EachRow(Malfunctions& malfunctions, bool isAllOpen, auto visit)
{
    bool isShown = malfunctions.isFlat;
    for (MalfunctionEntry& listed : malfunctions.Listed()) {
        if (listed.isChapter && !malfunctions.isFlat)
            isShown = listed.visible && (listed.open || isAllOpen);
        if (listed.isChapter ? listed.visible || malfunctions.isFlat : listed.visible && isShown)
            visit(listed);
    }
}

static const char* RowText(const MalfunctionEntry& listed)
{
    const std::string& text = listed.description.empty() ? listed.identifier : listed.description;
    return text.empty() ? "ERROR: Malfunction entry can not be blank. Consult Torvane developer"
                        : text.c_str();
}

MalfunctionEntry* MalfunctionPage::EntryOfRow(int row)
{
    MalfunctionEntry* found = nullptr;
    EachRow(malfunctions, bool(tree), [&](MalfunctionEntry& listed) {
        if (row-- == 0)
            found = &listed;
    });
    return found;
}

int MalfunctionPage::GetMalfInd(int row, bool)
{
    if (const MalfunctionEntry* listed = EntryOfRow(row))
        return listed->index;
    Say({ "GetMalfInd(): Invalid malfunction index.", "GetMalfInd(): Invalid malfunciton index.",
        "Malfunction Error", MB_ICONERROR, false }); // the threaded box keeps its own spelling
    return -1;
}

int MalfunctionPage::FindChapterAbove(int position)
{
    std::span<const MalfunctionEntry> table = malfunctions.Listed();
    position = std::clamp(position, -1, int(table.size()) - 1);
    while (position >= 0 && !(table[position].isChapter && table[position].visible))
        position--;
    return position;
}

void MalfunctionPage::LoadIcons()
{
    constexpr const char* names[iconCount] // in the order of Icon; the page's panel files have them
        = { "MALFCLOSEBOOK", "MALFOPENBOOK", "MALFSET", "MALFUNSET", "MALFARM" };
    for (int i = 0; i < iconCount; i++) {
        std::string file;
        if (icons[i] || !IBISgetDrawObjectFile(malfunctionsPage.Name(), names[i], &file))
            continue;
        if (!VARE_LoadBitmap(file, &icons[i])) {
            display.Report(Printed("Can not load Malfunction's resource.\n\n%s", file.c_str()), "Error",
                MB_ICONWARNING, malfunctionsPage.Find());
        }
    }
}

void MalfunctionPage::OpenList()
{
    LoadIcons();
    if (!selection.name.empty()) {
        int position = -1;
        malfunctions.FindMalfunction(selection.name, Malfunctions::byDescription, &position);
        if (int chapter = FindChapterAbove(position); chapter >= 0)
            malfunctions.Listed()[chapter].open = true;
        else
            selection.name.clear();
    }
    RebuildList();
    if (malfunctions.Listed().empty())
        OfferKeysFor(nullptr);
    if (selection.name.empty())
        return;
    selection.row = IBISselectListString(malfunctionsPage.Name(), malfunctionList, selection.name);
    OfferKeysFor(EntryOfRow(selection.row));
}

// A chapter takes the colour of the worst that it holds.
MalfListItemData MalfunctionPage::RowData(const MalfunctionEntry& listed) const
{
    const ActiveMalfunctions& active = malfunctions.active;
    if (!listed.isChapter) {
        int state = active.GetActiveState(listed.identifier);
        Icon icon = state == malfunctionSet ? setIcon : state == malfunctionArmed ? armedIcon : offIcon;
        return { .state = state, .isGrouped = true, .icon = &icons[icon] };
    }
    MalfListItemData data { .state = listed.state, .icon = &icons[listed.open ? openIcon : closedIcon] };
    for (const MalfunctionEntry& below : malfunctions.Listed().subspan(listed.index + 1)) {
        if (below.isChapter || data.groupState == malfunctionSet)
            break;
        if (int state = active.GetActiveState(below.identifier); below.visible && state != malfunctionOff)
            data.groupState = state;
    }
    return data;
}

void MalfunctionPage::RebuildList()
{
    const IListBox list = ListBox();
    if (!list.m_hWnd)
        return;
    list.SetRedraw(false);
    IBISresetList(malfunctionsPage.Name(), malfunctionList);
    rowData.resize(malfunctions.Listed().size());
    EachRow(malfunctions, false, [&](const MalfunctionEntry& listed) {
        rowData[listed.index] = RowData(listed);
        list.AddStringData(RowText(listed), reinterpret_cast<LPARAM>(&rowData[listed.index]));
    });
    list.SetTopIndex(std::max(selection.topRow, 0));
    IBISsetListSel(malfunctionsPage.Name(), malfunctionList, selection.row);
    if (malfunctionsPage.Shown())
        list.SetFocus();
    list.SetRedraw(true);
    list.Invalidate(nullptr, TRUE);
    if (selection.row >= 0)
        OfferKeysFor(EntryOfRow(selection.row));
}

void MalfunctionPage::RememberTopRow() { selection.topRow = ListBox().GetTopIndex(); }

void MalfunctionPage::OnSelectionChange()
{
    IBISsetListData(malfunctionsPage.Name(), malfunctionList, 0);
    int row = IBISgetListSel(malfunctionsPage.Name(), malfunctionList);
    MalfunctionEntry* selected = display.modalPanels.empty() ? EntryOfRow(row) : nullptr;
    if (!selected)
        return;
    selection.row = row;
    if (config.VPT)
        IBISsetListSel(malfunctionsPage.Name(), malfunctionList, row);
    if (!selected->isChapter) {
        if (selected->state == malfunctionOff)
            controls.malfunctionReset.SetEnabled(false);
        return;
    }
    selected->open = !selected->open;
    if (!selected->open)
        selection.name.clear();
    RememberTopRow();
    RebuildList();
}

void MalfunctionPage::RememberSelection()
{
    if (tree || !malfunctionsPage.Shown() || inputs.restoreDone)
        return;
    const MalfunctionEntry* selected = EntryOfRow(IBISgetListSel(malfunctionsPage.Name(), malfunctionList));
    selection.name = selected && (!selected->isChapter || selected->open) ? RowText(*selected) : "";
    RememberTopRow();
}
