// The scales of the engine gauges. The faces are drawn from them, so that needle and numeral agree.
#pragma once

namespace enginescales {

inline constexpr float dialCentreX = 71, dialCentreY = 115 * 45 / 118.0f;

// Degrees clockwise from pointing left; the needles stop at these two.
inline constexpr float lowestAngle = -28, highestAngle = 188;
constexpr float ManifoldAngle(float inches, float fullScale)
{
    return (inches - 10) * 200 / (fullScale - 10) - 20;
}
constexpr float RpmAngle(float rpm) { return (rpm - 500) * 0.08f - 20; }

struct BarScale {
    float bottom, top; // values
    float base, travel; // units of the screen
    float red;

    constexpr float HeightOf(float value) const { return (value - bottom) / (top - bottom) * travel + base; }
};
inline constexpr BarScale ittNormal { .bottom = 400, .top = 1000, .base = 108, .travel = 102, .red = 800 };
inline constexpr BarScale ittStart { .bottom = 0, .top = 1200, .base = 108, .travel = 102, .red = 1000 };
inline constexpr float ittYellow = 770;
inline constexpr BarScale torque { .bottom = 0, .top = 1500, .base = 108, .travel = 104, .red = 1320 };

}
