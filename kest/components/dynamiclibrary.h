// A library loaded by name while the program runs. A plain name is looked for in the program folder.
#pragma once

#include <windows.h>

const char* GetExecutableFolder(); // without a separator behind it; null when it isn't known

class DynamicLibrary {
public:
    DynamicLibrary() = default;
    DynamicLibrary(const DynamicLibrary&) = delete;
    DynamicLibrary& operator=(const DynamicLibrary&) = delete;
    ~DynamicLibrary() { Free(); }

    bool Load(const char* fileName);
    void Free();

    // Null when there is no library or it lacks the name.
    template <typename Function> Function* Find(const char* name) const
    {
        return handle ? reinterpret_cast<Function*>(GetProcAddress(handle, name)) : nullptr;
    }

    // Functions found before the latest load are no longer good.
    bool IsReloaded() const { return reloaded; }

private:
    HMODULE handle = nullptr;
    bool reloaded = false;
};
