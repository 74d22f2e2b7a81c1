#include "kest/main/legacyconfig.h"

#include "kest/components/dynamiclibrary.h"
#include "kest/components/warning.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/main/core/createfolder.h"
#include "kest/main/core/simsettings.h"

#include <openfile.h>
#include <programtext.h>

using Settings = SimSettingsRecord;

template <typename Value> struct LegacyKey {
    std::string_view key;
    Value Settings::*field;
    size_t longest = 0; // of a text
};

constexpr size_t longestPath = 254;

constexpr LegacyKey<std::string> texts[] = {
    { "@AC_MODEL", &Settings::AC_MODEL, 19 },
    { "@AC_LESSON_MODEL", &Settings::AC_LESSON_MODEL, 19 },
    { "@AC_ENG", &Settings::AC_ENG, 19 },
    { "@PATH_EXE", &Settings::PATH_EXE, longestPath },
    { "@PATH_WND", &Settings::PATH_WND, longestPath },
    { "@PATH_FLTPLN", &Settings::PATH_FLTPLN, longestPath },
    { "@PATH_PCX", &Settings::PATH_PCX, longestPath },
    { "@PATH_LPN", &Settings::PATH_LPN, longestPath },
    { "@PATH_SNP", &Settings::PATH_SNP, longestPath },
    { "@PATH_NDB", &Settings::PATH_NDB, longestPath },
    { "@PATH_DSP", &Settings::PATH_DSP, longestPath },
    { "@PATH_IBS", &Settings::PATH_IBS, longestPath },
    { "@PATH_CFG", &Settings::PATH_CFG, longestPath },
    { "@PATH_TMP", &Settings::PATH_TMP, longestPath },
    { "@PATH_DR", &Settings::PATH_DR, longestPath },
    { "@PATH_FFSLINK", &Settings::PATH_FFSLINK, longestPath },
    { "@IOS_PATH", &Settings::IOS_PATH, longestPath },
    { "@LOGIN_PATH", &Settings::LOGIN_PATH, longestPath },
    { "@CRCD", &Settings::CRCD, longestPath },
    { "@RUN_ON_EXIT", &Settings::RUN_ON_EXIT, longestPath },
    { "@FILE_PALETTE", &Settings::FILE_PALETTE, longestPath },
    { "@FILE_IBS", &Settings::FILE_IBS, longestPath },
    { "@FILE_CDU", &Settings::FILE_CDU, longestPath },
    { "@FILE_IDX", &Settings::FILE_IDX, longestPath },
    { "@FILE_LSNMENU", &Settings::FILE_LSNMENU, longestPath },
    { "@FILE_MAINMENU", &Settings::FILE_MAINMENU, longestPath },
    { "@FILE_STARTUP_LSN", &Settings::FILE_STARTUP_LSN, longestPath },
    { "@FILE_IBISCFG", &Settings::FILE_IBISCFG, longestPath },
    { "@FILE_IBISCFG1", &Settings::FILE_IBISCFG1, longestPath },
    { "@HWR_CDU_ADDR1", &Settings::HWR_CDU_ADDR1, 49 },
    { "@HWR_CDU_ADDR2", &Settings::HWR_CDU_ADDR2, 49 },
    { "@HWR_CDU_ADDR3", &Settings::HWR_CDU_ADDR3, 49 },
    { "@HWR_CDU_ADDR4", &Settings::HWR_CDU_ADDR4, 49 },
    { "@HWR_ECP_ADDR1", &Settings::HWR_ECP_ADDR1, 49 },
    { "@HWR_ECP_ADDR2", &Settings::HWR_ECP_ADDR2, 49 },
    { "@HWR_MCP_ADDR1", &Settings::HWR_MCP_ADDR1, 49 },
    { "@HWR_IRSMODE_ADDR1", &Settings::HWR_IRSMODE_ADDR1, 49 },
    { "@HWR_IRSDSPL_ADDR1", &Settings::HWR_IRSDSPL_ADDR1, 49 },
    { "@PROJECT", &Settings::PROJECT, 49 },
    { "@NDB_ID", &Settings::NDB_ID, 14 },
    { "@NDB_DATE1", &Settings::NDB_DATE1, 14 },
    { "@NDB_DATE2", &Settings::NDB_DATE2, 14 },
    { "@FMS_OPC", &Settings::FMS_OPC, 14 },
    { "@FMS_OP_PROGRAM", &Settings::FMS_OP_PROGRAM, 24 },
    { "@FMS_OP_PROGRAM2", &Settings::FMS_OP_PROGRAM2, 24 },
    { "@FMS_OP_VER", &Settings::FMS_OP_VER, 3 },
    { "@FMS_CO_DATA", &Settings::FMS_CO_DATA, 9 },
    { "@SID", &Settings::SID, 8 },
    { "@CID", &Settings::CID, 8 },
    { "@CNAME", &Settings::CNAME, 79 },
    { "@HOST_FILE", &Settings::HOST_FILE, 118 },
    { "@SLAVE_FILE", &Settings::SLAVE_FILE, 118 },
    { "@TAIL_NUM", &Settings::TAIL_NUM, 15 },
};

constexpr LegacyKey<int> integers[] = {
    { "@GFX_CARD", &Settings::GFX_CARD },
    { "@PROJECTNUM", &Settings::PROJECTNUM },
    { "@SCREEN_X_RESOLUTION", &Settings::SCREEN_X_RESOLUTION },
    { "@SCREEN_Y_RESOLUTION", &Settings::SCREEN_Y_RESOLUTION },
};

constexpr LegacyKey<char> bytes[] = {
    { "@HWR_CDU", &Settings::HWR_CDU },
    { "@HWR_EMU", &Settings::HWR_EMU },
    { "@HWR_FCP", &Settings::HWR_FCP },
    { "@PROMPT_DISABLE", &Settings::PROMPT_DISABLE },
    { "@DEBUGGER_ENABLE", &Settings::DEBUGGER_ENABLE },
    { "@ACLAND_DISABLE", &Settings::ACLAND_DISABLE },
    { "@DUAL_SCREEN", &Settings::DUAL_SCREEN },
    { "@BYPASS_INIT", &Settings::BYPASS_INIT },
    { "@INSTRUCTOR_ENABLE", &Settings::INSTRUCTOR_ENABLE },
    { "@FLTPLAN_SAVE_ENABLE", &Settings::FLTPLAN_SAVE_ENABLE },
    { "@AVIONICS", &Settings::AVIONICS },
    { "@GND_POWER", &Settings::GND_POWER },
    { "@REPORT_TYPE", &Settings::REPORT_TYPE },
    { "@FILM_ENABLE", &Settings::FILM_ENABLE },
    { "@DEFAULT_SUBSYSTEM", &Settings::DEFAULT_SUBSYSTEM },
};

constexpr LegacyKey<float> numbers[] = {
    { "@DEFAULT_ZFW", &Settings::DEFAULT_ZFW },
    { "@DEFAULT_BOW", &Settings::DEFAULT_BOW },
    { "@DEFAULT_FW", &Settings::DEFAULT_FW },
    { "@DEFAULT_LAT", &Settings::DEFAULT_LAT },
    { "@DEFAULT_LON", &Settings::DEFAULT_LON },
    { "@DEFAULT_ELEV", &Settings::DEFAULT_ELEV },
    { "@DEFAULT_MAGVAR", &Settings::DEFAULT_MAGVAR },
    { "@DEFAULT_HDG", &Settings::DEFAULT_HDG },
    { "@DEFAULT_WIND_DIR_SUR", &Settings::DEFAULT_WIND_DIR_SUR },
    { "@DEFAULT_WIND_DIR_ALT", &Settings::DEFAULT_WIND_DIR_ALT },
    { "@DEFAULT_WIND_SPD_SUR", &Settings::DEFAULT_WIND_SPD_SUR },
    { "@DEFAULT_WIND_SPD_ALT", &Settings::DEFAULT_WIND_SPD_ALT },
    { "@DEFAULT_WIND_ALT_SUR", &Settings::DEFAULT_WIND_ALT_SUR },
    { "@DEFAULT_WIND_ALT_ALT", &Settings::DEFAULT_WIND_ALT_ALT },
    { "@DEFAULT_OAT_DEV", &Settings::DEFAULT_OAT_DEV },
    { "@DEBUG_SNAP_TIME", &Settings::DEBUG_SNAP_TIME },
};

static void Store(std::string& field, std::string_view value, size_t longest)
{
    field = value.substr(0, longest);
}
static void Store(int& field, std::string_view value, size_t) { field = LeadingNumber<int>(value); }
static void Store(char& field, std::string_view value, size_t) { field = char(LeadingNumber<int>(value)); }
static void Store(float& field, std::string_view value, size_t)
{
    field = float(LeadingNumber<double>(value));
}

static void StoreListed(const auto& keys, std::string_view key, std::string_view value)
{
    for (const auto& known : keys) {
        if (known.key == key)
            Store(SimSettings.*known.field, value, known.longest);
    }
}

// A key with an index, such as "@PATH_DATA3"; without digits it is the first.
static void StoreNumbered(
    auto& fields, std::string_view start, std::string_view key, std::string_view value, size_t longest)
{
    const size_t index = key.starts_with(start) ? LeadingNumber<int>(key.substr(start.size())) : -1;
    if (index < std::size(fields))
        Store(fields[index], value, longest);
}

static void ReadLine(std::string_view line)
{
    constexpr std::string_view tank = "@DEFAULT_TANK";
    constexpr size_t longestSubsystems = 248;
    const std::string_view key = line.substr(0, line.find('='));
    line.remove_prefix(std::min(line.find_first_not_of('=', key.size()), line.size()));
    const std::string_view value = line.substr(0, line.find('='));
    if (value.empty())
        return;
    StoreListed(texts, key, value);
    StoreListed(integers, key, value);
    StoreListed(bytes, key, value);
    StoreListed(numbers, key, value);
    StoreNumbered(SimSettings.PATH_DATA, "@PATH_DATA", key, value, longestPath);
    StoreNumbered(SimSettings.HOST_NAME, "@HOST_NAME", key, value, 49);
    if (key.size() == tank.size() + 2 && isdigit(uint8_t(key[tank.size()])) && key.back() == 'W')
        StoreNumbered(SimSettings.DEFAULT_TANK, tank, key, value, 0);
    if (key == "@SUBSYSTEM" && SimSettings.subsystems.size() + value.size() <= longestSubsystems)
        SimSettings.subsystems.append(value) += ',';
}

// "-i" for the instructor, "-eNAME" for what runs at the exit, "-idNAME" for the student.
static void ReadCommandLine(std::string_view line)
{
    constexpr char separators[] = "-, ";
    line.remove_prefix(std::min(line.starts_with('"') ? line.find('"', 1) : line.find(' '), line.size()));
    while (!line.empty()) {
        const std::string_view piece = line.substr(0, line.find_first_of(separators));
        line.remove_prefix(std::min(piece.size() + 1, line.size()));
        if (SameIgnoringCase(piece, "i"))
            SimSettings.INSTRUCTOR_ENABLE = 1;
        else if (SameIgnoringCase(piece.substr(0, 1), "e"))
            SimSettings.RUN_ON_EXIT = piece.substr(1, longestPath);
        else if (SameIgnoringCase(piece.substr(0, 2), "id"))
            SimSettings.CID = piece.substr(2, 8);
    }
}

static void FillInFolders()
{
    static constexpr struct {
        std::string Settings::*field;
        const char* below;
    } folders[] = { { &Settings::PATH_EXE, "" }, { &Settings::PATH_SNP, "\\snap" },
        { &Settings::PATH_IBS, "\\ibs" }, { &Settings::PATH_DSP, "\\dsp" }, { &Settings::PATH_NDB, "\\ndb" },
        { &Settings::PATH_LPN, "\\lpn" } };
    if (SimSettings.PATH_DR.empty())
        SimSettings.PATH_DR = SimSettings.PATH_SNP;
    if (SimSettings.PATH_TMP.empty())
        SimSettings.PATH_TMP = "c:\\torvane\\temp";
    CreateFolderPath(SimSettings.PATH_TMP);
    for (const auto& [field, below] : folders) {
        if ((SimSettings.*field).empty() && GetExecutableFolder())
            SimSettings.*field = std::string(GetExecutableFolder()) + below;
    }
}

bool ReadLegacyConfig(const char* path)
{
    if (!path)
        return false;
    const std::optional<std::string> file = ReadWholeFile(path);
    if (!file) {
        ShowError("unable to open config file [%s]\nContact System Administrator", path);
        return false;
    }
    const std::string content = ProgramText(*file);
    std::string_view text = content;
    if (TakeLine(text) != "@QXVCFGV1.0") {
        ShowError("Invalid file header for %s\n", path);
        return false;
    }
    SimSettings.GFX_CARD = 0;
    constexpr size_t piece = 119; // the rest of a longer line is a line of its own
    while (!text.empty()) {
        const std::string_view line = TakeLine(text);
        for (size_t start = 0; start < line.size(); start += piece)
            ReadLine(line.substr(start, piece));
    }
    SimSettings.configurationPath = std::string_view(path).substr(0, 255);
    if (SimSettings.SCREEN_X_RESOLUTION == 0)
        SimSettings.SCREEN_X_RESOLUTION = GetSystemMetrics(SM_CXSCREEN);
    if (SimSettings.SCREEN_Y_RESOLUTION == 0)
        SimSettings.SCREEN_Y_RESOLUTION = GetSystemMetrics(SM_CYSCREEN);
    ReadCommandLine(GetCommandLineA());
    FillInFolders();
    return true;
}
