#include "kest/display/instruments/annunciators/sensormonitors.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

#include <utility>

static const DatabusDriver& Bus() { return DatabusDriver::Instance(); }

bool AttitudeCrosscheckMonitor::Open() { return OpenAll(companion, adahrs); }

void AttitudeCrosscheckMonitor::Input() { RefreshAll(companion, adahrs); }

void AttitudeCrosscheckMonitor::Update()
{
    int32_t unit = adahrs.GetSelectedUnit();
    bool changed = std::exchange(lastUnit, unit) != unit;
    if (!adahrs.IsSectionValid() || changed || (unit == OtherUnit && companion.IsLinkLost())) {
        for (ComparisonMonitor* monitor : { &first, &second, &third })
            monitor->Reset();
        return;
    }
    first.Update(adahrs.GetCrosscheckFlag1());
    second.Update(adahrs.GetCrosscheckFlag2());
    third.Update(adahrs.GetCrosscheckFlag3());
}

void AttitudeCrosscheckMonitor::Draw()
{
    int digit = first.IsAlarm() ? 1 : second.IsAlarm() ? 2 : third.IsAlarm() ? 3 : 0;
    if (digit == 0)
        return;
    DrawWarning({ hsiArea.left + 105, hsiArea.top - height - 2 }, "CROSSCHECK", "ATTITUDE");
    TextOn(context, 10).DrawTextAt(width - 18, 8, ShortText("%1d", digit));
}

bool TwoDisplayMonitor::Open() { return !HasCopilotDisplay() || OpenAll(companion, adahrs); }

void TwoDisplayMonitor::Input()
{
    if (HasCopilotDisplay())
        RefreshAll(companion, adahrs);
}

// Either display's finding counts, as long as each shows its own unit.
void TwoDisplayMonitor::Compare(ComparisonMonitor& monitor, CompanionAlarmWord::Bit bit) const
{
    if (!HasCopilotDisplay() || companion.IsLinkLost() || adahrs.GetModeWord() != 0)
        monitor.Reset();
    else
        monitor.Update((companion.GetOwnAlarmWord().bits | companion.GetOtherAlarmWord().bits) & bit);
}

bool TwoDisplayMonitor::KnowsHiddenUnit() const
{
    return HasCopilotDisplay() && !(companion.IsLinkLost() && adahrs.GetUnitFlag() == OtherUnit);
}

void AttitudeMiscompareMonitor::Update()
{
    Compare(roll, CompanionAlarmWord::Roll);
    Compare(pitch, CompanionAlarmWord::Pitch);
    Compare(heading, CompanionAlarmWord::Heading);
}

// Names one or both of two things.
static ShortText Listed(
    bool hasFirst, const char* first, const char* joint, bool hasSecond, const char* second)
{
    return ShortText(
        "%s%s%s", hasFirst ? first : "", hasFirst && hasSecond ? joint : "", hasSecond ? second : "");
}

void AttitudeMiscompareMonitor::Draw()
{
    constexpr float boxHeight = 32;
    if (roll.IsAlarm() || pitch.IsAlarm()) {
        float boxWidth = TextOn(context, 12).GetTextWidth(" Miscompare "), middle = boxWidth / 2 - 1;
        MoveTo({ attitudeArea.CentreX() - middle, 385 });
        DrawBox(boxWidth, boxHeight);
        DrawMiscompare(Listed(roll.IsAlarm(), "Roll", "  ", pitch.IsAlarm(), "Pitch"), middle, 22, 11);
    }
    if (heading.IsAlarm()) {
        const Cell& frame = cells::headingWarning;
        MoveTo({ 429, 247 });
        context.SetColor(Color::Yellow);
        DrawTurned(context, frame.image,
            { .leftRow = frame.top,
                .rightRow = frame.bottom,
                .bottomColumn = frame.left,
                .topColumn = frame.right },
            { 0, 112, 0, boxHeight });
        DrawMiscompare("Heading", 66, 22, 11);
    }
}

void AirDataMiscompareMonitor::Update()
{
    Compare(airspeed, CompanionAlarmWord::Airspeed);
    Compare(altitude, CompanionAlarmWord::Altitude);
}

void AirDataMiscompareMonitor::Draw()
{
    if (airspeed.IsAlarm())
        DrawAbove(142, "Airspeed");
    if (altitude.IsAlarm())
        DrawAbove(573, "Altitude");
}

// The warning stands above a tape, and its tail points down at the readout.
void AirDataMiscompareMonitor::DrawAbove(float tapeX, const char* what)
{
    MoveTo({ tapeX, 452 });
    context.SetColor(Color::Black);
    context.DrawTriangle(23, 20, 32, 5, 42, 20);
    context.FillRect({ 4, 88, 20, 46 });
    context.SetColor(Color::Yellow);
    cells::airDataWarning.Draw(context, { 0, 91, 0, 50 });
    DrawMiscompare(what, 44.5f, 39.5f, 28.5f);
}

static bool HasTwoUnits() { return systemSetup.GetDualAdahrs() == DualAdahrs::two; }

bool AdahrsSourceMonitor::Open() { return !HasTwoUnits() || adahrs.Open(); }

void AdahrsSourceMonitor::Input()
{
    if (HasTwoUnits())
        adahrs.Refresh();
}

void AdahrsSourceMonitor::Draw()
{
    int32_t mode = adahrs.GetModeWord();
    bool showsOtherSide = (mode == 1 && Bus().IsCopilotChassis()) || (mode == 2 && Bus().IsPilotChassis());
    if (!HasTwoUnits() || !showsOtherSide)
        return;

    TextRenderer text = TextOn(context, 15, TextRenderer::Centred);
    const Edges box { 0, text.GetTextWidth("ADAHRS 2") + 4, 0, text.GetLineHeight() + 4 };
    MoveTo({ airspeedArea.right, annunciatorArea.bottom - box.top });
    context.SetColor(Color::Yellow);
    context.FillRect(box);
    context.SetColor(Color::Black);
    text.DrawTextAt(box.CentreX(), box.CentreY(), mode == 1 ? "ADAHRS 1" : "ADAHRS 2");
}

void AdahrsFailMonitor::Draw()
{
    uint8_t inertial = adahrs.GetSectionA(adahrs.GetUnitFlag()).validity;
    uint8_t air = adahrs.GetSectionB(adahrs.GetUnitFlag()).validity;
    bool attitude = inertial & 4, heading = inertial & 2, airspeed = air & 2, altitude = air & 1;
    if (!KnowsHiddenUnit() || !(attitude || heading || airspeed || altitude))
        return;

    MoveTo(usualPlace);
    DrawBox(width, height);
    DrawWords(width / 2, height * 3 / 4, 12, ShortText("%s Fail", HiddenUnitName()));
    DrawWords(width / 2, height / 2, 11, Listed(attitude, "Attitude", ", ", heading, "Heading"));
    DrawWords(width / 2, height / 4, 11, Listed(airspeed, "Airspeed", ", ", altitude, "Altitude"));
}

void AdahrsAlignMonitor::Draw()
{
    int unit = adahrs.GetUnitFlag();
    bool erecting = adahrs.IsAligning(unit);
    if (KnowsHiddenUnit() && (erecting || adahrs.IsCountdownActive(unit)))
        DrawWarning(usualPlace, HiddenUnitName(), erecting ? "in Fast Erect" : "Aligning");
}

bool CompanionLinkMonitor::Open() { return !HasCopilotDisplay() || companion.Open(); }

void CompanionLinkMonitor::Input()
{
    if (HasCopilotDisplay())
        companion.Refresh();
}

void CompanionLinkMonitor::Update()
{
    if (HasCopilotDisplay())
        lost.Update(companion.IsLinkLost());
    else
        lost.Reset();
}

void CompanionLinkMonitor::Draw()
{
    if (lost.IsAlarm())
        DrawWarning(usualPlace, "No COM With", Bus().IsCopilotChassis() ? "Pilot PFD" : "Copilot PFD");
}

void ChassisIdMonitor::Draw()
{
    constexpr int unknown = -1, pilot = 0, copilot = 1;
    int id = Bus().GetChassisId();
    if (id == unknown || id == pilot || (id == copilot && HasCopilotDisplay()))
        return;
    DrawWarning(usualPlace, "Invalid", ShortText("Chassis ID (%d)", id), 14);
}
