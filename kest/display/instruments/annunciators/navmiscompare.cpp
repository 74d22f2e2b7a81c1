#include "kest/display/instruments/annunciators/navmiscompare.h"

#include "kest/display/devices/navigation/hsiserver.h"
#include "kest/display/devices/navigation/navsources.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/models/vspeedtable.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"
#include "kest/display/instruments/tasks/readers.h"

constexpr int settlingCycles = 200; // after tuning
constexpr double bearingTolerance = 4; // degrees
constexpr double deviationTolerance = 0.5; // of full scale

static bool BothValid(uint8_t first, uint8_t second) { return first == StatusValid && second == StatusValid; }

static bool DeviationsDisagree(double first, double second)
{
    if (std::abs(first) >= 1 && std::abs(second) >= 1)
        return (first < 0) != (second < 0);
    return std::abs(first - second) > deviationTolerance;
}

bool NavMiscompareMonitor::Open() { return OpenAll(hsi, adc, vhf1, vhf2); }

void NavMiscompareMonitor::Input() { RefreshAll(hsi, adc, vhf1, vhf2); }

void NavMiscompareMonitor::Update()
{
    if (IsSettling() || !AreComparable()) {
        for (ComparisonMonitor* monitor : { &vor, &localizer, &glideslope })
            monitor->Reset();
        swing.hasBearings = swing.swinging = false;
        return;
    }
    bool onLocalizer = navSources.vhf1.IsLocalizer();
    vor.Update(!onLocalizer && BearingsDisagree());
    localizer.Update(onLocalizer && LocalizersDisagree());
    glideslope.Update(onLocalizer && GlideslopesDisagree());
}

// The settling time begins anew for as long as the receivers are tuned apart.
bool NavMiscompareMonitor::IsSettling()
{
    if (BothValid(vhf1.GetFrequencyValid(), vhf2.GetFrequencyValid())
        && (vhf1.GetFrequency() != lastFrequency || vhf2.GetFrequency() != lastFrequency)) {
        lastFrequency = vhf1.GetFrequency();
        settlingLeft = settlingCycles;
    }
    if (settlingLeft == 0)
        return false;
    settlingLeft--;
    return true;
}

bool NavMiscompareMonitor::AreComparable() const
{
    int32_t followed = hsiServer.GetBuffer().cdiSource;
    if (followed != SourceVhf1 && followed != SourceVhf2)
        return false;
    try {
        return adc.GetIndicatedAirspeed() >= VSpeedTable::Get(VSpeedTable::stallLanding) + 5
            && navSources.vhf1.GetDevSource() == navSources.vhf2.GetDevSource()
            && vhf1.GetFrequency() == vhf2.GetFrequency();
    } catch (const Bel::Client::Exception&) {
        return false;
    }
}

bool NavMiscompareMonitor::BearingsDisagree()
{
    if (!BothValid(vhf1.GetBearingValid(), vhf2.GetBearingValid())) {
        swing.hasBearings = swing.swinging = false;
        return false;
    }
    double first = vhf1.GetBearing(), second = vhf2.GetBearing();
    return !swing.IsSwinging(first, second)
        && std::abs(std::remainder(first - second, 360)) > bearingTolerance;
}

bool NavMiscompareMonitor::SwingWatch::IsSwinging(double first, double second)
{
    uint32_t now = navDisplayTask.GetCycle() * navDisplayTask.GetPeriod();
    if (now - lastTime < 100)
        return swinging;

    double slowerRate = 10 * std::min(std::abs(first - lastFirst), std::abs(second - lastSecond));
    swinging = hasBearings && slowerRate > (swinging ? 2.5 : 3); // degrees a second
    hasBearings = true;
    lastTime = now;
    lastFirst = first;
    lastSecond = second;
    return swinging;
}

bool NavMiscompareMonitor::LocalizersDisagree() const
{
    return BothValid(vhf1.GetHorizontalDevPercentValid(), vhf2.GetHorizontalDevPercentValid())
        && DeviationsDisagree(vhf1.GetHorizontalDev(), vhf2.GetHorizontalDev());
}

bool NavMiscompareMonitor::GlideslopesDisagree() const
{
    try {
        return BothValid(vhf1.GetVerticalDevPercentValid(), vhf2.GetVerticalDevPercentValid())
            && !hsi.GetBackCourse() && DeviationsDisagree(vhf1.GetVerticalDev(), vhf2.GetVerticalDev());
    } catch (const Bel::Client::Exception&) {
        return false;
    }
}

void NavMiscompareMonitor::Draw()
{
    if (!vor.IsAlarm() && !localizer.IsAlarm() && !glideslope.IsAlarm())
        return;
    if (navSources.vhf1.IsLocalizer()) {
        if (glideslope.IsAlarm())
            DrawGlideslopeWarning();
        if (localizer.IsAlarm())
            DrawLocalizerWarning();
    } else if (vor.IsAlarm()) {
        MoveTo({ hsiArea.CentreX() - 45.5f, hsiArea.CentreY() });
        DrawBox(91, 32);
        DrawMiscompare("VOR", 44.5f, 22, 11);
    }
}

void NavMiscompareMonitor::DrawGlideslopeWarning()
{
    MoveTo({ 474, 315 });
    context.SetColor(Color::Black);
    context.FillRect({ 4, 87, 4, 29 });
    context.DrawTriangle(62, 29, 77, 29, 70, 46);
    context.SetColor(Color::Yellow);
    cells::glideslopeWarning.Draw(context, { 0, 91, 0, 51 });
    DrawMiscompare("Glideslope", 44.5f, 22, 11);
}

void NavMiscompareMonitor::DrawLocalizerWarning()
{
    MoveTo({ 243, 312 });
    context.SetColor(Color::Black);
    context.FillRect({ 4, 87, 8, 35 });
    context.DrawTriangle(87, 18, 87, 8, 97, 5);
    context.SetColor(Color::Yellow);
    const Cell& frame = cells::localizerWarning;
    DrawTurned(context, frame.image,
        { .leftRow = frame.bottom,
            .rightRow = frame.top,
            .bottomColumn = frame.right,
            .topColumn = frame.left },
        { 0, 107, 0, 37 });
    DrawMiscompare("Localizer", 44.5f, 27, 16);
}
