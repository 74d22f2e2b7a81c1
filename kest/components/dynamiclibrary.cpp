#include "kest/components/dynamiclibrary.h"

#include <cstring>
#include <string>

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
    Free();
    reloaded = true;
    std::string name = fileName;
    if (name.find_first_of("\\/") == name.npos && GetExecutableFolder())
        name = GetExecutableFolder() + ("\\" + name);
    handle = LoadLibraryA(name.c_str());
    return handle != nullptr;
}

void DynamicLibrary::Free()
{
    if (handle)
        FreeLibrary(handle);
    handle = nullptr;
}
