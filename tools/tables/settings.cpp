#include "tools/tables/settings.h"

#include "kest/generic/include/text.h"

#include <set>

void ReadSettings(const std::string& path, std::span<const Setting> settings)
{
    std::set<const Setting*> found;
    std::string section;
    Table table(path);
    table.ReadLines([&] {
        const std::string text = table.Rest();
        const std::string line(WithoutBlanks(std::string_view(text).substr(0, text.find(';'))));
        if (line.empty())
            return;
        if (line.starts_with('[') && line.ends_with(']')) {
            section = line.substr(1, line.size() - 2);
            return;
        }
        const size_t equals = line.find('=');
        if (equals == line.npos)
            table.Fail("'" + line + "' is neither a [SECTION] nor KEY = VALUE");
        const std::string key(WithoutBlanks(std::string_view(line).substr(0, equals)));
        const auto setting = std::ranges::find_if(settings, [&](const Setting& each) {
            return SameIgnoringCase(each.section, section) && SameIgnoringCase(each.key, key);
        });
        if (setting == settings.end())
            table.Fail("there is no " + key + " in [" + section + "]");
        if (found.contains(&*setting))
            table.Fail(key + " is there already");
        setting->value = table.ToNumber(
            WithoutBlanks(std::string_view(line).substr(equals + 1)), setting->key, setting->range);
        found.insert(&*setting);
    });
    for (const Setting& setting : settings) {
        if (!found.contains(&setting))
            throw WrongLine(path + ": " + setting.key + " is missing in [" + setting.section + "]");
    }
}
