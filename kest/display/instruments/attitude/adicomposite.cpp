#include "kest/display/instruments/attitude/adicomposite.h"

#include "kest/display/instruments/tasks/attitudetask.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>

// The right halves of the delta and of the bars that rest on it; the left ones are their mirror images.
constexpr Corner apex { 0, 0 }, wingTip { 15, -3.75f }, wingRoot { 5.25f, -3.75f }, notch { 5.25f, -2.625f };
constexpr Corner wingEdge { 5.25f, -1.3125f }, centreEdge { 10.5f, -2.625f };
constexpr Corner barTipTop { 18.75f, -0.9375f }, barTipBottom { 18.75f, -3.75f };

static constexpr Corner Mirrored(Corner corner) { return { -corner.x, corner.y }; }

static void OnBothSides(void (*drawRightHalf)())
{
    for (float side : { -1, 1 }) {
        MatrixScope frame(attitudeContext);
        attitudeContext.Scale(side, 1);
        drawRightHalf();
    }
}

static void DrawSideMarker()
{
    constexpr float tip = 20, shoulder = 22.25f, end = 27.25f, half = 0.5625f;
    constexpr Color olive { 0.5f, 0.5f, 0 };
    attitudeContext.SetColor(Color::Yellow);
    FillFan(attitudeContext, { { tip, 0 }, { shoulder, half }, { end, half }, { end, 0 } });
    attitudeContext.SetColor(olive);
    FillFan(attitudeContext, { { tip, 0 }, { shoulder, -half }, { end, -half }, { end, 0 } });
    attitudeContext.SetColor(Color::Black);
    DrawOutline(attitudeContext,
        { { tip, 0 }, { shoulder, half }, { end, half }, { end, -half }, { shoulder, -half } });
}

static void DrawDelta()
{
    attitudeContext.SetColor(Color::Yellow);
    FillFan(attitudeContext, { apex, centreEdge, Mirrored(centreEdge) });
    OnBothSides([] { FillFan(attitudeContext, { wingEdge, wingTip, wingRoot }); });

    attitudeContext.SetColor(Color::Black);
    attitudeContext.SetLineWidth(2);
    DrawOutline(attitudeContext,
        { apex, wingTip, wingRoot, notch, Mirrored(notch), Mirrored(wingRoot), Mirrored(wingTip) });
    attitudeContext.SetLineWidth(1);
    OnBothSides(DrawSideMarker);
}

static void DrawWingPiece(const Cell& cell, const Edges& screen)
{
    DrawTurned(attitudeContext, cell.image, { cell.top, cell.bottom, cell.left, cell.right }, screen);
}

static void DrawWings()
{
    static constexpr Edges half { 0, 77.5f, -26, 4 }, bar { 38.5f, 77.5f, -4, 0 };
    MatrixScope frame(attitudeContext);
    attitudeContext.Scale(0.25f, 0.25f);
    attitudeContext.SetColor(Color::Black);
    OnBothSides([] { DrawWingPiece(cells::wingSymbolRim, half); });
    attitudeContext.SetColor(Color::White);
    OnBothSides([] { DrawWingPiece(cells::wingSymbol, half); });
    attitudeContext.SetColor(Color::Black);
    OnBothSides([] { DrawWingPiece(cells::wingBarInlay, bar); });
    DrawWingPiece(cells::wingCentreInlay, Around(2.8f, 2.8f));
}

static bool IsSuppressed()
{
    try {
        return attitudeReaders.flightDirector.GetAnnunciatorWord() & 1;
    } catch (Bel::Client::Exception&) {
        return false;
    }
}

static bool IsFlightDirectorOn()
{
    if (systemSetup.HasKfc())
        return attitudeReaders.kfc.TestRollDiscrete(kfcFlightDirectorShown);
    return attitudeReaders.flightDirector.GetDisplayFlag();
}

void AdiComposite::Draw()
{
    if (AttitudeFailed)
        return;
    try {
        if (IsFlightDirectorOn() && !IsSuppressed()
            && systemSetup.GetDeltaOption() == ReferenceSymbol::delta) {
            SetFlightDirectorLag();
            DrawFlightDirector();
        }
    } catch (Bel::Client::Exception&) {
        // No bars in this frame.
    }
    DrawAircraftSymbol();
}

// Under the autopilot the bars move calmly; a pilot who flies by them needs them quick.
void AdiComposite::SetFlightDirectorLag()
{
    lag = !systemSetup.HasKfc() && attitudeReaders.flightDirector.IsAutopilotEngaged() ? 1.5 : 0.15;
}

// More than half a turn is no command, and would stay in the filter for long.
static double Plausible(double command) { return std::clamp(Finite(command), -180.0, 180.0); }

static double HeldNear(double command, double attitude, double limit)
{
    return std::clamp(std::clamp(command, -limit, limit), attitude - limit, attitude + limit);
}

void AdiComposite::DrawFlightDirector()
{
    const AttitudeReaders& in = attitudeReaders;
    const bool hasKfc = systemSetup.HasKfc();
    double newRoll = hasKfc ? in.kfc.GetFdRollCommand() : in.flightDirector.GetRollCommand();
    double newPitch = hasKfc ? in.kfc.GetFdPitchCommand() : in.flightDirector.GetPitchCommand();
    newRoll = Plausible(newRoll + systemSetup.GetFdRollOffset());
    newPitch = Plausible(newPitch + systemSetup.GetFdPitchOffset());

    bool unfiltered = systemSetup.GetAutopilotType() == AutopilotType::stec1500;
    double share = unfiltered ? 1 : attitudeTask.GetPeriod() * 0.001 / lag;
    rollCommand += (newRoll - rollCommand) * share;
    pitchCommand += (newPitch - pitchCommand) * share;

    double pitch
        = std::clamp<double>(HeldNear(pitchCommand, in.ahrs.GetPitch(), 15), -visiblePitch, visiblePitch);
    double roll = HeldNear(rollCommand, in.ahrs.GetRoll(), 30);
    MatrixScope frame(attitudeContext);
    attitudeContext.Translate(0, float(-pitch));
    attitudeContext.Rotate(float(roll));
    DrawCommandBars();
}

void AdiComposite::DrawCommandBars()
{
    bool engaged = systemSetup.HasKfc() ? attitudeReaders.kfc.TestRollDiscrete(kfcAutopilotEngaged)
                                        : attitudeReaders.flightDirector.IsAutopilotEngaged();
    attitudeContext.SetColor(engaged ? Color::Magenta : Color::Green);
    OnBothSides([] { FillFan(attitudeContext, { wingTip, apex, barTipTop, barTipBottom }); });
    attitudeContext.SetColor(Color::Black);
    attitudeContext.SetLineWidth(2);
    OnBothSides([] {
        DrawPath(attitudeContext, { wingTip, apex, barTipTop, wingTip, barTipBottom, barTipTop });
    });
    attitudeContext.SetLineWidth(1);
}

void AdiComposite::DrawAircraftSymbol()
{
    if (attitudeTask.GetDeltaOption() == ReferenceSymbol::delta)
        DrawDelta();
    else
        DrawWings();
}
