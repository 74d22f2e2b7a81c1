// The selected altitude, and how far the autopilot has come on its way there.
#pragma once

#include "kest/display/instruments/models/altimeterwidget.h"

#include <atomic>

class AltimeterBug : public AltimeterWidget {
public:
    enum VerticalState : int { // "PFD_ALTIMETER_DATA" carries the numbers
        idle,
        holdingRate,
        capturing, // the VSI bug leads to the altitude
        arrived,
        holdingAltitude,
        strayed, // still holding, but away from the selected altitude
        restored, // from a snapshot: takes the autopilot's mode as it finds it
    };

    void Layout() override;
    void Draw() override; // also advances the vertical state
    void UpdateVerticalState();

    double GetValue() const { return value; } // whole feet
    void SetValue(double feet) { Store(feet); }
    bool SetToNearest10ft(); // false without a valid altitude
    bool SetToNearest100ft();
    bool Adjust(float steps); // false at a limit

    int GetStep() const;
    void NextStep();
    int GetStepIndex() const { return stepIndex; }
    void SetStepIndex(int index) { stepIndex = index; }

    int GetVerticalState() const { return state; }
    void SetVerticalState(int newState) { state = newState; }
    void SetHoldOff(int updates) { holdOff = updates; }

private:
    enum class Mode { none, rate, altitude, rateToAltitude }; // the autopilot's
    static Mode AutopilotMode();
    static VerticalState StateOf(Mode mode);

    bool Store(double feet);
    bool SetToNearest(int grid, const char* context);
    void Advance(Mode mode, double distance);
    void BeginCapture(double distance);
    void LeadAlone(double distance);
    bool HasHeldForASecond(Mode mode);
    void HoldPresentAltitude();

    void DrawBug();
    void DrawReadout();

    // Other rate groups read these, and the host restores them.
    std::atomic<int> value = 0, state = idle, holdOff = 0, stepIndex = 0;

    int captureCount = 0;
    int knownValue = 0; // the altitude that was taken up last: any other value is newly selected
    double previousDistance = 0;
};

extern AltimeterBug altimeterBug;
