// What the option files say about the station. Read once; options.dat explains each section.
#pragma once

#include "kest/blocks/ios.h"
#include "kest/components/nav/airdata.h"

#include <vector>

class COptions;

constexpr double poundsPerKilogram = 2.205; // the next is its inverse, so what is typed is shown again
constexpr double kilogramsPerPound = 0.453514739;
constexpr double millibarsPerInch = 33.86389, inchesPerMillibar = 0.02952998016471232;

// One for each section IOS_....
struct IOSItems {
    IOSItem grossWeight, fuelWeight, zeroFuelWeight;
    IOSItem externalPowerAc, externalPowerDc, externalPower, externalAir;
    IOSItem windAltitude, windDirectionAloft, surfaceWindDirection, windSpeedAloft, surfaceWindSpeed;
    IOSItem temperatureDeviation, oatAltitude, oatTemperature, pressure, pressureHpa, pressureMb, clock;
    IOSItem navaidAltitude, navaidSpeed, navaidHeading, landingRunway, defaultAirport;
    IOSItem approachButton, approachAirport, approachRunway, approachDistance;
    IOSItem flightControl, ilsAutoTuning, apuQuickStart, rapidAlign, quickEngineStart, onJacks, mcp;
    IOSItem doors, setAllTanks, systemResetButton;
    IOSItem tooltip, keyboard, simControlClose, freezeMenu, navigator, logo;
    IOSItem snap, snapRestoreSimulation, timesTen, timesThree;
    IOSItem flightPlanButton, engineFailButton, repositionButton, togaButton;
};

struct IOSToolbarButton {
    std::string name;
    bool enable = true;
};

struct IOSToolbar {
    std::string alias; // the panel's name
    std::vector<IOSToolbarButton> buttons;
};

enum ExitMode { exitAsksFirst, exitToParent, exitToMenu };
// These two are numbered as in options.dat.
enum StartOption { startAtStand, startOnRunway }; // on the runway there is no engine start and no taxiing
enum PushBackOption { noPushBack, pushBackAfterStart, pushBackBeforeStart }; // the engine's start

struct IOSConfiguration {
    void ReadOptions();
    void ReadFuelTanks();
    void ReadHydraulics();
    void ReadDoors();
    void ReadResetSystems();
    void ReadControls();
    void ReadToolbars();
    // False when the section doesn't say whether the item is visible.
    static bool ReadItem(IOSItem& item, const char* section, bool enableDefault = false);

    // From what the instructor sees or types to the models' pounds.
    double WeightInPounds(double shown) const;
    double FuelInPounds(double shown) const;
    bool IsFuelInKilograms() const;
    const char* WeightUnit() const { return kilograms ? "Kgs" : "Lbs"; }

    std::string appFolder, dataFolder;
    std::string PATH_TMP, PATH_SNP, PATH_NDB, PATH_IBS, PATH_HELP, PATH_MALF;
    std::string FILE_APPHELP, helpPath;
    bool helpAvailable = false;

    int exitMode = exitToParent;
    bool VPT = false; // the lesson trainer: nothing is modal, no box stops the frames
    int CONFIGURATION = startAtStand;
    int ACPUSHBACK = noPushBack;
    int GROUNDRESETSNAPCOUNTER = 5; // frames
    double CEIL_ALT = 50000;
    int TOGA_CHG_TXT_GA = 0, ALTITUDETEMPDEVIATION = 0;
    bool READYFORTAKEOFFFLASH = true, RUNWAYSNAP = true, LESSONHELPAVAILABLE = false;
    bool MALFUNCTIONAVAILABLE = false, MALFUNCTION_INDICATION = false;
    int MALFARMDOUBLECLICKED = 1;
    int SNAPSHOTLIMIT = 0, FILEOPENSAVE = 0;
    bool SNAPPATHEXPLORE = true;
    int doorCodeKey = 0, systemResetCodeKey = 0; // 1 for F1; 0 for none

    bool kilograms = false;
    double weightFactor = 1; // from pounds to the unit shown
    double defaultZeroFuelWeight = 0, defaultFuelWeight = 0, defaultGrossWeight = 0; // as shown
    int DEFAULT_WIND_SPD_SUR = 0, DEFAULT_WIND_SPD_ALT = 0, DEFAULT_WIND_ALT_ALT = 0,
        DEFAULT_WIND_DIR_SUR = 0, DEFAULT_WIND_DIR_ALT = 0, DEFAULT_OAT_DEV = 0;
    double DEFAULT_PRESSURE_INHG = 29.92;

    int screenWidth = 0, screenHeight = 0;
    int RESOLUTION = 1, SCREENOFFSETX = 0, SCREENOFFSETY = 0, SCREENCX = 0, SCREENCY = 0;

    IOSItems items;
    std::vector<IOSItem> fuelTanks, hydraulics, doors, resetSystems, controls;
    std::vector<IOSToolbar> toolbars;

private:
    void ReadFolders();
    void ReadSwitches();
    void ReadAircraftDefaults();
    void ReadItems();
    void SettleItems();
    void ChooseFuelUnit();
};

inline bool IsOffered(const IOSItem& item) { return item.visible && item.enable; }
int InitialOf(const IOSItem& item); // as a whole number
