// What the user's choices in a file dialog lead to.
#include <algorithm>
#include <cstring>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/dialogs/filedialog.h"
#include "platform/shell/fileinfo.h"

namespace Layer {

constexpr auto notInNames = "<>|\":*?\\/";

// A program that hides the button for the parent folder keeps the user in the first folder, links or not.
bool FileDialog::MayReach(const std::string& path) const
{
    const std::string start = Joined(startFolder, "");
    if (IsOffered(upCommand) || SameText(Joined(path, "").substr(0, start.size()), start))
        return true;
    Ask(path, "This place is outside the folder that is offered here.");
    return false;
}

void FileDialog::Enter(const std::string& path)
{
    if (!MayReach(path))
        return;
    folder = path;
    ShowLocations();
    ShowFiles();
    TellHook(CDN_FOLDERCHANGE);
}

void FileDialog::MakeFolder()
{
    std::string name = "New Folder";
    for (int number = 2; GetFileAttributesA(Joined(folder, name).c_str()) != INVALID_FILE_ATTRIBUTES;
         number++)
        name = "New Folder (" + std::to_string(number) + ")";
    if (!CreateDirectoryA(Joined(folder, name).c_str(), nullptr)) {
        Ask(folder, "No folder can be created here.");
        return;
    }
    ShowFiles();
    const LVFINDINFOA wanted = { LVFI_STRING, name.c_str() };
    Send(fileList, LVM_EDITLABEL, Send(fileList, LVM_FINDITEM, -1, &wanted));
}

bool FileDialog::Rename(int index, const char* name)
{
    if (!EntryAt(index) || EntryAt(index)->name == name)
        return false;
    const bool isName = *name && *name != '.' && !strpbrk(name, notInNames);
    if (!isName || !MoveFileA(Joined(folder, EntryAt(index)->name).c_str(), Joined(folder, name).c_str())) {
        Ask(name, "The folder cannot be given this name.");
        return false;
    }
    entries[size_t(index)].name = name;
    return true;
}

// What is selected in the list counts if the list has the focus or no name is typed.
void FileDialog::Confirm()
{
    const FolderEntry* entry = EntryAt(Send(fileList, LVM_GETNEXTITEM, -1, LVNI_SELECTED));
    const std::string name = TypedName();
    if (entry && (name.empty() || GetFocus() == GetDlgItem(dialog, fileList)))
        return Choose(std::string(entry->name));
    if (name.find_first_of(saves ? "*" : "*?") != std::string::npos)
        return ListOnly(name);
    if (name.empty())
        return;
    if (IsFolder(FullPathIn(folder, name)))
        SetDlgItemTextA(dialog, nameField, "");
    Choose(name);
}

void FileDialog::ListOnly(const std::string& wanted)
{
    patterns = wanted;
    ShowFiles();
    auto fits = [&](const FolderEntry& entry) {
        return !(entry.attributes & FILE_ATTRIBUTE_DIRECTORY) && FitsOne(entry.name, wanted);
    };
    if (std::ranges::none_of(entries, fits))
        Ask(wanted, "The file was not found.\nPlease check the file name.");
}

void FileDialog::Choose(const std::string& name)
{
    std::string path = FullPathIn(folder, name);
    if (IsLinkName(path) && IsFile(path)) {
        const auto target = LinkTarget(path);
        if (!target) {
            Ask(path, "This link leads nowhere.");
            return;
        }
        path = FullPathIn(folder, *target);
    }
    if (IsFolder(path))
        return Enter(path);
    path = WithExtension(path);
    if (!MayReach(path) || !MayTake(path))
        return;
    chosen = path;
    const bool isReadOnly = Send(readOnlyBox, BM_GETCHECK) == BST_CHECKED;
    request.Flags = (request.Flags & ~DWORD(OFN_READONLY)) | (isReadOnly ? OFN_READONLY : 0);
    EndDialog(dialog, 1);
}

// What follows a dot is a type only if the dialog offers it: "Flight 27.12" has none.
bool FileDialog::HasKnownType(const std::string& path) const
{
    const auto fits = [&](const std::string& patterns) {
        return patterns != "*" && patterns != "*.*" && FitsOne(path, patterns);
    };
    return fits(std::string("*.") + request.lpstrDefExt)
        || std::ranges::any_of(filters, fits, &Filter::patterns);
}

// A file that is there under the bare name is opened as it is.
std::string FileDialog::WithExtension(const std::string& path) const
{
    if (!request.lpstrDefExt || !*request.lpstrDefExt || HasKnownType(path) || (!saves && IsFile(path)))
        return path;
    return path + (path.ends_with('.') ? "" : ".") + request.lpstrDefExt;
}

// The user is told why not, and may choose again.
bool FileDialog::MayTake(const std::string& path) const
{
    const std::string name = path.substr(path.rfind('\\') + 1);
    const DWORD attributes = GetFileAttributesA(path.c_str());
    const bool isThere = attributes != INVALID_FILE_ATTRIBUTES;
    const struct {
        bool applies;
        const char* text;
    } refusals[] = {
        { name.find('?') != std::string::npos, // also in place of a letter that code page 1252 lacks
            "A letter that shows as '?' cannot stand in a file name." },
        { name.find_first_of(notInNames) != std::string::npos || IsFolder(path),
            "The file name is not valid." },
        { path.size() >= request.nMaxFile
                || (request.lpstrFileTitle && request.nMaxFileTitle && name.size() >= request.nMaxFileTitle),
            "The file name is too long." },
        { request.Flags & (OFN_PATHMUSTEXIST | OFN_FILEMUSTEXIST) && !IsFolder(ParentOf(path)),
            "The folder does not exist.\nPlease check the path." },
        { !saves && request.Flags & OFN_FILEMUSTEXIST && !isThere,
            "The file was not found.\nPlease check the file name." },
        { saves && isThere && attributes & FILE_ATTRIBUTE_READONLY,
            "The file is read-only.\nPlease use another name." },
    };
    for (const auto& refusal : refusals) {
        if (refusal.applies)
            return Ask(path, refusal.text), false;
    }
    const bool overwrites = saves && isThere && request.Flags & OFN_OVERWRITEPROMPT;
    return !overwrites
        || Ask(path, "The file already exists.\nDo you want to replace it?", MB_YESNO | MB_DEFBUTTON2)
        == IDYES;
}

static thread_local DWORD lastFailure;

static BOOL ChooseFile(OPENFILENAMEA* request, bool saves)
{
    lastFailure = 0;
    if (!request || request->lStructSize != sizeof *request)
        lastFailure = CDERR_STRUCTSIZE;
    else if (!request->lpstrFile || !request->nMaxFile)
        lastFailure = FNERR_BUFFERTOOSMALL;
    const auto path = lastFailure ? std::nullopt : FileDialog(*request, saves).Run();
    if (!path)
        return FALSE;
    const size_t name = path->rfind('\\') + 1, dot = path->rfind('.');
    CopyText(*path, request->lpstrFile, int(request->nMaxFile));
    CopyText(path->substr(name), request->lpstrFileTitle, int(request->nMaxFileTitle));
    request->nFileOffset = WORD(name);
    request->nFileExtension = WORD(dot != std::string::npos && dot >= name ? dot + 1 : path->size());
    return TRUE;
}

}

using namespace Layer;

BOOL GetOpenFileNameA(OPENFILENAMEA* request) { return ChooseFile(request, false); }
BOOL GetSaveFileNameA(OPENFILENAMEA* request) { return ChooseFile(request, true); }
DWORD CommDlgExtendedError() { return lastFailure; }

short GetFileTitleA(LPCSTR path, LPSTR buffer, WORD size)
{
    const std::string whole = path ? path : "", name = whole.substr(whole.find_last_of("\\/:") + 1);
    if (name.empty() || name.find_first_of("*?") != std::string::npos || name.size() >= INT16_MAX)
        return -1;
    return GiveText(name, buffer, size) > name.size() ? short(name.size() + 1) : 0;
}
