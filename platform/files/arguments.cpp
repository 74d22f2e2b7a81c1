#include "platform/files/arguments.h"

namespace Layer {

static bool IsBlank(char character) { return character == ' ' || character == '\t'; }

std::vector<std::string> SplitArguments(const std::string& commandLine)
{
    std::vector<std::string> arguments;
    bool inside = false, quoted = false;
    size_t backslashes = 0;
    for (char character : commandLine) {
        if (IsBlank(character) && !quoted) {
            inside = false;
            backslashes = 0;
            continue;
        }
        if (!inside)
            arguments.emplace_back();
        inside = true;
        std::string& argument = arguments.back();
        if (character != '"') {
            backslashes = character == '\\' ? backslashes + 1 : 0;
            argument += character;
            continue;
        }
        argument.resize(argument.size() - (backslashes + 1) / 2); // in front of a quote they count by pairs
        if (backslashes % 2)
            argument += '"';
        else
            quoted = !quoted;
        backslashes = 0;
    }
    return arguments;
}

static std::string Quoted(const std::string& argument)
{
    if (!argument.empty() && argument.find_first_of(" \t\"") == std::string::npos)
        return argument;
    std::string text = "\"";
    size_t backslashes = 0;
    for (char character : argument) {
        if (character == '"')
            text.append(backslashes + 1, '\\');
        backslashes = character == '\\' ? backslashes + 1 : 0;
        text += character;
    }
    return text.append(backslashes, '\\') + '"';
}

std::string JoinArguments(const std::vector<std::string>& arguments)
{
    std::string commandLine;
    for (const std::string& argument : arguments)
        commandLine += (commandLine.empty() ? "" : " ") + Quoted(argument);
    return commandLine;
}

}
