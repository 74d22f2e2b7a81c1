#include "tests/kest/display/gallery/gallery.h"

// Each further press of the key makes the step finer.
static auto Setting(int key, int presses, int steps)
{
    return [=](Instruments& pfd) {
        pfd.Press(key);
        pfd.Turn(BezelCode::rightTurn, steps);
        for (int press = 1; press < presses; press++)
            pfd.Press(key);
    };
}

static void EnteringMaintenance(Instruments& pfd)
{
    for (int key : BezelCode::entryPair)
        pfd.Hold(key, true);
    pfd.Run(30);
}

static const Scenes scenes {
    { "keys-altitude", Setting('C', 2, 12) },
    { "keys-vertical-speed", Setting('B', 1, -14) },
    { "keys-baro", Setting('A', 1, 20) },
    { "keys-minimums", Setting('B', 2, 3), { "Raytheon", Model::h90 } },
    { "keys-map", [](Instruments& pfd) { pfd.Press('1'), pfd.Press(BezelCode::leftPush); } },
    { "keys-view", [](Instruments& pfd) { pfd.Press('1'); }, { "Cirrus SRV", Model::srv } },
    { "keys-entering-maintenance", EnteringMaintenance },
    { "keys-fast-erect", [](Instruments& pfd) { pfd.ahrs.fastErect = true; } },
};
