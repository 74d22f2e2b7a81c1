// The program that ./run starts, as a process of its own with the data as shipped. A test has what a person
// has: mouse, keys, the screen and the files that it saves. A message box or a crash fails the test.
#pragma once

#include "tests/temporaryfolder.h"

#include <cstdio>
#include <gtest/gtest.h>
#include <optional>
#include <windows.h>

class RealTrainer : public testing::Test {
protected:
    struct Window {
        RECT place;
        std::string className, text;
        POINT Middle() const { return { (place.left + place.right) / 2, (place.top + place.bottom) / 2 }; }
    };

    void SetUp() override; // until the flight display has aligned
    void TearDown() override;

    void Start();
    int End(int signal); // gives the status with which it has ended

    void Advance(int milliseconds);
    void Click(POINT point, int times = 1); // half a second passes after each
    void Enter(POINT field, const std::string& text);
    std::string Ask(const std::string& command); // of the control socket

    void TakeOff(); // from runway 25R, climbing to 3000 ft
    void FlyRoute(const std::vector<std::string>& waypoints);
    void UseSnapshot(POINT key, const std::string& name);

    COLORREF PixelAt(POINT point);
    std::vector<Window> Windows(); // those that show, from the top down
    std::optional<Window> FindWindowWith(const std::string& text);
    void ExpectDisplaysLit();
    void Picture(const std::string& name); // with PICTURES=folder in the environment

    const TemporaryFolder folder;
    const std::string userFolder = folder + "/drives/c/trainer";
    std::string argument; // on its command line
    pid_t process = 0;

private:
    void Install();
    void Connect();

    FILE *commands = nullptr, *answers = nullptr;
};

// Where the keys are on the desktop, in the layout that the trainer starts with.
namespace Toolbar {
constexpr POINT phase { 276, 46 }, snapshot { 690, 46 }, freeze { 774, 46 }, tenTimes { 918, 46 };
constexpr POINT freePlay { 971, 40 }, pause { 998, 40 }, skip { 1059, 40 }, layout { 1141, 46 },
    lessons { 1256, 46 };
}
namespace Dialogs {
constexpr POINT runway25R { 860, 293 }, runwayOk { 959, 496 };
constexpr POINT saveSnapshot { 864, 390 }, loadSnapshot { 964, 390 };
}
namespace Pfd {
constexpr POINT navKey { 21, 341 }, headingKey { 626, 341 }, altitudeKey { 626, 390 }, rateKey { 626, 439 };
constexpr POINT leftKnobRight { 139, 575 };
constexpr POINT rightKnobLeft { 509, 575 }, rightKnobPush { 544, 575 }, rightKnobRight { 579, 575 };
}
namespace ControlHead {
constexpr POINT frequency { 189, 728 }, navSource { 189, 878 };
constexpr POINT waypoint { 811, 723 }, add { 811, 771 }, flyTo { 811, 816 }, firstLine { 500, 698 };
}
