#include "kest/display/instruments/attitude/adiball.h"

#include "kest/display/common/maths.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

#include <algorithm>
#include <cmath>

constexpr float skyGradient = 45, groundGradient = 20; // degrees

constexpr float nearlyVertical = 85;

void ADIBall::Layout()
{
    ball.ResetTransform();
    numeralWidth = TextOn(attitudeContext, 3.75f).GetTextWidth("2");
}

void ADIBall::Draw()
{
    try {
        roll = Finite(attitudeReaders.ahrs.GetRoll());
        pitch = std::clamp(
            Finite(attitudeReaders.ahrs.GetPitch()) + systemSetup.GetPitchOffset(), -90.0f, 90.0f);
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIBall::Draw");
        AttitudeFailed = true;
        DrawFailureCross(attitudeContext, Around(visiblePitch, visiblePitch));
        return;
    }
    AttitudeFailed = false;
    attitudeContext.SetLineWidth(1);

    MatrixScope frame(ball);
    ball.Rotate(roll);
    ball.Translate(0, -pitch);
    DrawSkyGround();

    // The ball's matrix turns and moves the ladder, but not this window in which it shows.
    ClipScope window(ball, -visiblePitch, -ladderHalfWidth, visiblePitch, ladderHalfWidth);
    DrawPitchScale();
}

// A horizon out of view is held two degrees inside its edge: a strip of the other half shows the way back.
void ADIBall::DrawSkyGround()
{
    static const float reach = 2 * std::hypot(areaHalfWidth, areaHalfHeight); // covers the area at any roll
    auto band = [&](float bottom, float top) { return Edges { -reach, reach, bottom, top }; };
    auto fill = [&](Color colour, float bottom, float top) {
        attitudeContext.SetColor(colour);
        ball.FillRect(band(bottom, top));
    };
    bool onlySky = pitch > nearlyVertical, onlyGround = pitch < -nearlyVertical;
    float farthest = onlySky || onlyGround ? visiblePitch : visiblePitch - 2;
    float horizon = pitch - std::clamp(pitch, -farthest, farthest);

    if (onlySky) {
        fill(cells::lightSky, horizon - reach, horizon);
    } else {
        fill(cells::deepGround, horizon - reach, horizon - groundGradient);
        cells::ground.Draw(ball, band(horizon - groundGradient, horizon));
    }
    if (onlyGround) {
        fill(cells::lightGround, horizon, horizon + reach);
    } else {
        cells::sky.Draw(ball, band(horizon, horizon + skyGradient));
        fill(cells::deepSky, horizon + skyGradient, horizon + reach);
    }
    if (onlySky || onlyGround)
        return;
    attitudeContext.SetColor(Color::White);
    ball.DrawLine(-reach, horizon, reach, horizon);
    DrawHorizonLineHeading(horizon);
}

void ADIBall::DrawHorizonLineHeading(float horizon)
{
    constexpr const char* names[] = { "N", "NE", "E", "SE", "S", "SW", "W", "NW" };
    constexpr float field = 120; // degrees of heading across the screen
    constexpr float scale = 2 * areaHalfWidth / field;

    if (systemSetup.GetHorizonMarks() == optionOff)
        return;
    try {
        float leftEdge = float(Wrap360(Finite(attitudeReaders.ahrs.GetMagHeading()) - field / 2));
        TextRenderer text = TextOn(ball, 3, TextRenderer::Centred);
        for (int mark = int(leftEdge / 45); mark * 45 - leftEdge < field; mark++) {
            float x = (mark * 45 - leftEdge) * scale - areaHalfWidth;
            auto triangle = { Corner { x, horizon + 1.5f }, { x - 1.2f, horizon }, { x + 1.2f, horizon } };
            attitudeContext.SetColor(Color::White);
            FillFan(ball, triangle);
            DrawOutline(ball, triangle);
            attitudeContext.SetColor(Color::Black);
            text.DrawTextAt(x, horizon + 3.5f, names[mark % 8]);
        }
    } catch (Bel::Client::Exception& exception) {
        exception.AddContext("in ADIBall::DrawHorizonLineHeading");
    }
}

void ADIBall::DrawPitchScale()
{
    attitudeContext.SetColor(Color::White);
    for (int rung = -80; rung <= 80; rung += 5) {
        bool steep = rung > 45 || rung < -25; // there the chevrons take the place of the plain lines
        auto [halfWidth, halfHeight] = GetRungSize(rung);
        if (halfHeight != 0)
            GetRungTexture(rung).Draw(ball, { -halfWidth, halfWidth, rung - halfHeight, rung + halfHeight });
        else if (!steep)
            ball.DrawLine(-halfWidth, rung, halfWidth, rung);
        if (steep && rung % 10 == 0)
            DrawRungSymbol(rung, cells::rungHalfWidth);
    }
    DrawVerticalSymbol(90, cells::rungHalfWidth);
    DrawVerticalSymbol(-90, cells::rungHalfWidth);
}

ADIBall::RungSize ADIBall::GetRungSize(int rung) const
{
    if (rung == 0)
        return { cells::rungHalfWidth, 0 };
    if (rung % 10 == 0)
        return { cells::rungHalfWidth + 3 * numeralWidth, numeralWidth / 2 };
    return { cells::rungHalfWidth / 2, std::abs(rung) <= 15 ? 2.5f : 0 };
}

Cell ADIBall::GetRungTexture(int rung)
{
    if (rung % 10 != 0)
        return cells::fiveDegreeRung;
    for (const cells::Rung& numbered : cells::rungs) {
        if (numbered.pitch == rung)
            return numbered.cell;
    }
    return cells::blankRung;
}

// A chevron beyond the rung. Its point, at the cell's last column, looks back to the horizon.
void ADIBall::DrawRungSymbol(int rung, float halfWidth)
{
    const Cell& cell = cells::chevron;
    float outward = rung >= 0 ? 1 : -1;
    DrawTurned(ball, cell.image, { cell.top, cell.bottom, cell.right, cell.left },
        { -halfWidth, halfWidth, rung + outward, rung + 9 * outward });
}

void ADIBall::DrawVerticalSymbol(float at, float halfWidth)
{
    auto draw = [&](const Cell& cell, float x, float halfX, float halfY) {
        DrawTurned(ball, cell.image, { cell.top, cell.bottom, cell.left, cell.right },
            { x - halfX, x + halfX, at - halfY, at + halfY });
    };
    draw(cells::zenithMark, 0, 2, 2);
    for (float side : { -1, 1 })
        draw(cells::zenithNumber, side * (halfWidth + 2 * numeralWidth), numeralWidth, numeralWidth / 2);
}
