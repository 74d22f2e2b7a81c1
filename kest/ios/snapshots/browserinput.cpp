// What the instructor does in the browser: keys, clicks, typed names, new folders, renaming and deleting.
#include "kest/VIWIN/helpers.h"
#include "kest/ios/core/keypresses.h"
#include "kest/ios/pages/pckeyboard.h"
#include "kest/ios/snapshots/snapfilebrowser.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/windows/vare/core/registry.h"

#include <utility>

BrowserResult SnapFileBrowser::Poll()
{
    if (!panel || panel->listViews.empty())
        return browserUnattached;
    VARE_LISTVIEW& marks = panel->listViews[0];
    if (BrowserResult result = TakeKeys(marks); result != browserGoesOn)
        return result;

    if (std::exchange(marks.rightClicked, 0) && files.GetSelectedItem() >= 0)
        BeginLabelEdit(files.GetSelectedItem(), SelectedName());
    if (std::exchange(marks.labelEdited, 0))
        EndLabelEdit(marks);
    else if (renamePending == 1)
        renamePending = 0;

    FollowClick(marks);
    if (std::exchange(marks.doubleClicked, 0) && files.GetSelectedItem() >= 0) {
        if (!IsFolderItem(-1)) {
            SetFileName(SelectedName());
            return browserAccepts;
        }
        Enter(folder + SelectedName() + "\\");
    }
    FollowFileName();
    FollowLocations();
    return browserGoesOn;
}

BrowserResult SnapFileBrowser::TakeKeys(VARE_LISTVIEW& marks)
{
    if (keys.Take(VK_F5))
        Navigate(folder);
    if (keys.Take(VK_ESCAPE)) {
        if (renamePending == 0)
            return browserCancels;
        files.EditLabel(-1); // the key went to the main window, not to the label
    }
    if (keys.Take(VK_DELETE)) {
        if (GetFocus() == files.m_hWnd && files.GetSelectedItem() >= 0 && !IsFolderItem(-1))
            return browserDeletes;
        if (IBISisEditActive(panel->name, nameField))
            SetFileName("");
    }
    if (keys.Take(VK_RETURN)) {
        if (renamePending == 0 && GetFocus() != files.m_hWnd && NamesFile())
            return browserAccepts;
        files.SetFocus();
        marks.doubleClicked |= renamePending == 0;
    }
    if (keys.Take(VK_UP) && files.GetItemCount() == 0)
        Navigate(ParentOf(folder));
    return browserGoesOn;
}

// Whether Enter accepts the typed name, as the OK key does. A folder's name selects the folder instead.
bool SnapFileBrowser::NamesFile()
{
    const std::string name = TakeFileName();
    const int folderItem = files.FindItemByText(-1, name.c_str());
    if (name.empty() || folderItem < 0 || !IsFolderItem(folderItem)
        || files.FindItemByText(-1, AsSnapshot(name).c_str()) >= 0)
        return !name.empty();
    files.SelectItem(folderItem);
    return false;
}

// A folder opens at the first click.
void SnapFileBrowser::FollowClick(VARE_LISTVIEW& marks)
{
    if (!std::exchange(marks.clicked, 0))
        return;
    bool isFolder = IsFolderItem(-1);
    SetFileName(isFolder ? "" : SelectedName());
    marks.doubleClicked |= isFolder;
    SetFocus(panel->window);
}

// The selection goes to the first name that begins with what is typed.
void SnapFileBrowser::FollowFileName()
{
    VARE_EDIT* field = IBISfindEdit(panel->name, nameField);
    if (!field)
        return;
    const std::string& text = field->text;
    if (std::exchange(field->changed, 0) && !text.empty() && text.find(caretMarker) == text.npos) {
        LVFINDINFOA wanted {};
        wanted.flags = LVFI_STRING | LVFI_PARTIAL;
        wanted.psz = text.c_str();
        int match = files.FindItem(-1, &wanted);
        if (match < 0)
            files.SetItemState(-1, 0, LVIS_SELECTED);
        else if (match != files.GetSelectedItem())
            files.SelectItem(match);
    }
    if (field->isActive || !IBISfindActiveEdit(panel))
        CIOS_UpdateCaretMarker(panel, field, !field->isActive);
}

void SnapFileBrowser::FollowLocations()
{
    constexpr int comboTop = 2;
    if (locationCombo.m_hWnd) {
        if (std::exchange(panel->combos[0].userValue, 0))
            Navigate(GetComboItemPath(SelectedLocation()));
        locationCombo.SetTopIndex(comboTop);
    } else if (locationList.m_hWnd && std::exchange(panel->lists[0].userData, 0)) {
        Enter(GetTreeItemPath(SelectedLocation()));
    }
}

// The field isn't marked as changed: only a typed name moves the selection.
void SnapFileBrowser::SetFileName(const std::string& name) const
{
    IBISsetEditText(panel->name, nameField, name);
    if (VARE_EDIT* field = IBISfindEdit(panel->name, nameField))
        field->changed = 0;
}

std::string SnapFileBrowser::TakeFileName()
{
    VARE_EDIT* field = IBISfindEdit(panel->name, nameField);
    if (!field)
        return "";
    CIOS_UpdateCaretMarker(panel, field, removeMarker);
    std::string name = field->text.substr(0, 255);
    TrimLeadingNonPrintable(name);
    TrimTrailingNonPrintable(name);
    return name;
}

bool SnapFileBrowser::IsPlainName(const std::string& name)
{
    return name.find_first_of("\\/") == name.npos && name.find("..") == name.npos;
}

void SnapFileBrowser::ShowError() const { ShowLastErrorBox(panel->window, "IOS Snap"); }

bool SnapFileBrowser::Refuses(const std::string& name) const
{
    if (!MayKeep())
        return true;
    if (IsPlainName(name))
        return false;
    MessageBoxA(panel->window, badName, "IOS Snap", MB_ICONERROR);
    return true;
}

// The folder itself is made when its name has been typed.
void SnapFileBrowser::AddNewFolder()
{
    constexpr auto label = "New Folder";
    if (int existing = files.FindItemByText(-1, label); existing >= 0) {
        files.SetFocus();
        files.SelectItem(existing);
        return;
    }
    if (!Append({ FolderIcon(), FILE_ATTRIBUTE_DIRECTORY, label, "" }))
        return;
    int item = files.GetItemCount() - 1;
    files.Update(item);
    files.EnsureVisible(item, FALSE);
    BeginLabelEdit(item, "");
}

void SnapFileBrowser::BeginLabelEdit(int index, const std::string& name)
{
    editedItem = index;
    nameBeforeEdit = name;
    files.SetFocus();
    files.EditLabel(index);
    renamePending = 2;
}

void SnapFileBrowser::EndLabelEdit(const VARE_LISTVIEW& marks)
{
    const int last = files.GetItemCount() - 1;
    if (!marks.labelText)
        files.SelectItem(last);
    if (renamePending < 2) // the view began this edit by itself, or its folder was left since
        Navigate(folder);
    else if (nameBeforeEdit.empty())
        CreateFolder(marks.labelText.value_or(ItemText(last)));
    else if (marks.labelText)
        Rename(nameBeforeEdit, *marks.labelText);
    nameBeforeEdit.clear();
    renamePending = std::max(renamePending - 1, 0);
}

void SnapFileBrowser::CreateFolder(const std::string& name)
{
    const bool isRefused = Refuses(name);
    if (!isRefused && CreateDirectoryA((folder + name).c_str(), nullptr))
        return;
    if (!isRefused)
        ShowError();
    files.DeleteItem(editedItem);
}

std::string SnapFileBrowser::AsSnapshot(const std::string& name)
{
    if (LowerCase(name).ends_with(".snp"))
        return name;
    return name + (name.ends_with('.') ? "snp" : ".snp");
}

void SnapFileBrowser::Rename(std::string from, std::string to)
{
    const bool isFile = !IsFolderItem(editedItem);
    if (isFile) {
        to = AsSnapshot(to);
        from = AsSnapshot(from);
    }
    const bool isRefused = Refuses(to);
    if (isRefused || !MoveFileA((folder + from).c_str(), (folder + to).c_str())) {
        if (!isRefused)
            ShowError();
        files.SetItemText(editedItem, 0, from.c_str());
        return;
    }
    files.SetItemText(editedItem, 0, to.c_str());
    SetFileName(to);
}

// Folders go only when they are empty.
void SnapFileBrowser::DeleteSelected()
{
    const int item = files.GetSelectedItem();
    const std::string path = folder + ItemText(item);
    const bool isFolder = item < 0 || IsFolderItem(item);
    if (!(isFolder ? RemoveDirectoryA(path.c_str()) : DeleteFileA(path.c_str())))
        ShowError();
    else if (item < 0)
        GoUp();
    else
        files.DeleteItem(item);
}
