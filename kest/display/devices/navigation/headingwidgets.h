// The heading in figures above the card, and the heading bug on its rim.
#pragma once

#include "kest/display/draw/layout.h"
#include "kest/display/draw/widget.h"

class DigitalHeading : public Widget {
public:
    static constexpr float GetHeight() { return digitalHeadingHeight; } // layout units

    void Layout() override;
    void Draw() override;

private:
    float tip = 0; // of the pointer below the box: the card's radius
    float pointerHeight = 0;
    Edges box, frame;
    float textY = 0, textSize = 0;
};

class HeadingBug : public Widget {
public:
    // How far the enlarged arc reaches to either side of the nose; degrees.
    static constexpr float GetPinAngle() { return 60; }
    static constexpr float GetHeight() { return headingBugHeight; } // layout units

    void Layout() override;
    void Draw() override;

private:
    void DrawAt(float heading, bool coupled);

    Edges place;
    float lastAngle = 180; // to the left of the nose
};
