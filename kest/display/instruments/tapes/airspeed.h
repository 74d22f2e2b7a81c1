// The airspeed tape with its bands and marks, its readout and its trend vector.
#pragma once

#include "kest/display/common/aftermath.h"
#include "kest/display/instruments/tapes/tape.h"

extern Tape airspeedTape;

void PrepareAirspeedContext();
void SetAirspeedScale(float visibleKnots, int labelStep, int divisions);

class AirspeedWidget : public Widget {
public:
    virtual void DrawFailure() { }

    static bool InRange(float speed) { return speed >= lowest && speed <= highest; }

    // True once the aircraft has flown, so that a take-off run shows no stall warning.
    bool UpdateLowSpeedAwareness(float speed);

    static inline std::atomic<bool> isFlying = false; // whether a newly loaded flight begins in the air

protected:
    static constexpr float highest = 300, lowest = 20; // kt
    static constexpr float lineX = 0.82f * Tape::width;

private:
    struct {
        bool reachedStallSpeed = false, armed = false;
        float peak = 0;
    } awareness;

    Aftermath newFlight { 2000 };
};

class AirspeedTape : public AirspeedWidget {
public:
    void Layout() override { }
    void Draw() override;
    void DrawFailure() override;

private:
    static constexpr float labelTickX = lineX - 0.15f * Tape::width, shortTickX = lineX - 0.1f * Tape::width;
    static constexpr float bandRight = 0.98f * Tape::width, whiteBandRight = 0.9f * Tape::width;

    float Y(float knots) const { return airspeedTape.Y(knots, speed); }
    void DrawBands();
    void DrawLabelsAndTicks();
    void DrawMarks();
    void UpdateEngineState();
    void DrawClimbSpeeds();
    void DrawGlideSpeed();
    void DrawSpeedLine(float knots);
    void DrawSpeedName(float knots, const char* letter, const char* subscript);

    float speed = 0; // at the tape's centre
    bool running = false, rightRunning = false;
};

class AirspeedPointer : public AirspeedWidget {
public:
    void Layout() override;
    void Draw() override;

private:
    void DrawBackground();
    void DrawOnesDrum(float ones);
    void DrawLeadingDigits(float speed);
    void DrawTens(int tens, int slot, float shift);
    void DrawFrame();

    float digitsRight = 0, windowRight = 0; // the drum's window lies between them
    float onesX = 0;
};

class AirspeedVector : public AirspeedWidget {
public:
    void Layout() override { }
    void Draw() override;
};
