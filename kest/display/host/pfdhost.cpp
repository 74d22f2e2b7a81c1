// The host thread: from the start of the display's software, tick by tick, to its end.
#include "kest/display/host/pfdhost.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportcontroller.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rategroup.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/draw/device.h"
#include "kest/display/host/join.h"
#include "kest/display/host/log.h"
#include "kest/display/maintenance/setuptask.h"
#include "kest/display/setup/platformapi.h"

#include <algorithm>
#include <mmsystem.h>
#include <utility>

constexpr struct {
    const char* name;
    int period; // milliseconds; many tasks count seconds by their cycles
} rateGroups[RateGroupCount] = {
    { "200HZ", 10 }, // half as fast as its name says
    { "100HZ", 10 },
    { "50HZ", 20 },
    { "25HZ", 40 },
    { "20HZ", 50 },
    { "10HZ", 100 },
};

constexpr int stackSize = 20480;
constexpr int longestSleep = 10; // ticks

int PfdHost::Start(const char* data, const char* images)
{
    if (thread || OpenSocket() != 0)
        return 1;
    SetPilotSettings({});
    dataFolder = data;
    imageFolder = images;
    hsi.Open();

    stopEvent = CreateEventA(nullptr, TRUE, FALSE, nullptr);
    changeEvent = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    timeBeginPeriod(1);
    startTime = timeGetTime();
    thread = CreateThread(nullptr, 0, ThreadEntry, this, 0, nullptr);
    return 0;
}

int PfdHost::Stop()
{
    if (!thread)
        return 0;
    SetEvent(stopEvent);
    JoinThread(thread);
    timeEndPeriod(1);
    for (HANDLE* handle : { &thread, &stopEvent, &changeEvent })
        CloseHandle(std::exchange(*handle, nullptr));
    CloseSocket();
    return 0;
}

void PfdHost::Log(const char* text, int code) { DisplayLog("%s: %d", text, code); }

DWORD PfdHost::ThreadEntry(void* host) { return static_cast<PfdHost*>(host)->ThreadMain(); }

DWORD PfdHost::ThreadMain()
{
    CreateWindows();
    DisplayDevice::Instance().AttachWindow(drawWindow);
    bool started = StartSoftware();
    if (started) {
        running = true;
        TickUntilStopped();
        running = false;
    }
    StopSoftware();
    DestroyWindows();
    return started ? 0 : 1;
}

bool PfdHost::StartSoftware()
{
    for (int index = 0; index < RateGroupCount; index++) {
        RateGroup* group = RateGroup::Allocate();
        if (!group)
            return false;
        group->Create(rateGroups[index].period, index + 1, index, rateGroups[index].name, nullptr, stackSize);
    }
    displayDataFolder = dataFolder;
    ForgetPilotSettings();
    RmaExecutive::Instance().Begin(application);
    return application.Start();
}

void PfdHost::StopSoftware()
{
    RateGroup::EndAll();
    RmaExecutive::Instance().ApplySchedule(nullptr);
    dualPortController.Close();
    DatabusDriver::Instance().Reset();
}

// Sleeps through the ticks in which nothing is needed, and makes up for them afterwards. When it is late
// itself, the ticks that it has missed are lost.
void PfdHost::TickUntilStopped()
{
    const HANDLE events[] = { stopEvent, changeEvent };
    DWORD lastTick = startTime;
    for (int ticks = 1;;) {
        for (MSG message; PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE);)
            DispatchMessageA(&message);

        const int left = int(lastTick + ticks * RmaExecutive::tickPeriod - timeGetTime());
        const DWORD woken
            = MsgWaitForMultipleObjects(2, events, FALSE, DWORD(std::max(left, 0)), QS_ALLINPUT);
        if (woken == WAIT_OBJECT_0 || woken == WAIT_FAILED)
            return;
        const int passed = int(timeGetTime() - lastTick) / RmaExecutive::tickPeriod;
        if (woken == WAIT_OBJECT_0 + 1)
            ticks = std::min(ticks, passed + 1);
        if (passed >= ticks) {
            lastTick += passed * RmaExecutive::tickPeriod;
            ticks = Tick(ticks);
        }
    }
}

// The last of the ticks is due now, the others were slept through. Returns how many ticks may pass next.
int PfdHost::Tick(int count)
{
    RmaExecutive& executive = RmaExecutive::Instance();
    for (int slept = 1; slept < count; slept++)
        executive.Tick();

    Connect();
    // The window and the pilot's settings are the drawing group's while it runs.
    const RateGroup& drawing = *RateGroup::Find(Group20Hz);
    const bool hasSchedule = executive.GetActiveSchedule();
    if (hasSchedule && !drawing.IsBusy()) {
        FollowPanel();
        hsi.UpdateStale();
        ExchangePilotSettings();
    }
    executive.Tick();
    if (hasSchedule && !drawing.IsBusy())
        ExchangePilotSettings();
    const bool hasReadSettings = hasSchedule; // not in the first tick, so the second follows at once
    return connected && hasReadSettings ? std::min(executive.CountTicksToNeeded(), longestSleep) : 1;
}

PilotSettingsRecord PfdHost::GetPilotSettings() const
{
    std::lock_guard lock(settingsLock);
    return settings;
}

void PfdHost::SetPilotSettings(const PilotSettingsRecord& given)
{
    std::lock_guard lock(settingsLock);
    settings = given;
    isGiven = true;
    SetEvent(changeEvent);
}

// Given settings are applied even where they show already. The instruments begin anew when the maintenance
// pages close, so until then given settings are applied in every tick.
void PfdHost::ExchangePilotSettings()
{
    const RmaExecutive& executive = RmaExecutive::Instance();
    const bool staysInFlight
        = executive.IsNormalSchedule() && executive.GetActiveSchedule() == application.GetSchedule();
    const bool endsMaintenance = setupTask.IsLeaving() && !staysInFlight;
    std::unique_lock lock(settingsLock);
    PilotSettingsRecord present = settings;
    const bool wasGiven = std::exchange(isGiven, isGiven && endsMaintenance);
    lock.unlock();
    if (wasGiven)
        ApplyPilotSettings(present);
    ReadPilotSettings(present);

    lock.lock();
    if (!isGiven) // else they are applied next time
        settings = present;
}
