#pragma once

#include "kest/display/maintenance/bezel/softkey.h"

struct KeyAction {
    int code;
    const char *upperLine, *lowerLine;
    void (*press)() = [] {};
    bool (*isOffered)() = [] { return true; }; // otherwise the key neither shows nor acts
    Edges inset {}; // by which it is smaller than its place
};

// A key of a page that does one thing. It stays lit until the page's next input.
class ActionKey : public TwoLineKey {
public:
    explicit ActionKey(const KeyAction& action)
        : action(action)
    {
    }

    void Draw() override;
    void OnKey(int code, bool pressed, int steps) override;

protected:
    virtual void Press() { action.press(); }
    void SetRect() override;
    void MeasureLabel() override { SetLines(action.upperLine, action.lowerLine); }

private:
    const KeyAction action;
};
