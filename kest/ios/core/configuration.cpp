#include "kest/ios/core/configuration.h"

#include "kest/blocks/app.h"
#include "kest/components/print.h"
#include "kest/components/values/units.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/files/lines.h"

constexpr int notGiven = -9999;
constexpr int standardTemperature = 15; // at sea level

// The keys of one section of options.dat.
struct Section {
    std::string name;

    bool Has(const char* key) const { return OptionsDat.Find(name.c_str(), key); }
    int Int(const char* key, int missing = 0) const
    {
        OptionsDat.GetInt(name.c_str(), key, &missing);
        return missing;
    }
    double Real(const char* key, double missing = 0) const
    {
        OptionsDat.GetDouble(name.c_str(), key, &missing);
        return missing;
    }
    std::string Text(const char* key, size_t longest = 49, std::string missing = "") const
    {
        OptionsDat.GetString(name.c_str(), key, &missing);
        return missing.substr(0, longest);
    }
};

int InitialOf(const IOSItem& item) { return LeadingNumber<int>(item.initial); }

double IOSConfiguration::WeightInPounds(double shown) const
{
    return kilograms ? std::round(shown * poundsPerKilogram) : shown;
}

enum FuelUnit { fuelByWeight, fuelInGallons, fuelInLitres }; // as in options.dat

static bool IsVolume(const IOSItem& fuel) { return fuel.unit == fuelInGallons || fuel.unit == fuelInLitres; }

bool IOSConfiguration::IsFuelInKilograms() const { return kilograms && !IsVolume(items.fuelWeight); }

double IOSConfiguration::FuelInPounds(double shown) const
{
    return IsFuelInKilograms() ? WeightInPounds(shown) : shown / items.fuelWeight.factor;
}

void IOSConfiguration::ReadOptions()
{
    screenWidth = GetSystemMetrics(SM_CXSCREEN);
    screenHeight = GetSystemMetrics(SM_CYSCREEN);
    ReadFolders();
    ReadSwitches();
    ReadAircraftDefaults();

    FILE_APPHELP = Section { "HELP" }.Text("FILE_APPHELP");
    helpPath = PATH_HELP + "\\" + FILE_APPHELP;
    helpAvailable = !FILE_APPHELP.empty() && GetFileAttributesA(helpPath.c_str()) != INVALID_FILE_ATTRIBUTES;

    const Section window { "IOS_WINDOWDISP" };
    auto pixels = [&](const char* key) { return std::clamp(window.Int(key), -32000, 32000); };
    RESOLUTION = window.Int("RESOLUTION", 1);
    SCREENOFFSETX = pixels("SCREENOFFSETX");
    SCREENOFFSETY = pixels("SCREENOFFSETY");
    SCREENCX = pixels("SCREENCX");
    SCREENCY = pixels("SCREENCY");

    ReadItems();
    SettleItems();
    ChooseFuelUnit();
}

void IOSConfiguration::ReadFolders()
{
    appFolder = SharedData.GAPP->appFolder;
    dataFolder = SharedData.GAPP->dataFolder;
    auto path = [&](const COptions& file, const char* key) {
        std::string folder;
        GetOptionPath(file, appFolder, "DIRECTORY", key, &folder);
        return folder;
    };
    PATH_TMP = path(UserCfg, "PATH_TMP");
    PATH_SNP = path(UserCfg, "PATH_SNP");
    PATH_NDB = path(UserCfg, "PATH_NDB");
    PATH_HELP = path(UserCfg, "PATH_HELP");
    PATH_IBS = path(OptionsDat, "PATH_IBS");
    PATH_MALF = path(OptionsDat, "PATH_MALF");
}

// "1F9" is F9. Without the digit in front the key is off.
static int GeneratorKey(std::string_view text)
{
    const int key = text.size() > 2 && text[1] == 'F' ? LeadingNumber<int>(text.substr(2)) : 0;
    return key >= 1 && key <= 12 ? key : 0;
}

void IOSConfiguration::ReadSwitches()
{
    const Section features { "ENABLE/DISABLE" }, station { "IOS_DEFAULT" };
    exitMode = features.Int("EXIT_MENU") ? int(exitToMenu) : features.Int("EXIT_TO_PARENT", exitToParent);
    VPT = features.Int("VPT");
    CEIL_ALT = Section { "ENV" }.Real("CEIL_ALT", 50000);
    CONFIGURATION = Section { "CONFIGURATION" }.Int("CONFIGURATION");

    GROUNDRESETSNAPCOUNTER = std::clamp(station.Int("GROUNDRESETSNAPCOUNTER", 5), 1, 1'000'000'000);
    TOGA_CHG_TXT_GA = station.Int("TOGA_CHG_TXT_GA");
    ACPUSHBACK = station.Int("ACPUSHBACK");
    MALFUNCTIONAVAILABLE = station.Int("MALFUNCTIONAVAILABLE");
    ALTITUDETEMPDEVIATION = station.Int("ALTITUDETEMPDEVIATION");
    doorCodeKey = GeneratorKey(station.Text("DOORCODEGENERATE"));
    systemResetCodeKey = GeneratorKey(station.Text("SYSTEMRESETCODEGENERATE"));
    READYFORTAKEOFFFLASH = station.Int("READYFORTAKEOFFFLASH", 1);
    MALFARMDOUBLECLICKED = station.Int("MALFARMDOUBLECLICKED", 1);
    SNAPSHOTLIMIT = std::min(station.Int("SNAPSHOTLIMIT"), 5);
    SNAPPATHEXPLORE = station.Int("SNAPPATHEXPLORE", 1);
    MALFUNCTION_INDICATION = station.Int("MALFUNCTION_INDICATION");
    LESSONHELPAVAILABLE = station.Int("LESSONHELPAVAILABLE");
    RUNWAYSNAP = station.Int("RUNWAYSNAP", 1);
    FILEOPENSAVE = station.Int("FILEOPENSAVE");
}

// FUEL_METRIC overrules LBS_KGS, and that overrules FUEL_UNITS.
static bool AsksForKilograms(const Section& aircraft, bool otherwise)
{
    int choice = aircraft.Has("FUEL_UNITS") ? SameIgnoringCase(aircraft.Text("FUEL_UNITS"), "KGS") : -1;
    choice = aircraft.Int("FUEL_METRIC", aircraft.Int("LBS_KGS", choice));
    return choice == 0 || choice == 1 ? choice : otherwise;
}

void IOSConfiguration::ReadAircraftDefaults()
{
    const Section commandLine { "CMDLINE_OPTIONS" }, overwrite { "CMDLINE_OPTIONS_OVERWRITE" };
    const Section defaults { "A/C DEFAULTS" };
    const bool isOverwritten = commandLine.Int("ENABLE");

    kilograms = Section { "IOS_DEFAULT" }.Int("WEIGHT") == 1;
    if (isOverwritten)
        kilograms = AsksForKilograms({ commandLine.Text("SECTION", 254) }, kilograms);
    weightFactor = kilograms ? kilogramsPerPound : 1;

    auto weight = [&](const char* key) {
        const double thousands = isOverwritten ? overwrite.Real(key, -1) : -1;
        return (thousands > 0 ? thousands * 1000 : defaults.Real(key)) * weightFactor;
    };
    defaultZeroFuelWeight = weight("DEFAULT_ZFW");
    defaultFuelWeight = weight("DEFAULT_FW");
    defaultGrossWeight = defaultZeroFuelWeight + defaultFuelWeight;

    DEFAULT_WIND_SPD_SUR = defaults.Int("DEFAULT_WIND_SPD_SUR");
    DEFAULT_WIND_SPD_ALT = defaults.Int("DEFAULT_WIND_SPD_ALT");
    DEFAULT_WIND_ALT_ALT = defaults.Int("DEFAULT_WIND_ALT_ALT");
    DEFAULT_WIND_DIR_SUR = defaults.Int("DEFAULT_WIND_DIR_SUR");
    DEFAULT_WIND_DIR_ALT = defaults.Int("DEFAULT_WIND_DIR_ALT");
    DEFAULT_OAT_DEV = defaults.Int("DEFAULT_OAT_DEV");
    DEFAULT_PRESSURE_INHG = defaults.Real("DEFAULT_PRESSURE_INHG", 29.92);
}

bool IOSConfiguration::ReadItem(IOSItem& item, const char* sectionName, bool enableDefault)
{
    const Section section { sectionName };
    item.name = section.Text("NAME", 49, "JUNK");
    if (!section.Has("VISIBLE"))
        return false;
    item.visible = section.Int("VISIBLE");
    item.enable = section.Int("ENABLE", enableDefault);
    item.initial = section.Text("INITIAL", 1000, "-9999");
    item.minimum = section.Int("MIN", notGiven);
    item.maximum = section.Int("MAX", notGiven);
    item.description = section.Text("DESCRIPTION", 149, item.description);
    item.type = section.Int("TYPE", 1);
    item.unit = section.Int("UNIT");
    return true;
}

enum WhenAbsent { absentOff, absentShown = 1, absentEnabled = 2, absentOn = absentShown | absentEnabled };

struct ItemSection {
    const char* name;
    IOSItem IOSItems::*item;
    WhenAbsent whenAbsent = absentOff;
    bool enableDefault = false;
};

constexpr ItemSection itemSections[] = {
    { "IOS_GROSSWEIGHT", &IOSItems::grossWeight },
    { "IOS_FUELWEIGHT", &IOSItems::fuelWeight },
    { "IOS_ZEROFUELWEIGHT", &IOSItems::zeroFuelWeight },
    { "IOS_EXTERNALPWRAC", &IOSItems::externalPowerAc },
    { "IOS_EXTERNALPWRDC", &IOSItems::externalPowerDc },
    { "IOS_EXTERNALPWR", &IOSItems::externalPower },
    { "IOS_EXTERNALAIR", &IOSItems::externalAir },
    { "IOS_WIND@ALT", &IOSItems::windAltitude },
    { "IOS_WINDDIR@ALT", &IOSItems::windDirectionAloft },
    { "IOS_WINDDIR@SURF", &IOSItems::surfaceWindDirection },
    { "IOS_WINDSPD@ALT", &IOSItems::windSpeedAloft },
    { "IOS_WINDSPD@SURF", &IOSItems::surfaceWindSpeed },
    { "IOS_TEMPDEVIATION", &IOSItems::temperatureDeviation },
    { "IOS_OATALTITUDE", &IOSItems::oatAltitude },
    { "IOS_OATTEMPERATURE", &IOSItems::oatTemperature },
    { "IOS_PRESSURE", &IOSItems::pressure },
    { "IOS_NAVAIDALT", &IOSItems::navaidAltitude },
    { "IOS_NAVAIDCAS", &IOSItems::navaidSpeed },
    { "IOS_NAVAIDHDG", &IOSItems::navaidHeading },
    { "IOS_FLIGHTCONTROL", &IOSItems::flightControl },
    { "IOS_ILSAUTOTUNING", &IOSItems::ilsAutoTuning },
    { "IOS_APUQUICKSTART", &IOSItems::apuQuickStart },
    { "IOS_RAPIDALIGN", &IOSItems::rapidAlign },
    { "IOS_LANDINGRUNWAY", &IOSItems::landingRunway },
    { "IOS_AIRCRAFTDOORS", &IOSItems::doors },
    { "IOS_SETALLTANKSMAX", &IOSItems::setAllTanks },
    { "IOS_TOOLTIP", &IOSItems::tooltip },
    { "IOS_VIRTIRLKYBD", &IOSItems::keyboard },
    { .name = "IOS_QUICKENGSTART", .item = &IOSItems::quickEngineStart, .enableDefault = true },
    { "IOS_AIRCRAFTONJACK", &IOSItems::onJacks },
    { "IOS_SIMCTRLCLOSE", &IOSItems::simControlClose, absentOn },
    { "IOS_FREEZEMENU", &IOSItems::freezeMenu, absentOn },
    { "IOS_CLOCK", &IOSItems::clock },
    { "IOS_PRESSURE_HPA", &IOSItems::pressureHpa },
    { "IOS_PRESSURE_MB", &IOSItems::pressureMb, absentShown },
    { "IOS_NAVIGATOR", &IOSItems::navigator },
    { "IOS_SNAP", &IOSItems::snap, absentOn },
    { "IOS_X10", &IOSItems::timesTen, absentOn },
    { "IOS_X3", &IOSItems::timesThree },
    { "IOS_MCP", &IOSItems::mcp },
    { "IOS_DEFAULTAIRPORT", &IOSItems::defaultAirport },
    { "IOS_TORVANELOGO", &IOSItems::logo, absentEnabled },
    { "IOS_SNAPRESTORESIMULATION", &IOSItems::snapRestoreSimulation, absentOn },
    { "IOS_APPROACH_REPOSITION_BUTTON", &IOSItems::approachButton },
    { "IOS_APPROACH_REPOSITION_IDENT", &IOSItems::approachAirport },
    { "IOS_APPROACH_REPOSITION_RWY", &IOSItems::approachRunway },
    { "IOS_APPROACH_REPOSITION_DISTANCE", &IOSItems::approachDistance },
    { "IOS_FLIGHTPLAN_SAVE_BUTTON", &IOSItems::flightPlanButton },
    { "IOS_ENGINE_FAIL_BUTTON", &IOSItems::engineFailButton },
    { "IOS_REPOSITION_BUTTON", &IOSItems::repositionButton },
    { "IOS_SYSTEMRESET_BUTTON", &IOSItems::systemResetButton, absentOn },
    { "IOS_TOGA_BUTTON", &IOSItems::togaButton, absentOn },
};

void IOSConfiguration::ReadItems()
{
    for (const ItemSection& section : itemSections) {
        IOSItem& item = items.*section.item;
        if (ReadItem(item, section.name, section.enableDefault))
            continue;
        item.visible = section.whenAbsent & absentShown;
        item.enable = section.whenAbsent & absentEnabled;
    }

    auto takeInitial = [](const IOSItem& item, int& value) {
        if (!item.initial.empty() && InitialOf(item) != notGiven)
            value = InitialOf(item);
    };
    takeInitial(items.windAltitude, DEFAULT_WIND_ALT_ALT);
    takeInitial(items.windDirectionAloft, DEFAULT_WIND_DIR_ALT);
    takeInitial(items.surfaceWindDirection, DEFAULT_WIND_DIR_SUR);
    takeInitial(items.windSpeedAloft, DEFAULT_WIND_SPD_ALT);
    takeInitial(items.surfaceWindSpeed, DEFAULT_WIND_SPD_SUR);
    if (ALTITUDETEMPDEVIATION == 1) {
        int atSeaLevel = standardTemperature + DEFAULT_OAT_DEV;
        takeInitial(items.oatTemperature, atSeaLevel);
        DEFAULT_OAT_DEV = atSeaLevel - standardTemperature;
    }

    items.pressureHpa.minimum /= 100; // the options give pascals
    items.pressureHpa.maximum /= 100;

    if (items.navigator.maximum <= 0)
        items.navigator.maximum = 5; // s
    if (items.freezeMenu.maximum <= 0)
        items.freezeMenu.maximum = 2000; // ms
}

// What some items say about others.
void IOSConfiguration::SettleItems()
{
    // Either the deviation is typed or the temperature.
    if (ALTITUDETEMPDEVIATION == 1)
        items.temperatureDeviation.enable = false;
    else
        items.oatAltitude.enable = items.oatTemperature.enable = false;

    // The limits in inches of mercury hold for the other two units as well.
    if (const IOSItem& inches = items.pressure; inches.visible) {
        items.pressureMb.minimum = inches.minimum * millibarsPerInch;
        items.pressureMb.maximum = inches.maximum * millibarsPerInch;
        items.pressureHpa.minimum = inches.minimum * pascalsPerInch / 100;
        items.pressureHpa.maximum = inches.maximum * pascalsPerInch / 100;
    }

    // With a key each for AC and DC there is a small one for both.
    const IOSItem &ac = items.externalPowerAc, &dc = items.externalPowerDc;
    if (ac.visible && dc.visible) {
        items.externalPower.visible = true;
        items.externalPower.enable = ac.enable || dc.enable;
    }
}

void IOSConfiguration::ChooseFuelUnit()
{
    constexpr double litresPerGallon = 3.785412;
    IOSItem& fuel = items.fuelWeight;
    fuel.unitText = WeightUnit();
    fuel.factor = weightFactor;
    if (!IsVolume(fuel))
        return;
    const int fluid = (fuel.type >= 0 && fuel.type <= 3 ? fuel.type : 0) + 1;
    const double gallons = FluidVolumeFromMass(1, fluid, fluidStandardPressure, fluidStandardTemperature);
    fuel.unitText = fuel.unit == fuelInGallons ? "Gals" : "lts";
    fuel.factor = fuel.unit == fuelInGallons ? gallons : gallons * litresPerGallon;
    defaultFuelWeight *= fuel.factor / weightFactor;
}

// The keys of numbered sections, one for each tank, door and so on. The header says how many there are.
struct SystemKeys {
    const char *header, *count;
    int most; // the published block and its snapshots have room for no more
    const char *section, *visible, *enable, *description;
    const char *initial = "", *minimum = "", *maximum = "", *unit = "";
};

static std::vector<IOSItem> ReadSystems(const SystemKeys& keys, int count = notGiven)
{
    if (count == notGiven)
        count = Section { keys.header }.Int(keys.count);
    std::vector<IOSItem> systems(std::clamp(count, 0, keys.most));
    for (size_t i = 0; i < systems.size(); i++) {
        const Section section { keys.section + std::to_string(i + 1) };
        IOSItem& system = systems[i];
        system.visible = section.Int(keys.visible);
        system.enable = section.Int(keys.enable);
        system.description = section.Text(keys.description);
        system.initial = section.Text(keys.initial, 48);
        system.minimum = section.Real(keys.minimum);
        system.maximum = section.Real(keys.maximum);
        system.unitText = section.Text(keys.unit, 9);
    }
    return systems;
}

void IOSConfiguration::ReadFuelTanks()
{
    fuelTanks
        = ReadSystems({ "IOS_FUELTANK_HEADER", "NUM_OF_FUELTANKS", 10, "IOS_FUELTANK_", "FUELTANK_VISIBLE",
            "FUELTANK_ENABLE", "FUELTANK_DESC", "FUELTANK_INIT", "FUELTANK_MIN", "FUELTANK_MAX" });
    for (IOSItem& tank : fuelTanks) {
        tank.minimum *= items.fuelWeight.factor;
        tank.maximum *= items.fuelWeight.factor;
    }
}

void IOSConfiguration::ReadHydraulics()
{
    hydraulics = ReadSystems({ "IOS_HYDRAULIC_HEADER", "NUM_OF_HYDRAULICS", 5, "IOS_HYDRAULIC_",
        "HYDRAULIC_VISIBLE", "HYDRAULIC_ENABLE", "HYDRAULIC_DESC", "HYDRAULIC_INIT", "HYDRAULIC_MIN",
        "HYDRAULIC_MAX", "UNIT_DESC" });
}

void IOSConfiguration::ReadDoors()
{
    doors = ReadSystems({ "IOS_DOOR_HEADER", "NUM_OF_DOORS", 15, "IOS_DOOR_", "DOOR_VISIBLE", "DOOR_ENABLE",
                            "DOOR_DESC", "DOOR_DEFAULT" },
        int(items.doors.maximum));
}

void IOSConfiguration::ReadResetSystems()
{
    resetSystems = ReadSystems({ "IOS_RESETSYSTEM_HEADER", "NUM_OF_RESETSYSTEMS", 15, "IOS_RESETSYSTEM_",
        "RESETSYSTEM_VISIBLE", "RESETSYSTEM_ENABLE", "RESETSYSTEM_DESC" });
}

void IOSConfiguration::ReadControls()
{
    for (int n = 0; n < 256; n++) {
        const Section section { Printed("IOS_CONTROL_%d", n) };
        if (!section.Has("CONTROL_NAME"))
            continue;
        IOSItem& control = controls.emplace_back();
        control.name = IBIStrimLine(section.Text("CONTROL_NAME"));
        control.visible = section.Int("CONTROL_VISIBLE");
        control.enable = section.Int("CONTROL_ENABLE");
        control.description = IBIStrimLine(section.Text("CONTROL_DESC"));
        control.initial = section.Text("CONTROL_INIT");
        control.minimum = section.Int("CONTROL_MIN");
        control.maximum = section.Int("CONTROL_MAX");
    }
}

void IOSConfiguration::ReadToolbars()
{
    constexpr int mostToolbars = 25, mostButtons = 256;
    for (int n = 1; n <= mostToolbars; n++) {
        const Section section { Printed("IOS_TOOLBAR_%d", n) };
        const int count = std::min(section.Int("NUMOFBUTTONS"), mostButtons);
        if (!section.Has("ALIAS") || count <= 0)
            continue;
        IOSToolbar& toolbar = toolbars.emplace_back();
        toolbar.alias = IBIStrimLine(section.Text("ALIAS"));
        for (int m = 1; m <= count; m++) {
            const Section button { Printed("%s_BUTTON_%d", toolbar.alias.c_str(), m) };
            toolbar.buttons.push_back({ button.Text("NAME"), button.Int("ENABLE", 1) != 0 });
        }
    }
}
