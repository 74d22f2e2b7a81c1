// The program is linked against none of its libraries: it uses those that are there.
#pragma once

#include <string>
#include <windows.h>

class CLibrary {
public:
    CLibrary() = default;
    CLibrary(const CLibrary&) = delete;
    virtual ~CLibrary() { Free(); }

    virtual bool Load(const char* file);
    void Free();
    bool IsLoaded() const { return module != nullptr; }

    int Start(HWND window, int show);
    virtual void Stop(); // once for each start, however often it is called
    virtual bool IsRunning() { return false; }

    FARPROC Find(const char* function) const { return module ? GetProcAddress(module, function) : nullptr; }

protected:
    virtual int OnStart(HWND, int) { return 0; }
    virtual void OnStop() { }

private:
    HMODULE module = nullptr;
    bool stopped = false;
};

// A function that a library offers by name. While there is none, it answers 0.
template <typename Signature> class Export;

template <typename Result, typename... Arguments> class Export<Result(Arguments...)> {
public:
    Export(const CLibrary* library, const char* name)
        : library(library)
        , name(name)
    {
    }

    Result operator()(Arguments... arguments) const
    {
        auto function = reinterpret_cast<Result (*)(Arguments...)>(library->Find(name));
        return function ? function(arguments...) : Result();
    }

private:
    const CLibrary* library;
    const char* name;
};

#define EXPORT(name, ...)                                                                                    \
    const Export<__VA_ARGS__> name { this, #name }

// Outside libraries answer null where they have no text.
inline std::string TextOf(const char* text) { return text ? text : ""; }
