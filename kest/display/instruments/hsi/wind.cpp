#include "kest/display/instruments/hsi/wind.h"

#include "kest/display/common/maths.h"
#include "kest/display/draw/layout.h"
#include "kest/display/instruments/hsi/inputs.h"
#include "kest/display/instruments/shapes.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"

#include <utility>

constexpr double feetAMinutePerKnot = 101.3333;
constexpr double timeConstant = 10; // seconds
constexpr double straightFlight = 0.5; // degrees a second
constexpr double wildestWind = 5000; // knots; a measurement beyond it would stay in the estimate for minutes

static Corner ArrowCentre() { return { 1.7f * GetLayoutUnit(), GetLayoutUnitY() }; }

static void DrawReadout(const char* reading)
{
    ResetTextRenderer();
    TextRenderer& text = GetTextRenderer();
    text.SetBoxStyle(true, Color::White, Color::Black);
    text.SetCentered(true);
    text.GetFont().SetSize(0.156f * GetLayoutUnit());
    text.DrawTextAt(ArrowCentre().x, ArrowCentre().y + 0.2f * GetLayoutUnit(), reading);
}

// The angle is that of its tail, to the left of the nose.
static void DrawArrow(float angle)
{
    GraphicsContext& context = GetGraphicsContext();
    float unit = GetLayoutUnit();
    MatrixScope scope(context);
    context.Translate(ArrowCentre().x, ArrowCentre().y);
    context.SetColor(Color::Black);
    context.FillRect({ -0.48f * unit, 0.48f * unit, -0.125f * unit, 0.375f * unit });

    context.SetColor(Color::White);
    context.Rotate(angle);
    const Cell& arrow = cells::windArrow;
    DrawTurned(context, arrow.image,
        { .leftRow = arrow.bottom,
            .rightRow = arrow.top,
            .bottomColumn = arrow.right,
            .topColumn = arrow.left },
        Around(0.044f * unit, 0.11f * unit));
}

void Wind::Draw()
{
    try {
        Measure();
        if (DrawEstimate())
            return;
    } catch (const Bel::Client::Exception& failure) {
        failure.AddContext("in Wind::Draw");
    }
    DrawReadout("---°/---");
}

void Wind::Measure()
{
    const int cycle = navDisplayTask.GetPeriod();
    if (newFlight.IsSettling(otherFlights, cycle)) {
        north = east = 0;
        isNew = true;
        return;
    }
    isNew |= newWind.IsSettling(otherWinds, cycle);
    auto [groundSpeed, track] = FromEitherGps([](const GPSPositionClient& gps) {
        return std::pair(Finite(gps.GetGroundSpeed()), Finite(gps.GetGroundTrack()));
    });
    double heading = MagneticHeading(), turnRate = Finite(navClients.ahrs1.GetTurnRate());
    double trueAirspeed = navClients.adc1.GetTrueAirspeed();
    double verticalSpeed = navClients.adc1.GetAltitudeRate() / feetAMinutePerKnot;
    double levelSpeed = Finite(std::sqrt(trueAirspeed * trueAirspeed - verticalSpeed * verticalSpeed));

    double measuredNorth = groundSpeed * CosDeg(track) - levelSpeed * CosDeg(heading);
    double measuredEast = groundSpeed * SinDeg(track) - levelSpeed * SinDeg(heading);
    if (!(std::hypot(measuredNorth, measuredEast) < wildestWind))
        throw Bel::Client::Exception();

    if (std::abs(turnRate) >= straightFlight && !isNew) // the track lags behind the heading
        return;
    const double share = std::exchange(isNew, false) ? 1 : cycle * 0.001 / timeConstant;
    north += (measuredNorth - north) * share;
    east += (measuredEast - east) * share;
}

bool Wind::DrawEstimate() const
{
    int knots = int(std::floor(std::hypot(north, east) + 0.5));
    if (knots < 5 || knots > 200)
        return false;
    double from = RadToDeg(std::atan2(-east, -north));
    int degrees = int(std::floor(from + 0.5));
    DrawArrow(float(MagneticHeading() - from));
    DrawReadout(ShortText("%03d°/%3d", degrees > 0 ? degrees : degrees + 360, knots));
    return true;
}
