#include "tools/panellist/rows.h"

#include "kest/generic/include/text.h"

#include <algorithm>
#include <fstream>

namespace fs = std::filesystem;

static std::string InCapitals(std::string_view text)
{
    std::string capitals(text);
    std::ranges::transform(capitals, capitals.begin(), [](unsigned char letter) { return toupper(letter); });
    return capitals;
}

static bool IsRow(std::string_view line)
{
    const size_t colon = line.find(':');
    return line.starts_with("@VARE") && colon != line.npos && colon > 5;
}

static std::string_view NameInBraces(std::string_view line)
{
    const size_t open = line.find('{'), close = line.find('}');
    return IsRow(line) && open < close && close != line.npos ? line.substr(open + 1, close - open - 1) : "";
}

std::set<std::string> PanelsListedIn(const fs::path& folder)
{
    std::set<std::string> panels;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() != ".ibs")
            continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            panels.insert(InCapitals(NameInBraces(line)));
    }
    return panels;
}

static std::string_view NextField(std::string_view& rest)
{
    const size_t comma = std::min(rest.find(','), rest.size());
    const std::string_view field = rest.substr(0, comma);
    rest.remove_prefix(std::min(comma + 1, rest.size()));
    return WithoutBlanks(field);
}

static void CheckPlace(std::string_view rest, const ListPlace& place)
{
    for (const char* what : { "x", "y", "a width", "a height" }) {
        const std::string_view field = NextField(rest);
        if (!NumberOf(field))
            throw WrongLine(place.path.string() + ":" + std::to_string(place.line)
                + ": behind the panel stand x, y, " + "width and height, and " + what + " isn't '"
                + std::string(field) + "'");
    }
}

void CheckRow(std::string_view line, const ListPlace& place, const std::set<std::string>& panels)
{
    auto fail = [&](const std::string& reason) {
        throw WrongLine(place.path.string() + ":" + std::to_string(place.line) + ": " + reason);
    };
    const std::string_view text = WithoutBlanks(line);
    if (!text.empty() && text[0] != '@' && !text.starts_with("//"))
        fail("a line begins with '@', or with '//' when it is a comment, and not like '" + std::string(text)
            + "'");
    if (!IsRow(line))
        return;
    std::string_view rest = line.substr(line.find(':') + 1);
    const std::string_view name = NextField(rest);
    if (const std::string_view braced = NameInBraces(line); !braced.empty()) {
        const fs::path file = place.path.parent_path() / std::string(name);
        if (!fs::exists(file) && !fs::exists(fs::path(file).replace_extension(".panel")))
            fail("there is no " + std::string(name) + " here, and no description for it");
        return CheckPlace(rest.substr(rest.find('}') + 1), place);
    }
    if (!panels.contains(InCapitals(name.substr(0, name.find('.')))))
        fail("no list here names a panel " + std::string(name));
    CheckPlace(rest, place);
}
