// Angles, units and small filters of the flight display.
#pragma once

#include <cmath>
#include <numbers>

constexpr double RadToDeg(double x) { return x * 180 / std::numbers::pi; }
constexpr double DegToRad(double x) { return x * std::numbers::pi / 180; }
inline double SinDeg(double x) { return std::sin(DegToRad(x)); }
inline double CosDeg(double x) { return std::cos(DegToRad(x)); }
inline float SinDegF(double x) { return float(SinDeg(x)); }
inline float CosDegF(double x) { return float(CosDeg(x)); }
constexpr double MetresToNm(double x) { return x * (1.0 / 1852); }

// Both ends belong to the range: 360 stays 360, and pi stays pi. What is no finite number gives 0.
double Wrap360(double x);
double WrapPi(double x);

// True once a condition has held for a number of updates.
struct PersistenceCounter {
    bool Update(bool active, bool reset);
    bool Update(bool active) { return Update(active, !active); }
    void Reset() { count = 0; }

    int threshold = 0;
    int count = 0;
};

// Begins to blink once a condition has held for a number of updates, and goes on until it is reset.
struct BlinkCounter {
    void Update(bool active, bool reset);
    void Step();
    void Clear();

    bool latched = false;
    bool output = false;
    int period = 0, onTime = 0, threshold = 0; // in updates; the owner sets them
    int count = 0, phase = 0;
};

struct SmoothingFilter {
    explicit SmoothingFilter(double gain)
        : gain(gain)
    {
    }

    double Filter(double x) { return state = gain * x + (1 - gain) * state; }

    double gain;
    double state = 0;
};
