#include "kest/ios/snapshots/snapfilebrowser.h"

#include "kest/main/windows/vare/core/registry.h"

#include <objbase.h>

SnapFileBrowser::SnapFileBrowser(KeyPresses& keys)
    : keys(keys)
    , waitCursor(LoadCursorA(nullptr, IDC_WAIT))
    , arrowCursor(LoadCursorA(nullptr, IDC_ARROW))
{
    LoadDrives();
}

template <typename Item> static HWND FirstWindow(const std::vector<Item>& items)
{
    return items.empty() ? nullptr : items[0].window;
}

void SnapFileBrowser::AttachPanel(VARE_PANEL* newPanel)
{
    panel = newPanel;
    files.Attach(FirstWindow(panel->listViews));
    locationCombo.Attach(FirstWindow(panel->combos));
    locationList.Attach(FirstWindow(panel->lists));

    // What was left undone when it closed is forgotten.
    renamePending = 0;
    for (VARE_LISTVIEW& marks : panel->listViews)
        marks.clicked = marks.doubleClicked = marks.rightClicked = marks.labelEdited = 0;
}

void SnapFileBrowser::SetMode(int newMode)
{
    mode = newMode;
    bool isLoad = mode == browseToLoad;
    IBISsetText(panelSystem.root, panel->name, "TITLE", isLoad ? "Snapshot Load" : "Snapshot Save");
    IBISsetHotspotStateIndex(panelSystem.root, panel->name, "TBOK_OS", isLoad ? 1 : 0);
}

void SnapFileBrowser::CollapseDotSegment(std::string& path)
{
    if (size_t at = path.find("\\.\\"); at != path.npos)
        path.erase(at, 2);
}

static void EndWithBackslash(std::string& folder)
{
    if (!folder.empty() && !folder.ends_with('\\'))
        folder += '\\';
}

void SnapFileBrowser::Navigate(std::string newFolder)
{
    EndWithBackslash(newFolder);
    if (std::string target; ResolveShortcut(0, newFolder, target) == S_OK)
        newFolder = target;
    EndWithBackslash(newFolder);
    CollapseDotSegment(newFolder);
    folder = newFolder;

    SetFileName("");
    IBISsetEditFocus(panel->name, nameField);
    IBISsetText(panelSystem.root, panel->name, "PATH", folder);
    if (locationCombo.m_hWnd)
        UpdateLocationCombo(folder);
    else if (locationList.m_hWnd)
        UpdateLocationTree(folder);

    EmptyFileList();
    SetCursor(waitCursor);
    files.SetRedraw(false);
    files.SetImageList(GetSystemImageList(false), LVSIL_NORMAL);
    ReadFolder();
    SortEntries();
    FillFileList();
    FreeEntries();
    files.SetRedraw(true);
    files.Invalidate(nullptr, TRUE);
    SetCursor(arrowCursor);
}

void SnapFileBrowser::Enter(const std::string& newFolder)
{
    Navigate(newFolder);
    ScrollLocations();
}

std::string SnapFileBrowser::ParentOf(const std::string& folder)
{
    size_t slash = folder.size() < 2 ? folder.npos : folder.rfind('\\', folder.size() - 2);
    return slash == folder.npos ? "" : folder.substr(0, slash + 1);
}

void SnapFileBrowser::GoUp() { Enter(ParentOf(folder)); }

static void EachFile(const std::string& pattern, auto visit)
{
    WIN32_FIND_DATAA found;
    HANDLE search = FindFirstFileA(pattern.c_str(), &found);
    if (search == INVALID_HANDLE_VALUE)
        return;
    do
        visit(std::string(found.cFileName), found.dwFileAttributes);
    while (FindNextFileA(search, &found));
    FindClose(search);
}

// A shortcut passes for a folder of its name; Navigate follows it.
void SnapFileBrowser::ReadFolder()
{
    const int folderIcon = FolderIcon();
    EachFile(folder + "*", [&](std::string name, DWORD attributes) {
        if (!(attributes & FILE_ATTRIBUTE_DIRECTORY) || name.starts_with('.')) {
            if (name.find(".lnk") == name.npos)
                return;
            name.erase(name.rfind('.'));
            attributes = FILE_ATTRIBUTE_DIRECTORY;
        }
        folderListing.push_back({ folderIcon, attributes, name, folder + name + "\\" });
    });
    AnyName(filter.empty() ? "*.*" : filter, [&](std::string_view pattern) {
        EachFile(folder + std::string(pattern), [&](const std::string& name, DWORD attributes) {
            if (!(attributes & FILE_ATTRIBUTE_DIRECTORY))
                fileListing.push_back({ GetIconIndex(folder + name, false, true, 0), attributes, name, "" });
        });
        return false;
    });
}

void SnapFileBrowser::SortEntries()
{
    std::ranges::stable_sort(folderListing, ComesBefore, &FolderEntry::name);
    std::ranges::stable_sort(fileListing, ComesBefore, &FolderEntry::name);
}

bool SnapFileBrowser::Append(const FolderEntry& entry)
{
    LVITEMA item {};
    item.mask = LVIF_TEXT | LVIF_IMAGE | LVIF_PARAM;
    item.iItem = files.GetItemCount();
    item.pszText = const_cast<char*>(entry.name.c_str());
    item.iImage = entry.icon;
    item.lParam = entry.attributes;
    widestLabel = std::max(widestLabel, files.GetStringWidth(item.pszText));
    return files.InsertItem(&item) >= 0;
}

// The folders come first, and go among the places too, below the selected one.
void SnapFileBrowser::FillFileList()
{
    int place = SelectedLocation();
    if (!LocationAt(place))
        return;
    const int level = LocationAt(place)->level + 1;
    for (const FolderEntry& entry : folderListing) {
        if (!Append(entry))
            break;
        InsertLocation(++place, FolderLocation(level, entry.path, entry.name));
    }
    for (const FolderEntry& entry : fileListing) {
        if (!Append(entry))
            break;
    }
    files.SetColumnWidth(0, widestLabel + 100);
    files.SendMessage(
        LVM_SETICONSPACING, 0, MAKELPARAM(widestLabel + 10, HIWORD(files.GetItemSpacing(FALSE))));
}

void SnapFileBrowser::FreeEntries()
{
    folderListing.clear();
    fileListing.clear();
}

void SnapFileBrowser::EmptyFileList()
{
    files.DeleteAllItems();
    widestLabel = 0;
}

bool SnapFileBrowser::IsFolderItem(int index) const
{
    LPARAM attributes = files.GetItemParam(index < 0 ? files.GetSelectedItem() : index);
    return attributes != -1 && attributes & FILE_ATTRIBUTE_DIRECTORY;
}

std::string SnapFileBrowser::ItemText(int index) const
{
    char text[MAX_PATH] = "";
    if (index >= 0)
        files.GetItemText(index, 0, text, sizeof text);
    return text;
}

std::string SnapFileBrowser::SelectedName() const { return ItemText(files.GetSelectedItem()); }
