#include "tools/panellist/rows.h"

#include "tools/panellist/listlines.h"

#include <algorithm>
#include <openfile.h>

namespace fs = std::filesystem;

std::string ListPlace::Say(const std::string& reason) const
{
    return path.string() + ":" + std::to_string(line) + ": " + TerminalText(reason);
}

static std::string InCapitals(std::string_view text)
{
    std::string capitals(text);
    std::ranges::transform(capitals, capitals.begin(), [](unsigned char letter) { return toupper(letter); });
    return capitals;
}

bool IsRow(std::string_view line)
{
    const size_t colon = line.find(':');
    return line.starts_with("@VARE") && colon != line.npos && colon > 5;
}

// Of a panel's list, and not of a layout.
static bool NamesFile(std::string_view row) { return row.starts_with("@VARE_"); }

// Without the caption that may stand behind it.
static std::string_view NameInBraces(std::string_view row)
{
    const std::string_view name = row.substr(std::min(row.find('{'), row.size() - 1) + 1);
    return name.substr(0, name.find_first_of("/}"));
}

static std::string_view NextField(std::string_view& rest)
{
    const size_t comma = std::min(rest.find(','), rest.size());
    const std::string_view field = rest.substr(0, comma);
    rest.remove_prefix(std::min(comma + 1, rest.size()));
    return WithoutBlanks(field);
}

static std::string_view Stem(std::string_view file) { return file.substr(0, file.find('.')); }

fs::path ReadyPanels(const fs::path& folder) { return folder.parent_path() / "program/data/panels"; }

static bool HasFile(const fs::path& folder, std::string_view name)
{
    return OpenFilePath((folder / std::string(name)).string(), "rb") != nullptr; // in any letter case
}

static bool IsDescribed(const fs::path& folder, std::string_view name)
{
    return HasFile(folder, std::string(Stem(name)) + ".panel");
}

static bool IsThere(const fs::path& folder, std::string_view name)
{
    return IsDescribed(folder, name) || HasFile(folder, name) || HasFile(ReadyPanels(folder), name);
}

// The trainer finds a panel by its name and by that of its file.
static void AddPanelsOf(const fs::path& list, const fs::path& folder, std::set<std::string>& panels)
{
    ListLines lines(list);
    for (std::string record; lines.Next(record);) {
        const std::string_view row = record;
        if (!IsRow(row) || !NamesFile(row))
            continue;
        std::string_view rest = row.substr(row.find(':') + 1);
        const std::string_view name = NextField(rest);
        if (IsThere(folder, name))
            panels.insert({ InCapitals(Stem(name)), InCapitals(NameInBraces(row)) });
    }
}

std::set<std::string> PanelsListedIn(const fs::path& folder)
{
    std::set<std::string> panels;
    std::error_code isNotThere;
    for (const fs::path& each : { folder, ReadyPanels(folder) }) {
        for (const fs::directory_entry& entry : fs::directory_iterator(each, isNotThere)) {
            const std::string ending = LowerCase(entry.path().extension().string());
            if ((ending == ".ibs" || ending == ".list") && entry.is_regular_file(isNotThere))
                AddPanelsOf(entry, folder, panels);
        }
    }
    return panels;
}

static void CheckPlace(std::string_view rest, const ListPlace& place)
{
    for (const char* what : { "x", "y", "a width", "a height" }) {
        const std::string_view field = NextField(rest);
        if (!NumberOf(field))
            place.Fail("behind the panel stand x, y, width and height, and " + std::string(what) + " isn't '"
                + std::string(field) + "'");
    }
}

static void CheckPanelFile(std::string_view name, const ListPlace& place)
{
    const fs::path folder = place.path.parent_path();
    const std::string made = std::string(Stem(name)) + ".ibs";
    if (!IsThere(folder, name))
        place.Fail("there is no " + std::string(name) + " here, and no description for it");
    if (IsDescribed(folder, name) && !SameIgnoringCase(name, made))
        place.Fail("the panel's file is called " + made + " here, and not " + std::string(name));
}

void CheckRow(std::string_view row, const ListPlace& place, const std::set<std::string>& panels)
{
    std::string_view rest = row.substr(row.find(':') + 1);
    const std::string_view name = NextField(rest);
    if (NamesFile(row))
        CheckPanelFile(name, place);
    else if (!panels.contains(InCapitals(Stem(name))))
        place.Fail("no list here names a panel " + std::string(name));
    const size_t brace = rest.find('}');
    CheckPlace(brace == rest.npos ? rest : rest.substr(brace + 1), place);
}
