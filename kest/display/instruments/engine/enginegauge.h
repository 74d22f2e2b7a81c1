// The base class of the engine column's gauges, and the data, checks and drawing that they share.
#pragma once

#include "kest/display/blocks/engine.h"
#include "kest/display/instruments/shapes.h"

#include <cfloat>
#include <cmath>

class EngineGauge {
public:
    virtual ~EngineGauge() = default;
    virtual void Layout() = 0;
    virtual void Draw() = 0;
};

// The engine display's task keeps it up to date.
struct EngineColumn {
    static constexpr float width = 153;
    static constexpr float textSize = 17;

    GraphicsContext context; // its origin is the column's lower left corner
    bool twin = false;
    bool starting = false; // a turbine is spooling up

    EngineClient left, right { "PFD_ENGINE_RIGHT_DATA" }; // a single engine is the left one
    FuelClient leftTank { "PFD_FUEL_DATA_LEFT" }, rightTank { "PFD_FUEL_DATA_RIGHT" };
};
inline EngineColumn engineColumn;

// Also rejects NaN, and numbers that no engine gives and no readout has room for.
inline bool IsValid(StatusValue9 field) { return field.status == StatusValid && std::abs(field.value) < 1e5; }
inline bool IsValidWithin(StatusValue9 field, double lowest, double highest)
{
    return IsValid(field) && field.value >= lowest && field.value <= highest;
}

// A last digit above 4 rounds up.
constexpr int RoundToTens(int value) { return value - value % 10 + (value % 10 > 4 ? 10 : 0); }

// Right-aligned, in the column's current coordinates.
inline void DrawEngineText(Corner end, const char* text, Color colour = Color::White)
{
    engineColumn.context.SetColor(colour);
    TextOn(engineColumn.context, EngineColumn::textSize, TextRenderer::Right).DrawTextAt(end.x, end.y, text);
}

// In its own colours.
inline void DrawEngineArt(const Sprite& sprite)
{
    engineColumn.context.SetColor(Color::White);
    sprite.Draw(engineColumn.context);
}
