#include "kest/display/devices/navigation/navsources.h"

#include "kest/display/devices/directions.h"

NavSources navSources;

void NavSource::SetCrs(float course)
{
    if (std::isfinite(course))
        selectedCourse = course;
}

void NavSource::AdjustCrs(int degrees)
{
    selectedCourse = float(WrapNorthAs360(std::floor(selectedCourse + float(degrees) + 0.5)));
}

void NavSource::LayoutTextBlock() { GetTextBlock().Layout(); }

static bool Gives(const BlockClient& client, uint8_t status)
{
    return !client.IsStale() && status == StatusValid;
}

static void Revert(NavSource& source, const char* context)
{
    try {
        source.SetCrs(float(source.GetCourse()));
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext(context);
    }
}

GPSNav::GPSNav(NavSourceIndex index, const GPSNavClient& nav, const GPSPositionClient& position)
    : NavSource(index, 360)
    , nav(nav)
    , position(position)
    , textBlock(nav)
{
}

uint8_t GPSNav::GetHorizontalDevPercentValid() const
{
    uint8_t plan = nav.GetHSIValid();
    return plan != StatusValid ? plan : nav.GetHorizontalDevPercentValid();
}

void GPSNav::RevertCrs() { Revert(*this, "in GPSNav::RevertCrs"); }

bool GPSNav::HasDesiredTrack() const { return Gives(nav, nav.record.desiredTrackStatus); }

int32_t GPSNav::GetCdiRequest() const
{
    return position.IsStale() ? RequestNone : position.GetNavFlags().cdiRequest;
}

VHFNav::VHFNav(NavSourceIndex index, const VHFNavClient& nav, const DmeClient& pairedDme)
    : NavSource(index, 360)
    , nav(nav)
    , textBlock(nav, pairedDme)
{
}

bool VHFNav::IsLocalizer() const
{
    return Gives(nav, nav.record.flagsStatus) && nav.GetFlags().localizer == 1;
}

NavDevKind VHFNav::GetDevSource() const
{
    if (!IsLocalizer())
        return DevNoneOrVor;
    return GetVerticalDevPercentValid() == StatusValid ? DevIls : DevLocalizer;
}

void VHFNav::RevertCrs() { Revert(*this, "in VHFNav::RevertCrs"); }

ADFNav::ADFNav(const AdfClient& adf)
    : PlainNav(SourceAdf)
    , adf(adf)
    , textBlock(adf)
{
}

DMENav::DMENav(NavSourceIndex index, const DmeClient& dme)
    : PlainNav(index)
    , textBlock(dme)
{
}

TCNNav::TCNNav(const TacanClient& tacan)
    : PlainNav(SourceTacan)
    , tacan(tacan)
    , textBlock(tacan, selectedCourse)
{
}

bool TCNNav::HasBearing() const { return Gives(tacan, tacan.record.bearing.status); }

double TCNNav::GetCourse() const
{
    tacan.CheckFresh();
    return selectedCourse;
}

double TCNNav::GetHorizontalDev() const
{
    return float(DeviationFromStation(selectedCourse, HasBearing() ? GetBearing() : 0).deviation);
}

ToFrom TCNNav::GetToFrom() const
{
    return HasBearing() ? DeviationFromStation(selectedCourse, GetBearing()).toFrom : NeitherToNorFrom;
}
