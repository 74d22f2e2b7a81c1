// The calls of the host, the program around the trainer. They come on its thread and wait for the frame.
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

// The state that the host reads changes under the same lock, or it would see the old one once more.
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
