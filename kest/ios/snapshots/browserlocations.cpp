// The browser's places: the drives, the way down to the current folder, and what lies in that.
#include "kest/ios/snapshots/snapfilebrowser.h"
#include "kest/main/windows/vare/core/registry.h"

#include <cstring>
#include <shellapi.h>

void SnapFileBrowser::LoadDrives()
{
    KeepLocationsUpTo(-1);
    char drives[26 * 4 + 1] = "";
    GetLogicalDriveStringsA(sizeof drives, drives);
    for (const char* drive = drives; *drive; drive += strlen(drive) + 1) {
        int icon = GetIconIndex(drive, true, true, 0);
        locations.push_back({ icon, icon, 0, drive, GetDisplayName(drive) });
    }
}

LocationEntry SnapFileBrowser::FolderLocation(int level, const std::string& path, const std::string& name)
{
    return { GetIconIndex(path, true, true, 0), GetIconIndex(path, true, true, SHGFI_OPENICON), level, path,
        name };
}

// The controls' items point at the entries, so the items are removed first.
void SnapFileBrowser::KeepLocationsUpTo(int level)
{
    locationCombo.ResetContent();
    locationList.ResetContent();
    locations.remove_if([&](const LocationEntry& entry) { return entry.level > level; });
}

bool SnapFileBrowser::ShowLocation(int index, const LocationEntry& entry) const
{
    auto data = reinterpret_cast<LPARAM>(&entry);
    if (!locationCombo.m_hWnd)
        return locationList.InsertStringData(index, entry.text.c_str(), data) >= 0;
    COMBOBOXEXITEMA item {};
    item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_INDENT | CBEIF_LPARAM;
    item.iItem = index;
    item.pszText = const_cast<char*>(entry.text.c_str());
    item.iImage = entry.icon;
    item.iSelectedImage = entry.openIcon;
    item.iIndent = entry.level;
    item.lParam = data;
    return locationCombo.SendMessage(CBEM_INSERTITEM, 0, reinterpret_cast<LPARAM>(&item)) >= 0;
}

void SnapFileBrowser::InsertLocation(int index, LocationEntry entry)
{
    ShowLocation(index, *locations.insert(std::next(locations.begin(), index), std::move(entry)));
}

void SnapFileBrowser::FillLocationCombo()
{
    if (!locationCombo.m_hWnd)
        return;
    locationCombo.ResetContent();
    locationCombo.SendMessage(CBEM_SETIMAGELIST, 0, reinterpret_cast<LPARAM>(GetSystemImageList(false)));
    int index = 0;
    for (const LocationEntry& entry : locations) {
        if (!ShowLocation(index++, entry))
            break;
    }
}

void SnapFileBrowser::UpdateLocationCombo(const std::string& current)
{
    KeepLocationsUpTo(0);
    FillLocationCombo();
    SelectLocationOf(current);
}

// A folder that is listed already keeps its neighbours.
void SnapFileBrowser::UpdateLocationTree(const std::string& current)
{
    panel->lists[0].draw = DrawLocationItem;
    locationList.SetFont(static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT)), TRUE);
    const LocationEntry* listed = LocationAt(FindLocation(current));
    KeepLocationsUpTo(listed ? listed->level : 0);
    int index = 0;
    for (const LocationEntry& entry : locations)
        ShowLocation(index++, entry);
    SelectLocationOf(current);
}

// Each step on the way from the drive down gets an entry, unless it has one.
void SnapFileBrowser::SelectLocationOf(const std::string& current)
{
    std::string path;
    int place = -1, level = 0;
    for (size_t begin = 0, end; (end = current.find('\\', begin)) != current.npos; begin = end + 1) {
        const std::string name = current.substr(begin, end - begin);
        if (name.empty() || name.starts_with('.'))
            continue;
        path += name + "\\";
        if (int known = FindLocation(path); known >= 0)
            place = known;
        else
            InsertLocation(++place, FolderLocation(level, path, name));
        level = LocationAt(place)->level + 1;
    }
    if (locationCombo.m_hWnd)
        locationCombo.SetCurSel(place, false);
    else
        locationList.SetCurSel(place);
}

void SnapFileBrowser::ScrollLocations() const
{
    locationList.SetTopIndex(std::max(locationList.GetCurSel() - 1, 0));
}

int SnapFileBrowser::SelectedLocation() const
{
    if (locationCombo.m_hWnd)
        return locationCombo.GetCurSel();
    return locationList.m_hWnd ? locationList.GetCurSel() : -1;
}

const LocationEntry* SnapFileBrowser::LocationAt(int index) const
{
    return index >= 0 && index < int(locations.size()) ? &*std::next(locations.begin(), index) : nullptr;
}

bool SnapFileBrowser::MatchLocationPath(const std::string& text, const LocationEntry& entry)
{
    return entry.path == text;
}

int SnapFileBrowser::FindLocation(const std::string& path) const
{
    auto found = std::ranges::find_if(
        locations, [&](const LocationEntry& entry) { return MatchLocationPath(path, entry); });
    return found == locations.end() ? -1 : int(std::distance(locations.begin(), found));
}

int SnapFileBrowser::FindComboItem(const std::string& path) const
{
    return locationCombo.m_hWnd ? FindLocation(path) : -1;
}

int SnapFileBrowser::FindTreeItem(const std::string& path) const
{
    return locationCombo.m_hWnd ? -1 : FindLocation(path);
}

std::string SnapFileBrowser::GetComboItemPath(int index) const
{
    return locationCombo.m_hWnd && LocationAt(index) ? LocationAt(index)->path : "";
}

std::string SnapFileBrowser::GetTreeItemPath(int index) const
{
    return !locationCombo.m_hWnd && LocationAt(index) ? LocationAt(index)->path : "";
}

void SnapFileBrowser::DrawLocationItem(const DRAWITEMSTRUCT* item)
{
    constexpr int indent = 12, gap = 2;
    auto entry = reinterpret_cast<const LocationEntry*>(item->itemData);
    if (!entry)
        return;
    const bool isSelected = item->itemState & ODS_SELECTED;
    const RECT& row = item->rcItem;
    HDC dc = item->hDC;
    HIMAGELIST icons = GetSystemImageList(false);
    int x = entry->level * indent + gap, iconWidth = 0, iconHeight = 0;
    ImageList_GetIconSize(icons, &iconWidth, &iconHeight);

    int saved = SaveDC(dc);
    FillRect(dc, &row, GetSysColorBrush(COLOR_WINDOW)); // it may have been the selected one
    ImageList_Draw(icons, isSelected ? entry->openIcon : entry->icon, dc, x, row.top, ILD_TRANSPARENT);
    RECT text {};
    DrawTextA(dc, entry->text.c_str(), -1, &text, DT_CALCRECT | DT_NOPREFIX);
    OffsetRect(&text, x + iconWidth + gap, (row.top + row.bottom - Height(text)) / 2);
    if (isSelected) {
        RECT mark = text;
        InflateRect(&mark, 1, 1);
        FillRect(dc, &mark, GetSysColorBrush(COLOR_HIGHLIGHT));
    }
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(isSelected ? COLOR_CAPTIONTEXT : COLOR_WINDOWTEXT));
    DrawTextA(dc, entry->text.c_str(), -1, &text, DT_NOPREFIX);
    RestoreDC(dc, saved);
}
