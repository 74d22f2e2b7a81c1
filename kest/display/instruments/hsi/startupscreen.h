// What covers the HSI while the attitude sensor aligns itself, or erects itself again in flight.
#pragma once

#include "kest/display/blocks/adahrs.h"
#include "kest/display/draw/widget.h"

class AhrsStartupScreen : public Widget {
public:
    bool OpenClient() { return adahrs.Open(); }
    void ReadClient() { adahrs.Refresh(); }

    void Layout() override;
    void Update(); // every cycle, before Draw
    void Draw() override;

private:
    enum class Phase {
        standby,
        stationary,
        warmingUp,
        awaitingStop,
        finalAlignment,
        quickRestart,
        over,
        other
    };
    static Phase CurrentPhase(); // throws as the countdown's client does

    void UpdateVisibility();
    void BeginFinalAlignment();
    void CountDownTail();

    void DrawFrame() const;
    void DrawHeader() const;
    void DrawPhase();
    void DrawFinalAlignment(int seconds) const;
    void DrawFailure(bool softwareFault) const;
    void DrawLine(float row, const char* words, float smaller = 0) const;

    float textSize = 0;
    int warmUpLeft = 0, stopLeft = 0; // cycles until these phases are given up
    int tailLeft = 0; // cycles for which the screen outlasts the final alignment
    bool finalDone = true;
    bool visible = false;
    AdahrsClient adahrs;
};

class FastErectPrompt : public Widget {
public:
    void Layout() override;
    void Draw() override;

private:
    void DrawLines(std::initializer_list<const char*> lines) const;

    float textSize = 0;
};
