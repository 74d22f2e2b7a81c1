// A library loaded by name while the program runs. Its functions are members, under their own names:
//     struct Reaper : DynamicLibrary {
//         IMPORTED(DisplayRunningProcesses, int());
//     };
#pragma once

#include <list>
#include <windows.h>

const char* GetExecutableFolder(); // without a separator behind it; null when it isn't known

class DynamicLibrary {
public:
    DynamicLibrary() = default;
    DynamicLibrary(const DynamicLibrary&) = delete;
    DynamicLibrary& operator=(const DynamicLibrary&) = delete;
    ~DynamicLibrary() { Free(); }

    bool Load(const char* fileName); // a plain name from the program folder only
    bool LoadAnywhere(const char* fileName); // a plain name from where the system finds it
    void Free();
    bool IsLoaded() const { return handle; }
    bool HasAllImports() const; // false also while there is no library

    // Null when there is no library or it lacks the name.
    template <typename Function> Function* Find(const char* name) const
    {
        return handle ? reinterpret_cast<Function*>(GetProcAddress(handle, name)) : nullptr;
    }

    // Functions found before the latest load are no longer good.
    bool IsReloaded() const { return reloaded; }

private:
    template <typename Signature> friend class Imported;

    struct Import {
        const char* name;
        FARPROC function; // null when there is none
    };
    const Import& Add(const char* name) { return imports.emplace_back(name, nullptr); }
    void BindImports();

    HMODULE handle = nullptr;
    bool reloaded = false;
    std::list<Import> imports; // a list, for each Imported refers to its element
};

// A function of the library. While there is no library, or it lacks the function, a call answers 0.
template <typename Signature> class Imported;

template <typename Result, typename... Arguments> class Imported<Result(Arguments...)> {
public:
    Imported(DynamicLibrary& library, const char* name)
        : import(library.Add(name))
    {
    }

    explicit operator bool() const { return import.function; }

    Result operator()(Arguments... arguments) const
    {
        const auto function = reinterpret_cast<Result (*)(Arguments...)>(import.function);
        return function ? function(arguments...) : Result();
    }

private:
    const DynamicLibrary::Import& import;
};

#define IMPORTED(name, ...)                                                                                  \
    const Imported<__VA_ARGS__> name { *this, #name }
