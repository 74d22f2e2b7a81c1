#pragma once

#include "kest/generic/include/text.h"
#include "tools/panellist/rows.h"

#include <algorithm>
#include <openfile.h>
#include <programtext.h>

// The lines of a list, without the blanks before them.
class ListLines {
public:
    explicit ListLines(const std::filesystem::path& path)
        : path(path)
        , isPanel(LowerCase(path.extension().string()) == ".ibs")
    {
        const std::optional<std::string> stored = ReadWholeFile(path.string());
        if (!stored)
            throw WrongLine(path.string() + ": this list can't be read");
        text = ProgramText(*stored);
        rest = text;
    }

    bool Next(std::string& record)
    {
        if (rest.empty())
            return false;
        record = TakePhysical();
        firstLine = line;
        while (isPanel && record.ends_with('\\') && !rest.empty()) { // a panel's record goes on
            const std::string_view more = TakePhysical();
            if (!IsComment(more))
                record.replace(record.size() - 1, 1, more);
        }
        return true;
    }

    ListPlace Place() const { return { path, firstLine }; }

    static bool IsComment(std::string_view line) { return line.starts_with('/'); }

private:
    std::string_view TakePhysical()
    {
        line++;
        const std::string_view taken = TakeLine(rest);
        return taken.substr(std::min(taken.find_first_not_of(" \t"), taken.size()));
    }

    const std::filesystem::path& path;
    const bool isPanel;
    std::string text;
    std::string_view rest;
    int line = 0, firstLine = 0;
};
