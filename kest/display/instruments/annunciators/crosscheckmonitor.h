#pragma once

#include "kest/display/devices/comparisonmonitor.h"
#include "kest/display/instruments/shapes.h"

// The base of the monitors, which watch the sensors and receivers and warn in a small box.
class CrosscheckMonitor {
public:
    CrosscheckMonitor();
    virtual ~CrosscheckMonitor() = default;

    virtual bool Open() { return true; }
    virtual void Input() { }
    virtual void Update() { }
    virtual void Draw() { }

protected:
    static constexpr uint32_t alarmCycles = 200; // a warning stands at least so long
    static constexpr Corner usualPlace { 540, 89.5f }; // of a box's lower left corner

    static bool HasCopilotDisplay();

    void MoveTo(Corner place);
    void DrawBox(float boxWidth, float boxHeight); // leaves the colour of the frame for the text
    void DrawWords(float x, float y, float size, const char* words); // centred

    // A box of the usual size.
    void DrawWarning(Corner place, const char* upper, const char* lower, float size = 16);
    // What disagrees, above the word "Miscompare".
    void DrawMiscompare(const char* what, float x, float upperY, float lowerY);

    GraphicsContext context;
    float width = 0, height = 0; // the usual ones
};
