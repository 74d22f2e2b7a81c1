#include "kest/components/dynamiclibrary.h"

#include <string>

static std::string ProgramFolder()
{
    char path[MAX_PATH] = "";
    GetModuleFileNameA(nullptr, path, sizeof path);
    std::string folder = path;
    return folder.substr(0, folder.find_last_of("\\/") + 1);
}

bool DynamicLibrary::Load(const char* fileName)
{
    Free();
    reloaded = true;
    std::string name = fileName;
    handle = LoadLibraryA((name.find_first_of("\\/") == name.npos ? ProgramFolder() + name : name).c_str());
    return handle != nullptr;
}

void DynamicLibrary::Free()
{
    if (handle)
        FreeLibrary(handle);
    handle = nullptr;
}
