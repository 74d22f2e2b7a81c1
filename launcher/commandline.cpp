#include "launcher/commandline.h"

#include <windows.h>

std::vector<std::string> SplitCommandLine(const std::string& commandLine)
{
    std::vector<std::string> arguments;
    bool inside = false, quoted = false;
    for (char character : commandLine) {
        bool separates = character == ' ' && !quoted;
        if (!separates && !inside)
            arguments.emplace_back();
        inside = !separates;
        if (character == '"')
            quoted = !quoted;
        else if (inside)
            arguments.back() += character;
    }
    return arguments;
}

static bool StartsWith(const std::string& argument, const std::string& option)
{
    return lstrcmpiA(argument.substr(0, option.size()).c_str(), option.c_str()) == 0;
}

// The rest of the argument, or else the next one, unless that is an option itself.
static std::string ValueOf(const std::vector<std::string>& arguments, size_t& at, const std::string& option)
{
    size_t start = arguments[at].find_first_not_of(' ', option.size());
    if (start != std::string::npos)
        return arguments[at].substr(start);
    return at + 1 < arguments.size() && arguments[at + 1][0] != '-' ? arguments[++at] : "";
}

StartOptions ParseCommandLine(const std::string& commandLine)
{
    StartOptions options;
    std::vector<std::string> arguments = SplitCommandLine(commandLine);
    for (size_t at = 0; at < arguments.size(); at++) {
        if (StartsWith(arguments[at], "-dll")) {
            const bool isFirst = at == 0;
            const std::string library = ValueOf(arguments, at, "-dll");
            if (isFirst)
                options.home = library;
            if (!library.empty())
                options.library = library;
        } else if (StartsWith(arguments[at], "-config")) {
            options.choices = ValueOf(arguments, at, "-config");
        } else if (StartsWith(arguments[at], "-v")) {
            options.verbose = true;
        } else if (arguments[at].find("Hotaid.dll") != std::string::npos) {
            options.hotaid = arguments[at];
        }
    }
    return options;
}
