// The pilot's settings, collected from their owners and handed back to them.
#include "kest/display/common/maths.h"
#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/devices/navigation/navsources.h"
#include "kest/display/draw/layout.h"
#include "kest/display/host/pfdhost.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

void PfdHost::ReadPilotSettings(PilotSettingsRecord& settings)
{
    hsi.Read();
    const HsiData& selected = hsi.record;
    settings = {
        .valid = 1,
        .cdiSource = selected.cdiSource,
        .bearing1Source = selected.bearing1Source,
        .bearing2Source = selected.bearing2Source,
        .gps1Course = selected.gps1Course,
        .gps2Course = selected.gps2Course,
        .vhf1Course = selected.vhf1Course,
        .vhf2Course = selected.vhf2Course,
        .viewMode = hsiViewMode.GetMode(),
        .mapRange = hsiViewMode.GetRangeIndex(),
        .headingBug = selected.headingBug,
        .altitudeBug = ToInt32(altimeterBug.GetValue()),
        .vsiBug = vsiBug.GetValue(),
        .baroUnits = baroSetting.GetUnits(),
        .baroSetting = baroSetting.GetInches(),
        .knobs = bezelTask.GetKnobUse(),
    };
}

// A snapshot may hold any number.
static void RestoreCourse(NavSource& source, float stored)
{
    auto course = float(Wrap360(stored));
    hsiServer.SetSourceCourse(source.GetIndex(), course);
    source.SetCrs(course);
}

// The maintenance pages may have taken the receiver out since.
static void RestoreSource(NavSelection& selection, int source)
{
    selection.SelectByIndex(source);
    if (!selection.GetActiveSource().IsInstalled())
        selection.Next();
}

// The next pilot's display is as new: the trainer may be stopped and run again. The altitude and vertical
// speed bugs find their values by themselves.
void PfdHost::ForgetPilotSettings()
{
    const HsiViewMode newView;
    cdiNavSelection.NavSelection::Select(navSources.gps1); // the other Select also moves courses
    brg1NavSelection.Select(navSources.none);
    brg2NavSelection.Select(navSources.none);
    for (NavSource* source : std::initializer_list<NavSource*> {
             &navSources.gps1, &navSources.gps2, &navSources.vhf1, &navSources.vhf2 })
        source->SetCrs(360);
    hsiViewMode.SetMode(newView.GetMode());
    hsiViewMode.SetRangeIndex(newView.GetRangeIndex());
    headingBugModel.SetHeading(360);
    baroSetting.SetUnits(BaroUnit::inHg);
    baroSetting.SetStandard();
}

void PfdHost::ApplyPilotSettings(const PilotSettingsRecord& settings)
{
    constexpr int holdOffUpdates = 10;
    if (settings.valid != 1)
        return;
    RestoreSource(cdiNavSelection, settings.cdiSource); // before the courses, which it may move
    RestoreSource(brg1NavSelection, settings.bearing1Source);
    RestoreSource(brg2NavSelection, settings.bearing2Source);
    RestoreCourse(navSources.gps1, settings.gps1Course);
    RestoreCourse(navSources.gps2, settings.gps2Course);
    RestoreCourse(navSources.vhf1, settings.vhf1Course);
    RestoreCourse(navSources.vhf2, settings.vhf2Course);
    hsiViewMode.SetMode(settings.viewMode);
    RescaleTextRenderers();
    hsiViewMode.SetRangeIndex(settings.mapRange);
    headingBugModel.SetHeading(settings.headingBug);
    altimeterBug.SetVerticalState(AltimeterBug::restored);
    vsiBug.Restore(settings.vsiBug);
    altimeterBug.SetValue(settings.altitudeBug);
    altimeterBug.SetHoldOff(holdOffUpdates);
    baroSetting.SetUnits(settings.baroUnits == unitOfSetup ? systemSetup.GetBaroUnit() : settings.baroUnits);
    baroSetting.SetInches(settings.baroSetting);
    bezelTask.GiveKnobs(settings.knobs);
}
