#include "kest/display/instruments/attitude/adirollpointer.h"

#include "kest/display/instruments/tasks/readers.h"

#include <algorithm>
#include <cmath>

namespace {

void DrawOnDial(GraphicsContext& dial, float angle, float radius, std::initializer_list<Corner> corners,
    Color fill = Color::White, Color outline = Color::Black)
{
    MatrixScope frame(dial);
    dial.Rotate(angle);
    dial.Translate(0, radius);
    attitudeContext.SetColor(fill);
    FillFan(dial, corners);
    attitudeContext.SetColor(outline);
    attitudeContext.SetLineWidth(1);
    DrawOutline(dial, corners);
}

// Its apex lies on the radius; a negative height hangs inward.
struct RollTriangle {
    float radius, halfWidth, height;

    void Draw(GraphicsContext& dial, float angle) const
    {
        DrawOnDial(dial, angle, radius, { { 0, 0 }, { -halfWidth, height }, { halfWidth, height } });
    }
};

struct RollQuad {
    float radius, topHalfWidth, top, bottomHalfWidth, bottom;
    bool inverse = false;

    void Draw(GraphicsContext& dial, float angle) const
    {
        DrawOnDial(dial, angle, radius,
            { { -topHalfWidth, top }, { topHalfWidth, top }, { bottomHalfWidth, bottom },
                { -bottomHalfWidth, bottom } },
            inverse ? Color::Black : Color::White, inverse ? Color::White : Color::Black);
    }
};

constexpr float radius = 25, pointerSize = 1.725f;
constexpr RollTriangle zeroMark { .radius = radius, .halfWidth = 2, .height = 3.464f };
constexpr RollTriangle steepTurnMark { .radius = radius, .halfWidth = 1.75f, .height = 1.75f };
constexpr RollTriangle pointer { .radius = radius, .halfWidth = pointerSize, .height = -pointerSize };
constexpr RollQuad shortTick {
    .radius = radius, .topHalfWidth = 0.6f, .top = 1.75f, .bottomHalfWidth = 0.6f
};
constexpr RollQuad longTick { .radius = radius, .topHalfWidth = 0.6f, .top = 3, .bottomHalfWidth = 0.6f };
constexpr RollQuad brick { .radius = radius - pointerSize,
    .topHalfWidth = pointerSize,
    .bottomHalfWidth = 3.88125f,
    .bottom = -1.940625f,
    .inverse = true };

constexpr float fullSlip = 0.2f; // g; it moves the brick by the width of its top

}

void ADIRollPointer::Draw()
{
    if (AttitudeFailed)
        return;
    try {
        float pitch = attitudeReaders.ahrs.GetPitch(), roll = attitudeReaders.ahrs.GetRoll();
        DrawPointer();
        DrawSlipIndicator();
        if (std::abs(pitch) <= 85)
            DrawRollScale(roll);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIRollPointer::Draw");
    }
}

void ADIRollPointer::DrawPointer() { pointer.Draw(dial, 0); }

void ADIRollPointer::DrawSlipIndicator()
{
    MatrixScope frame(dial);
    try {
        float slip = std::clamp(Finite(attitudeReaders.ahrs.GetLateralAcceleration()), -fullSlip, fullSlip);
        dial.Translate(-slip / fullSlip * 2 * brick.topHalfWidth, 0);
        brick.Draw(dial, 0);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIRollPointer::DrawSlipIndicator");
        dial.Translate(0, brick.radius);
        attitudeContext.SetColor(Color::Red);
        attitudeContext.SetLineWidth(3);
        for (float side : { -1, 1 })
            dial.DrawLine(side * brick.topHalfWidth, brick.top, -side * brick.bottomHalfWidth, brick.bottom);
        attitudeContext.SetLineWidth(1);
    }
}

void ADIRollPointer::DrawRollScale(float roll)
{
    ClipScope window(dial, -visiblePitch, -ladderHalfWidth, 30, ladderHalfWidth);
    zeroMark.Draw(dial, roll);
    for (float side : { -1, 1 }) {
        shortTick.Draw(dial, roll + side * 10);
        shortTick.Draw(dial, roll + side * 20);
        longTick.Draw(dial, roll + side * 30);
        steepTurnMark.Draw(dial, roll + side * 45);
        longTick.Draw(dial, roll + side * 60);
    }
}
