// A setup file may hold any number: each key has a text and a next choice for numbers that it doesn't know.
#include "kest/display/maintenance/pages/optionkeys.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

static SystemSetup& setup = systemSetup;

static const char* NavUnitText(int32_t unit)
{
    return unit == NavUnit::gpsWithVhf ? "430/530" : unit == NavUnit::gpsAlone ? "420" : "None";
}

static int32_t NextNavUnit(int32_t unit)
{
    if (unit == NavUnit::gpsWithVhf)
        return NavUnit::gpsAlone;
    return unit == NavUnit::gpsAlone ? NavUnit::none : NavUnit::gpsWithVhf;
}

static int32_t VhfOf(int32_t unit) { return unit == NavUnit::gpsWithVhf ? optionOn : optionOff; }

static void StepNav1()
{
    setup.SetNav1Unit(NextNavUnit(setup.GetNav1Unit()));
    setup.SetNav1Type(VhfOf(setup.GetNav1Unit()));
}

static void StepNav2()
{
    setup.SetNav2Unit(NextNavUnit(setup.GetNav2Unit()));
    setup.SetNav2Type(VhfOf(setup.GetNav2Unit()));
}

static const char* AdfText()
{
    int32_t type = setup.GetAdfType();
    return type == AdfType::dfs43a ? "DFS-43A" : type == AdfType::kr87 ? "KR-87" : "None";
}

static void StepAdf()
{
    using namespace AdfType;
    int32_t type = setup.GetAdfType();
    setup.SetAdfType(type == none ? kr87 : type == dfs43a ? none : dfs43a);
    setup.SetInputDevice(0, 4, type == dfs43a ? InputDevice::none : InputDevice::adf);
}

static const char* AutopilotText()
{
    switch (setup.GetAutopilotType()) {
    case AutopilotType::stec55x:
        return "STEC55x";
    case AutopilotType::stec55sr:
        return "STEC55SR";
    case AutopilotType::stec1500:
        return "STEC1500";
    }
    return "None";
}

static void StepAutopilot()
{
    using namespace AutopilotType;
    int32_t type = setup.GetAutopilotType();
    if (setup.GetMake() == Make::cirrus)
        setup.SetAutopilotType(type == stec55x ? stec55sr : type == stec55sr ? none : stec55x);
    else if (setup.GetMake() == Make::cirrusSrv)
        setup.SetAutopilotType(type == stec55sr ? none : stec55sr);
    else
        setup.SetAutopilotType(type == stec55x ? none : stec55x);
}

static const char* BaroUnitText()
{
    int32_t unit = setup.GetBaroUnit();
    return unit == BaroUnit::mb ? "Mb" : unit == BaroUnit::hPa ? "hPa" : "inHg";
}

static void StepBaroUnit()
{
    using namespace BaroUnit;
    int32_t unit = setup.GetBaroUnit();
    setup.SetBaroUnit(unit == mb ? inHg : unit == hPa ? mb : hPa);
}

static const char* NoneOrInstalled(int32_t option) { return option == optionOff ? "None" : "Installed"; }
static const char* ShowOrHide(int32_t option) { return option == optionOn ? "Show" : "Hide"; }
static int32_t OnUnlessOn(int32_t option) { return option == optionOn ? optionOff : optionOn; }
static int32_t OffUnlessOff(int32_t option) { return option == optionOff ? optionOn : optionOff; }

OptionKey nav1Key(
    { 'D', "Nav 1", [] { return NavUnitText(setup.GetNav1Unit()); }, StepNav1, { .nudged = true } });

OptionKey nav2Key(
    { 'C', "Nav 2", [] { return NavUnitText(setup.GetNav2Unit()); }, StepNav2, { .nudged = true } });

OptionKey adfKey({ 'A', "ADF", AdfText, StepAdf });

OptionKey engineDauKey({
    .code = '3',
    .caption = "Engine Dau",
    .value = [] { return NoneOrInstalled(setup.GetEngineDau()); },
    .step
    = [] { setup.SetEngineDau(setup.GetEngineDau() == optionOff ? EngineDau::piston : EngineDau::none); },
    .isOffered = [] { return setup.IsCirrus(); },
});

OptionKey apTypeKey({
    .code = 'B',
    .caption = "A/P Type",
    .value = AutopilotText,
    .step = StepAutopilot,
    .isOffered = [] { return setup.GetModel() != Model::meridian; },
});

OptionKey copilotPfdKey({
    .code = '4',
    .caption = "Copilot PFD",
    .value = [] { return NoneOrInstalled(setup.GetCopilotPfd()); },
    .step = [] { setup.SetCopilotPfd(OnUnlessOn(setup.GetCopilotPfd())); },
    .look = { .captionSize = 0.12f,
        .valueHeight = 0.346f,
        .valueSize = [] { return setup.GetCopilotPfd() == optionOff ? 14.75f : 11.0f; } },
    .isOffered
    = [] { return setup.GetModel() == Model::mirage && DatabusDriver::Instance().IsPilotChassis(); },
});

OptionKey fuelUnitKey({
    .code = 'C',
    .caption = "Fuel Unit",
    .value = [] { return setup.GetFuelUnit() == FuelUnit::pounds ? "English" : "Metric"; },
    .step = [] { setup.SetFuelUnit(OffUnlessOff(setup.GetFuelUnit())); },
    .look
    = { .captionSize = 0.12f, .valueHeight = 0.346f, .nudged = true, .valueSize = [] { return 11.0f; } },
    .isOffered = [] { return setup.GetModel() == Model::meridian; },
});

OptionKey baroUnitKey({ 'D', "Baro Unit", BaroUnitText, StepBaroUnit, { .nudged = true } });

OptionKey trimAnnunciationKey({
    .code = '4',
    .caption = "TRIM Ann",
    .value = [] { return ShowOrHide(setup.GetTrimAnnunciation()); },
    .step = [] { setup.SetTrimAnnunciation(OffUnlessOff(setup.GetTrimAnnunciation())); },
});

OptionKey arsKey({
    .code = 'A',
    .caption = "ARS",
    .value = [] { return setup.GetDeltaOption() == ReferenceSymbol::delta ? "Delta" : "W"; },
    .step = [] { setup.SetDeltaOption(OffUnlessOff(setup.GetDeltaOption())); },
});

OptionKey horizonMarksKey({
    .code = 'B',
    .caption = "Horiz Marks",
    .value = [] { return ShowOrHide(setup.GetHorizonMarks()); },
    .step = [] { setup.SetHorizonMarks(OnUnlessOn(setup.GetHorizonMarks())); },
});

OptionKey apAnnunciationKey({
    .code = '3',
    .caption = "A/P Annun",
    .value = [] { return ShowOrHide(setup.GetApAnnunciation()); },
    .step = [] { setup.SetApAnnunciation(OnUnlessOn(setup.GetApAnnunciation())); },
});

OptionKey vSpeedsKey({
    .code = '2',
    .caption = "V-Speeds",
    .value = [] { return ShowOrHide(setup.GetVSpeedsShown()); },
    .step = [] { setup.SetVSpeedsShown(OnUnlessOn(setup.GetVSpeedsShown())); },
});

PitchOffsetKey pitchOffsetKey;

void PitchOffsetKey::OnKey(int code, bool pressed, int steps)
{
    if (code == BezelCode::rightPush)
        active = pressed;
    else if (BezelCode::IsLeftKey(code) && pressed)
        active = false;
    if (!active || (code != BezelCode::rightPush && !BezelCode::IsRightTurn(code)))
        return;
    float offset = code == BezelCode::rightPush ? 0 : setup.GetPitchOffset() + 0.5f * steps;
    setup.SetPitchOffset(std::clamp(offset, -5.0f, 5.0f));
    setupTask.StartPitchOffsetHighlight();
}
