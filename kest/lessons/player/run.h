// What the player keeps of a lesson and of a run, beyond what the events see.
#pragma once

#include "kest/lessons/engine/engine.h"
#include "kest/lessons/player/recordfiles.h"
#include "kest/lessons/player/stage.h"

#include <set>

struct HeldLesson : PlayedLesson {
    void RemoveEvents(EventList& list);
    void RemoveBackground();

    const RecordNumber recordNumber;
    bool isBackgroundStopped = false; // by a Disable/Enable event
    std::set<EventList*> standing; // the lists that may have events on the screen
    std::set<const YLPE_Event*> lost; // questions that count to the maximum without an answer
};

// The snapshot of a flight that has been put aside. Its file is deleted with this.
struct KeptFlight {
    ~KeptFlight();
    const std::string file;
};

// The flight and the cockpit as they were before a jump or a free play, if they are to come back.
struct WayBack {
    std::shared_ptr<KeptFlight> flight;
    std::shared_ptr<KeptFlight> own; // the student's own flight, where the other is a lesson's
    std::optional<Stage::Scene> scene;
};

struct PlayerRun : YLPE_LpnRun {
    enum Purpose { segments, help, background };

    // The scores and parameters with which the list began, for the toolbar's repeat. Not the number of
    // questions: the report has the answers of each time, numbered on.
    struct Counts {
        int32_t studentScore = 0, maximumScore = 0;
        std::set<const YLPE_Event*> lost;
        std::vector<YLPE_LessonParam> parameters;
    };

    HeldLesson& Held() const { return static_cast<HeldLesson&>(*played); }
    YLPE_Event* CurrentEvent() const { return index < list->size() ? &(*list)[index] : nullptr; }
    void GoTo(YLPE_Segment& next, EventList& events, size_t entry);
    void KeepCounts();
    void BeginAgain();
    void LeaveEvent();
    void PassEvent(); // to the next one

    Purpose purpose = segments;
    EventList* list = nullptr;
    size_t index = 0;
    std::optional<Counts> begun;
    bool isEntered = false; // the list is prepared for play from the index on

    // Of the current event.
    bool isBegun = false, isHeld = false, isPrompting = false;
    std::string status;
    LessonStopwatch stopwatch; // kept here while a run that it has called plays

    // For the way back into it.
    std::optional<YLPE_JumpEvData> jump; // none when it has called its help or its background
    std::unique_ptr<WayBack> wayBack;
};

void AddPoints(int32_t& sum, int64_t points);
