// The slider of the speed target. Its thumb follows the target, or the pilot who drags it.
#pragma once

#include <optional>

class SpeedSlider {
public:
    void Grab();
    void Release() { isHeld = false; }
    // In percent of the way; the answer is what the pilot wants while he holds the thumb.
    std::optional<double> Update(double position);

private:
    bool isHeld = false;
    int grabbedAt = 0; // on the screen, px
    double grabbedPosition = 0, shownPosition = -1;
};
