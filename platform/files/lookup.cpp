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

// Of the program or the library that has this address.
static std::string ModulePath(const void* address)
{
    Dl_info module;
    std::error_code failure;
    return dladdr(address, &module) ? ShownPath(std::filesystem::absolute(module.dli_fname, failure))
                                    : ProgramPath();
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

static std::string FindNamed(std::string name, const char* extension, std::vector<std::string> folders)
{
    size_t start = name.find_last_of("\\/:") + 1;
    if (name.find('.', start) == std::string::npos)
        name += extension;
    if (start)
        return IsFile(name) ? name : "";
    const std::vector<std::string> searched = SearchedFolders();
    folders.insert(folders.end(), searched.begin(), searched.end());
    return FindIn(folders, name);
}

std::string FindFile(const std::string& name, const char* extension)
{
    return FindNamed(name, extension, { FolderOf(ProgramPath()), "." });
}

std::string FindLibraryFile(const std::string& name, const void* caller)
{
    const void* layer = reinterpret_cast<const void*>(FindLibraryFile);
    const std::string asking = ModulePath(name.ends_with(".drv") ? layer : caller);
    return FindNamed(name, ".dll", { FolderOf(ProgramPath()), FolderOf(asking), "." });
}

std::string FindTool(const std::string& name) { return FindIn(SearchedFolders(), name); }

}
