// The settings that user.cfg, options.dat and the command line give the program.
#include "kest/main/application.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/version.h"
#include "kest/main/folders.h"

template <typename T> struct Setting {
    const char* key;
    T SimSettingsRecord::*field;
};

using Settings = SimSettingsRecord;

static const Setting<std::string> folders[] = {
    { "PATH_EXE", &Settings::PATH_EXE },
    { "PATH_WND", &Settings::PATH_WND },
    { "PATH_FLTPLN", &Settings::PATH_FLTPLN },
    { "PATH_PCX", &Settings::PATH_PCX },
    { "PATH_LPN", &Settings::PATH_LPN },
    { "PATH_SNP", &Settings::PATH_SNP },
    { "PATH_NDB", &Settings::PATH_NDB },
    { "PATH_CFG", &Settings::PATH_CFG },
    { "PATH_TMP", &Settings::PATH_TMP },
    { "PATH_DR", &Settings::PATH_DR },
    { "PATH_FFSLINK", &Settings::PATH_FFSLINK },
};

static const Setting<std::string> foldersOfBothFiles[] = {
    { "PATH_DSP", &Settings::PATH_DSP },
    { "PATH_IBS", &Settings::PATH_IBS },
};

static const char* const dataFolders[] = { "PATH_DATA", "PATH_DATA1", "PATH_DATA2" };

static const Setting<std::string> filesOfBothFiles[] = {
    { "FILE_PALETTE", &Settings::FILE_PALETTE },
    { "FILE_IBS", &Settings::FILE_IBS },
    { "FILE_CDU", &Settings::FILE_CDU },
    { "FILE_IDX", &Settings::FILE_IDX },
    { "FILE_LSNMENU", &Settings::FILE_LSNMENU },
    { "FILE_MAINMENU", &Settings::FILE_MAINMENU },
    { "FILE_STARTUP_LSN", &Settings::FILE_STARTUP_LSN },
    { "FILE_IBISCFG", &Settings::FILE_IBISCFG },
    { "FILE_IBISCFG1", &Settings::FILE_IBISCFG1 },
};

static const struct {
    const char* section;
    Setting<std::string> setting;
    size_t longest; // the rest is cut: other aircraft's modules may have no room for it
} texts[] = {
    { "A/C TYPE", { "AC_MODEL", &Settings::AC_MODEL }, 18 },
    { "ENGINE TYPE", { "AC_ENG", &Settings::AC_ENG }, 18 },
    { "FMS", { "FMS_OP_PROGRAM", &Settings::FMS_OP_PROGRAM }, 23 },
    { "FMS", { "FMS_OP_PROGRAM2", &Settings::FMS_OP_PROGRAM2 }, 23 },
    { "FMS", { "FMS_OP_VER", &Settings::FMS_OP_VER }, 2 },
    { "FMS", { "FMS_CO_DATA", &Settings::FMS_CO_DATA }, 8 },
    { "FMS", { "FMS_FMS_OPC", &Settings::FMS_OPC }, 13 }, // the files spell it so
    { "NDB", { "NDB_ID", &Settings::NDB_ID }, 13 },
    { "NDB", { "NDB_DATE1", &Settings::NDB_DATE1 }, 13 },
    { "NDB", { "NDB_DATE2", &Settings::NDB_DATE2 }, 13 },
    { "DR GENERATOR", { "PROJECT", &Settings::PROJECT }, 48 },
};

static const Setting<float> aircraftDefaults[] = {
    { "DEFAULT_ZFW", &Settings::DEFAULT_ZFW },
    { "DEFAULT_BOW", &Settings::DEFAULT_BOW },
    { "DEFAULT_FW", &Settings::DEFAULT_FW },
    { "DEFAULT_LAT", &Settings::DEFAULT_LAT },
    { "DEFAULT_LON", &Settings::DEFAULT_LON },
    { "DEFAULT_ELEV", &Settings::DEFAULT_ELEV },
    { "DEFAULT_MAGVAR", &Settings::DEFAULT_MAGVAR },
    { "DEFAULT_HDG", &Settings::DEFAULT_HDG },
    { "DEFAULT_WIND_DIR_SUR", &Settings::DEFAULT_WIND_DIR_SUR },
    { "DEFAULT_WIND_DIR_ALT", &Settings::DEFAULT_WIND_DIR_ALT },
    { "DEFAULT_WIND_SPD_SUR", &Settings::DEFAULT_WIND_SPD_SUR },
    { "DEFAULT_WIND_SPD_ALT", &Settings::DEFAULT_WIND_SPD_ALT },
    { "DEFAULT_WIND_ALT_SUR", &Settings::DEFAULT_WIND_ALT_SUR },
    { "DEFAULT_WIND_ALT_ALT", &Settings::DEFAULT_WIND_ALT_ALT },
    { "DEFAULT_OAT_DEV", &Settings::DEFAULT_OAT_DEV },
};

struct Token {
    std::string name, value;
};

// Blanks separate the pieces, but not within quotes.
static std::vector<std::string> PiecesOf(const std::string& commandLine)
{
    std::vector<std::string> pieces(1);
    bool isQuoted = false;
    for (const char c : commandLine) {
        if (c == '"')
            isQuoted = !isQuoted;
        else if (isQuoted || (c != ' ' && c != '\t'))
            pieces.back() += c;
        else
            pieces.emplace_back();
    }
    return pieces;
}

// NAME=VALUE pieces of a command line; the rest doesn't concern the settings.
static std::vector<Token> TokensOf(const std::string& commandLine)
{
    std::vector<Token> tokens;
    for (const std::string& piece : PiecesOf(commandLine)) {
        size_t separator = piece.find('=');
        if (separator != piece.npos)
            tokens.push_back({ piece.substr(0, separator), piece.substr(separator + 1) });
    }
    return tokens;
}

// PATH_ keys go to user.cfg's section DIRECTORY; FILE_ keys, and values that hold either word, to FILE.
static void OverrideFolders(const std::vector<Token>& tokens)
{
    for (const auto& [name, value] : tokens) {
        auto has = [&](const char* word) {
            return name.find(word) != name.npos || value.find(word) != value.npos;
        };
        if (name.find("PATH_") != name.npos)
            UserCfg.Set("DIRECTORY", name.c_str(), value.c_str());
        else if (has("PATH_") || has("FILE_"))
            UserCfg.Set("FILE", name.c_str(), value.c_str());
    }
}

// options.dat names the one section that the command line may change. That is for the modules, which read it
// later: most of the shell's own settings have been taken by now.
static void OverrideOptions(const std::vector<Token>& tokens)
{
    char enabled;
    std::string section;
    OptionsDat.GetCharDef("CMDLINE_OPTIONS", "ENABLE", &enabled, 0);
    OptionsDat.GetString("CMDLINE_OPTIONS", "SECTION", &section);
    if (!enabled || section.empty())
        return;
    for (const auto& [name, value] : tokens)
        OptionsDat.Set(section.c_str(), name.c_str(), value.c_str());
}

// The engine comes by its number, weights in thousands of pounds.
static void OverrideAircraft()
{
    constexpr const char* engines[] = { "GE90-94B", "TRENT 892" }; // as other aircraft's modules know them
    const char* section = "CMDLINE_OPTIONS_OVERWRITE";
    int enabled, engine, zeroFuelWeight, fuelWeight;
    OptionsDat.GetIntDef("CMDLINE_OPTIONS", "ENABLE", &enabled, 0);
    if (!enabled)
        return;
    OptionsDat.GetIntDef(section, "ENG_TYPE", &engine, -1);
    OptionsDat.GetIntDef(section, "DEFAULT_ZFW", &zeroFuelWeight, -1);
    OptionsDat.GetIntDef(section, "DEFAULT_FW", &fuelWeight, -1);
    if (engine >= 0 && engine < int(std::size(engines)))
        SimSettings.AC_ENG = engines[engine];
    if (zeroFuelWeight > 0)
        SimSettings.DEFAULT_ZFW = zeroFuelWeight * 1000.0f;
    if (fuelWeight > 0)
        SimSettings.DEFAULT_FW = fuelWeight * 1000.0f;
}

static void ReadFolder(const COptions& options, const std::string& base, const Setting<std::string>& setting)
{
    GetOptionPath(options, base, "DIRECTORY", setting.key, &(SimSettings.*setting.field));
}

static void ReadFileNames(const COptions& options)
{
    constexpr size_t longest = 253;
    for (const auto& setting : filesOfBothFiles) {
        if (const std::string* name = options.Find("FILE", setting.key))
            SimSettings.*setting.field = name->substr(0, longest);
    }
}

static bool ReportMissing(const COptionFile& file, const std::string& advice)
{
    std::string text = "The option file " + file.GetFilePath() + " was not found.\n" + advice;
    MessageBoxA(nullptr, text.c_str(), "Error", MB_ICONWARNING);
    return false;
}

bool CApplication::LoadConfiguration()
{
    // Nothing of an earlier start may stay.
    SimSettings = {};
    SimSettings.PATH_EXE = published.appFolder;
    UserCfg = COptionFile("user.cfg");
    OptionsDat = COptionFile("options.dat");

    const std::vector<Token> tokens = TokensOf(commandLine);
    if (UserCfg.Load(published.appFolder))
        return ReportMissing(UserCfg, "");
    OverrideFolders(tokens);
    ReadUserConfig();

    published.dataFolder = SimSettings.PATH_DATA[0];
    if (OptionsDat.Load(published.dataFolder))
        return ReportMissing(OptionsDat, "Verify the PATH_DATA in " + published.appFolder + "\\user.cfg.");
    ReadOptions();
    OverrideOptions(tokens);
    OverrideAircraft();
    ReadTitleAndBackground();
    return true;
}

void CApplication::ReadUserConfig()
{
    const std::string& base = published.appFolder;
    for (const auto& setting : folders)
        ReadFolder(UserCfg, base, setting);
    for (const auto& setting : foldersOfBothFiles)
        ReadFolder(UserCfg, base, setting);
    for (size_t i = 0; i < std::size(dataFolders); i++)
        GetOptionPath(UserCfg, base, "DIRECTORY", dataFolders[i], &SimSettings.PATH_DATA[i]);
    lfiPath.clear();
    GetOptionPathList(UserCfg, base, "DIRECTORY", "PATH_LFI", &lfiPath);
    SetSnapshotFolder(SimSettings.PATH_SNP);
    ReadFileNames(UserCfg);
}

void CApplication::ReadOptions()
{
    const std::string& base = published.appFolder;
    for (const auto& setting : foldersOfBothFiles)
        ReadFolder(OptionsDat, base, setting);
    if (lfiPath.empty())
        GetOptionPathList(OptionsDat, base, "DIRECTORY", "PATH_LFI", &lfiPath);
    ReadFileNames(OptionsDat);
    for (const auto& [section, setting, longest] : texts) {
        if (const std::string* text = OptionsDat.Find(section, setting.key))
            SimSettings.*setting.field = text->substr(0, longest);
    }
    for (const auto& setting : aircraftDefaults)
        OptionsDat.GetFloat("A/C DEFAULTS", setting.key, &(SimSettings.*setting.field));
    OptionsDat.GetInt("DR GENERATOR", "PROJECTNUM", &SimSettings.PROJECTNUM);
    OptionsDat.GetChar("A/C DEFAULTS", "GND_POWER", &SimSettings.GND_POWER);
    OptionsDat.GetChar("ENABLE/DISABLE", "HWR_CDU", &SimSettings.HWR_CDU);
    OptionsDat.GetDoubleDef("RTX_EXEC", "ACCEL_FACTOR", &accelFactor, 10);
}

void CApplication::ReadTitleAndBackground()
{
    const std::string product = std::string("Template NEVO (") + programVersion + ")";
    OptionsDat.GetStringDef("LOADING", "APP_TITLE", published.title, sizeof published.title, product.c_str());
    int red, green, blue, exits;
    OptionsDat.GetIntDef("BACKGROUND", "RED", &red, 65);
    OptionsDat.GetIntDef("BACKGROUND", "GREEN", &green, 65);
    OptionsDat.GetIntDef("BACKGROUND", "BLUE", &blue, 65);
    OptionsDat.GetIntDef("ENABLE/DISABLE", "EXIT_TO_PARENT", &exits, 1);
    published.backgroundColour = RGB(red, green, blue);
    exitToParent = exits != 0;
}
