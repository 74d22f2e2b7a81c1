// Keys that show an option and step it to its next choice.
#pragma once

#include "kest/display/maintenance/bezel/softkey.h"

struct OptionLook {
    float captionSize = 0.14f; // of the key's width
    float valueHeight = 0.377f; // of the key's height
    bool nudged = false; // the value sinks in while the key is pressed
    float (*valueSize)() = nullptr; // without it, as large as fits
};

struct OptionRule {
    int code;
    const char* caption;
    const char* (*value)();
    void (*step)();
    OptionLook look {};
    bool (*isOffered)() = [] { return true; }; // otherwise the key neither shows nor acts
};

class OptionKey : public SoftKey {
public:
    explicit OptionKey(const OptionRule& rule)
        : rule(rule)
    {
    }

    void Draw() override;
    void OnKey(int code, bool pressed, int steps) override;

protected:
    void SetRect() override;
    void SetImageRects() override;
    void MeasureLabel() override { }
    void DrawLabel() override;
    virtual void DrawValue();

private:
    const OptionRule rule;
};
