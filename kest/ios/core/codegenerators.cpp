#include "kest/ios/core/codegenerators.h"

#include "kest/ios/core/configuration.h"
#include "kest/main/core/lastpress.h"

#include <openfile.h>
#include <shellapi.h>

struct Snippet {
    const char* file;
    std::string note;
    std::string lookUp; // a call that takes the name
    const char* question;
};

static void Generate(
    const IOSConfiguration& config, const std::vector<IOSItem>& systems, const Snippet& snippet)
{
    if (systems.empty() || !MayKeep())
        return;
    const std::string heading = "// Copy the following code to your input file.\n// " + snippet.note;
    std::string once = heading + ": place the code inside your firstpass\n";
    std::string always = heading + ": place the code outside your firstpass\n";
    for (const IOSItem& system : systems) {
        if (!IsOffered(system))
            continue;
        once += snippet.lookUp + "(\"" + (system.name.empty() ? system.description : system.name) + "\");\n";
        always += snippet.question;
    }
    const std::string path = config.dataFolder + "\\" + snippet.file;
    if (ReplaceWholeFile(path, once + "\n" + always + "\n"))
        ShellExecuteA(nullptr, "open", path.c_str(), nullptr, nullptr, SW_SHOWNORMAL);
}

void GenerateDoorCode(const IOSConfiguration& config)
{
    Generate(config, config.doors,
        { "doorcode.cpp", "NOTE", "your_door_index = GIOS->GetDoorIndex",
            "your_door_flag = GIOS->IsDoorClosed(your_door_index);\n" });
}

void GenerateSystemResetCode(const IOSConfiguration& config)
{
    Generate(config, config.resetSystems,
        { "systemresetcode.cpp", "IMPORTANT", "your_system_index = GIOS->GetSystemResetIndex",
            "your_system_flag = GIOS->IsSystemReset(your_system_index);\n" });
}
