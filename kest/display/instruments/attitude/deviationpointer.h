// The pointer on the localizer's and the glideslope's scale. Its shape depends on the aircraft's make.
#pragma once

#include "kest/display/draw/color.h"

class DeviationPointer {
public:
    static constexpr float width = 3, height = 4;

    static const DeviationPointer& OfThisMake();
    void Draw(float deviation) const; // at the attitude context's origin; amber beyond full scale

protected:
    ~DeviationPointer() = default;
    virtual void DrawBorder(Color colour) const = 0;
    virtual void DrawBody(Color colour) const = 0;
};
