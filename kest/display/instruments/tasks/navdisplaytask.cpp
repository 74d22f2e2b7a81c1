#include "kest/display/instruments/tasks/navdisplaytask.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/hsi/mapsymbol.h"
#include "kest/display/instruments/keys/fasterect.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"

NavDisplayTask navDisplayTask;

static NavClients& in = navClients;

static bool ShowsEngineValues()
{
    return systemSetup.HasEngineAirTemp() || systemSetup.GetMake() == Make::cirrus;
}

bool NavDisplayTask::Init()
{
    bool ready = DatabusDriver::Instance().AllocateTransmitPort(port) && systemSetup.Load();
    Restart();
    monitors.emplace();
    if (!ready || !OpenBlocks())
        return false;
    LayoutView();
    Input();
    return true;
}

// Also what only some models read: the maintenance pages may yet choose one of them.
bool NavDisplayTask::OpenBlocks()
{
    return OpenAll(in.adc1, in.ahrs1, in.ahrsAp, in.countdown, in.flightDirector, in.gps1Position,
               in.gps2Position, in.gps1Nav, in.gps2Nav, in.gps1Route, in.gps2Route, in.vhf1, in.vhf2, in.adf,
               in.tacan, in.dmeLeft, in.dmeRight, in.kfc, in.engine, in.companion, hsiServer)
        && monitors->OpenAll() && startupScreen.OpenClient();
}

void NavDisplayTask::Restart()
{
    SetDisplayGeometry(hsiArea.top, hsiArea.left, hsiArea.bottom, hsiArea.right);
    UpdateAdfFitted();
    cdiNavSelection.BuildList();
    brg1NavSelection.BuildList();
    brg2NavSelection.BuildList();
    navSources.adf.SetDisplayMode(systemSetup.GetAdfType() != AdfType::kr87); // which tells no frequency
    airDataBox.Layout();
    engineReadout.Layout();
}

// Whatever changes its size between the full rose and the arc.
void NavDisplayTask::LayoutView()
{
    enlarged = hsiViewMode.IsEnlarged();
    RescaleTextRenderers();
    Widget* const widgets[] = { &waypointSymbol, &map, &aircraft, &fullRose, &arc, &turnRate, &digitalHeading,
        &groundTrack, &headingBug, &cdiNavStyle, &bearingNavStyle, &wind, &startupScreen, &fastErectPrompt };
    for (Widget* widget : widgets)
        widget->Layout();
    for (NavSource* source : navSources.all)
        source->LayoutTextBlock();
}

// What the unit does not have is not read, and so goes stale.
static void ReadNavigator(
    int32_t unit, BlockClient& route, BlockClient& vhf, BlockClient& position, BlockClient& navigation)
{
    if (unit == NavUnit::gpsWithVhf) {
        route.Read();
        vhf.Read();
    }
    if (unit == NavUnit::gpsWithVhf || unit == NavUnit::gpsAlone) {
        position.Read();
        navigation.Read();
    }
    for (BlockClient* client : { &route, &vhf, &position, &navigation })
        client->UpdateStale();
}

void NavDisplayTask::Input()
{
    DatabusDriver::Instance().ReleaseTransmitPort(port);
    RefreshAll(in.ahrs1, in.countdown, in.adc1, in.ahrsAp, in.adf);
    if (systemSetup.IsH90())
        RefreshAll(in.dmeLeft, in.dmeRight, in.tacan, in.kfc);
    if (ShowsEngineValues())
        in.engine.Refresh();
    in.companion.Refresh();

    ReadNavigator(systemSetup.GetNav1Unit(), in.gps1Route, in.vhf1, in.gps1Position, in.gps1Nav);
    ReadNavigator(systemSetup.GetNav2Unit(), in.gps2Route, in.vhf2, in.gps2Position, in.gps2Nav);
    if (systemSetup.GetAutopilotType() != AutopilotType::none)
        in.flightDirector.Read();
    in.flightDirector.UpdateStale();

    monitors->InputAll();
    startupScreen.ReadClient();
}

static void DrawPointers()
{
    brg2NavSelection.Draw();
    brg1NavSelection.Draw();
    cdiNavSelection.Draw();
    cdiNavSelection.DrawTextBlock();
    brg1NavSelection.DrawTextBlock();
    brg2NavSelection.DrawTextBlock();
}

void NavDisplayTask::Run()
{
    FollowCompanion();
    if (hsiViewMode.IsEnlarged() != enlarged)
        LayoutView();
    cdiNavSelection.FollowNavigator();

    bool erecting = IsFastErectPending();
    DrawCard();
    if (!erecting)
        DrawPointers();
    airDataBox.Draw();
    engineReadout.Draw();
    monitors->UpdateAndDrawAll();
    magCalReminder.Update(port);

    startupScreen.Update();
    if (erecting)
        fastErectPrompt.Draw();
    else
        startupScreen.Draw();
}

void NavDisplayTask::DrawCard()
{
    Compass& compass = enlarged ? static_cast<Compass&>(arc) : fullRose;
    Widget* const widgets[]
        = { &map, &headingBug, &groundTrack, &compass, &aircraft, &wind, &turnRate, &digitalHeading };
    for (Widget* widget : widgets)
        widget->Draw();
}

static void TakeCourse(int source, float course)
{
    cdiNavSelection.SelectByIndex(source);
    NavSource& active = cdiNavSelection.GetActiveSource();
    if (source <= SourceVhf2) {
        hsiServer.SetSourceCourse(source, course);
        active.SetCrs(course);
    } else if (source == SourceTacan) {
        active.SetCrs(course);
        active.AdjustCrs(0);
    }
}

// A message is new when its number is not the one last echoed.
void NavDisplayTask::FollowCompanion()
{
    const HsiStateData &theirs = in.companion.record, &echoed = hsiServer.GetBuffer().companion;
    if (theirs.courseSequence != echoed.courseSequence) {
        if (theirs.courseValid)
            TakeCourse(theirs.cdiSource, theirs.course);
        hsiServer.SetCompanionSelection(theirs.courseSequence);
    }
    if (theirs.headingBugSequence != echoed.headingBugSequence) {
        headingBugModel.SetHeading(theirs.headingBug);
        hsiServer.SetCompanionBug(theirs.headingBugSequence);
    }
}

void NavDisplayTask::Output()
{
    DatabusDriver::Instance().LatchTransmitPort(port);
    hsiServer.Update();
}
