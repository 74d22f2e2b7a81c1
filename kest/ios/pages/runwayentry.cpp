#include "kest/ios/pages/runwayentry.h"

#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/magvar.h"

constexpr const char* runwayList = "RRWY"; // the text above it has the same name

// "25R" and the data's "RW25R" are the same.
static bool IsSameRunway(std::string_view a, std::string_view b)
{
    auto number = [](std::string_view ident) {
        return SameIgnoringCase(ident.substr(0, 2), "RW") ? ident.substr(2) : ident;
    };
    return SameIgnoringCase(number(a), number(b));
}

const NdbRunway* RunwayEntry::FindRunway(Text ident, const NdbAirport* airport) const
{
    airport = airport ? airport : inputs.airport;
    if (!airport)
        return nullptr;
    const NdbRunway* found = std::ranges::find_if(
        airport->runways, [&](const NdbRunway& runway) { return IsSameRunway(runway.ident, ident); });
    return found != airport->runways.end() ? found : nullptr;
}

bool RunwayEntry::LoadRunways(Text panel, Text list, std::string_view ident)
{
    constexpr size_t mostRunways = 20;
    ident.remove_prefix(ident.starts_with('@'));
    const NdbAirport* airport = NDBfindAirport(std::string(ident).c_str());
    if (!airport)
        return false;
    runways.clear();
    IBISresetList(panel, list);
    for (const NdbRunway& runway : airport->runways) {
        if (runways.size() == mostRunways)
            break;
        auto orElse = [](float own, float other) { return own != noValue ? own : other; };
        runways.push_back({ airport->ident, runway.ident, orElse(runway.latitude, airport->latitude),
            orElse(runway.longitude, airport->longitude), runway.bearing,
            orElse(runway.elevation, orElse(airport->elevation, 0)),
            orElse(runway.trueBearing, runway.bearing + NDBrecordMagVar(airport)) });
        IBISaddListString(panel, list, runway.ident);
    }
    return !runways.empty();
}

const RunwayEntry::Runway* RunwayEntry::Listed(Text ident) const
{
    auto found = std::ranges::find_if(
        runways, [&](const Runway& runway) { return IsSameRunway(runway.ident, ident); });
    return found != runways.end() ? &*found : nullptr;
}

bool RunwayEntry::OffersRunways() const { return inputs.onGround || quickSetup.stage < stageTakeOff; }

int RunwayEntry::RunwayListDialog(DialogMode mode)
{
    if (mode == dialogOpen) {
        if (OffersRunways())
            OpenList();
        else
            AskToReturnToRunway();
        return result;
    }
    if (!runwayPanel.Shown())
        return result;
    if (mode == dialogFrame)
        mode = TakeListAnswer();
    if (mode == dialogOk)
        AcceptChoice();
    if (mode == dialogCancel)
        result = runwayCancelled;
    if (mode != dialogFrame)
        CloseList();
    return result;
}

void RunwayEntry::ShowList(const std::string& title, const std::string& airport, Text selected)
{
    if (!display.ShowDialog(runwayPanel))
        return;
    IBISresetList(runwayPanel.Name(), runwayList);
    const bool hasRunways = LoadRunways(runwayPanel.Name(), runwayList, airport);
    if (hasRunways)
        runwayPanel.SetText(runwayList, title + airport);
    else
        runwayPanel.SetText(runwayList,
            airport.empty() ? "No airport is near: use AIRPORT first" : airport + " has no runway");
    runwayPanel.SetUsable("TBRRWY_OK", hasRunways);
    IBISselectListString(runwayPanel.Name(), runwayList, selected);
    if (const VARE_LIST* list = IBISfindList(runwayPanel.Name(), runwayList))
        SetFocus(list->window);
}

void RunwayEntry::OpenList()
{
    const std::string otherwise = dialogs.DefaultAirportIdent();
    const bool isAtNearest = inputs.airport && (inputs.isAirportCertain || otherwise.empty());
    ShowList("Select a runway for ", isAtNearest ? inputs.airport->ident : otherwise, departureRunway);
    result = runwayUndecided;
}

void RunwayEntry::OpenLandingList(const std::string& airport)
{
    if (runwayPanel.Shown())
        return;
    ShowList("Select a landing runway for ", airport, published.runwayIdent);
    if (!runwayPanel.Shown())
        CloseList(); // there is no such panel: back to the pages
}

void RunwayEntry::AskToReturnToRunway()
{
    constexpr const char* question = "Reposition to runway. Do you want to proceed?";
    constexpr UINT type = MB_YESNO | MB_ICONWARNING;
    if (tabStrip.Shown())
        activeCommand = commandSimControl; // no list opens
    if (display.messageBox) {
        display.messageBox->SetUserValue(questionRunway).Show(question, "Warning", type);
        return;
    }
    if (display.MessageBox(inputs.mainWindow, question, "Warning", type) != IDYES)
        return;
    ReturnToRunway();
    pages.CloseSimControl();
}

void RunwayEntry::ReturnToRunway()
{
    if (config.RUNWAYSNAP)
        ios.RequestLoad(config.PATH_TMP, takeOffFile, pulseFrames);
}

void RunwayEntry::FollowSave(const std::string& path)
{
    const std::string name = LowerCase(path);
    if (name.ends_with(takeOffFile)) {
        sameFlight.clear();
        hasTakeOff = true;
    }
    if (hasTakeOff)
        sameFlight.insert(name);
    else
        sameFlight.erase(name);
}

void RunwayEntry::FollowRestore(const std::string& path)
{
    hasTakeOff = sameFlight.contains(LowerCase(path));
}

DialogMode RunwayEntry::TakeListAnswer()
{
    const bool isDoubleClick = IBISgetListValue(runwayPanel.Name(), runwayList);
    IBISsetListValue(runwayPanel.Name(), runwayList, 0);
    if (isDoubleClick || keys.Take(VK_RETURN))
        return dialogOk;
    return keys.Take(VK_ESCAPE) ? dialogCancel : dialogFrame;
}

void RunwayEntry::AcceptChoice()
{
    char ident[11] = "";
    if (!IBISgetListSelText(runwayPanel.Name(), runwayList, sizeof ident, ident))
        return;
    result = runwayChosen;
    const Runway* runway = Listed(ident);
    if (!runway)
        return;
    if (activeCommand != commandLandingRunway) {
        MoveTo(*runway);
        return;
    }
    PublishLandingRunway(*runway);
    if (items.approachButton.visible) {
        positionPage.SetField("TBDESARPRT_EDIT", runway->airport);
        positionPage.SetField("TBAPRUNWAY_EDIT", runway->ident);
    }
    approachFieldsFilled = true;
}

void RunwayEntry::MoveTo(const Runway& runway)
{
    departureRunway = runway.ident;
    ios.RequestReposition({ runway.latitude, runway.longitude, runway.elevation, runway.heading, 0 });
    if (config.CONFIGURATION == startAtStand && quickSetup.stage == stageTaxi)
        quickSetup.stage = stageReady;
}

void RunwayEntry::PublishLandingRunway(const Runway& runway)
{
    published.airportIdent = runway.airport;
    published.runwayIdent = published.runwayCopyIdent = runway.ident;
    published.runwayElevation = published.runwayCopyElevation = runway.elevation;
    published.runwayLatitude = published.runwayCopyLatitude = runway.latitude;
    published.runwayLongitude = published.runwayCopyLongitude = runway.longitude;
}

void RunwayEntry::CloseList()
{
    display.HidePanel(runwayPanel.Name());
    if (tabStrip.Shown())
        display.SetSimControlPagesModal(true);
}

void RunwayEntry::UpdateApproachReposition()
{
    constexpr double feetPerMile = 318; // on a glide path of three degrees
    const std::string ident = positionPage.Typed("TBAPRUNWAY_EDIT", 9);
    if (ident.empty() && inputs.airport && inputs.isAirportCertain)
        positionPage.SetField("TBDESARPRT_EDIT", inputs.airport->ident); // until a runway is chosen
    std::string airport = positionPage.Typed("TBDESARPRT_EDIT", 25);
    const std::string distance = positionPage.Typed("TBDISTANCE_EDIT", 25);
    if (IsOffered(items.approachButton))
        controls.approach.SetEnabled(!airport.empty() && !ident.empty() && !distance.empty());
    published.approachReposition = false;
    if (!controls.approach.IsPressed())
        return;

    ValueEntry::UpperCase(airport);
    const Runway* runway = LoadRunways("", "", airport) ? Listed(ident) : nullptr;
    if (!runway) { // the snapshot that filled the fields is older than the navigation data
        display.Report("The navigation data has no runway " + ident + " at " + airport + ". Choose another.",
            "Error", MB_ICONEXCLAMATION, positionPage.Find());
        return;
    }
    PublishLandingRunway(*runway);
    published.approachDistance = LeadingNumber<int>(distance);
    published.approachReposition = true;

    const double miles = published.approachDistance;
    RepositionTarget target { runway->latitude, runway->longitude, runway->elevation + miles * feetPerMile,
        runway->heading, inputs.onGround ? inputs.speedTarget : noValue };
    MovePositionD(NormalizeCourse(runway->trueCourse + 180), miles, &target.latitude, &target.longitude);
    ios.RequestReposition(target);
    controls.flightFreeze.Switch(true);
}
