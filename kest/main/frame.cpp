// The frame: every 100 ms all modules run once, then what they and the host asked for is answered.
#include "kest/blocks/ibs.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/lpn.h"
#include "kest/main/application.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/tree.h"

#include <algorithm>
#include <mmsystem.h>
#include <plainnumbers.h>

void CApplication::StartFrameTimer()
{
    frameEvent = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    timeBeginPeriod(1);
    timerId = timeSetEvent(framePeriod, 1, reinterpret_cast<LPTIMECALLBACK>(frameEvent), 0,
        TIME_PERIODIC | TIME_CALLBACK_EVENT_SET);
}

void CApplication::StopFrameTimer()
{
    if (!frameEvent)
        return;
    timeKillEvent(timerId);
    timeEndPeriod(1);
    CloseHandle(frameEvent);
    frameEvent = nullptr;
}

void CApplication::OnTimer()
{
    if (published.initializing || published.closed || paused || frameBusy)
        return;
    const PlainNumbers plain; // numbers are written as 1.5, even on a host's thread that writes 1,5
    frameBusy = true;
    POINT cursor {};
    GetCursorPos(&cursor);
    ScreenToClient(published.mainWindow, &cursor);
    published.cursorX = cursor.x;
    published.cursorY = cursor.y;
    published.painted |= IBISrepaintPending;

    CRtx::Execute(RtxMode::Step, NextTimeStep(), false);
    AnswerRequests();
    EndFrame();
}

// Acceleration comes and goes gradually: the time step changes by a tenth of a second in each frame.
double CApplication::NextTimeStep()
{
    const IOSInterface& ios = *SharedData.GIOS;
    int target = std::max(ios.accelerationFactor, 1);
    if (!ios.accelerating)
        timeStepTenths = 1;
    else
        timeStepTenths += (target > timeStepTenths) - (target < timeStepTenths);
    return timeStepTenths / 10.0;
}

void CApplication::AnswerRequests()
{
    LessonInterface& lesson = *SharedData.GLPN;
    IOSInterface& ios = *SharedData.GIOS;
    const CIBSInterface& panels = *SharedData.GIBS;

    bool close = lesson.exitRequest || lesson.exitToHostRequest;
    lesson.exitRequest = false;
    if (!exitToParent && ios.exitRequest) {
        ios.exitRequest = false;
        close = true;
    }
    if (lesson.backgroundRequest) {
        published.backgroundColour = lesson.backgroundColour;
        InvalidateRect(published.mainWindow, nullptr, FALSE);
        UpdateWindow(published.mainWindow);
    }
    if (panels.backgroundRequest)
        published.backgroundColour = panels.backgroundColour;
    AnswerSnapshotCalls(*SharedData.GSNAP);

    HWND parent = GetParent(published.mainWindow);
    if (close && parent)
        PostMessageA(parent, WM_CLOSE, 0, 0);
}

void CApplication::EndFrame()
{
    published.painted = IBISrepaintPending = false;
    published.functionKeys = {};
    published.escapeKey = false;
    frameBusy = false;
}
