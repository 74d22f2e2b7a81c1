// What the browser asks the desktop: icons, names, and where shortcuts lead.
#include "kest/components/print.h"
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

// An empty shortcut that nobody else has; its path, or none.
static std::string CreateTemporaryShortcut()
{
    constexpr int attempts = 102;
    char folder[MAX_PATH] = "";
    if (!GetTempPathA(sizeof folder, folder))
        GetWindowsDirectoryA(folder, sizeof folder);
    for (int number = 0; number < attempts; number++) {
        std::string path = Printed("%s\\temp%d.lnk", folder, number);
        HANDLE file = CreateFileA(path.c_str(), GENERIC_WRITE, 0, nullptr, CREATE_NEW, 0, nullptr);
        if (file != INVALID_HANDLE_VALUE) {
            CloseHandle(file);
            return path;
        }
    }
    return "";
}

static void AskForOverlayOf(const std::string& path)
{
    IShellFolder* desktopFolder = nullptr;
    IMalloc* allocator = nullptr;
    SHGetDesktopFolder(&desktopFolder);
    SHGetMalloc(&allocator);
    Held<IShellFolder> desktop(desktopFolder);
    Held<IMalloc> memory(allocator);
    Held<IShellIconOverlay> overlays;
    if (!desktop || !memory || FAILED(Ask(*desktop, IID_IShellIconOverlay, overlays)))
        return;
    WCHAR wide[MAX_PATH] = {};
    MultiByteToWideChar(CP_ACP, 0, path.c_str(), -1, wide, MAX_PATH);
    LPITEMIDLIST item = nullptr;
    if (FAILED(desktop->ParseDisplayName(nullptr, nullptr, wide, nullptr, &item, nullptr)))
        return;
    int overlay = 0;
    overlays->GetOverlayIndex(item, &overlay);
    memory->Free(item);
}

// Newer systems put a shortcut's arrow into their lists only when somebody has asked for it.
static bool PrepareShortcutOverlay()
{
    OSVERSIONINFOA version {};
    version.dwOSVersionInfoSize = sizeof version;
    if (!GetVersionExA(&version) || version.dwPlatformId != VER_PLATFORM_WIN32_NT)
        return false;
    std::string shortcut = CreateTemporaryShortcut();
    if (shortcut.empty())
        return false;
    AskForOverlayOf(shortcut);
    return DeleteFileA(shortcut.c_str());
}

HIMAGELIST SnapFileBrowser::GetSystemImageList(bool small)
{
    SHFILEINFOA info {};
    DWORD_PTR list = SHGetFileInfoA(
        "C:\\", 0, &info, sizeof info, SHGFI_SYSICONINDEX | (small ? SHGFI_SMALLICON : SHGFI_LARGEICON));
    [[maybe_unused]] static const bool isPrepared = PrepareShortcutOverlay();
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
