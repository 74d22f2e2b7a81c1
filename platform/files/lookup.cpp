#include "platform/files/lookup.h"

#include <dlfcn.h>
#include <filesystem>
#include <vector>
#include <windows.h>

#include "platform/files/environment.h"
#include "platform/files/paths.h"

namespace Layer {

std::string ProgramPath()
{
    std::error_code failure;
    return ShownPath(std::filesystem::read_symlink("/proc/self/exe", failure));
}

static std::string LayerPath()
{
    Dl_info layer;
    dladdr(reinterpret_cast<void*>(LayerPath), &layer);
    std::error_code failure;
    return ShownPath(std::filesystem::absolute(layer.dli_fname, failure));
}

static std::string FolderOf(const std::string& path) { return path.substr(0, path.rfind('\\')); }

static bool IsFile(const std::string& path)
{
    DWORD attributes = GetFileAttributesA(path.c_str());
    return attributes != INVALID_FILE_ATTRIBUTES && !(attributes & FILE_ATTRIBUTE_DIRECTORY);
}

static std::string FindIn(const std::vector<std::string>& folders, const std::string& name)
{
    for (const std::string& folder : folders) {
        if (IsFile(folder + "\\" + name))
            return folder + "\\" + name;
    }
    return "";
}

std::string FindFile(std::string name, const char* extension)
{
    size_t start = name.find_last_of("\\/:") + 1;
    if (name.find('.', start) == std::string::npos)
        name += extension;
    if (start)
        return IsFile(name) ? name : "";
    std::vector<std::string> folders = SearchedFolders();
    folders.insert(folders.begin(), { FolderOf(ProgramPath()), "." });
    if (name.ends_with(".drv"))
        folders.insert(folders.begin() + 1, FolderOf(LayerPath()));
    return FindIn(folders, name);
}

std::string FindTool(const std::string& name) { return FindIn(SearchedFolders(), name); }

}
