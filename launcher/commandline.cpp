#include "launcher/commandline.h"

#include <utility>
#include <windows.h>

std::vector<Argument> SplitCommandLine(const std::string& commandLine)
{
    std::vector<Argument> arguments;
    size_t blanks = 0;
    bool quoted = false;
    for (char character : commandLine) {
        if (character == ' ' && !quoted) {
            blanks++;
            continue;
        }
        if (blanks > 0 || arguments.empty())
            arguments.push_back({ .blanksBefore = std::exchange(blanks, 0) });
        if (character == '"') {
            quoted = !quoted;
            arguments.back().isQuoted = true;
        } else {
            arguments.back().text += character;
        }
    }
    return arguments;
}

static bool NamesHotaid(const Argument& argument)
{
    return argument.text.find("Hotaid.dll") != std::string::npos;
}

static bool StartsWith(const std::string& argument, const std::string& option)
{
    return lstrcmpiA(argument.substr(0, option.size()).c_str(), option.c_str()) == 0;
}

// An option's value: the rest of its argument, or else the next one, unless that is an option itself.
static std::string ValueOf(const std::vector<Argument>& arguments, size_t& at, const std::string& option)
{
    size_t start = arguments[at].text.find_first_not_of(' ', option.size());
    if (start != std::string::npos)
        return arguments[at].text.substr(start);
    return at + 1 < arguments.size() && arguments[at + 1].text[0] != '-' ? arguments[++at].text : "";
}

static bool NamesLibrary(const std::string& path)
{
    constexpr size_t length = 4;
    return path.size() > length && lstrcmpiA(path.c_str() + path.size() - length, ".dll") == 0;
}

static bool IsSetting(const Argument& argument) { return argument.text.find('=') != std::string::npos; }

// An unquoted value may hold blanks, up to the next option, setting or quotes; a library's ends with ".dll".
static std::string WholeValueOf(const std::vector<Argument>& arguments, size_t& at, const std::string& option)
{
    std::string value = ValueOf(arguments, at, option);
    for (; !arguments[at].isQuoted && !NamesLibrary(value) && at + 1 < arguments.size(); at++) {
        const Argument& next = arguments[at + 1];
        if (next.isQuoted || next.text[0] == '-' || IsSetting(next) || NamesHotaid(next))
            break;
        value += std::string(next.blanksBefore, ' ') + next.text;
    }
    return value;
}

StartOptions ParseCommandLine(const std::string& commandLine)
{
    StartOptions options;
    std::vector<Argument> arguments = SplitCommandLine(commandLine);
    for (size_t at = 0; at < arguments.size(); at++) {
        if (StartsWith(arguments[at].text, "-dll")) {
            const bool beginsLine = at == 0 && StartsWith(commandLine, "-dll");
            const std::string library = WholeValueOf(arguments, at, "-dll");
            if (beginsLine)
                options.homeLibrary = library;
            if (!library.empty())
                options.library = library;
        } else if (StartsWith(arguments[at].text, "-config")) {
            options.choices = WholeValueOf(arguments, at, "-config");
        } else if (StartsWith(arguments[at].text, "-v")) {
            options.verbose = true;
        } else if (NamesHotaid(arguments[at])) {
            options.hotaid = arguments[at].text;
        }
    }
    return options;
}
