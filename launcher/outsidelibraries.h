// The splash and the libraries that others supply.
#pragma once

#include "launcher/binders/library.h"

class CBootScreenLibrary : public CLibrary {
public:
    bool IsRunning() override { return SplashIsRunning(); }
    void SetOptionFolders(const std::string& folders) { optionFolders = folders; }

    IMPORTED(SetApplication, int(const char* simulation, HICON icon));
    IMPORTED(SetApplicationTitle, void(const char* title));

protected:
    int OnStart(HWND host, int show) override
    {
        LoadOptions(optionFolders.c_str());
        return Run(host, show);
    }
    void OnStop() override { Close(); }

private:
    IMPORTED(Run, int(HWND host, int show));
    IMPORTED(Close, int());
    IMPORTED(LoadOptions, bool(const char* folders));
    const Imported<bool()> SplashIsRunning { *this, "IsRunning" };

    std::string optionFolders;
};

// Shows how fast the simulation runs; F4 opens it.
class CHotaidLibrary : public CLibrary {
public:
    bool Load(const char* file) override;
    bool IsRunning() override { return ToolIsRunning(); }
    void SetPath(const std::string& path) { ownPath = path; } // tried once, before the usual file
    void SetFolders(const std::string& home, const std::string& options)
    {
        homeFolder = home;
        optionFolders = options;
    }

    IMPORTED(SetApplication, int(const char* simulation));
    IMPORTED(SetApplicationTitle, int(const char* title));

protected:
    int OnStart(HWND host, int show) override
    {
        SetApplicationPath(homeFolder.c_str());
        LoadOptions(optionFolders.c_str());
        return Run(host, show);
    }
    void OnStop() override { StopTool(); }

private:
    IMPORTED(Run, int(HWND host, int show));
    IMPORTED(SetApplicationPath, int(const char* folder));
    IMPORTED(LoadOptions, int(const char* folders));
    const Imported<int()> StopTool { *this, "Stop" };
    const Imported<bool()> ToolIsRunning { *this, "IsRunning" };

    std::string ownPath, homeFolder, optionFolders;
};

// Lets the user choose options before the simulation starts.
class CChoiceboxLibrary : public CLibrary {
public:
    void SetConfiguration(const std::string& path) { text = path; }
    bool IsRunning() override { return true; }
    std::string
    GetCommandLine(); // what was chosen, as the simulation's command line, or else the configuration's path

    IMPORTED(SetIcon, void(HICON icon));
    IMPORTED(SetWindowTitle, void(const char* title));

protected:
    int OnStart(HWND, int) override { return Keep(Run(0, text.empty() ? nullptr : text.c_str())); }

private:
    IMPORTED(Run, const char*(int, const char* configuration));
    IMPORTED(GetOption, const char*());

    bool Keep(const char* answer);

    std::string text; // first the configuration's path, then what was chosen
};

// Writes a report when the program crashes. Being loaded is all that it needs.
class CCrashnetLibrary : public CLibrary { };
