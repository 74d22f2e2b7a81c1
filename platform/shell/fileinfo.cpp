#include "platform/shell/fileinfo.h"

#include <shellapi.h>

#include "platform/base/codepage.h"
#include "platform/base/givetext.h"
#include "platform/files/paths.h"

namespace Layer {

constexpr std::string_view linkEnding = ".lnk";

bool IsLinkName(std::string_view path)
{
    return path.size() >= linkEnding.size()
        && SameText(path.substr(path.size() - linkEnding.size()), linkEnding);
}

static bool IsDrive(const PathParts& parts) { return parts.drive && parts.names.empty(); }

ShellIcon IconOf(const std::string& path, DWORD attributes)
{
    if (attributes & FILE_ATTRIBUTE_DIRECTORY)
        return IsDrive(SplitPath(path)) ? driveIcon : folderIcon;
    return IsLinkName(path) ? linkIcon : fileIcon;
}

std::string DisplayName(const std::string& path)
{
    const PathParts parts = SplitPath(path);
    if (IsDrive(parts))
        return std::string("Local Disk (") + UpperCase(parts.drive) + ":)";
    std::string name = parts.names.empty() ? path : parts.names.back();
    if (IsLinkName(name))
        name.resize(name.size() - linkEnding.size());
    return name;
}

}

using namespace Layer;

DWORD_PTR SHGetFileInfoA(LPCSTR path, DWORD attributes, SHFILEINFOA* info, UINT size, UINT flags)
{
    if (!path || !info || size != sizeof *info)
        return 0;
    if (!(flags & SHGFI_USEFILEATTRIBUTES))
        attributes = GetFileAttributesA(path);
    if (attributes == INVALID_FILE_ATTRIBUTES)
        return 0;
    const ShellIcon icon = IconOf(path, attributes);
    *info = { .iIcon = icon == folderIcon && flags & SHGFI_OPENICON ? openFolderIcon : icon };
    if (flags & SHGFI_DISPLAYNAME)
        CopyText(DisplayName(path), info->szDisplayName, sizeof info->szDisplayName);
    if (flags & SHGFI_ICON)
        info->hIcon = ImageList_GetIcon(SystemImages(flags & SHGFI_SMALLICON), info->iIcon, ILD_NORMAL);
    return flags & SHGFI_SYSICONINDEX ? reinterpret_cast<DWORD_PTR>(SystemImages(flags & SHGFI_SMALLICON))
                                      : TRUE;
}
