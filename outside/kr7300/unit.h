// All that stands behind the class KR7300.
#pragma once

#include "outside/kr7300/glass.h"
#include "outside/kr7300/pages/pages.h"
#include "outside/kr7300/ports.h"

namespace Mfd {

struct Unit {
    void ServePorts();
    void CheckSettings();
    void Press(WPARAM key);
    void Draw(HWND window);

    Ports ports;
    Situation now;
    Glass glass;
    bool isRunning = false;
    int repositions = 0, pictures = 0;

private:
    void TurnLeftKnob(int step);
    void PushLeftKnob();
    void TurnToPage(int page);
};

}
