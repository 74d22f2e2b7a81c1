#include "launcher/outsideprograms.h"

#include <algorithm>

static constexpr int mostApplications = 1000; // however many the file claims

static std::string TextOption(const COptions& options, const std::string& section, const char* key)
{
    const std::string* value = options.Find(section.c_str(), key);
    return value ? *value : "";
}

void CReaperLibrary::ReadApplications(const COptions& options)
{
    int count = 0;
    options.GetIntDef("LAUNCH_EXTERNAL_APPLICATIONS", "NUMBEROFAPPLICATIONS", &count, 0);
    for (int number = 1; number <= std::min(count, mostApplications); number++) {
        std::string section = "APPLICATION" + std::to_string(number);
        std::string name = TextOption(options, section, "NAME");
        if (name.empty() || name.find('"') != name.npos) // a quote would end the name in the command line
            continue;
        int launch = 0;
        options.GetIntDef(section.c_str(), "LAUNCH", &launch, 0);
        applications.push_back({ name, name.substr(name.rfind('\\') + 1),
            TextOption(options, section, "ARGUMENTS"), launch == 1 });
    }
}

void CReaperLibrary::KillAll()
{
    for (ExternalApplication& application : applications) {
        if (application.killResult == 0)
            application.killResult = Reaper(application.processName.c_str());
    }
}

void CReaperLibrary::LaunchAll()
{
    STARTUPINFOA startup;
    GetStartupInfoA(&startup);
    for (ExternalApplication& application : applications) {
        if (!application.launches)
            continue;
        char path[MAX_PATH] = "";
        GetFullPathNameA(application.name.c_str(), sizeof path, path, nullptr);
        std::string commandLine = "\"" + std::string(path) + "\" " + application.arguments;
        PROCESS_INFORMATION process;
        if (!CreateProcessA(
                nullptr, commandLine.data(), nullptr, nullptr, TRUE, 0, nullptr, nullptr, &startup, &process))
            continue;
        CloseHandle(process.hThread);
        CloseHandle(process.hProcess);
        application.killResult = 0; // the shutdown ends it
    }
}
