#include "platform/dialogs/filedialog.h"

#include <algorithm>
#include <cstring>

#include "platform/base/givetext.h"
#include "platform/shell/fileinfo.h"
#include "platform/user/dialog.h"
#include "platform/user/messagebox.h"

namespace Layer {

static std::string CurrentFolder()
{
    std::string folder(GetCurrentDirectoryA(0, nullptr), '\0');
    folder.resize(GetCurrentDirectoryA(DWORD(folder.size()), folder.data()));
    return folder;
}

// The dialog starts in the folder of the given name, else in lpstrInitialDir, else in the current folder.
FileDialog::FileDialog(OPENFILENAMEA& request, bool saves)
    : request(request)
    , saves(saves)
    , title(request.lpstrTitle ? request.lpstrTitle
              : saves          ? "Save As"
                               : "Open")
{
    for (LPCSTR text = request.lpstrFilter; text && *text;) {
        const LPCSTR its = text + strlen(text) + 1;
        filters.push_back({ text, its });
        text = *its ? its + strlen(its) + 1 : its;
    }
    request.nFilterIndex = std::min<DWORD>(std::max<DWORD>(request.nFilterIndex, 1), DWORD(filters.size()));
    if (!filters.empty())
        patterns = filters[request.nFilterIndex - 1].patterns;

    const std::string given(request.lpstrFile, strnlen(request.lpstrFile, request.nMaxFile));
    const size_t nameStart = given.find_last_of("\\/:") + 1;
    startName = given.substr(nameStart);
    folder = CurrentFolder();
    for (const std::string& wish :
        { given.substr(0, nameStart), std::string(request.lpstrInitialDir ?: "") }) {
        if (!wish.empty() && IsFolder(FullPathIn(folder, wish))) {
            folder = FullPathIn(folder, wish);
            break;
        }
    }
    startFolder = folder;
}

std::optional<std::string> FileDialog::Run()
{
    if (CancelledAlone(title, folder))
        return {};
    const std::string before = CurrentFolder(); // a hook may change it
    RunDialog(Describe(), request.hInstance, request.hwndOwner, Procedure, reinterpret_cast<LPARAM>(this));
    SetCurrentDirectoryA((chosen && !(request.Flags & OFN_NOCHANGEDIR) ? ParentOf(*chosen) : before).c_str());
    return chosen;
}

DialogTemplate FileDialog::Describe() const
{
    DialogTemplate described;
    described.isInPixels = true;
    described.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_CLIPCHILDREN | DS_MODALFRAME | DS_CENTER;
    described.place = { 0, 0, 556, request.Flags & OFN_HIDEREADONLY || saves ? 356 : 378 };
    described.title = title;
    auto add = [&](int id, const char* kind, const char* text, DWORD style, RECT place, DWORD exStyle = 0) {
        described.items.push_back({ WS_CHILD | WS_VISIBLE | style, exStyle, place, id, { kind }, { text } });
    };
    constexpr DWORD label = SS_LEFT | WS_GROUP, choice = CBS_DROPDOWNLIST | WS_VSCROLL | WS_TABSTOP;
    constexpr DWORD files
        = LVS_LIST | LVS_SINGLESEL | LVS_SHOWSELALWAYS | LVS_SHAREIMAGELISTS | LVS_EDITLABELS;
    add(folderLabel, "Static", saves ? "Save &in:" : "Look &in:", label, { 10, 14, 86, 29 });
    add(folderBox, WC_COMBOBOXEXA, "", choice, { 90, 10, 388, 280 });
    add(toolBar, TOOLBARCLASSNAMEA, "", CCS_NORESIZE | CCS_NODIVIDER, { 396, 10, 546, 32 });
    add(fileList, WC_LISTVIEWA, "", files | WS_TABSTOP, { 10, 40, 546, 284 }, WS_EX_CLIENTEDGE);
    add(nameLabel, "Static", "File &name:", label, { 10, 299, 86, 314 });
    add(nameField, "Edit", "", ES_AUTOHSCROLL | WS_TABSTOP, { 90, 295, 456, 316 }, WS_EX_CLIENTEDGE);
    add(typeLabel, "Static", saves ? "Save as &type:" : "Files of &type:", label, { 10, 328, 86, 343 });
    add(typeBox, "ComboBox", "", choice, { 90, 324, 456, 470 });
    add(readOnlyBox, "Button", "Open as &read-only", BS_AUTOCHECKBOX | WS_TABSTOP, { 90, 353, 456, 370 });
    add(IDOK, "Button", saves ? "&Save" : "&Open", BS_DEFPUSHBUTTON | WS_TABSTOP | WS_GROUP,
        { 466, 294, 546, 317 });
    add(IDCANCEL, "Button", "Cancel", BS_PUSHBUTTON | WS_TABSTOP, { 466, 323, 546, 346 });
    return described;
}

INT_PTR FileDialog::Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG) {
        SetWindowLongA(window, DWL_USER, lParam);
        reinterpret_cast<FileDialog*>(lParam)->dialog = window;
        reinterpret_cast<FileDialog*>(lParam)->Start();
        return FALSE; // Start has set the focus
    }
    auto* self = reinterpret_cast<FileDialog*>(GetWindowLongA(window, DWL_USER));
    const auto answer = self ? self->Handle(message, wParam, lParam) : std::nullopt;
    if (answer)
        SetWindowLongA(window, DWL_MSGRESULT, *answer);
    return answer.has_value();
}

std::optional<LRESULT> FileDialog::Handle(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto give = [&](const std::string& text) {
        GiveText(text, reinterpret_cast<LPSTR>(lParam), DWORD(wParam));
        return LRESULT(text.size() + 1);
    };
    switch (message) {
    case WM_COMMAND:
        HandleCommand(LOWORD(wParam), HIWORD(wParam));
        return 0;
    case WM_NOTIFY:
        return wParam == fileList ? HandleList(*reinterpret_cast<const NMHDR*>(lParam)) : 0;
    case CDM_GETSPEC:
        return give(TypedName());
    case CDM_GETFILEPATH:
        return give(FullPathIn(folder, TypedName()));
    case CDM_GETFOLDERPATH:
        return give(folder);
    }
    return {};
}

// The caller's hook starts first: it may watch the messages, and expects the tool bar's before the list's.
void FileDialog::Start()
{
    if (request.Flags & OFN_HIDEREADONLY || saves)
        ShowWindow(GetDlgItem(dialog, readOnlyBox), SW_HIDE);
    CheckDlgButton(dialog, readOnlyBox, request.Flags & OFN_READONLY);
    for (const Filter& filter : filters)
        Send(typeBox, CB_ADDSTRING, 0, filter.description.c_str());
    Send(typeBox, CB_SETCURSEL, INT_PTR(request.nFilterIndex) - 1);
    SetDlgItemTextA(dialog, nameField, startName.c_str());
    const TBBUTTON buttons[] = { { parentFolderIcon, upCommand, TBSTATE_ENABLED },
        { newFolderIcon, newFolderCommand, TBSTATE_ENABLED } };
    Send(toolBar, TB_ADDBUTTONSA, std::size(buttons), buttons);
    StartHook();
    Send(toolBar, TB_SETIMAGELIST, 0, SystemImages(true));
    Send(fileList, LVM_SETIMAGELIST, LVSIL_SMALL, SystemImages(true));
    Send(folderBox, CBEM_SETIMAGELIST, 0, SystemImages(true));
    Enter(folder);
    FocusControl(dialog, GetDlgItem(dialog, nameField));
    TellHook(CDN_INITDONE);
}

// The hook's answers are ignored.
static INT_PTR HookProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_INITDIALOG)
        SetWindowLongA(window, DWL_USER, lParam);
    if (const auto* request = reinterpret_cast<OPENFILENAMEA*>(GetWindowLongA(window, DWL_USER)))
        request->lpfnHook(window, message, wParam, lParam);
    return FALSE;
}

void FileDialog::StartHook()
{
    if (!(request.Flags & OFN_ENABLEHOOK) || !request.lpfnHook)
        return;
    const DialogTemplate unseen = { .style = WS_CHILD | DS_CONTROL, .isInPixels = true };
    hookWindow = CreateDialogFrom(
        unseen, request.hInstance, dialog, HookProcedure, reinterpret_cast<LPARAM>(&request));
}

void FileDialog::TellHook(UINT code) const
{
    OFNOTIFYA notification = { { dialog, 0, code }, &request };
    if (hookWindow)
        SendMessageA(hookWindow, WM_NOTIFY, 0, reinterpret_cast<LPARAM>(&notification));
}

void FileDialog::HandleCommand(int id, int code)
{
    if (id == IDOK) {
        Confirm();
    } else if (id == IDCANCEL) {
        EndDialog(dialog, 0);
    } else if (id == upCommand && IsOffered(id)) {
        Enter(ParentOf(folder));
    } else if (id == newFolderCommand && IsOffered(id)) {
        MakeFolder();
    } else if (id == folderBox && code == CBN_SELENDOK) {
        if (const auto index = size_t(Send(folderBox, CB_GETCURSEL)); index < locations.size())
            Enter(std::string(locations[index].path));
    } else if (id == typeBox && code == CBN_SELCHANGE) {
        if (const auto index = size_t(Send(typeBox, CB_GETCURSEL)); index < filters.size()) {
            request.nFilterIndex = DWORD(index + 1);
            patterns = filters[index].patterns;
            ShowFiles();
        }
    }
}

LRESULT FileDialog::HandleList(const NMHDR& notification)
{
    const auto& about = reinterpret_cast<const NMLISTVIEW&>(notification);
    switch (notification.code) {
    case LVN_ITEMCHANGED: {
        const FolderEntry* entry = about.uNewState & LVIS_SELECTED ? EntryAt(about.iItem) : nullptr;
        if (entry && !(entry->attributes & FILE_ATTRIBUTE_DIRECTORY) && !IsLinkName(entry->name))
            SetDlgItemTextA(dialog, nameField, entry->name.c_str());
        break;
    }
    case NM_DBLCLK:
        if (const FolderEntry* entry = EntryAt(about.iItem))
            Choose(std::string(entry->name));
        break;
    case LVN_KEYDOWN:
        if (const WORD key = reinterpret_cast<const NMLVKEYDOWN&>(notification).wVKey; key == VK_BACK)
            HandleCommand(upCommand, 0);
        else if (key == VK_F5)
            ShowFiles();
        break;
    case LVN_BEGINLABELEDIT: { // only folders are named here, by whoever may make them
        const FolderEntry* entry = EntryAt(reinterpret_cast<const NMLVDISPINFOA&>(notification).item.iItem);
        return !entry || !(entry->attributes & FILE_ATTRIBUTE_DIRECTORY) || !IsOffered(newFolderCommand);
    }
    case LVN_ENDLABELEDIT: {
        const LVITEMA& item = reinterpret_cast<const NMLVDISPINFOA&>(notification).item;
        return item.pszText && Rename(item.iItem, item.pszText);
    }
    }
    return 0;
}

void FileDialog::ShowLocations()
{
    locations = LocationsAround(folder);
    Send(folderBox, CB_RESETCONTENT);
    for (const Location& location : locations) {
        std::string name = DisplayName(location.path);
        const COMBOBOXEXITEMA item = { .mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_INDENT,
            .iItem = -1,
            .pszText = name.data(),
            .iImage = location.depth ? folderIcon : driveIcon,
            .iSelectedImage = location.depth ? openFolderIcon : driveIcon,
            .iIndent = location.depth };
        const LRESULT index = Send(folderBox, CBEM_INSERTITEM, 0, &item);
        if (location.path == folder)
            Send(folderBox, CB_SETCURSEL, index);
    }
    Send(toolBar, TB_ENABLEBUTTON, upCommand, ParentOf(folder) != folder);
}

void FileDialog::ShowFiles()
{
    Send(fileList, LVM_DELETEALLITEMS);
    entries = ListForDialog(folder, patterns);
    for (const FolderEntry& entry : entries) {
        std::string name = entry.attributes & FILE_ATTRIBUTE_DIRECTORY ? entry.name : DisplayName(entry.name);
        const LVITEMA item = { .mask = LVIF_TEXT | LVIF_IMAGE,
            .iItem = INT32_MAX,
            .pszText = name.data(),
            .iImage = IconOf(entry.name, entry.attributes) };
        Send(fileList, LVM_INSERTITEM, 0, &item);
    }
}

std::string FileDialog::TypedName() const
{
    const HWND field = GetDlgItem(dialog, nameField);
    std::string name(size_t(GetWindowTextLengthA(field)), '\0');
    GetWindowTextA(field, name.data(), int(name.size()) + 1);
    name.erase(name.find_last_not_of(" \"") + 1);
    return name.erase(0, name.find_first_not_of(" \""));
}

const FolderEntry* FileDialog::EntryAt(LRESULT index) const
{
    return size_t(index) < entries.size() ? &entries[size_t(index)] : nullptr;
}

int FileDialog::Ask(const std::string& path, const char* text, UINT type) const
{
    return MessageBoxA(dialog, (path + "\n" + text).c_str(), title.c_str(), type | MB_ICONWARNING);
}

}
