// A panel that browses folders: the places on one side, in a list box or a combo box, and the current
// folder's files in a list view.
#pragma once

#include "kest/VIWIN/edits.h"
#include "kest/VIWIN/listbox.h"
#include "kest/VIWIN/listview.h"

#include <list>
#include <string>
#include <vector>

class KeyPresses;
struct VARE_LISTVIEW;
struct VARE_PANEL;

enum BrowserMode : int { browseToLoad, browseToSave };
enum BrowserResult { browserUnattached, browserGoesOn, browserAccepts, browserDeletes, browserCancels };

// A drive or a folder among the places.
struct LocationEntry {
    int icon = 0, openIcon = 0; // in the system's image list
    int level = 0; // 0 for a drive
    std::string path; // ends in a backslash
    std::string text;
};

struct FolderEntry {
    int icon = 0;
    DWORD attributes = 0; // a shortcut has those of a folder
    std::string name;
    std::string path; // of a folder only
};

class SnapFileBrowser {
public:
    explicit SnapFileBrowser(KeyPresses& keys);

    void SetFilter(const std::string& patterns) { filter = patterns; } // separated by commas
    void AttachPanel(VARE_PANEL* panel);
    void SetMode(int mode);
    int GetMode() const { return mode; }
    const std::string& GetFolder() const { return folder; } // ends in a backslash; empty above the drives

    // snapfilebrowser.cpp: the current folder and its files
    void Navigate(std::string folder);
    void GoUp();
    void SortEntries();
    void FillFileList();
    void FreeEntries();
    void EmptyFileList();
    bool IsFolderItem(int index) const; // -1: the selected one
    std::string SelectedName() const; // empty for none
    static void CollapseDotSegment(std::string& path);

    // browserinput.cpp: what the instructor does
    BrowserResult Poll(); // once a frame
    void AddNewFolder();
    void DeleteSelected(); // without a selection the current folder
    std::string TakeFileName();
    static bool IsPlainName(const std::string& name); // not a path out of the folder
    static std::string AsSnapshot(const std::string& name); // with the extension by which it is found again
    static constexpr auto badName = "A name can't have \\, / or two dots in a row.";

    // browserlocations.cpp: the places
    void LoadDrives();
    void FillLocationCombo();
    void UpdateLocationCombo(const std::string& folder);
    void UpdateLocationTree(const std::string& folder);
    void ScrollLocations() const; // the selected one becomes the second row
    std::string GetComboItemPath(int index) const;
    std::string GetTreeItemPath(int index) const;
    int FindComboItem(const std::string& path) const; // -1 for none
    int FindTreeItem(const std::string& path) const;
    static bool MatchLocationPath(const std::string& text, const LocationEntry& entry);
    static void DrawLocationItem(const DRAWITEMSTRUCT* item);

    // browsershell.cpp: what the desktop knows
    static int GetIconIndex(const std::string& path, bool isFolder, bool large, int extra);
    static std::string GetDisplayName(const std::string& path);
    static HIMAGELIST GetSystemImageList(bool small);
    static HRESULT ResolveShortcut(DWORD flags, const std::string& folder, std::string& target);

private:
    static constexpr auto nameField = "FILENAME";

    void ReadFolder();
    bool Append(const FolderEntry& entry);
    std::string ItemText(int index) const;
    void Enter(const std::string& folder);
    static std::string ParentOf(const std::string& folder);
    static int FolderIcon();

    BrowserResult TakeKeys(VARE_LISTVIEW& marks);
    bool NamesFile();
    void BeginLabelEdit(int index, const std::string& name);
    void EndLabelEdit(const VARE_LISTVIEW& marks);
    void CreateFolder(const std::string& name);
    void Rename(std::string from, std::string to);
    void FollowClick(VARE_LISTVIEW& marks);
    void FollowFileName();
    void FollowLocations();
    void SetFileName(const std::string& name) const;
    void ShowError() const;
    bool Refuses(const std::string& name) const; // with a message for a bad one

    void KeepLocationsUpTo(int level);
    void InsertLocation(int index, LocationEntry entry);
    bool ShowLocation(int index, const LocationEntry& entry) const;
    void SelectLocationOf(const std::string& folder);
    int FindLocation(const std::string& path) const;
    int SelectedLocation() const;
    const LocationEntry* LocationAt(int index) const;
    static LocationEntry FolderLocation(int level, const std::string& path, const std::string& name);

    KeyPresses& keys;
    VARE_PANEL* panel = nullptr;
    IListView files;
    IComboBox locationCombo; // when the panel has one, its list box isn't used
    IListBox locationList;
    HCURSOR waitCursor, arrowCursor;

    std::string filter, folder;
    int mode = browseToLoad;
    std::list<LocationEntry> locations; // in the order of the control's items, which point at them
    std::vector<FolderEntry> folderListing, fileListing; // while a folder is read
    int widestLabel = 0;

    int editedItem = -1;
    std::string nameBeforeEdit; // empty for a new folder
    int renamePending = 0; // Enter and Escape belong to the label until a poll after its edit has ended
};
