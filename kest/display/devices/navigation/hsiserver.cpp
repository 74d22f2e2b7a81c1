#include "kest/display/devices/navigation/hsiserver.h"

#include "kest/display/devices/directions.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/models/headingbugmodel.h"

HsiServer hsiServer;

void HsiServer::SetBuffer()
{
    record.sequence++;
    record.headingBug = headingBugModel.Get();
    record.headingBugStatus = StatusValid;
    record.cdiSource = cdiNavSelection.GetActiveSource().GetIndex();
    record.bearing1Source = brg1NavSelection.GetActiveSource().GetIndex();
    record.bearing2Source = brg2NavSelection.GetActiveSource().GetIndex();

    SetDeviations();
    SetActiveDirections();
    SetReceivers();
    SetBackCourse();
}

void HsiServer::SetDeviations()
{
    const NavSource& source = cdiNavSelection.GetActiveSource();
    record.lateralKind = source.GetDevSource();
    record.lateralKindStatus = source.GetDevSourceStatus();
    record.lateralDeviation = source.GetHorizontalDev();
    record.lateralDeviationStatus = source.GetHorizontalDevPercentValid();
    record.verticalKind = source.GetVertDevSource();
    record.verticalKindStatus = source.GetVertDevSourceStatus();
    record.verticalDeviation = source.GetVerticalDev();
    record.verticalDeviationStatus = source.GetVerticalDevPercentValid();
}

static StatusValue9 ActiveDirection(double (NavSource::*get)() const, const char* context)
{
    try {
        return { (cdiNavSelection.GetActiveSource().*get)(), StatusValid };
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext(context);
        return { 0, StatusFailed };
    }
}

void HsiServer::SetActiveDirections()
{
    StatusValue9 course
        = ActiveDirection(&NavSource::GetCourse, "setting active course in HsiServer::SetBuffer");
    record.activeCourse = float(course.value);
    record.activeCourseStatus = course.status;

    StatusValue9 bearing
        = ActiveDirection(&NavSource::GetBearing, "setting active bearing in HsiServer::SetBuffer");
    record.activeBearing = float(bearing.value);
    record.activeBearingStatus = bearing.status;
}

void HsiServer::SetReceivers()
{
    auto status
        = [](const NavSource& source) { return source.IsInstalled() ? StatusValid : StatusUnsupported; };
    record.gps1Course = navSources.gps1.GetSelectedCourse();
    record.gps2Course = navSources.gps2.GetSelectedCourse();
    record.vhf1Course = navSources.vhf1.GetSelectedCourse();
    record.vhf2Course = navSources.vhf2.GetSelectedCourse();
    record.gps1Installed = record.gps1CourseStatus = status(navSources.gps1);
    record.gps2Installed = record.gps2CourseStatus = status(navSources.gps2);
    record.vhf1CourseStatus = status(navSources.vhf1);
    record.vhf2CourseStatus = status(navSources.vhf2);
}

void HsiServer::SetBackCourse()
{
    try {
        record.backCourse = FlipHDI();
        record.backCourseStatus = StatusValid;
    } catch (const Bel::Client::Exception&) {
        record.backCourse = 0;
        record.backCourseStatus = StatusUnsupported;
    }
}

// With hysteresis: within 5 degrees of square to the course the answer stays as it was. Only a VHF receiver's
// course counts; with any other source it is north.
bool HsiServer::FlipHDI()
{
    const NavSource& source = cdiNavSelection.GetActiveSource();
    bool isVhf = source.GetIndex() == SourceVhf1 || source.GetIndex() == SourceVhf2;
    try {
        double offCourse
            = WrapNorthAs0(navClients.ahrs1.GetMagHeading() - (isVhf ? source.GetSelectedCourse() : 0));
        if (offCourse >= 95 && offCourse <= 265)
            flipped = true;
        else if (offCourse <= 85 || offCourse >= 275)
            flipped = false;
        return flipped;
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in ADIDevIndicator::FlipHDI");
        flipped = false;
        throw Bel::Client::BadBackCourse();
    }
}

void HsiServer::SetSourceCourse(int index, float course)
{
    if (!std::isfinite(course))
        return;
    float wrapped = float(WrapNorthAs360(course));
    switch (index) {
    case SourceGps1:
        record.gps1Course = wrapped;
        break;
    case SourceGps2:
        record.gps2Course = wrapped;
        break;
    case SourceVhf1:
        record.vhf1Course = wrapped;
        break;
    case SourceVhf2:
        record.vhf2Course = wrapped;
        break;
    }
}
