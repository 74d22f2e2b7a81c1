// What the browser asks the desktop: icons, names, and where shortcuts lead.
#include "kest/ios/snapshots/snapfilebrowser.h"

#include <memory>
#include <shlobj.h>

struct Releaser {
    void operator()(IUnknown* object) const { object->Release(); }
};
template <typename Interface> using Held = std::unique_ptr<Interface, Releaser>;

template <typename Interface> static HRESULT Ask(IUnknown& object, REFIID wanted, Held<Interface>& held)
{
    void* found = nullptr;
    HRESULT result = object.QueryInterface(wanted, &found);
    held.reset(static_cast<Interface*>(found));
    return result;
}

int SnapFileBrowser::GetIconIndex(const std::string& path, bool isFolder, bool large, int extra)
{
    SHFILEINFOA info {};
    UINT flags = SHGFI_SYSICONINDEX | SHGFI_USEFILEATTRIBUTES | (large ? SHGFI_LARGEICON : SHGFI_SMALLICON)
        | (extra == SHGFI_OPENICON ? SHGFI_OPENICON : 0);
    SHGetFileInfoA(
        path.c_str(), isFolder ? FILE_ATTRIBUTE_DIRECTORY : FILE_ATTRIBUTE_NORMAL, &info, sizeof info, flags);
    return info.iIcon;
}

int SnapFileBrowser::FolderIcon()
{
    char system[MAX_PATH] = "";
    GetWindowsDirectoryA(system, sizeof system);
    return GetIconIndex(system, true, true, 0);
}

std::string SnapFileBrowser::GetDisplayName(const std::string& path)
{
    SHFILEINFOA info {};
    SHGetFileInfoA(path.c_str(), 0, &info, sizeof info, SHGFI_DISPLAYNAME);
    return info.szDisplayName;
}

HIMAGELIST SnapFileBrowser::GetSystemImageList(bool small)
{
    SHFILEINFOA info {};
    DWORD_PTR list = SHGetFileInfoA(
        "C:\\", 0, &info, sizeof info, SHGFI_SYSICONINDEX | (small ? SHGFI_SMALLICON : SHGFI_LARGEICON));
    return reinterpret_cast<HIMAGELIST>(list);
}

// The shortcut stands beside the folder that it passes for: "a.lnk" for "a\".
HRESULT SnapFileBrowser::ResolveShortcut(DWORD flags, const std::string& folder, std::string& target)
{
    target.clear();
    WCHAR name[MAX_PATH] = {};
    MultiByteToWideChar(
        CP_ACP, 0, (folder.substr(0, folder.size() - 1) + ".lnk").c_str(), -1, name, MAX_PATH);

    void* object = nullptr;
    HRESULT result
        = CoCreateInstance(CLSID_ShellLink, nullptr, CLSCTX_INPROC_SERVER, IID_IShellLinkA, &object);
    Held<IShellLinkA> link(static_cast<IShellLinkA*>(object));
    Held<IPersistFile> file;
    if (SUCCEEDED(result))
        result = Ask(*link, IID_IPersistFile, file);
    if (SUCCEEDED(result))
        result = file->Load(name, STGM_READ);
    if (SUCCEEDED(result))
        result = link->Resolve(nullptr, flags);
    if (FAILED(result))
        return result;

    char path[MAX_PATH] = "", description[MAX_PATH] = "";
    link->GetPath(path, sizeof path, nullptr, SLGP_SHORTPATH);
    target = path;
    return link->GetDescription(description, sizeof description);
}
