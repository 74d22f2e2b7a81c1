#include "menu.h"

#include <windows.h>

static std::string Item(int flags, int command = 0, const std::string& text = "")
{
    const WORD words[] = { WORD(flags), WORD(command) };
    return std::string(reinterpret_cast<const char*>(words), sizeof words) + text + '\0';
}

static int FlagsIn(const Line& line, size_t firstWord)
{
    int flags = 0;
    for (size_t at = firstWord; at < line.words.size(); at++) {
        const std::string& word = line.words[at];
        if (word != "grey" && word != "checked")
            throw ScriptError(line, "'" + word + "' is neither grey nor checked");
        flags |= word == "grey" ? MF_GRAYED : MF_CHECKED;
    }
    return flags;
}

std::string CompileMenu(std::span<const Line> lines, size_t& at)
{
    const Line& first = lines[at];
    std::string bytes;
    while (++at < lines.size()) {
        const Line& line = lines[at];
        const std::string& word = line.words[0];
        if (word == "end")
            return bytes + Item(MF_END);
        if (word == "item")
            bytes += Item(FlagsIn(line, 3), NumberIn(line, 1), WordIn(line, 2));
        else if (word == "separator")
            bytes += Item(MF_SEPARATOR);
        else if (word == "popup")
            bytes += Item(MF_POPUP | FlagsIn(line, 2), 0, WordIn(line, 1)) + CompileMenu(lines, at);
        else
            throw ScriptError(line, "'" + word + "' can't stand in a menu");
    }
    throw ScriptError(first, "the menu has no 'end'");
}
