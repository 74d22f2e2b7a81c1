#include "kest/display/devices/navigation/navselection.h"

#include "kest/display/draw/layout.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <span>

CdiNavSelection cdiNavSelection;
Brg1NavSelection brg1NavSelection;
Brg2NavSelection brg2NavSelection;

constexpr int holdTime = 2500, cycleTime = 50; // ms

// A GPS and the VHF receiver that shares its case.
struct Navigator {
    GPSNav& gps;
    VHFNav& vhf;
};
static const Navigator navigators[]
    = { { navSources.gps1, navSources.vhf1 }, { navSources.gps2, navSources.vhf2 } };

static bool adfFitted = false;

void UpdateAdfFitted() { adfFitted = systemSetup.GetAdfType() != optionOff; }

void NavSelection::SetList(std::initializer_list<NavSource*> sources, size_t firstPosition)
{
    std::copy(sources.begin(), sources.end(), list.begin());
    length = sources.size();
    position = firstPosition;
}

// A source that the maintenance pages have taken out gives way to another of the list that is installed.
void NavSelection::LeaveRemovedSource()
{
    auto offered = std::span(list).first(length);
    if (std::ranges::count(offered, active) > 0 && active->IsInstalled())
        return;
    while (!list[position]->IsInstalled())
        position = (position + 1) % length;
    Select(*list[position]);
}

// Every list has a source that is always installed.
void NavSelection::Next()
{
    if (length == 0)
        return;
    do {
        position = (position + 1) % length;
        if (Skips(*list[position]))
            position = (position + 1) % length;
        Select(*list[position]);
    } while (!active->IsInstalled());
}

void NavSelection::SelectByIndex(int index)
{
    for (size_t place = 0; place < length; place++) {
        if (list[place]->GetIndex() == index) {
            position = place;
            return Select(*list[place]);
        }
    }
}

void NavSelection::Draw()
{
    GraphicsContext& context = GetGraphicsContext();
    if (hsiViewMode.IsEnlarged()) // without the area's lowest 10 pixels; y counts from the top
        context.SetClipRect(600 - hsiArea.top, hsiArea.left, 600 - 10, hsiArea.right);
    DrawScale();
    DrawSource();
    context.DisableClip();
}

void NavSelection::SetColours() const
{
    GetGraphicsContext().SetColor(colour);
    GetTextRenderer().SetBoxStyle(true, colour, Color::Black);
}

void NavSelection::TurnToSource() const
{
    float heading = navClients.ahrs1.GetMagHeading();
    GetGraphicsContext().Rotate(float(heading - style.GetAngle(*active)));
}

void NavSelection::DrawSource() const
{
    if (IsHidden() || active->IsNone())
        return;
    SetColours();
    MatrixScope scope(GetGraphicsContext());
    try {
        TurnToSource();
        style.DrawSource(*active);
    } catch (const Bel::Client::Exception&) {
        // A missing pointer is better than a wrong one.
    }
}

void NavSelection::DrawTextBlock() const
{
    SetColours();
    MatrixScope graphicsScope(GetGraphicsContext()), textScope(GetTextRenderer());
    TextBlock& block = active->GetTextBlock();
    block.SetRow(GetTextRow());
    if (style.IsCourseStyle())
        block.SetLineMode(TextBlock::course);
    else
        block.SetLineMode(active->IsLocalizer() ? TextBlock::onLocalizer : TextBlock::bearing);
    block.Draw();
}

CdiNavSelection::CdiNavSelection()
    : NavSelection(cdiNavStyle, navSources.gps1, 0, Color::Green)
{
}

void CdiNavSelection::BuildList()
{
    NavSources& s = navSources;
    if (systemSetup.IsH90())
        SetList({ &s.gps1, &s.vhf1, &s.gps2, &s.vhf2, &s.tacan }, 0);
    else
        SetList({ &s.none, &s.gps1, &s.vhf1, &s.gps2, &s.vhf2 }, 1);
    LeaveRemovedSource();
}

bool CdiNavSelection::Skips(const NavSource& source) const
{
    return systemSetup.IsH90() && source.GetIndex() == SourceGps2;
}

void CdiNavSelection::Next()
{
    NavSelection::Next();
    if (GetActiveSource().IsNone())
        NavSelection::Next();
}

// A step from a GPS to its own VHF receiver takes the course along. So a GPS takes up its present course as
// soon as it is selected, or a quick second press would pass on an old one.
void CdiNavSelection::Select(NavSource& source)
{
    for (auto [gps, vhf] : navigators) {
        if (&source == &gps && gps.HasDesiredTrack())
            gps.RevertCrs();
        if (&GetActiveSource() == &gps && &source == &vhf && gps.HasDesiredTrack())
            vhf.SetCrs(gps.GetSelectedCourse());
    }
    NavSelection::Select(source);
    StartHold();
}

void CdiNavSelection::StartHold() { hold = holdTime / cycleTime; }

void CdiNavSelection::AdjustCrs(int degrees)
{
    StartHold();
    GetActiveSource().AdjustCrs(degrees);
}

void CdiNavSelection::SyncCrs()
{
    StartHold();
    GetActiveSource().SyncCrs();
}

void CdiNavSelection::FollowNavigator()
{
    if (hold > 0) {
        hold--;
        return;
    }
    NavSource& shown = GetActiveSource();
    shown.RevertCrs();
    for (auto [gps, vhf] : navigators) {
        if (&shown == &gps && gps.GetCdiRequest() == RequestVloc)
            Select(vhf);
        if (&shown == &vhf && gps.GetCdiRequest() == RequestGps)
            Select(gps);
    }
}

void CdiNavSelection::DrawScale() const
{
    if (GetActiveSource().IsNone())
        return;
    SetColours();
    MatrixScope scope(GetGraphicsContext());
    try {
        TurnToSource();
        style.DrawScale();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("NavSelection::DrawScale");
    }
}

void NavSelection::BuildBearingList()
{
    NavSources& s = navSources;
    if (systemSetup.IsH90())
        SetList({ &s.none, &s.gps1, &s.vhf1, &s.vhf2, &s.tacan }, 0);
    else
        SetList({ &s.none, &s.gps1, &s.vhf1, &s.gps2, &s.vhf2 }, 0);
    if (systemSetup.IsH90() || adfFitted)
        Append(s.adf);
}

Brg1NavSelection::Brg1NavSelection()
    : NavSelection(bearingNavStyle, navSources.none, 1, Color::Cyan)
{
}

Brg2NavSelection::Brg2NavSelection()
    : NavSelection(bearingNavStyle, navSources.none, 2, Color::Gray)
{
}

void Brg1NavSelection::BuildList()
{
    BuildBearingList();
    LeaveRemovedSource();
}

void Brg2NavSelection::BuildList()
{
    BuildBearingList();
    if (systemSetup.IsH90()) {
        Append(navSources.dmeLeft);
        Append(navSources.dmeRight);
    }
    LeaveRemovedSource();
}
