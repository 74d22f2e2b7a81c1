// checksettings KEYS SETTINGS COPY: copies a file of settings when each of its lines can be used.
#include "kest/generic/include/text.h"
#include "tools/tables/table.h"

#include <algorithm>
#include <cstdio>
#include <openfile.h>
#include <programtext.h>
#include <vector>

struct Key {
    std::string name;
    std::optional<Range> range; // of a number
};

struct Section {
    std::vector<std::string> names;
    std::vector<Key> keys;
};

// In the pattern '#' stands for a number, and '*' for any text.
static bool Fits(std::string_view text, std::string_view pattern)
{
    if (pattern.empty())
        return text.empty();
    if (pattern[0] == '*')
        return Fits(text, pattern.substr(1)) || (!text.empty() && Fits(text.substr(1), pattern));
    if (pattern[0] == '#') {
        const size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
        return digits > 0 && Fits(text.substr(digits), pattern.substr(1));
    }
    return !text.empty() && SameIgnoringCase(text.substr(0, 1), pattern.substr(0, 1))
        && Fits(text.substr(1), pattern.substr(1));
}

static std::string_view HeadingIn(std::string_view line)
{
    return line.starts_with('[') ? WithoutBlanks(line.substr(1, line.find(']') - 1)) : std::string_view();
}

static std::vector<Section> ReadKeys(const char* path)
{
    std::vector<Section> sections;
    Table line(path, Table::Comments::WholeLines);
    line.ReadLines([&] {
        const std::string word = line.Word();
        if (word.starts_with('[')) {
            if (sections.empty() || !sections.back().keys.empty())
                sections.emplace_back();
            const std::string rest = line.Rest();
            sections.back().names.emplace_back(HeadingIn(rest.empty() ? word : word + ' ' + rest));
            return;
        }
        Key& key = sections.back().keys.emplace_back();
        key.name = word;
        if (line.MoreWords()) {
            const double lowest = line.Number("the lowest value", { -1e9, 1e9 });
            key.range = { lowest, line.Number("the highest value", { -1e9, 1e9 }) };
        }
    });
    return sections;
}

// Of two sections or keys with one name the trainer reads the first.
static bool IsRepeated(std::vector<std::string>& names, std::string_view name)
{
    const bool isKnown
        = std::ranges::any_of(names, [&](const std::string& other) { return SameIgnoringCase(other, name); });
    names.emplace_back(name);
    return isKnown;
}

static void Check(const std::string& keysFile, const char* path)
{
    const std::vector<Section> known = ReadKeys(keysFile.c_str());
    const Section* section = nullptr;
    std::string heading;
    std::vector<std::string> headings, keys;
    Table table(path, Table::Comments::WholeLines, ProgramText); // as the trainer reads it
    table.ReadLines([&] {
        const std::string text = table.Rest();
        const std::string_view line
            = WithoutBlanks(std::string_view(text).substr(0, text.find_first_of(";#")));
        if (line.empty())
            return;
        if (line.starts_with('[')) {
            section = nullptr;
            heading = HeadingIn(line);
            keys.clear();
            if (line.find(']') == line.npos)
                table.Fail("the ']' is missing behind [" + heading);
            const auto found = std::ranges::find_if(known, [&](const Section& each) {
                return std::ranges::any_of(
                    each.names, [&](const std::string& name) { return Fits(heading, name); });
            });
            section = found == known.end() ? nullptr : &*found;
            if (!section)
                table.Fail(
                    "there is no section [" + heading + "]; those that there are stand in " + keysFile);
            if (IsRepeated(headings, heading))
                table.Fail("[" + heading + "] has begun above, and its lines belong there");
            return;
        }
        const size_t equals = line.find('=');
        if (equals == line.npos)
            table.Fail("'" + std::string(line) + "' is neither a [SECTION] nor KEY=VALUE");
        if (heading.empty())
            table.Fail("'" + std::string(line) + "' belongs below the heading of its [SECTION]");
        if (!section)
            return; // its heading was wrong already
        const std::string_view name = WithoutBlanks(line.substr(0, equals)),
                               value = WithoutBlanks(line.substr(equals + 1));
        const auto key
            = std::ranges::find_if(section->keys, [&](const Key& each) { return Fits(name, each.name); });
        if (key == section->keys.end())
            table.Fail(
                "there is no " + std::string(name) + " in [" + heading + "]; its keys stand in " + keysFile);
        if (!value.empty() && IsRepeated(keys, name))
            table.Fail(std::string(name) + " stands in [" + heading + "] already");
        if (key->range && !value.empty())
            table.ToNumber(value, key->name.c_str(), *key->range);
    });
}

int main(int count, char** arguments)
try {
    if (count != 4)
        throw WrongLine("usage: checksettings KEYS SETTINGS COPY");
    Check(arguments[1], arguments[2]);
    if (!ReplaceWholeFile(arguments[3], ReadWholeFile(arguments[2]).value()))
        throw WrongLine(std::string("cannot write ") + arguments[3]);
    return 0;
} catch (const std::exception& wrong) {
    fprintf(stderr, "%s\n", wrong.what());
    return 1;
}
