// panellist LIST FILE: writes a list of panels or of layouts, whose numbers it counts.
//
// In the list "nnn" stands for a record's own number, or for how many records there are. A line "include
// LIST" takes the records of another list in the same folder; a panel that is then named again replaces the
// first one. What is wrong in a row, the trainer says itself.
#include "kest/generic/include/text.h"
#include "tools/tables/table.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <openfile.h>
#include <programtext.h>
#include <vector>

using Lines = std::vector<std::string>;

constexpr std::string_view number = "nnn";

// "VARE" of "@VARE_nnn:" and of "@VAREnnn:"; nothing of any other line.
static std::string KindOf(std::string_view line)
{
    const std::string_view name = line.substr(0, line.find(':'));
    if (!name.starts_with('@') || !name.ends_with(number))
        return "";
    const std::string_view kind = name.substr(1, name.size() - 1 - number.size());
    return std::string(kind.substr(0, kind.find('_')));
}

// "{PFD}" of "@VARE_nnn:pfd.ibs,{PFD}0,45,640,570".
static std::string PanelOf(const std::string& line)
{
    const size_t open = line.find('{'), close = line.find('}');
    return KindOf(line) == "VARE" && open < close ? line.substr(open, close - open) : "";
}

static void AddLine(Lines& lines, const std::string& line)
{
    const std::string panel = PanelOf(line);
    const auto first = std::ranges::find_if(
        lines, [&](const std::string& other) { return !panel.empty() && PanelOf(other) == panel; });
    if (first == lines.end())
        lines.push_back(line);
    else
        *first = line;
}

static Lines ReadList(const std::filesystem::path& path)
{
    constexpr std::string_view include = "include ";
    const std::optional<std::string> stored = ReadWholeFile(path.string());
    if (!stored)
        throw WrongLine(path.string() + ": this list can't be read");
    const std::string text = ProgramText(*stored);
    Lines lines;
    for (std::string_view rest = text; !rest.empty();) {
        const std::string line(WithoutBlanks(TakeLine(rest)));
        if (!line.starts_with(include)) {
            AddLine(lines, line);
            continue;
        }
        for (const std::string& included : ReadList(path.parent_path() / line.substr(include.size()))) {
            if (!included.starts_with("@QXVIBIS"))
                AddLine(lines, included);
        }
    }
    return lines;
}

static void PutNumber(std::string& line, int value, const char* format = "%03d")
{
    char digits[12];
    snprintf(digits, sizeof digits, format, value);
    if (const size_t place = line.find(number); place != line.npos)
        line.replace(place, number.size(), digits);
}

// The rows of a layout are numbered from its own line on.
static void CountRecords(Lines& lines)
{
    constexpr const char *layout = "CONFIG", *row = "VARE";
    std::map<std::string, int> counts;
    std::string* openLayout = nullptr;
    auto closeLayout = [&] {
        if (openLayout)
            PutNumber(*openLayout, counts[row], "%d");
    };
    for (std::string& line : lines) {
        const std::string kind = KindOf(line);
        if (kind.empty())
            continue;
        PutNumber(line, counts[kind]++);
        if (kind == layout) {
            closeLayout();
            openLayout = &line;
            counts[row] = 0;
        }
    }
    closeLayout();
    for (std::string& line : lines) { // "@CONFIG:@CONFIG_nnn"
        for (const auto& [kind, count] : counts) {
            if (const size_t place = line.find("@" + kind + "_nnn"); place != line.npos) {
                std::string rest = line.substr(place);
                PutNumber(rest, count);
                line.replace(place, line.npos, rest);
            }
        }
    }
}

int main(int count, char** arguments)
{
    if (count != 3) {
        fprintf(stderr, "usage: panellist LIST FILE\n");
        return 2;
    }
    try {
        Lines lines = ReadList(arguments[1]);
        if (lines.empty() || !lines[0].starts_with("@QXVIBISv1.0")) // the trainer wouldn't start with it
            throw WrongLine(std::string(arguments[1]) + ":1: the first line is @QXVIBISv1.0");
        CountRecords(lines);
        std::ofstream file(arguments[2], std::ios::binary);
        for (const std::string& line : lines)
            file << line << '\n';
        if (!file.flush())
            throw WrongLine(std::string(arguments[2]) + " could not be written");
    } catch (const std::exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
