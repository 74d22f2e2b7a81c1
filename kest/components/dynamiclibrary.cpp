#include "kest/components/dynamiclibrary.h"

#include <algorithm>
#include <cstring>
#include <string>
#include <utility>

const char* GetExecutableFolder()
{
    static const std::string folder = [] {
        char path[MAX_PATH] = "";
        GetModuleFileNameA(nullptr, path, sizeof path);
        const char* end = strrchr(path, '\\');
        return std::string(path, end ? end - path : 0);
    }();
    return folder.empty() ? nullptr : folder.c_str();
}

bool DynamicLibrary::Load(const char* fileName)
{
    std::string name = fileName;
    if (name.find_first_of("\\/") == name.npos && GetExecutableFolder())
        name = GetExecutableFolder() + ("\\" + name);
    return LoadAnywhere(name.c_str());
}

bool DynamicLibrary::LoadAnywhere(const char* fileName)
{
    Free();
    reloaded = true;
    handle = LoadLibraryA(fileName);
    BindImports();
    return IsLoaded();
}

void DynamicLibrary::Free()
{
    const HMODULE freed = std::exchange(handle, nullptr);
    BindImports(); // before the functions go
    if (freed)
        FreeLibrary(freed);
}

void DynamicLibrary::BindImports()
{
    for (Import& import : imports)
        import.function = Find<std::remove_pointer_t<FARPROC>>(import.name);
}

bool DynamicLibrary::HasAllImports() const { return std::ranges::all_of(imports, &Import::function); }
