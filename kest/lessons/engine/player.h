// What an event may ask of the player while a lesson plays.
#pragma once

#include "kest/blocks/lpn.h"
#include "kest/lessons/model/jump.h"
#include "kest/lessons/model/lesson.h"

#include <map>

// What all runs of one lesson file share.
struct PlayedLesson {
    YLPE_Lesson lesson;
    int32_t questionCounter = 0, studentScore = 0, maximumScore = 0;
    std::string testRecordFile, timerRecordFile; // neither exists until something is written into it
};

// One way through a lesson: the first, or one that a jump has begun.
struct YLPE_LpnRun {
    std::shared_ptr<PlayedLesson> played;
    YLPE_Segment* segment = nullptr;
    std::map<std::string, std::string> lmsValues; // this run is the LMS of the other lessons that it calls
};

enum LmsMode {
    lmsOfCaller, // the nearest calling run of another lesson, or the real LMS without one
    lmsOfRun,
};

class LessonPlayer {
public:
    virtual YLPE_LpnRun& CurrentRun() = 0;
    virtual LessonInterface& Requests() = 0; // the player clears them at the start of its next frame

    // Each takes effect when the kind's function has returned. A return leads behind the current event if
    // that has completed by then, else back to it.
    virtual void Jump(const YLPE_JumpEvData& jump) = 0;
    virtual void Return() = 0;
    // Before a time limit or a wrong try jumps away from a question: its points then count to the maximum
    // score, though it has no answer.
    virtual void LoseQuestion() = 0;
    virtual void EndLesson() = 0;

    virtual void EndLessonInNextFrame() = 0;
    virtual void SetLessonMenu(const std::string& file) = 0; // plays when the lesson has ended

    // Both last until the current event is over.
    virtual void SetStatus(std::string_view message) = 0;
    virtual void AskToContinue() = 0;
    virtual bool IsAskingToContinue() const = 0; // false again when the student has done so

    virtual bool IsTest() const = 0; // of one event, for the editor: what it does stands until Stop
    virtual void SetFreePlay(bool isOn) = 0; // the panels answer the student
    virtual void RestoreSnapshot(const std::string& file, bool keepsPanels) = 0; // the lesson waits for it

    // False when there is no such value, or after the expression's error has been shown.
    virtual bool GetLmsValue(YLPE_LpnRun& run, const YLPE_LmsGetEntry& entry, LmsMode mode) = 0;
    virtual bool SetLmsValue(YLPE_LpnRun& run, const YLPE_LmsSetEntry& entry, LmsMode mode) = 0;

protected:
    ~LessonPlayer() = default;
};
