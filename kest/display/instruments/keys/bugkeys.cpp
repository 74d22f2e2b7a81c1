#include "kest/display/instruments/keys/bugkeys.h"

#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <cmath>

HdgBugKey hdgBugKey;
AltBugKey altBugKey { 'C' };
VsiBugKey vsiBugKey { 'B' };
BaroSetKey baroSetKey { 'A' };

// The release of a line key selects it like its press, but only a press counts as pressing it again.
void BugKey::OnKey(int code, bool pressed, int steps)
{
    if (!visible)
        return;
    if (BezelCode::IsRightKey(code)) {
        if (code == bezelCode && active && pressed)
            OnPressedAgain();
        active = code == bezelCode;
    } else if (active && BezelCode::IsRightTurn(code)) {
        OnTurn(steps);
    } else if (active && code == BezelCode::rightPush && pressed) {
        OnPush();
    } else {
        return;
    }
    if (active)
        KeepKnob();
}

void BugKey::KeepKnob() { bezelTask.RestartKeyTimeout(); }

// How many of a number's digits stand at or above the step.
static int DigitsDownTo(int step, int highestPlace)
{
    int digits = 0;
    for (int place = highestPlace; place >= step; place /= 10)
        digits++;
    return digits;
}

HdgBugKey::HdgBugKey()
    : BugKey('D')
{
    active = true;
}

void HdgBugKey::OnPush() { headingBugModel.Set(); }

void HdgBugKey::Draw()
{
    constexpr float fastSteps = 12, fastChange = 260; // so many steps in a frame give so many degrees
    float steps = std::abs(pendingSteps), haste = std::max(steps - 1, 0.0f) / (fastSteps - 1);
    float change = steps + (fastChange - fastSteps) * haste * haste;
    if (pendingSteps != 0)
        headingBugModel.AddHeading(ToInt32(pendingSteps < 0 ? -change : change));
    pendingSteps = 0;
    LabelKey::Draw();
}

void HdgBugKey::DrawValue() { DrawValueText(ShortText("%03d°", headingBugModel.Get())); }

void AltBugKey::OnTurn(int steps) { altimeterBug.Adjust(steps); }
void AltBugKey::OnPush() { altimeterBug.SetToNearest100ft(); }
void AltBugKey::OnPressedAgain() { altimeterBug.NextStep(); }

void AltBugKey::DrawValue()
{
    int feet = int(altimeterBug.GetValue());
    if (!active) {
        DrawValueText(ShortText("%d FT", feet));
        return;
    }
    int marked = DigitsDownTo(altimeterBug.GetStep(), feet >= 10000 ? 10000 : 1000);
    DrawValueText(ShortText(feet < 0 ? "-%04d" : "%04d", std::abs(feet)), valueAreaWidth, feet < 0, marked);
}

bool VsiBugKey::IsFitted() { return systemSetup.HasVsiBug() || systemSetup.HasMinimums(); }

void VsiBugKey::OnKey(int code, bool pressed, int steps)
{
    if (visible && code == BezelCode::rightPush && !(pressed && active))
        minimums.SetAlerting(false);
    BugKey::OnKey(code, pressed, steps);
}

void VsiBugKey::OnTurn(int steps)
{
    if (systemSetup.HasMinimums())
        minimums.Adjust(steps);
    else
        vsiBug.Adjust(steps);
}

void VsiBugKey::OnPush()
{
    if (systemSetup.HasMinimums())
        minimums.SetAlerting(true);
    else
        vsiBug.Set();
}

void VsiBugKey::OnPressedAgain() { minimums.NextStep(); }

void VsiBugKey::MeasureLabel()
{
    SetCaption("Vsi Bug", 2, systemSetup.HasMinimums() ? cells::dhSetCaption : cells::vsiBugCaption);
}

void VsiBugKey::DrawValue()
{
    int feet = minimums.GetValue();
    if (!systemSetup.HasMinimums())
        DrawValueText(ShortText(active ? "%d" : "%d FPM", vsiBug.GetValue()));
    else if (!active)
        DrawValueText(ShortText("%d FT", feet));
    else
        DrawValueText(ShortText("%03d", feet), valueAreaWidth, 0,
            DigitsDownTo(minimums.GetStep(), feet >= 1000 ? 1000 : 100));
}

void BaroSetKey::OnTurn(int steps) { baroSetting.Adjust(steps); }
void BaroSetKey::OnPush() { baroSetting.SetStandard(); }
void BaroSetKey::DrawValue() { DrawValueText(BaroText(!active)); }

ShortText BaroText(bool withUnit)
{
    int units = baroSetting.GetUnits();
    float value = baroSetting.GetValue(units);
    if (!BaroSetting::IsMetric(units))
        return ShortText("%2.2f%s", value, withUnit ? "\"" : "");
    return ShortText("%d%s", int(value), !withUnit ? "" : units == BaroUnit::mb ? " Mb" : " hPa");
}
