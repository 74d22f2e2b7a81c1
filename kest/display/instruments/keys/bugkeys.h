// The keys of the right side. The one that is active has the right knob.
#pragma once

#include "kest/display/maintenance/bezel/softkey.h"

// Smaller than the keys of the maintenance pages, to leave the navigation display its room.
constexpr Edges InstrumentKeyRect(int code)
{
    bool left = BezelCode::IsLeftKey(code);
    float bottom = 20 + 70 * (code - (left ? '1' : 'A'));
    return { left ? 5.0f : 710, left ? 90.0f : 794, bottom, bottom + 45 };
}

class BugKey : public LabelKey {
public:
    explicit BugKey(int code) { bezelCode = code; }
    void OnKey(int code, bool pressed, int steps) override;

protected:
    void SetRect() override { rect = InstrumentKeyRect(bezelCode); }

    virtual void OnTurn(int steps) = 0;
    virtual void OnPush() = 0;
    virtual void OnPressedAgain() { }
    virtual void KeepKnob(); // after each use
};

class HdgBugKey : public BugKey {
public:
    HdgBugKey();
    void Draw() override; // moves the bug first: the more steps a frame has brought, the further for each

private:
    void OnTurn(int steps) override { pendingSteps += steps; }
    void OnPush() override;
    void KeepKnob() override { } // the knob falls back to this key anyway
    void MeasureLabel() override { SetCaption("Hdg Bug", 2, cells::hdgBugCaption); }
    void DrawValue() override;

    int pendingSteps = 0;
};

class AltBugKey : public BugKey {
public:
    using BugKey::BugKey;

private:
    void OnTurn(int steps) override;
    void OnPush() override;
    void OnPressedAgain() override;
    void MeasureLabel() override { SetCaption("Alt Bug", 2, cells::altBugCaption); }
    void DrawValue() override;
};

// In the H90 aircraft it sets the minimums, and its push tests their alert.
class VsiBugKey : public BugKey {
public:
    using BugKey::BugKey;
    void OnKey(int code, bool pressed, int steps) override;

    static bool IsFitted();

private:
    void OnTurn(int steps) override;
    void OnPush() override;
    void OnPressedAgain() override;
    void MeasureLabel() override;
    void DrawValue() override;
};

class BaroSetKey : public BugKey {
public:
    using BugKey::BugKey;

private:
    void OnTurn(int steps) override;
    void OnPush() override;
    void MeasureLabel() override { SetCaption("Baro Set", 1, cells::baroSetCaption); }
    void DrawValue() override;
};

ShortText BaroText(bool withUnit);

extern HdgBugKey hdgBugKey;
extern AltBugKey altBugKey;
extern VsiBugKey vsiBugKey;
extern BaroSetKey baroSetKey;
