// The outside library that ends programs by name. Without it, or without the export, a call answers 0.
#pragma once

#include "kest/components/dynamiclibrary.h"

class ReaperLibrary : public DynamicLibrary {
public:
    int Reaper(const char* names) const { return Call<const char*>("Reaper", names); } // separated by ';'
    int DisplayRunningProcesses() const { return Call("DisplayRunningProcesses"); }

private:
    template <typename... Arguments> int Call(const char* name, Arguments... arguments) const
    {
        auto* function = Find<int(Arguments...)>(name);
        return function ? function(arguments...) : 0;
    }
};
