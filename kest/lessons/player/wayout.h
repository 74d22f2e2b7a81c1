// A lesson's texts and pictures may cover the toolbar, but nobody is shut in behind them. Where only the
// toolbar leads on, it shows above them. Elsewhere a click on its place brings it, and one on the picture
// shows that whole, each for ten seconds or until the next answer.
#pragma once

#include "kest/blocks/lpn.h"

class WayOut {
public:
    WayOut() = default;
    WayOut(const WayOut&) = delete;
    ~WayOut() { Listen(false); }

    void Follow(const LessonInterface& lesson, bool standsStill); // in each frame

private:
    enum class Choice { none, toolbar, picture };

    void Listen(bool isOn);
    void FollowClicks();

    HHOOK hook = nullptr;
    Choice choice = Choice::none;
    DWORD chosenAt = 0;
    bool isRaised = false;
};
