// The makes and models, what they have, and the options that follow from them.
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

namespace {

constexpr struct KnownMake {
    std::string_view text, inCapitals;
    int32_t code;
} makes[] = {
    { "Cirrus", "CIRRUS", Make::cirrus },
    { "Cirrus SRV", "CIRRUS SRV", Make::cirrusSrv },
    { "Lancair Kit", "LANCAIR KIT", Make::lancairKit },
    { "Adam", "ADAM", Make::adam },
    { "Raytheon", "RAYTHEON", Make::raytheon },
    { "Piper", "PIPER", Make::piper },
    { "Piper PA46", "PIPER PA46", Make::piperPa46 },
    { "Symphony", "SYMPHONY", Make::symphony },
};

struct ModelNames {
    const char *longName, *shortName, *baseName;
    int32_t make;
};

constexpr ModelNames modelNames[Model::sai160 + 1] = {
    { "", "", "", Make::unknown }, // 0; the others follow in the order of Model
    { "----", "----", "----", Make::unknown },
    { "SR20 with Qvel-equipped KR7300", "SR20+", "SR20", Make::cirrus },
    { "SR22 with Qvel-equipped KR7300", "SR22+", "SR22", Make::cirrus },
    { "SR20", "SR20", "SR20", Make::cirrus },
    { "SR22", "SR22", "SR22", Make::cirrus },
    { "SRV", "SRV", "SRV", Make::cirrusSrv },
    { "SRV with Qvel-equipped KR7300", "SRV+", "SRV", Make::cirrusSrv },
    { "LC40-550-FG (Columbia 300)", "LC40", "LC40-550-FG", Make::unknown },
    { "LC42-550-FG (Columbia 350)", "LC42", "LC42-550-FG", Make::unknown },
    { "LC41-550-FG (Columbia 400)", "LC41", "LC41-550-FG", Make::unknown },
    { "Raytheon Aircraft H90 (T44A)", "H90", "H90", Make::raytheon },
    { "PA-32R-301 (Saratoga II HP)", "32R-301", "32R-301", Make::piper },
    { "PA-32R-301T (Saratoga II TC)", "32R-301T", "32R-301T", Make::piper },
    { "PA-32-301FT (Piper 6X)", "32-301FT", "32-301FT", Make::piper },
    { "PA-32-301XTC (Piper 6XT)", "32-301XTC", "32-301XTC", Make::piper },
    { "PA-28-161 (Warrior)", "28-161", "28-161", Make::piper },
    { "PA-28-181 (Archer)", "28-181", "28-181", Make::piper },
    { "PA-28R-201 (Arrow)", "28R-201", "28R-201", Make::piper },
    { "PA34-220T (Seneca V)", "34-220T", "34-220T", Make::piper },
    { "PA44-180 (Seminole)", "44-180", "44-180", Make::piper },
    { "PA-46-350P (Mirage)", "46-350P", "46-350P", Make::piperPa46 },
    { "PA-46-500TP (Meridian)", "46-500TP", "46-500TP", Make::piperPa46 },
    { "Adam A500", "A500", "A500", Make::adam },
    { "Legacy", "Legacy", "Legacy", Make::lancairKit },
    { "Super ES", "Super ES", "Super ES", Make::lancairKit },
    { "IV/IVP", "IV/IVP", "IV/IVP", Make::lancairKit },
    { "PropJet", "PropJet", "PropJet", Make::lancairKit },
    { "SAI-160", "160", "160", Make::symphony },
};

const ModelNames& NamesOf(int32_t code)
{
    return modelNames[code >= 0 && code <= Model::sai160 ? code : Model::none];
}

struct Equipment {
    int32_t copilotPfd, engineDau, secondNavigator, autopilot;
};

Equipment EquipmentOf(int32_t model)
{
    if (model == Model::srv || model == Model::srvPlus)
        return { optionOff, EngineDau::piston, optionOff, AutopilotType::stec55sr };
    if (model == Model::mirage)
        return { optionOn, EngineDau::piston, optionOn, AutopilotType::stec55x };
    if (model == Model::meridian)
        return { optionOn, EngineDau::turbine, optionOn, AutopilotType::stec1500 };
    if (model >= Model::a500 && model <= Model::propJet)
        return { optionOff, EngineDau::none, optionOn, AutopilotType::stec55x };
    return { optionOff, EngineDau::piston, optionOn, AutopilotType::stec55x };
}

bool OnCopilotChassis() { return DatabusDriver::Instance().IsCopilotChassis(); }
int OwnInputRow() { return OnCopilotChassis() ? 1 : 0; }

void SetInputs(SystemSetup& setup, int row, std::initializer_list<int32_t> devices)
{
    int input = 0;
    for (int32_t device : devices)
        setup.SetInputDevice(row, input++, device);
}

}

const char* SystemSetup::GetModelLongName(int32_t code) { return NamesOf(code).longName; }
const char* SystemSetup::GetModelShortName(int32_t code) { return NamesOf(code).shortName; }
const char* SystemSetup::GetModelBaseName(int32_t code) { return NamesOf(code).baseName; }

std::string_view SystemSetup::GetMakeOfModel(int32_t code)
{
    const auto* make = std::ranges::find(makes, NamesOf(code).make, &KnownMake::code);
    return make == std::end(makes) ? makes[0].text : make->text;
}

bool SystemSetup::HasVsiBug() const { return GetAutopilotType() == AutopilotType::stec55x && !IsH90(); }
bool SystemSetup::IsCirrus() const { return GetMake() == Make::cirrus || GetMake() == Make::cirrusSrv; }

bool SystemSetup::IsCirrusModel() const
{
    int32_t code = GetModel();
    return code >= Model::sr20Plus && code <= Model::srvPlus;
}

bool SystemSetup::HasSmallEngine() const
{
    int32_t code = GetModel();
    return IsCirrusModel() && code != Model::sr22 && code != Model::sr22Plus;
}

bool SystemSetup::HasEngineAirTemp() const
{
    int32_t code = GetModel();
    return code == Model::seneca || code == Model::mirage || code == Model::meridian;
}

void SystemSetup::SetModel(int32_t code)
{
    Store(model, code);
    ApplyModelPresets();
}

void SystemSetup::ApplyModelPresets()
{
    ResetDevicePresets();
    RecomputeDerived();

    Equipment equipment = EquipmentOf(GetModel());
    SetAdfType(optionOff);
    SetNav1Unit(optionOn);
    SetNav1Type(optionOn);
    SetCopilotPfd(equipment.copilotPfd);
    SetEngineDau(equipment.engineDau);
    SetNav2Unit(equipment.secondNavigator);
    SetNav2Type(equipment.secondNavigator);
    SetAutopilotType(equipment.autopilot);
    for (Word word :
        { baroUnit, deltaOption, fuelUnit, horizonMarks, trimAnnunciation, apAnnunciation, vSpeedsShown })
        Store(word, optionOff);
}

void SystemSetup::ResetDevicePresets()
{
    for (int word = 0; word < model; word++)
        options[word] = InputDevice::none;
    for (Word word : { nav1Unit, nav2Unit, nav1Type, nav2Type, autopilotType, engineDau, adfType })
        options[word] = optionOff;
}

void SystemSetup::RecomputeDerived()
{
    SetMakeFromString();

    int32_t code = GetModel();
    if (code == Model::h90 || code == Model::meridian || (code == Model::mirage && OnCopilotChassis()))
        options[copilotPfd] = optionOn;
    else if (code != Model::mirage) // in a Mirage it is the installer's choice
        options[copilotPfd] = optionOff;
    bool twoSensorUnits = (code == Model::mirage || code == Model::meridian) && GetCopilotPfd() == optionOn;
    options[dualAdahrs] = twoSensorUnits ? 1 : 2;

    if (code == Model::none)
        InstallMakesEquipment();
    ConnectInputs();
    bool isOfPiper = GetMake() == Make::piper || GetMake() == Make::symphony;
    if (isOfPiper || code == Model::mirage || code == Model::meridian)
        SetEngineDau(EquipmentOf(code).engineDau);
    if (code == Model::meridian)
        SetAutopilotType(EquipmentOf(code).autopilot);

    bool fast = code == Model::h90 || (code >= Model::seneca && code <= Model::meridian);
    bool twin = code == Model::h90 || code == Model::seneca || code == Model::seminole || code == Model::a500;
    SetTapeScale(fast ? optionOn : optionOff);
    SetTwinEngine(twin ? optionOn : optionOff);
}

void SystemSetup::SetMakeFromString()
{
    IdentityText name = GetMakeName();
    for (const auto& known : makes) {
        if (known.text == name.data() || known.inCapitals == name.data())
            options[make] = known.code;
    }
}

// What a new display has until a model is chosen. From then on it is the installer's choice.
void SystemSetup::InstallMakesEquipment()
{
    if (GetMake() == Make::raytheon) {
        ResetDevicePresets();
        SetAutopilotType(AutopilotType::stec55x);
    }
    if (GetMake() == Make::raytheon || GetMake() == Make::piperPa46) {
        for (Word word : { nav1Unit, nav1Type, nav2Unit, nav2Type })
            Store(word, optionOn);
    }
}

// The trainer sends each device's words to these inputs. The maintenance pages can change only the ADF's.
void SystemSetup::ConnectInputs()
{
    using namespace InputDevice;
    SetInputs(*this, GetMake() == Make::piperPa46 ? OwnInputRow() : 0, { gps1, vhf1, gps2, vhf2 });
    if (GetMake() == Make::raytheon)
        SetInputs(*this, 1, { kfc, dmeLeft, dmeRight, adf, tacan, radarAltimeter });
    if (GetModel() == Model::meridian)
        SetInputDevice(OwnInputRow(), 5, engine);
}
