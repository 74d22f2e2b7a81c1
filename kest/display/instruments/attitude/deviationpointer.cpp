#include "kest/display/instruments/attitude/deviationpointer.h"

#include "kest/display/instruments/attitude/adiwidget.h"
#include "kest/display/setup/systemsetup.h"

#include <cmath>

namespace {

// The pointers' pictures are stored upside down.
void DrawUpsideDown(const Cell& cell, const Edges& screen, Color colour)
{
    attitudeContext.SetColor(colour);
    cell.Draw(attitudeContext, { screen.right, screen.left, screen.top, screen.bottom });
}

class EdgeDeviationPointer final : public DeviationPointer {
    void DrawBorder(Color colour) const override
    {
        Edges screen { -0.67f * width, 0.67f * width, -0.98f * height, 0.111f * height };
        DrawUpsideDown(cells::edgePointerBorder, screen, colour);
    }

    void DrawBody(Color colour) const override
    {
        DrawBorder(Color::Black);
        DrawUpsideDown(cells::edgePointer, { -width / 2, width / 2, -height, 0 }, colour);
    }
};

class CentredDeviationPointer final : public DeviationPointer {
    void DrawBorder(Color colour) const override
    {
        DrawUpsideDown(cells::centredPointer, Around(0.667f * width, 0.667f * height), colour);
    }

    void DrawBody(Color colour) const override
    {
        DrawUpsideDown(cells::centredPointer, Around(width / 2, height / 2), colour);
    }
};

constexpr EdgeDeviationPointer edgePointer;
constexpr CentredDeviationPointer centredPointer;

}

const DeviationPointer& DeviationPointer::OfThisMake()
{
    if (systemSetup.IsCirrus())
        return edgePointer;
    return centredPointer;
}

void DeviationPointer::Draw(float deviation) const
{
    if (std::abs(deviation) <= 1) {
        DrawBody(Color::White);
        return;
    }
    DrawBorder(Color::Black);
    DrawBody(Color::Amber);
}
