// Measures the zero offsets of the accelerometers on a level bench. For that the inertial unit's mounting
// matrix is replaced by the identity, and put back at the end.
#pragma once

#include "kest/display/maintenance/setupports.h"

class AccelCalController {
public:
    bool Init() { return true; }
    void Reset(); // the sensor unit keeps what was written to it
    void Start();
    void Step(); // once a cycle, while the page is shown

    float GetCountdown() const { return countdown; }
    bool IsIdle() const { return state == idle; }
    bool IsUnderway() const { return countdown < 0; }
    bool IsWaiting() const { return timer > 0; }
    bool IsDone() const { return state == done; }
    bool IsRefused() const { return state == refused; }
    bool IsFailed() const { return state == refused || state == failed; }

    static bool IsNotOnBench(); // in an aircraft the magnetometer gives a heading
    static void SendRestart(SensorPart part);

private:
    using Matrix = std::array<float, 9>;
    static constexpr float minimumCountdown = 10;

    // In the order in which they are gone through.
    enum State {
        idle,
        warmingUp,
        askingForMatrix,
        awaitingMatrix,
        writingIdentity,
        nullingOffsets,
        restartingToMeasure,
        writingOffsets,
        restoringMatrix,
        restartingAtEnd,
        done,
        refused,
        failed,
    };

    void Enter(State next, float seconds = 0);
    void WriteBlock(uint8_t type, std::string_view name, std::span<const float> values);
    bool HasWaited();
    bool IsAcknowledged(int valueCount);
    void ReplaceMatrix();
    void WriteMeasuredOffsets();

    State state = idle;
    float countdown = minimumCountdown; // seconds of the warm-up
    float timer = 0; // seconds left in this state
    uint32_t earlierAnswers = 0; // that had come before the last command
    Matrix savedMatrix {};
    bool owesMatrix = false; // the unit may still have the identity in its place
    bool startPending = true;
};

extern AccelCalController accelCalController;
