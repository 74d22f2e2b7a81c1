// The lesson module: it plays lessons, one event after the other, and answers the toolbar's lesson keys.
#pragma once

#include "kest/blocks/snap.h"
#include "kest/lessons/engine/mailbox.h"
#include "kest/lessons/model/variables.h"
#include "kest/lessons/player/keyenquiry.h"
#include "kest/lessons/player/lms.h"
#include "kest/lessons/player/run.h"
#include "kest/main/core/csnapmodule.h"

class CLPN : public CSnapModule, private LessonPlayer {
public:
    using CSnapModule::CSnapModule;

    void PreRun() override;
    bool Run(RtxMode mode, double dt) override;

    LessonInterface published;
    std::span<const SimulationVariable> variables; // the program's, given before the start

private:
    struct ToolbarKeys {
        bool pause = false, proceed = false, skip = false, repeat = false, replay = false, help = false;
    };

    struct Inputs {
        ToolbarKeys down, pressed; // "pressed" only in the first frame of a press
        bool freePlay = false, exitRequest = false, exitPrompt = false;
        bool flightFreeze = false, restoreDone = false;
        bool isStarting = false;
        bool snapshotLoad = false; // by the instructor station, as for a ground reset
        std::optional<SnapshotAsker> restoredFor; // in this frame
        bool layoutEditorOpened = false;
        bool editorKey = false, escapeKey = false;
    };

    // Where the lesson goes on at an event's request.
    enum class Turn { none, jump, back, end };

    // clpn.cpp: the frame, and a lesson's beginning and end
    void Init();
    void Shutdown();
    void Frame();
    void LowerRequests();
    void ServeMailbox();
    void AnswerExitKey();
    void LeaveCircle();
    void Order(PlayOrder next);
    void OrderAfterStart(const std::string& file);
    void Begin(PlayOrder next);
    void BeginSession();
    void BeginTest(YLPE_Lesson test);
    void BeginRun(std::shared_ptr<HeldLesson> held, int32_t segment);
    void End();
    void Leave();
    void TakeBackRequests();
    void FollowDatabase();
    void Publish();

    // stepping.cpp: from event to event
    void Play();
    void AdvanceClock(bool isRunning);
    void AnswerToolbar();
    void FollowFreePlay();
    void FollowRestore();
    void FollowBackgroundRequest();
    void Freeze(bool isFrozenNow);
    void PauseStandingEvents(bool isPausedNow);
    void Enter(PlayerRun& run);
    void StepEvent();
    void Complete(YLPE_Event& event, bool hasScored);
    void EndOfList();
    void Hold(PlayerRun& run, bool isHeld);

    // jumps.cpp: from run to run
    void TakeTurn();
    void CarryOutJump(const YLPE_JumpEvData& jump);
    std::shared_ptr<HeldLesson> LessonOf(const std::string& file);
    std::shared_ptr<HeldLesson> Load(const PlayOrder& what);
    std::shared_ptr<HeldLesson> Held(YLPE_Lesson lesson);
    bool MakeRoom();
    void Call(std::shared_ptr<HeldLesson> held, YLPE_Segment& segment, EventList& list, size_t index,
        PlayerRun::Purpose purpose);
    void PlayBackground();
    void GoBack();
    std::unique_ptr<WayBack> PutAside(bool flight, bool scene);
    void BringBack(std::unique_ptr<WayBack> what);
    void DropRun();
    PlayerRun& Current() { return *runs.back(); }

    // For the events.
    YLPE_LpnRun& CurrentRun() override { return Current(); }
    LessonInterface& Requests() override { return published; }
    void Jump(const YLPE_JumpEvData& jump) override;
    void LoseQuestion() override;
    void Return() override { turn = Turn::back; }
    void EndLesson() override;
    void EndLessonInNextFrame() override { endsInNextFrame = true; }
    void SetLessonMenu(const std::string& file) override { lessonMenu = file; }
    void SetStatus(std::string_view message) override { Current().status = message; }
    void AskToContinue() override { Current().isPrompting = true; }
    bool IsAskingToContinue() const override { return runs.back()->isPrompting; }
    bool IsTest() const override { return isTest; }
    void SetFreePlay(bool isOn) override { arePanelsOpen = isOn; }
    void RestoreSnapshot(const std::string& file, bool keepsPanels) override;
    bool GetLmsValue(YLPE_LpnRun& run, const YLPE_LmsGetEntry& entry, LmsMode mode) override;
    bool SetLmsValue(YLPE_LpnRun& run, const YLPE_LmsSetEntry& entry, LmsMode mode) override;
    YLPE_LpnRun* KeeperOfValues(YLPE_LpnRun& run, LmsMode mode);

    Inputs in;
    bool hasMenu = false; // to which the exit key leads when no lesson plays
    bool isFirstFrame = true;
    std::optional<PlayOrder> nextOrder; // begins a frame later, so that all modules see the lesson's end
    int framesForStart = 0; // for which the next order still waits for the trainer's own start
    std::vector<std::string> leftByKey; // the lessons left by the exit key, one after the other
    std::string editedLesson, shownStatus;

    // Of the lesson that plays.
    PlayOrder order;
    std::vector<std::unique_ptr<PlayerRun>> runs; // each has called the next
    Turn turn = Turn::none;
    YLPE_JumpEvData wantedJump;
    bool endsInNextFrame = false;
    std::string lessonMenu;
    Lms lms;
    bool hasSession = false; // with the LMS
    bool isTest = false; // of one event, for the editor
    bool isPaused = false, isPlayingFreely = false, arePanelsOpen = false, areWindowsHidden = false;
    bool isFrozen = false, areStandingPaused = false;
    bool isRestoring = false;
    int framesUntilSettled = 0; // after a restore, until the panels stand again
    std::unique_ptr<WayBack> beforeFreePlay, beforeLesson;
    std::shared_ptr<KeptFlight> ownFlight; // from before the first jump, for whoever leaves the lesson
    std::shared_ptr<KeptFlight> returning; // while it is being restored
    std::optional<bool> stopsBackground;
    bool hasColoured = false;
    Stage stage;
    KeyEnquiry keyEnquiry;
    std::string databaseFolder; // that was last asked for; empty for the trainer's own
    DWORD lastTick = 0;
    int snapshotNumber = 0;
};
