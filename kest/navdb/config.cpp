#include "kest/navdb/config.h"

#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/navdb/settings.h"

#include <openfile.h>
#include <programtext.h>

NdbConfig ndbConfig;

struct Key {
    std::string_view name;
    void (*set)(NdbConfig& config, std::string_view value);
};

static char First(std::string_view value) { return value.empty() ? 0 : value[0]; }

static const Key keys[] = {
    { "@NDB_IDENT", [](NdbConfig& config, std::string_view value) { config.ident = value.substr(0, 15); } },
    { "@CYCLE_NUM",
        [](NdbConfig& config, std::string_view value) { config.cycleNumber = LeadingNumber<int>(value); } },
    { "@CYCLE1_DATE",
        [](NdbConfig& config, std::string_view value) { config.cycle1Date = value.substr(0, 15); } },
    { "@CYCLE2_DATE",
        [](NdbConfig& config, std::string_view value) { config.cycle2Date = value.substr(0, 15); } },
    { "@USING_CYCLE",
        [](NdbConfig& config, std::string_view value) { config.cycleInUse = First(value) & 3; } },
    { "@USING_VENDER", [](NdbConfig& config, std::string_view value) { config.vendor = First(value); } },
    { "@REGION_1", [](NdbConfig& config, std::string_view value) { config.region1 = value.substr(0, 19); } },
    { "@REGION_2", [](NdbConfig& config, std::string_view value) { config.region2 = value.substr(0, 19); } },
    { "@NAV_DB_TYPE",
        [](NdbConfig& config, std::string_view value) {
            if (!value.empty())
                config.databaseType = value[0];
        } },
};

// Calls visit(key, value) for every line with a '='.
template <typename Visit> static void EachSetting(std::string_view text, Visit visit)
{
    while (!text.empty()) {
        std::string_view line = TakeLine(text);
        if (size_t equals = line.find('='); equals != line.npos)
            visit(line.substr(0, equals), line.substr(equals + 1));
    }
}

int NDBreadConfig()
{
    if (ndbSettings.homeFolder.empty())
        ndbSettings.homeFolder = ndbSettings.folder;

    std::optional<std::string> text = ReadWholeFile(ndbSettings.folder + "\\config.ndb");
    if (!text)
        text = ReadWholeFile(ndbSettings.folder + "\\ndbgen.cfg");
    if (!text)
        return 1;

    ndbConfig = {};
    ndbConfig.wasRead = true;
    EachSetting(ProgramText(*text), [](std::string_view name, std::string_view value) {
        for (const Key& key : keys) {
            if (key.name == name)
                key.set(ndbConfig, value);
        }
    });
    return 0;
}

static std::optional<std::string> IdentOf(const std::string& folder)
{
    std::optional<std::string> text = ReadWholeFile(folder + "\\config.ndb");
    if (!text)
        return {};
    std::optional<std::string> ident;
    EachSetting(ProgramText(*text), [&](std::string_view name, std::string_view value) {
        if (name == "@NDB_IDENT" && !ident)
            ident = value.substr(0, 20);
    });
    return ident.value_or("");
}

bool NDBsameIdent(const std::string& folder, const std::string& other)
{
    std::optional<std::string> ident = IdentOf(folder);
    return ident && ident == IdentOf(other);
}
