// Steps the air-data unit through the points that a technician sets on a test set: first the altitudes, then
// the pitot pressures. The unit stores nothing before both passes are through.
#pragma once

#include <array>
#include <cstdint>

class AduCalProcedure {
public:
    static constexpr int altitudePointCount = 39, pitotPointCount = 12;
    enum Result { initFailed, finishFailed, ackFailed, noSuchPoint, pointDone };

    void ResetResults();
    void Start();
    void Calibrate();
    void StepBack();
    void NextCal();
    void StepAndDraw(); // once a cycle, while the page is shown

    bool IsComplete() const { return state == complete; }
    bool IsFailed() const { return state == failed; }
    bool IsIniting() const { return state == initialising; }
    bool IsFinishing() const { return state == finishing; }
    bool IsPending() const { return completed < index; }
    bool IsPitotPass() const { return pass == pitotPass; }
    bool AllPointsSent() const { return index >= GetPointCount(); }
    int GetPointCount() const { return IsPitotPass() ? pitotPointCount : altitudePointCount; }
    int GetIndex() const { return index; }
    int GetCompleted() const { return completed; }

    static int32_t GetAltitudePoint(int point); // feet
    static int32_t GetPitotPoint(int point); // hundredths of a millibar
    Result GetAltitudeResult(int point) const;
    Result GetPitotResult(int point) const;

private:
    enum Pass : int8_t { altitudePass = 1, pitotPass = 2 };
    enum State { idle, initialising, ready, finishing, complete, failed };
    enum Command : uint8_t { initCommand = 55, pointCommand = 56, finishCommand = 57 };

    void Step();
    bool AwaitAcknowledgement(Command command, Result otherwise);
    void AwaitUnit(Command command, bool isReported, State next, Result otherwise);
    void Send(Command command, uint8_t argument);
    void SendPoint();
    void Fail(Result result);

    Pass pass = altitudePass;
    State state = idle;
    bool pointRequested = false, redo = false, startPending = true;
    int index = 0, completed = 0; // points of this pass: sent, and answered or given up
    uint8_t sequence = 0;
    double ackTimer = 0, statusTimer = 0; // seconds
    std::array<Result, altitudePointCount> altitudeResults {};
    std::array<Result, pitotPointCount> pitotResults {};
};

extern AduCalProcedure aduCalProcedure;
