#include "kest/ios/toolbar/toolbar.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/tooltips.h"

#include <openfile.h>
#include <programtext.h>
#include <shellapi.h>
#include <utility>

void Toolbar::RefreshToolbar()
{
    hasPanelTips = hasLessonLocks = false;
    tippedPanels = 0;
    auto showExit = [&](int face) { controls.exit.ShowState(face, face + 1); }; // its look under the pointer
    if (config.exitMode == exitToParent)
        showExit(exitFaceLeaving);
    if (config.exitMode == exitToMenu && config.CONFIGURATION == startAtStand)
        showExit(exitFaceMenu);
    if (config.exitMode == exitToMenu && config.CONFIGURATION == startOnRunway)
        showExit(runwayExitFaceMenu);
    constexpr int pushBackFace = 1, pushBackHoverFace = 8;
    if (config.ACPUSHBACK)
        controls.engineStart.ShowState(pushBackFace, pushBackHoverFace);
}

void Toolbar::FreeToolbar()
{
    lessonLocks.clear();
    IBISdestroyTooltips();
}

void Toolbar::HoldDisabledKeys() const
{
    for (const IOSToolbar& toolbar : config.toolbars) {
        for (const IOSToolbarButton& button : toolbar.buttons) {
            if (button.enable)
                continue;
            if (!toolbar.alias.empty())
                PanelItems(toolbar.alias).Hold(button.name);
            else if (panelSystem.root)
                EachPanelBelow(
                    *panelSystem.root, [&](VARE_PANEL& panel) { PanelItems(&panel).Hold(button.name); });
        }
    }
}

void Toolbar::UpdateAcceleration()
{
    if (controls.timesTen.IsPressed())
        host.CallHostNotify(hostIdAcceleration, controls.timesTen.IsOn());
    auto follow = [&](const IOSControl& key, IOSControl& other, int factor) {
        if (!key.IsPressed() || !key.IsOn())
            return;
        other.SetState(0);
        published.accelerationFactor = factor;
    };
    follow(controls.timesTen, controls.timesThree, 10);
    follow(controls.timesThree, controls.timesTen, 3);
}

void Toolbar::UpdateWaypointKeys()
{
    if (controls.previousWaypoint.IsPressed()) {
        ios.RequestLoad(config.PATH_TMP, "prevwpt.snp"); // nothing here writes it, or enables the key
        pages.CloseSimControl();
        controls.previousWaypoint.SetEnabled(false);
    }
    controls.nextWaypoint.SetEnabled(inputs.nextWaypoint.exists);
    controls.navaidReposition.SetEnabled(!inputs.onGround);
    controls.runwayReposition.SetEnabled(runways.OffersRunways() || runways.hasTakeOff);
}

// For a start on the runway the key opens a dialog instead.
void Toolbar::UpdateGroundResetKey()
{
    if (config.CONFIGURATION != startAtStand || !controls.groundReset.IsPressed())
        return;
    ios.RequestLoad(config.PATH_TMP, groundResetFile);
    switches.groundResetPending = true;
    pages.CloseSimControl();
}

void Toolbar::UpdateLessonToolbar()
{
    if (config.exitMode == exitAsksFirst) {
        const ExitFace atStand = inputs.lesson.running ? exitFaceInLesson : exitFaceAsking;
        controls.exit.SetValue(config.CONFIGURATION == startOnRunway ? exitFaceOnRunway : atStand);
    }
    if (inputs.lesson.running) {
        ApplyLessonLocks();
        FollowLesson();
    } else {
        LeaveLesson();
    }
}

static void ShowLit(IOSControl& key, bool isLit)
{
    constexpr int blinkFace = 2;
    key.SetValue(isLit);
    key.SetFlash(isLit ? blinkFace : 0);
}

void Toolbar::FollowLesson()
{
    const auto& lesson = inputs.lesson;
    const bool isFreePlay = controls.freePlay.IsOn();
    controls.freePlay.SetEnabled(true);
    ShowLit(controls.freePlay, isFreePlay);
    controls.pause.SetEnabled(!isFreePlay);
    controls.repeat.SetEnabled(!isFreePlay && lesson.canRepeat);
    controls.skip.SetEnabled(!isFreePlay && lesson.canSkip);
    if (isFreePlay)
        return;
    controls.replay.SetEnabled(lesson.canReplay);
    ShowLit(controls.pause, lesson.paused);
    SetToolbarTip(toolbarPanel.Name(), "TBPAUS", lesson.paused ? "Lesson Continue" : "Lesson Pause");
}

void Toolbar::ApplyLessonLocks()
{
    const auto& lesson = inputs.lesson;
    auto lock = [&](std::string_view hotspot, bool isLocked) {
        if (IOSButton* button = buttons.Find(hotspot))
            button->SetLessonLock(isLocked);
        hasLessonLocks = true;
    };
    for (const LessonHotspot& row : lessonLocks)
        lock(row.hotspot, row.set);
    lessonLocks.clear();
    if (!lesson.locksToolbar)
        return;
    lock("TBFLFZ", lesson.lockFreeze);
    if (IsOffered(items.timesTen))
        lock("TBACCL", lesson.lockAcceleration);
}

void Toolbar::LeaveLesson()
{
    for (IOSControl* key :
        { &controls.repeat, &controls.skip, &controls.freePlay, &controls.pause, &controls.replay })
        key->SetEnabled(false);
    for (IOSControl* key : { &controls.freePlay, &controls.pause, &controls.pauseOneShot })
        key->SetState(0);
    ShowLit(controls.pause, false);
    ShowLit(controls.freePlay, false);
    if (!std::exchange(hasLessonLocks, false))
        return;
    for (IOSButton& button : buttons.All())
        button.SetLessonLock(false);
}

void Toolbar::OpenHelpFile()
{
    SHELLEXECUTEINFOA info = { .cbSize = sizeof info,
        .fMask = SEE_MASK_NOCLOSEPROCESS,
        .hwnd = inputs.mainWindow,
        .lpVerb = "open",
        .lpFile = config.helpPath.c_str(),
        .nShow = SW_SHOWNORMAL };
    if (!ShellExecuteExA(&info))
        return SayWhereHelpIs();
    CloseHandle(std::exchange(helpOpener, info.hProcess));
}

// The desktop may look for a browser for seconds before it finds none.
void Toolbar::FollowHelpOpener()
{
    DWORD code = 0;
    if (!helpOpener || !GetExitCodeProcess(helpOpener, &code) || code == STILL_ACTIVE)
        return;
    CloseHandle(std::exchange(helpOpener, nullptr));
    if (code != 0)
        SayWhereHelpIs();
}

// By the name that a browser takes.
void Toolbar::SayWhereHelpIs() const
{
    char full[MAX_PATH] = "";
    GetFullPathNameA(config.helpPath.c_str(), sizeof full, full, nullptr);
    const std::string file = ProgramText(NativePath(full));
    display.MessageBox(inputs.mainWindow, "No browser has opened the help. It is this file:\n" + file, "Help",
        MB_ICONINFORMATION);
}

void Toolbar::LaunchHelp()
{
    FollowHelpOpener();
    enum { faceFile, faceLessonHelp, faceInLesson };
    const auto& lesson = inputs.lesson;
    IOSControl& key = controls.help;
    if (lesson.running && config.LESSONHELPAVAILABLE && lesson.helpOffered)
        return; // the lesson answers the key

    if (lesson.running) {
        key.SetValue(config.LESSONHELPAVAILABLE ? faceLessonHelp : faceInLesson);
        key.SetEnabled(config.LESSONHELPAVAILABLE || lesson.helpOffered);
    } else {
        key.SetValue(faceFile);
        key.SetEnabled(
            config.helpAvailable && GetFileAttributesA(config.helpPath.c_str()) != INVALID_FILE_ATTRIBUTES);
        if (!key.IsEnabled())
            return;
    }
    if (key.IsPressed() || (inputs.helpKey && !inputs.editorOpen))
        OpenHelpFile();
}
