#include "kest/display/instruments/annunciators/textcells.h"

#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/readers.h"

#include <span>

static AnnunciatorReaders& in = annunciatorReaders;

constexpr int stripY = annunciatorArea.bottom, halfRow = annunciatorArea.Height() / 2;

namespace {

struct Caption {
    int32_t bit;
    const char* name;
};

}

// Of several at once, the first is shown.
constexpr Caption activeRollModes[] = { { 2, " NAV" }, { 32, " HDG" }, { 8, "APPR" }, { 4, "BC" } };
constexpr Caption armedRollModes[] = { { 16, "APPR" }, { 1, " NAV" } };
constexpr Caption activePitchModes[]
    = { { 8, " GS " }, { 64, " ALT" }, { 0x40000, "ALTC" }, { 16, " IAS" }, { 512, " VS " }, { 2, "VNAV" } };
constexpr Caption armedPitchModes[] = { { 32, " ALT" }, { 4, " GS " }, { 1, "VNAV" } };
constexpr int32_t kfcYawDamper = 256, kfcSoftRide = 4096, kfcHalfBank = 64; // roll discretes
constexpr int32_t kfcWheelSteering = 0x4000; // a pitch discrete

enum FmsBit : int32_t {
    FmsWaypoint = 1 << 0,
    FmsDeadReckoning = 1 << 1,
    FmsApproach = 1 << 5,
    FmsHeading = 1 << 6,
    FmsOffset = 1 << 14,
    FmsMessage = 1 << 16,
    FmsAny = FmsWaypoint | FmsDeadReckoning | FmsApproach | FmsHeading | FmsOffset | FmsMessage,
};
constexpr Caption gpsModes[]
    = { { FmsApproach, "APPROACH" }, { FmsOffset, "OFFSET" }, { FmsHeading, "HEADING" } };

static void DrawFirst(AnnunciatorLabel& label, std::span<const Caption> captions, auto isSet)
{
    for (const Caption& caption : captions) {
        if (isSet(caption.bit)) {
            label.SetText(caption.name);
            return label.Draw();
        }
    }
}

// Runs a step of the drawing, up to the first value that isn't valid.
static void Attempt(auto step)
{
    try {
        step();
    } catch (const Bel::Client::Exception&) {
    }
}

void AutopilotModeCell::Layout()
{
    constexpr int upper = stripY, lower = stripY - 18;
    int x = int(annunciatorArea.left) - 110;
    autopilot.label.Init(x, halfRow, upper, "AP", Color::Green);
    x += yawDamper.label.Init(x, halfRow, lower, "YD", Color::Green);
    rollActive.Init(x, halfRow, upper, "AAAA", Color::Green);
    x += rollArmed.Init(x, halfRow, lower, "AAAA", Color::White);
    pitchActive.Init(x, halfRow, upper, "AAAA", Color::Green);
    x += pitchArmed.Init(x, halfRow, lower, "AAAA", Color::White);
    x += softRide.Init(x, halfRow, upper, "SR", Color::Green);
    x += halfBank.Init(x, halfRow, upper, "HB", Color::Green);
    wheelSteering.Init(x, halfRow, upper, "CWS", Color::Green);
}

void AutopilotModeCell::Draw()
{
    DrawBackground();
    Attempt([&] { DrawRollModes(); });
    Attempt([&] { DrawPitchModes(); });
}

void AutopilotModeCell::Engagement::Draw(bool engaged)
{
    label.SetTextColour(engaged ? Color::Green : Color::Red);
    if (wasEngaged && !engaged)
        label.SetHold(40); // frames
    wasEngaged = engaged;
    if (engaged)
        label.Draw();
    else
        label.DrawHeld();
}

void AutopilotModeCell::DrawRollModes()
{
    auto isSet = [](int32_t bit) { return in.kfc.TestRollDiscrete(bit); };
    autopilot.Draw(isSet(kfcAutopilotEngaged));
    yawDamper.Draw(isSet(kfcYawDamper));
    if (isSet(kfcSoftRide))
        softRide.Draw();
    if (isSet(kfcHalfBank))
        halfBank.Draw();
    DrawFirst(rollArmed, armedRollModes, isSet);
    DrawFirst(rollActive, activeRollModes, isSet);
}

void AutopilotModeCell::DrawPitchModes()
{
    auto isSet = [](int32_t bit) { return in.kfc.TestPitchDiscrete(bit); };
    if (isSet(kfcWheelSteering))
        wheelSteering.Draw();
    DrawFirst(pitchArmed, armedPitchModes, isSet);
    DrawFirst(pitchActive, activePitchModes, isSet);
}

constexpr Edges gpsBox { 520, 664, 10, 73 };

void GpsAnnunciationCell::Layout()
{
    int x = int(gpsBox.left);
    mode.Init(x, halfRow, 52, "APPROACH", Color::White);
    scale.Init(x, halfRow, 32, "DEV SF    ", Color::White);
    x += waypoint.Init(x, halfRow, 12, "WPT", Color::White);
    x += message.Init(x, halfRow, 12, "MSG", Color::White);
    message.SetFlashing(true);
    deadReckoning.Init(x, halfRow, 12, "DR ", Color::Yellow);
}

void GpsAnnunciationCell::DrawBackground()
{
    BorderedBox box(context);
    box.SetRect(gpsBox.left, gpsBox.bottom, gpsBox.Width(), gpsBox.Height());
    box.Draw();
}

// While the course pointer follows another source, only a message is of interest.
void GpsAnnunciationCell::Draw()
{
    bool followed = in.hsi.GetActiveSource() == SourceGps1;
    int32_t shown = followed ? FmsAny : FmsMessage;
    bool wanted = false;
    Attempt([&] { wanted = in.gps1.TestFmsAnnunciation(shown); });
    if (followed && !wanted)
        Attempt([&] { wanted = in.gps1.IsApproachScale() || in.gps1.IsTerminalScale(); });
    if (!wanted)
        return;

    DrawBackground();
    Attempt([&] { DrawAnnunciations(shown); });
    if (followed)
        Attempt([&] { DrawScale(); });
}

void GpsAnnunciationCell::DrawAnnunciations(int32_t shown)
{
    auto isSet = [=](int32_t bit) { return in.gps1.TestFmsAnnunciation(bit & shown); };
    DrawFirst(mode, gpsModes, isSet);
    if (isSet(FmsWaypoint))
        waypoint.Draw();
    if (isSet(FmsMessage))
        message.Draw();
    if (isSet(FmsDeadReckoning))
        deadReckoning.Draw();
}

void GpsAnnunciationCell::DrawScale()
{
    if (!in.gps1.IsApproachScale() && !in.gps1.IsTerminalScale())
        return;
    scale.SetText(in.gps1.IsApproachScale() ? "DEV SF APP" : "DEV SF TRM");
    scale.Draw();
}

void MarkerBeaconCell::Layout()
{
    marker.Init(285, halfRow, 292, "MM", Color::Black);
    marker.SetBoxed(true);
}

void MarkerBeaconCell::Draw()
{
    auto show = [&](const char* name, Color text, Color box) {
        marker.SetText(name);
        marker.SetTextColour(text);
        marker.SetBoxColour(box);
        marker.Draw();
    };
    Attempt([&] {
        switch ((in.hsi.GetActiveSource() == SourceVhf2 ? in.vhf2 : in.vhf1).GetMarker()) {
        case 0:
            return;
        case 1:
            return show("OM", Color::Black, Color::Blue);
        case 2:
            return show("MM", Color::Black, Color::Amber);
        case 4:
            return show("IM", Color::Black, Color::White);
        default:
            return show("MB", Color::White, Color::Black);
        }
    });
}

constexpr Edges heightBand { 520, 800, annunciatorArea.bottom - 1, annunciatorArea.top - 1 };

void RadioAltitudeCell::Layout()
{
    int x = int(heightBand.left);
    x += heightName.Init(x, halfRow, stripY, "RA", Color::Cyan) - 2;
    x += height.Init(x, halfRow, stripY, "2000T", Color::White) - 5;
    x += heightUnit.Init(x, halfRow, stripY, "FT", Color::Cyan);
    x += minimumsName.Init(x, halfRow, stripY, "DH", Color::Cyan) - 2;
    x += minimumsValue.Init(x, halfRow, stripY, "2000", Color::White) - 5;
    minimumsUnit.Init(x, halfRow, stripY, "FT", Color::Cyan);
}

void RadioAltitudeCell::DrawBackground()
{
    context.SetColor(Color::Black);
    cells::fill.Draw(context, heightBand);
}

void RadioAltitudeCell::Draw()
{
    try {
        SetHeight(in.radioAltimeter.GetRadioAltitude());
    } catch (const Bel::Client::Exception&) {
        SetStyle(false, false);
        height.SetText("----");
    }
    minimumsValue.SetText(ShortText("%4d", minimums.GetValue()));

    DrawBackground();
    for (AnnunciatorLabel* label :
        { &heightName, &minimumsName, &height, &minimumsValue, &heightUnit, &minimumsUnit })
        label->Draw();
}

void RadioAltitudeCell::SetHeight(double feet)
{
    SetStyle(feet < minimums.GetValue(), feet < minimums.GetValue() + 50);
    int step = feet >= 500 ? 50 : 10;
    int rounded = step * int(feet / step + 0.5);
    height.SetText(ShortText(in.altimeter.GetMinimumsAlertFlag() ? "%4dT" : "%4d", rounded));
}

// It blinks just above the minimums, and is steady again below them.
void RadioAltitudeCell::SetStyle(bool below, bool near)
{
    height.SetFlashing(near && !below);
    height.SetBoxed(below);
    height.SetTextColour(below ? Color::Black : Color::White);
    height.SetBoxColour(Color::Yellow);
}
