#include "launcher/launcher.h"

static std::string BehindProgramName(const std::string& commandLine)
{
    size_t start = commandLine.find(' ', commandLine.starts_with('"') ? commandLine.find('"', 1) : 0);
    return start == std::string::npos ? "" : commandLine.substr(start + 1);
}

int main() { return CLauncher(GetModuleHandleA(nullptr)).Run(BehindProgramName(GetCommandLineA())); }
