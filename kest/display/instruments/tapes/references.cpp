// How the pilot's bugs and altimeter setting are drawn on the altimeter and the vertical speed indicator.
#include "kest/display/instruments/keys/bugkeys.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/instruments/tapes/altimeter.h"
#include "kest/display/instruments/tapes/vsi.h"
#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>

// Solid while the autopilot flies by it, hollow otherwise.
static void DrawBugShape(GraphicsContext& context, const cells::Bug& bug, const Edges& place, bool coupled)
{
    auto draw = [&](const Cell& cell, Color colour) {
        context.SetColor(colour);
        DrawTurned(context, cell.image, { cell.bottom, cell.top, cell.left, cell.right }, place);
    };
    draw(coupled ? bug.fill : bug.darkFill, coupled ? Color::Magenta : Color::Black);
    draw(bug.outline, coupled ? Color::Black : Color::Magenta);
}

void BaroSetting::Draw()
{
    GraphicsContext& context = altitudeTape.context;
    TextRenderer text = TextOn(context, altitudeTape.style.GetSmallSize());
    ShortText reading = BaroText(true);
    float width = text.GetTextWidth(reading) + 6, height = text.GetTextHeight(reading) + 6;

    BorderedBox box(context);
    box.SetRect(Tape::width - width, 0, width, height);
    box.SetFillColor(baroSetKey.IsActive() ? Color::White : Color::Black);
    box.Draw();
    context.SetColor(baroSetKey.IsActive() ? Color::Black : Color::White);
    text.DrawTextAt(Tape::width - width + 3, 3, reading);
}

void AltimeterBug::Layout() { holdOff = 0; }

void AltimeterBug::Draw()
{
    UpdateVerticalState();
    DrawBug();
    DrawReadout();
}

// Off the scale, half of the bug stays in sight at the nearer end.
void AltimeterBug::DrawBug()
{
    try {
        float y = std::clamp(altitudeTape.Y(value, altitudeReaders.Altitude()), Tape::bottom, Tape::top);
        bool coupled
            = state != idle && state != holdingRate && state != strayed && !altitudeReaders.IsCutOff();
        float x = altitudeLineX + 2, size = coupled ? 15 : 16;
        ClipScope clip = ClipTo(altitudeTape.context, Tape::scaleArea);
        DrawBugShape(altitudeTape.context, cells::altitudeBug, { x, x + size, y - size, y + size }, coupled);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in AltimeterBug::DrawBug");
    }
}

void AltimeterBug::DrawReadout()
{
    constexpr float left = -6;
    GraphicsContext& context = altitudeTape.context;
    TextRenderer text = TextOn(context, altitudeTape.style.GetSmallSize());
    ShortText reading("%d FT", value.load());
    float height = text.GetTextHeight(reading);

    BorderedBox box(context);
    box.SetRect(left, Tape::height - 26, text.GetTextWidth(reading) + 7, height + 7);
    if (altBugKey.IsActive()) {
        box.SetFrameColor(Color::Magenta);
        box.SetFillColor(Color::Magenta);
    }
    box.Draw();
    context.SetColor(altBugKey.IsActive() ? Color::Black : Color::White);
    text.DrawTextAt(left + 3, (Tape::height + Tape::top - height) / 2, reading);
}

static bool IsVerticalSpeedCoupled()
{
    const FlightDirectorClient& autopilot = vsiReaders.flightDirector;
    try {
        return (autopilot.TestAnnBit9Only() || autopilot.TestAnnBits9And6()) && !vsiReaders.IsCutOff()
            && autopilot.TestAnnBit8();
    } catch (Bel::Client::Exception&) {
        return false;
    }
}

void VsiBug::Draw()
{
    if (!Update())
        return;
    MatrixScope frame(vsiContext);
    vsiContext.Translate(0, 1);
    vsiContext.Rotate(-VsiScaleAngle(value));
    DrawBugShape(
        vsiContext, cells::vsiBug, { -vsiRadius, 13 - vsiRadius, -16, 16 }, IsVerticalSpeedCoupled());
}
