#include "kest/lessons/player/clpn.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ibs.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/screenselector.h"
#include "kest/lessons/editor/editor.h"
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/trainer/outside.h"
#include "kest/lessons/files/fetching.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/lastpress.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/core/capture.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/items/texts.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/navdb/cndb.h"

#include <algorithm>
#include <openfile.h>
#include <programtext.h>
#include <utility>

void CLPN::PreRun()
{
    const IOSInterface& ios = *SharedData.GIOS;
    auto follow = [&](bool ToolbarKeys::*key, bool isDown) {
        in.pressed.*key = isDown && !(in.down.*key);
        in.down.*key = isDown;
    };
    follow(&ToolbarKeys::pause, ios.lessonPause);
    follow(&ToolbarKeys::proceed, ios.lessonPauseOneShot);
    follow(&ToolbarKeys::skip, ios.lessonSkip);
    follow(&ToolbarKeys::repeat, ios.lessonRepeat);
    follow(&ToolbarKeys::replay, ios.lessonReplay);
    follow(&ToolbarKeys::help, ios.lessonHelp);
    in.freePlay = ios.lessonFreezeReplay;
    in.exitRequest = ios.exitRequest;
    in.exitPrompt = ios.exitPrompt;
    in.flightFreeze = ios.flightFreeze;
    in.snapshotLoad = ios.snapshotLoad;
    in.isStarting = ios.isStarting && CRtx::IsModuleEnabled("CIOS@cIOS"); // else nobody ends the start
    const SnapInterface& snapshots = *SharedData.GSNAP;
    in.restoreDone = snapshots.restoreDone;
    in.restoredFor.reset();
    if (snapshots.restoreDone && !snapshots.restoreFailed)
        in.restoredFor = snapshots.restoredFor;
    in.layoutEditorOpened = SharedData.GLAYOUT->opened;
    in.editorKey = SharedData.GAPP->functionKeys[VK_F3 - VK_F1] && MayKeep();
    in.escapeKey = SharedData.GAPP->escapeKey;

    sharedEngine.viewOffset
        = POINT { SharedData.GSCREENSELECTOR->offsetX, SharedData.GSCREENSELECTOR->offsetY };
    if (const CIBSInterface& panels = *SharedData.GIBS; panels.designWidth > 0)
        lessonScreen = SIZE { panels.designWidth, panels.designHeight };
}

bool CLPN::Run(RtxMode mode, double)
{
    switch (mode) {
    case RtxMode::Initialise:
        Init();
        break;
    case RtxMode::Step:
        Frame();
        break;
    case RtxMode::Shutdown:
        Shutdown();
        break;
    }
    return true;
}

void CLPN::Init()
{
    published = {};
    *Mailbox() = {};
    nextOrder.reset();
    shownStatus.clear();
    isFirstFrame = true;
    int exitMenu = 0;
    OptionsDat.GetInt("ENABLE/DISABLE", "EXIT_MENU", &exitMenu);
    hasMenu = exitMenu != 0 && !SimSettings.FILE_LSNMENU.empty();
    ReadTriggerCatalogue(
        ProgramText(ReadWholeFile(LessonFolder() + "\\lpe_trig.cfg").value_or("")), variables);
    ListenToPresses(true);
    YLPE_EngineInit(SharedData.GAPP->instance, SharedData.GAPP->mainWindow);
    netfetch.WebSetControllingUnknown(nullptr); // no COM object of a host controls the downloads
}

void CLPN::Shutdown()
{
    End();
    CloseLessonEditor();
    ListenToPresses(false);
    YLPE_EngineClose();
}

// The lesson that a host program has asked for; empty without one.
static std::string TakeHostRequest()
{
    AppInterface& application = *SharedData.GAPP;
    std::lock_guard lock(application.hostLock);
    return std::exchange(application.runLessonRequest, false) ? application.lessonPath : "";
}

static PlayOrder Named(const std::string& file) { return { AbsoluteName(LessonFolder(), file) }; }

void CLPN::Frame()
{
    LowerRequests();
    FollowPlayedPresses(engine.lesson && IsWebAddress(engine.lesson->fileName));
    if (in.restoredFor == SnapshotAsker::instructor)
        ownFlight.reset(); // the instructor has loaded another flight
    stage.FollowEditor(in.layoutEditorOpened, in.restoredFor == SnapshotAsker::layoutEditor, published);
    BringBack(std::move(beforeLesson));
    framesForStart = in.isStarting ? std::max(framesForStart - 1, 0) : 0;
    if (nextOrder && !isRestoring && !framesForStart && HasHostTakenFinish())
        Begin(*std::exchange(nextOrder, {}));
    const bool playsForEditor = order.isFromEditor && !isTest;
    ServeMailbox();
    if (const std::string file = TakeHostRequest(); !file.empty())
        OrderAfterStart(file);
    if (std::exchange(isFirstFrame, false) && !SimSettings.FILE_STARTUP_LSN.empty() && !nextOrder)
        OrderAfterStart(SimSettings.FILE_STARTUP_LSN);
    AnswerExitKey();
    if (in.editorKey)
        OpenLessonEditor();
    if (in.escapeKey && order.isFromEditor)
        Leave();

    if (runs.empty()) {
        if (isRestoring || returning)
            FollowRestore();
        AdvanceClock(true); // the recording of keystrokes counts frames
        keyEnquiry.Serve(published);
    } else {
        Play();
    }
    if (playsForEditor && runs.empty() && !nextOrder)
        RaiseLessonEditor();
    Publish();
}

void CLPN::LowerRequests()
{
    LessonInterface& p = published;
    p.exitRequest = p.exitToHostRequest = p.backgroundRequest = p.setupWindowRequest = false;
    p.flightActionRequest = p.lockRequest = p.dimRequest = p.scrollRequest = false;
    p.saveRequest = p.restoreRequest = 0;
    p.keptFlight.clear();
    p.leavesMaintenance = false;
    p.applyLayout = p.loadConfiguration = p.captureLayout = p.restoreLayout = false;
    p.showPanel = p.closePanel = p.closePanelQuietly = p.closeAll = false;
    p.panelFloats = p.panelKeepsAspect = false;
    p.publishHotspots = p.pressHotspots = false;
    p.lockedHotspots.clear();

    lessonHooks.isPanning = false;
    if (std::exchange(lessonHooks.endsPlaying, false))
        lessonHooks.isPlaying = lessonHooks.awaitsStudent = false;
}

static void TellEditor(Mail& mail)
{
    const std::vector<PanelTableRow>& panels = SharedData.GIBS->panels;
    auto isSame = [](const PanelName& told, const PanelTableRow& row) {
        return told.name == row.name && told.alias == row.caption;
    };
    const bool isEditing = !mail.editedLesson.empty();
    if (panelSystem.ownConfig && mail.layoutFile != panelSystem.ownConfig->fileName)
        mail.layoutFile = panelSystem.ownConfig->fileName;
    if (mail.panels.size() != panels.size()
        || (isEditing && !std::ranges::equal(mail.panels, panels, isSame))) {
        mail.panels.clear();
        for (const PanelTableRow& row : panels)
            mail.panels.push_back({ row.name, row.caption, row.sizes.empty() ? SIZE {} : row.sizes.front() });
    }
    if (!isEditing && !mail.variableValues.empty())
        return;
    mail.variableValues.resize(triggerCatalogue.size());
    for (size_t index = 0; index < triggerCatalogue.size(); index++)
        mail.variableValues[index] = triggerCatalogue[index].ValueText();
}

static void CheckSnapshot(const std::string& file, HWND listener)
{
    const bool isSound = SnapCheckFile(NameOf(file).c_str(), FolderOf(file).c_str()) == 0;
    const bool hasPanels = checkedPanels != CapturedPanels::damaged;
    PostMessageA(listener, snapshotCheckedMessage, isSound, hasPanels);
}

void CLPN::ServeMailbox()
{
    std::optional<PlayOrder> play;
    std::optional<YLPE_Lesson> test;
    std::optional<std::string> snapshot;
    HWND listener = nullptr;
    bool stops = false;
    {
        Mailbox mail;
        play.swap(mail->play);
        test.swap(mail->test);
        snapshot.swap(mail->snapshotToCheck);
        listener = mail->listener;
        stops = std::exchange(mail->stop, false);
        editedLesson = mail->editedLesson;
        if (mail->isRecording && !lessonHooks.isRecording)
            YLPE_ClockReset();
        lessonHooks.isRecording = mail->isRecording;
        lessonHooks.isRecordingDialogShown = mail->isRecordingDialogShown;
        WriteVariables(std::exchange(mail->variablesToWrite, {}));
        if (const std::optional<POINT> target = std::exchange(mail->scrollTo, {})) {
            published.scrollRequest = true;
            published.scrollToX = target->x;
            published.scrollToY = target->y;
        }
        published.displayWindow = mail->lastWindow;
        TellEditor(*mail);
    }
    if (snapshot)
        CheckSnapshot(*snapshot, listener);
    if (test)
        BeginTest(std::move(*test));
    if (play)
        Order(std::move(*play));
    if (stops) {
        Leave();
        nextOrder.reset();
    }
}

// The instructor station takes the answer.
static void AskWhetherToLeave()
{
    if (!IBISshowLayoutPanel("IOS", "TIEXIT", -1, -1))
        IBIScenterPanel("TIEXIT", 0, 0, panelSystem.screenWidth, panelSystem.screenHeight);
}

void CLPN::AnswerExitKey()
{
    if (!in.exitRequest && !in.exitPrompt)
        return;
    if (!runs.empty()) {
        if (!in.exitRequest && YLPE_WarningBox("Do you want to end the lesson?") != IDYES)
            return;
        LeaveCircle();
        Leave();
    } else if (hasMenu) {
        Order(Named(SimSettings.FILE_LSNMENU));
    } else if (in.exitPrompt) {
        AskWhetherToLeave();
    } else {
        published.exitToHostRequest = true;
    }
}

// Lessons may name themselves or one another as their menus, and nobody would ever come out of them.
void CLPN::LeaveCircle()
{
    const std::string played = Current().played->lesson.fileName, next = FormThatExists(lessonMenu),
                      menu = Named(SimSettings.FILE_LSNMENU).file;
    if (!IsSameFile(order.file, played)) // the student has gone on to another lesson from there
        leftByKey.clear();
    leftByKey.push_back(played);
    if (std::ranges::any_of(leftByKey, [&](const std::string& left) { return IsSameFile(left, next); }))
        lessonMenu = hasMenu && !IsSameFile(menu, played) ? menu : "";
}

void CLPN::Order(PlayOrder next)
{
    Leave();
    leftByKey.clear();
    if (HasPersonPressed()) // else a lesson could replay itself, and ask again for what the student refused
        ForgetRefusals();
    nextOrder = std::move(next);
    framesForStart = 0;
}

// The snapshots of the trainer's own start would replace a lesson's flight. So a lesson that no click has
// started waits until they are loaded, but no longer than a few seconds.
void CLPN::OrderAfterStart(const std::string& file)
{
    Order(Named(file));
    ForgetRefusals();
    framesForStart = 60; // 6 seconds
}

void CLPN::Begin(PlayOrder next)
{
    ForgetDownloads();
    std::shared_ptr<HeldLesson> held = Load(next);
    if (!held || held->lesson.segments.empty())
        return;
    order = std::move(next);
    if (!IsWebAddress(order.file)) // else it could be its own menu and ask again for what the student refused
        ForgetRefusals();
    {
        std::lock_guard lock(SharedData.GAPP->hostLock);
        lms = Lms::Of(SharedData.GAPP->lmsLibrary);
    }
    published.isMenu = IsSameFile(order.file, Named(SimSettings.FILE_LSNMENU).file);
    if (!published.isMenu)
        BeginSession();
    published.leavesMaintenance = !order.isFromEditor && !published.isMenu;
    BeginRun(std::move(held), order.segment);
}

// The lessons' menu has no LMS session unless it reports something: a system that keeps only a student's last
// attempt would replace that by an empty one.
void CLPN::BeginSession()
{
    if (!std::exchange(hasSession, true))
        lms.Initialize("");
}

void CLPN::BeginTest(YLPE_Lesson test)
{
    if (!runs.empty())
        framesUntilSettled = 2; // the panels that the lesson's end brings back come later in this frame
    End();
    nextOrder.reset();
    order = { .isFromEditor = true };
    isTest = true;
    BeginRun(Held(std::move(test)), 1);
    Publish(); // the toolbar's keys count only as far as they are published
}

void CLPN::BeginRun(std::shared_ptr<HeldLesson> held, int32_t number)
{
    engine.player = this;
    sharedEngine.isLessonPlaying = true;
    std::vector<YLPE_Segment>& segments = held->lesson.segments;
    YLPE_Segment& first = segments[std::clamp<size_t>(number, 1, segments.size()) - 1];
    // The background plays in a run of its own.
    Call(held, first, first.events, first.IsBackground() ? first.events.size() : 0, PlayerRun::segments);
    PlayBackground();
}

void CLPN::End()
{
    if (runs.empty())
        return;
    while (!runs.empty())
        DropRun();
    CloseDisplayWindows();
    Freeze(false);
    for (const EventKind* kind : EventKinds()) {
        if (kind->lessonEnded)
            kind->lessonEnded();
    }
    TakeBackRequests();
    engine.player = nullptr;
    engine.lesson = nullptr;
    sharedEngine.isLessonPlaying = false;

    if (std::exchange(isTest, false)) {
        const HWND listener = Mailbox()->listener;
        PostMessageA(listener, testEndedMessage, 0, 0);
    } else if (std::exchange(hasSession, false)) {
        lms.Commit("");
        lms.Finish("");
    }
    if (!lessonMenu.empty() && !order.isFromEditor)
        nextOrder = Named(FormThatExists(lessonMenu));
    lessonMenu.clear();
    order = {};
    published.isMenu = false;
}

// Ends the lesson as if all its jumps had returned: with the flight from before the first.
void CLPN::Leave()
{
    if (ownFlight)
        beforeLesson = std::make_unique<WayBack>(std::move(ownFlight));
    End();
}

static COLORREF UsualBackground()
{
    if (SharedData.GIBS->backgroundRequest)
        return SharedData.GIBS->backgroundColour;
    int red, green, blue;
    OptionsDat.GetIntDef("BACKGROUND", "RED", &red, 65);
    OptionsDat.GetIntDef("BACKGROUND", "GREEN", &green, 65);
    OptionsDat.GetIntDef("BACKGROUND", "BLUE", &blue, 65);
    return RGB(red, green, blue);
}

// The toolbar's keys that a lockRequest has locked are unlocked by the instructor station.
void CLPN::TakeBackRequests()
{
    turn = Turn::none;
    beforeFreePlay.reset();
    isPaused = isPlayingFreely = arePanelsOpen = areWindowsHidden = isRestoring = areStandingPaused = false;
    ownFlight.reset();
    stopsBackground.reset();
    endsInNextFrame = false;
    published.panelsLocked = published.keySequenceInput = published.hold = false;
    stage.Clear(published);
    if (std::exchange(hasColoured, false)) {
        published.backgroundRequest = true;
        published.backgroundColour = UsualBackground();
    }
    FollowDatabase();
}

// A lesson that names no navigation database uses its caller's.
void CLPN::FollowDatabase()
{
    std::string_view wanted;
    for (auto run = runs.rbegin(); run != runs.rend() && wanted.empty(); run++)
        wanted = (*run)->played->lesson.databaseFolder;
    if (wanted == databaseFolder)
        return;
    databaseFolder = wanted;
    if (!SharedData.GAPP->closed)
        CNDB_Reload(wanted.empty() ? SimSettings.PATH_NDB : databaseFolder);
}

// Centres the status line below the toolbar's lesson keys.
static void ShowStatus(const std::string& status)
{
    constexpr auto toolbar = "TIMTLB", line = "LESSONSTATUS";
    IBISsetText(panelSystem.root, toolbar, line, status);
    VARE_PANEL* panel = IBISfindPanel(panelSystem.root, toolbar);
    VARE_TEXT* text = panel ? FindByName(panel->texts, line) : nullptr;
    const VARE_HOTSPOT* first = panel ? FindByName(panel->hotspots, "TBFRPY") : nullptr;
    const VARE_HOTSPOT* last = panel ? FindByName(panel->hotspots, "TBRPLY") : nullptr;
    RECT drawn;
    if (!text || !first || !last || !IBISgetTextRect(toolbar, line, &drawn))
        return;
    const double middle = (first->rect.design.left + last->rect.design.right) / 2.0;
    const int left = Pixels(middle - Width(drawn) / panel->scaleX / 2);
    IBISsetTextPos(toolbar, line, left, text->position.design.y, false);
    RescaleText(*text, *panel);
    IBISredrawTexts(toolbar);
}

void CLPN::Publish()
{
    PlayerRun* run = runs.empty() ? nullptr : &Current();
    const YLPE_Event* event = run ? run->CurrentEvent() : nullptr;
    const bool isLesson = run && !isTest;
    published.running = run != nullptr;
    published.isAwaited = nextOrder.has_value();
    published.waitingForContinue = run && !isPlayingFreely && (isPaused || run->isPrompting);
    published.freePlay = arePanelsOpen || isPlayingFreely;
    lessonHooks.ownsPanels = stage.HasArrangedPanels();
    lessonHooks.shownPanels = stage.ShownPanels();
    published.replayAvailable = published.repeatAvailable = published.pauseAvailable = isLesson;
    const bool standsStill = event && event->kind->refusesSkip && event->kind->refusesSkip(*event);
    published.skipAvailable = event && !standsStill;
    published.needsToolbar = published.waitingForContinue || standsStill;
    // What fades or plays asks nothing, also where the lesson waits for its end.
    if (event)
        LeaveToolbarFree(event->kind->fadeOut || event->kind->pause ? nullptr : event->state.window);
    // Also while the help plays: else the same click would make the instructor station open the help file.
    published.helpOffered = isLesson && run->purpose != PlayerRun::background && HelpEvents(*run->segment);

    const std::string_view status = !run ? ""
        : isPlayingFreely                ? "Free play"
        : isPaused                       ? "Paused"
                                         : run->status.c_str();
    if (status != shownStatus) {
        shownStatus = status;
        ShowStatus(shownStatus);
    }
}
