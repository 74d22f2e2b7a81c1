// A library that the start-up program loads by name while it runs. Most may be missing.
#pragma once

#include "kest/components/dynamiclibrary.h"

#include <string>

class CLibrary : protected DynamicLibrary {
public:
    virtual ~CLibrary() = default;

    virtual bool Load(const char* file) { return LoadAnywhere(file); }
    using DynamicLibrary::Free;
    using DynamicLibrary::IsLoaded;

    int Start(HWND window, int show);
    virtual void Stop(); // once for each start, however often it is called
    virtual bool IsRunning() { return false; }

protected:
    virtual int OnStart(HWND, int) { return 0; }
    virtual void OnStop() { }

private:
    bool stopped = false;
};

// Outside libraries answer null where they have no text.
inline std::string TextOf(const char* text) { return text ? text : ""; }
