// The dialog in which the user chooses a file to open or to save.
#pragma once

#include <commctrl.h>
#include <commdlg.h>

#include "platform/dialogs/folderlisting.h"
#include "platform/user/template.h"

namespace Layer {

class FileDialog {
public:
    FileDialog(OPENFILENAMEA& request, bool saves);

    std::optional<std::string> Run(); // the full path of the chosen file

private:
    // Callers' hooks know the controls and commands by these numbers.
    enum Id {
        readOnlyBox = 1040,
        toolBar = 1088,
        typeLabel = 1089,
        nameLabel = 1090,
        folderLabel = 1091,
        fileList = 1120,
        typeBox = 1136,
        folderBox = 1137,
        nameField = 1152,
        upCommand = 40961,
        newFolderCommand = 40962,
    };

    struct Filter {
        std::string description, patterns;
    };

    // filedialog.cpp: its windows
    DialogTemplate Describe() const;
    static INT_PTR Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam);
    void Start();
    void StartHook();
    void TellHook(UINT code) const;
    void HandleCommand(int id, int code);
    LRESULT HandleList(const NMHDR& notification);
    void ShowLocations();
    void ShowFiles();
    template <typename Second = LPARAM>
    LRESULT Send(Id control, UINT message, INT_PTR wParam = 0, Second lParam = 0) const
    {
        return SendDlgItemMessageA(dialog, control, message, WPARAM(wParam), LPARAM(lParam));
    }
    std::string TypedName() const;
    const FolderEntry* EntryAt(LRESULT index) const;
    int Ask(const std::string& path, const char* text, UINT type = MB_OK) const;

    // choosing.cpp: what the user's choices lead to
    bool IsOffered(int command) const { return !Send(toolBar, TB_ISBUTTONHIDDEN, command); }
    bool MayReach(const std::string& path) const;
    void Enter(const std::string& path);
    void MakeFolder();
    bool Rename(int index, const char* name);
    void Confirm();
    void ListOnly(const std::string& wanted);
    void Choose(const std::string& name);
    bool HasKnownType(const std::string& path) const;
    std::string WithExtension(const std::string& path) const;
    bool MayTake(const std::string& path) const;

    OPENFILENAMEA& request;
    const bool saves;
    const std::string title;
    HWND dialog = nullptr, hookWindow = nullptr;
    std::vector<Filter> filters;
    std::string startName, startFolder, folder, patterns = "*";
    std::vector<Location> locations; // as the folder box lists them
    std::vector<FolderEntry> entries; // as the file list does
    std::optional<std::string> chosen;
};

}
