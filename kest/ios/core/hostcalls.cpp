// The host's calls come on its own thread and wait for the frame. Each acts once.
#include "kest/blocks/app.h"
#include "kest/ios/core/cios.h"
#include "kest/main/core/shareddata.h"

#include <utility>

static bool TakeOne(HostCommand command)
{
    AppInterface& app = *SharedData.GAPP;
    std::lock_guard lock(app.hostLock);
    const bool isWaiting = app.waitingCalls[command] > 0;
    app.waitingCalls[command] -= isWaiting;
    return isWaiting;
}

// The host's view of the key changes in the same moment, so that its answers never go back.
static void TakeSwitchings(HostCommand command, IOSControl& key, bool& asTheHostSeesIt)
{
    AppInterface& app = *SharedData.GAPP;
    std::lock_guard lock(app.hostLock);
    if (const unsigned calls = std::exchange(app.waitingCalls[command], 0)) {
        key.Switch(key.IsOn() != (calls % 2 == 1));
        asTheHostSeesIt = key.IsOn();
    }
}

void CIOS::TakeHostCalls()
{
    if (TakeOne(hostSimControl))
        ExecuteCommand(commandSimControl);
    const bool isClickUnseen = controls.engineStart.IsJustClicked() || controls.engineStart.IsPressed();
    if (!isClickUnseen && TakeOne(hostEngineStart)) // two clicks in one frame would count as one
        controls.engineStart.Press();
    if (TakeOne(hostSnapshot))
        ExecuteCommand(commandSnapshot);
    if (TakeOne(hostNavigation))
        ExecuteCommand(commandNavigator);
    TakeSwitchings(hostAcceleration, controls.timesTen, SharedData.GAPP->accelerationKey);
    TakeSwitchings(hostFreeze, controls.flightFreeze, SharedData.GAPP->freezeKey);
}

void CIOS::AnswerHost() const
{
    AppInterface& app = *SharedData.GAPP;
    std::lock_guard lock(app.hostLock);
    app.freezeKey = controls.flightFreeze.IsOn();
    app.accelerationKey = controls.timesTen.IsOn();
}
