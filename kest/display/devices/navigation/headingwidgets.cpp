#include "kest/display/devices/navigation/headingwidgets.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/devices/navigation/navclients.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/setup/systemsetup.h"
#include "kest/generic/include/toint32.h"

#include <cmath>

void DigitalHeading::Layout()
{
    float unit = GetLayoutUnit();
    float height = GetHeight() * unit;
    tip = GetLayoutUnitY();
    pointerHeight = 0.4f * height;
    box = { -0.7f * height, 0.7f * height, tip + pointerHeight, tip + height };
    frame = { -0.25625f * unit, 0.25625f * unit, tip, tip + 0.375f * unit };
    textY = box.CentreY();
    textSize = 0.55f * height;
}

void DigitalHeading::Draw()
{
    GraphicsContext& context = GetGraphicsContext();
    context.SetColor(Color::Black);
    context.DrawTriangle(0, tip, pointerHeight, box.bottom, -pointerHeight, box.bottom);
    context.FillRect(box);
    context.SetColor(Color::White);
    cells::headingBox.Draw(context, frame);

    TextRenderer& text = GetTextRenderer();
    text.GetFont().SetSize(textSize);
    text.SetAlign(TextRenderer::Centred);
    text.SetBoxStyle(false, Color::White, Color::Black);
    try {
        int degrees = ToInt32(navClients.ahrs1.GetMagHeading() + 0.5);
        text.DrawTextAt(0, textY, ShortText("%03d", degrees == 0 ? 360 : degrees));
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in DigitalHeading::Draw");
        DrawFailureCross(context, box);
    }
}

void HeadingBug::Layout()
{
    float unit = GetLayoutUnit(), radius = GetLayoutUnitY();
    place = { -0.14f * unit, 0.14f * unit, radius - 0.01f * unit, radius + 0.1f * unit };
}

// Whether the autopilot follows this display's bug.
static bool IsCoupled()
{
    if (DatabusDriver::Instance().IsCopilotChassis() && navClients.companion.IsLinkLost())
        return false;
    try {
        constexpr int32_t kfcHeadingMode = 32;
        if (systemSetup.HasKfc())
            return navClients.kfc.TestRollDiscrete(kfcHeadingMode);
        return systemSetup.GetAutopilotType() == AutopilotType::stec1500
            || navClients.flightDirector.IsHeadingCoupled();
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("autopilot coupled test in HeadingBug::Draw");
        return false;
    }
}

void HeadingBug::Draw()
{
    try {
        DrawAt(navClients.ahrs1.GetMagHeading(), IsCoupled());
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in HeadingBug::Draw");
    }
}

void HeadingBug::DrawAt(float heading, bool coupled)
{
    float angle = heading - float(headingBugModel.Get());
    angle += angle > 180 ? -360 : angle < -180 ? 360 : 0;
    // A bug that is pinned to an edge of the arc does not jump to the other while it passes behind the tail.
    bool enlarged = hsiViewMode.IsEnlarged();
    if (!enlarged || std::abs(angle) < 175)
        lastAngle = angle;

    GraphicsContext& context = GetGraphicsContext();
    MatrixScope scope(context);
    context.SetColor(Color::Magenta);
    const Cell& bug = coupled ? cells::coupledHeadingBug : cells::plainHeadingBug;
    constexpr float pin = GetPinAngle();
    if (!enlarged || std::abs(angle) <= pin) {
        context.Rotate(lastAngle);
        bug.Draw(context, place);
    } else if (lastAngle <= -pin) {
        context.Rotate(-pin);
        bug.Columns(bug.left, bug.CentreX()).Draw(context, { place.left, 0, place.bottom, place.top });
    } else {
        context.Rotate(pin);
        bug.Columns(bug.CentreX(), bug.right).Draw(context, { 0, place.right, place.bottom, place.top });
    }
}
