// Each keystroke comes in the frame in which it was recorded, and is held as long as it was then.
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/events/keys/playback.h"
#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <cmath>
#include <utility>

using Keystroke = YLPE_Keystroke;

static LONG AtScale(LONG recorded, double recordedScale, float scale)
{
    constexpr double farthest = 1'000'000;
    const double scaled = recorded * double(scale) / (recordedScale != 0 ? recordedScale : 1);
    return LONG(std::lround(std::clamp(scaled, -farthest, farthest)));
}

bool YLPE_KeySeqPanStep(const Keystroke& key, int32_t minimumStep, int32_t framesLeft, POINT& request)
{
    POINT scroll {};
    float scaleX = 1, scaleY = 1;
    if (!IBISgetPanelScale(key.panel, &scroll.x, &scroll.y, &scaleX, &scaleY))
        return false;
    const POINT way = { AtScale(key.scroll.x, key.scaleX, scaleX) - scroll.x,
        AtScale(key.scroll.y, key.scaleY, scaleY) - scroll.y };
    const double distance = std::hypot(way.x, way.y);
    const double step = framesLeft > 0 ? std::round(distance / framesLeft) : distance + 1;
    request = PointOnLine({}, way, std::max<double>(step, minimumStep));
    return distance > 0;
}

// A pan that no longer moves the panel is over: the recorded position may be out of its reach.
bool Playback::Pans(const Keystroke& key, int32_t framesLeft)
{
    constexpr int32_t minimumStep = 30; // pixels
    const std::optional<POINT> before = std::exchange(scrollAtLastPan, {});
    if (key.isOnWindow || (key.scroll.x == 0 && key.scroll.y == 0 && key.scaleX == 0 && key.scaleY == 0))
        return false;
    POINT scroll {};
    float scale = 1;
    IBISgetPanelScale(key.panel, &scroll.x, &scroll.y, &scale, &scale);
    if (before && before->x == scroll.x && before->y == scroll.y)
        return false;
    lessonHooks.isPanning = YLPE_KeySeqPanStep(key, minimumStep, framesLeft, lessonHooks.panningSpeed);
    if (lessonHooks.isPanning)
        scrollAtLastPan = scroll;
    return lessonHooks.isPanning;
}

static void Aim(Playback& playback, const KeyTarget& target, int32_t framesLeft)
{
    auto& [state, from, goal, speed, travelled] = playback.realtime;
    from = playback.tip;
    goal = target.window ? target.Middle(sharedEngine.simulatorWindow) : from;
    speed = std::hypot(goal.x - from.x, goal.y - from.y) / std::max(framesLeft, 1);
    travelled = 0;
    state = playback.realtime.travelling;
}

static void Travel(Playback& playback, const Keystroke& key, int32_t framesLeft)
{
    auto& [state, from, goal, speed, travelled] = playback.realtime;
    if (playback.tip.x == goal.x && playback.tip.y == goal.y)
        return;
    POINT point = framesLeft > 0 ? PointOnLine(from, goal, travelled += speed) : goal;
    YLPE_KeySeqCursorMove(true, point);
    ClientToScreen(sharedEngine.simulatorWindow, &point);
    if (!key.isOnWindow)
        IBISinjectMouse(mouseMoved, leftButton, point.x, point.y);
}

// False when the keystroke is over. A panel's key stays down until a keystroke of its own releases it.
static bool Holds(Playback& playback, const Keystroke& key, int32_t frame)
{
    if (frame < key.time + key.hold) {
        if (const KeyTarget target(key); !key.isOnWindow && target.window)
            playback.Press(key, target);
        return true;
    }
    YLPE_KeySeqCursorPlace(playback.tip, false);
    if (key.isOnWindow)
        playback.LetGo();
    return false;
}

static bool IsPlayable(const Keystroke& key)
{
    return key.isOnWindow || key.IsPanelPress() || key.IsPanelRelease();
}

// Only panning, travelling and holding take frames; else a press would be late, and its hold too short.
static bool Step(Playback& playback)
{
    auto& realtime = playback.realtime;
    const int32_t frame = YLPE_ClockElapsed(true);
    if (realtime.state == realtime.holding) {
        if (Holds(playback, *playback.walk.Current(), frame))
            return true;
        playback.walk.Pass();
        realtime.state = realtime.locating;
    }
    const Keystroke* key = playback.walk.Seek(IsPlayable);
    if (!key)
        return false;

    const int32_t framesLeft = key->time - frame;
    const KeyTarget target(*key);
    if (!target.window && framesLeft > 0) // the press before may be opening its panel
        return true;
    if (!key->IsPanelRelease() && !playback.Finds(*key, target)) // a press may have closed its own panel
        return false;
    if (realtime.state == realtime.locating) {
        if (playback.Pans(*key, framesLeft))
            return true;
        Aim(playback, target, framesLeft);
    }
    Travel(playback, *key, framesLeft);
    if (framesLeft > 0)
        return true;
    YLPE_KeySeqCursorPlace(playback.tip, false);
    playback.Press(*key, target);
    realtime.state = realtime.holding;
    return true;
}

bool YLPE_KeySeqPlayRealtime(const YLPE_KeySequence& sequence, KeySeqCommand command)
{
    Playback& playback = *Playback::active;
    if (command != keySeqStart)
        return command == keySeqStep ? Step(playback) : playback.Stop();
    YLPE_ClockReset();
    playback.walk = KeyWalk(sequence.keystrokes);
    playback.realtime = {};
    return true;
}
