#include "kest/display/instruments/keys/selectorkeys.h"

#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "kest/display/setup/systemsetup.h"

NavKey navKey;
BearingKey bearingKey;
AuxKey auxKey;
ViewKey viewKey;
MapKey mapKey;

// A receiver has a number only when the aircraft has the other one too.
static const Cell& PictureOf(int source, bool isBearing)
{
    switch (source) {
    case SourceGps1:
        if (systemSetup.IsH90())
            return cells::sourceGpsH90;
        return systemSetup.GetNav2Unit() != optionOff ? cells::sourceGps1 : cells::sourceGps;
    case SourceGps2:
        return systemSetup.GetNav1Unit() != optionOff ? cells::sourceGps2 : cells::sourceGps;
    case SourceVhf1:
        return systemSetup.GetNav2Type() != optionOff ? cells::sourceVloc1 : cells::sourceVloc;
    case SourceVhf2:
        return systemSetup.GetNav1Type() != optionOff ? cells::sourceVloc2 : cells::sourceVloc;
    case SourceAdf:
        return isBearing ? cells::sourceAdf : cells::sourceOff;
    case SourceDmeLeft:
        return isBearing ? cells::sourceDmeLeft : cells::sourceOff;
    case SourceDmeRight:
        return isBearing ? cells::sourceDmeRight : cells::sourceOff;
    case SourceTacan:
        return cells::sourceTacan;
    default:
        return cells::sourceOff;
    }
}

// The line key beside a hidden Nav key does nothing.
static bool TakesLeftKnob(int code, bool pressed)
{
    return pressed && BezelCode::IsLeftKey(code) && (code != navKey.GetBezelCode() || navKey.IsVisible());
}

static void DrawMaintenanceCountdown(GraphicsContext& context, Corner place, float linesUp)
{
    if (!bezelTask.IsMaintenanceCountdownRunning())
        return;
    context.SetColor(Color::Yellow);
    TextRenderer text = TextOn(context, 20);
    text.DrawTextAt(place.x, place.y + linesUp * text.GetLineHeight(),
        ShortText("%d", bezelTask.GetMaintenanceCountdown()));
}

void SourceKey::DrawSource(const NavSelection& selection, bool isBearing)
{
    const Cell& picture = PictureOf(selection.GetActiveSource().GetIndex(), isBearing);
    DrawPicture(picture, At(0.5f, 0.377f), picture.Width(), picture.Height(), valueColour);
}

// The first press selects the key, each further one the next source.
void SourceKey::OnBearingKey(NavSelection& selection, int code, bool pressed)
{
    if (!TakesLeftKnob(code, pressed))
        return;
    if (code == bezelCode && active)
        selection.Next();
    active = code == bezelCode;
    if (active)
        bezelTask.RestartViewTimeout();
}

void BearingKey::OnKey(int code, bool pressed, int) { OnBearingKey(brg1NavSelection, code, pressed); }
void BearingKey::DrawValue() { DrawSource(brg1NavSelection, true); }

void AuxKey::OnKey(int code, bool pressed, int) { OnBearingKey(brg2NavSelection, code, pressed); }
void AuxKey::DrawValue() { DrawSource(brg2NavSelection, true); }

NavKey::NavKey()
{
    bezelCode = '4';
    active = true;
}

void NavKey::OnKey(int code, bool pressed, int steps)
{
    if (!visible)
        return;
    if (!TakesLeftKnob(code, pressed)) {
        if (active)
            OnKnob(code, pressed, steps);
        return;
    }
    if (code == bezelCode && active)
        cdiNavSelection.Next();
    else if (code == bezelCode)
        bezelTask.ClearViewTimeout();
    active = code == bezelCode;
}

void NavKey::OnKnob(int code, bool pressed, int steps)
{
    NavSource& source = cdiNavSelection.GetActiveSource();
    if (code == BezelCode::leftPush && pressed && source.CanSyncCrs())
        cdiNavSelection.SyncCrs();
    else if (BezelCode::IsLeftTurn(code) && source.CanSetCrs())
        cdiNavSelection.AdjustCrs(steps * bezelTask.GetKnobSpeed());
    else
        return;
    bezelTask.StartCourseTimeout();
}

// A hidden key still shows the source.
void NavKey::Draw()
{
    if (!cdiNavSelection.GetActiveSource().CanSetCrs())
        bezelTask.ClearCourseTimeout();
    if (visible)
        LabelKey::Draw();
    else
        DrawValue();
}

void NavKey::DrawValue() { DrawSource(cdiNavSelection, false); }

void ViewKey::OnKey(int code, bool pressed, int)
{
    if (!pressed || !BezelCode::IsLeftKey(code))
        return;
    if (code == bezelCode && active) {
        hsiViewMode.Next(); // twice, so that the map stays as it is
        hsiViewMode.Next();
        RescaleTextRenderers();
    }
    active = code == bezelCode;
    if (active)
        bezelTask.RestartViewTimeout();
}

void ViewKey::DrawValue()
{
    DrawValueText(hsiViewMode.IsEnlarged() ? "120°" : "360°");
    DrawMaintenanceCountdown(context, At(1, 0), 0.5f);
}

void MapKey::OnKey(int code, bool pressed, int steps)
{
    if (TakesLeftKnob(code, pressed)) {
        active = code == bezelCode;
    } else if (active && code == BezelCode::leftPush && pressed) {
        hsiViewMode.Next();
        RescaleTextRenderers();
    } else if (active && BezelCode::IsLeftTurn(code)) {
        hsiViewMode.AdjustRange(steps);
    } else {
        return;
    }
    if (active)
        bezelTask.RestartViewTimeout();
}

void MapKey::DrawLabel()
{
    const Cell& picture = cells::mapCaption;
    DrawPicture(picture, At(0.5f, 0.5f), 0.85f * picture.Width(), 0.85f * picture.Height(), captionColour);
    DrawMaintenanceCountdown(context, At(1, 0.5f), -0.5f);
}
