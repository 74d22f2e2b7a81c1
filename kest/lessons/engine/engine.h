// The state of the lessons: one for the editor's thread, one for the simulation's, and the little they share.
#pragma once

#include "kest/lessons/engine/player.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/kind.h"
#include "kest/lessons/model/trigger.h"

#include <map>

class DynamicLibrary;

struct LessonStopwatch {
    int32_t start = 0, frames = 0; // ms of the lesson clock; frames since
};

using ParameterNames = std::map<std::string, std::string>; // the new ones by the old

struct LessonEngine {
    YLPE_Lesson* lesson = nullptr; // the one that plays, or the editor's: gives parameters and scale
    LessonPlayer* player = nullptr; // only on the simulation thread, while a lesson plays

    HWND eventDialog = nullptr; // the innermost event dialog that is open
    YLPE_Event* runningEvent = nullptr; // that is being tested
    std::vector<YLPE_LessonParam> authorsParameters; // from before the test, which may change the lesson's
    std::vector<ParameterNames> renamedParameters; // by the dialogs of one change, oldest first
    bool hasConfirmedAtEnd = false; // the trainer's end has just closed a dialog, and accepted its input

    int32_t clock = 0; // see LessonClock
    int32_t frames = 0; // in which a lesson has played; a message box may hold one for long
    LessonStopwatch stopwatch;
};
extern thread_local LessonEngine engine;

struct SharedEngine {
    HINSTANCE instance = nullptr; // with the dialogs' templates
    HWND simulatorWindow = nullptr;
    std::atomic<bool> isLessonPlaying = false;
    std::atomic<POINT> viewOffset = POINT {};
};
extern SharedEngine sharedEngine;

// Binds the libraries and opens the kinds; gives the window that all display windows lie in.
HWND YLPE_EngineInit(HINSTANCE instance, HWND simulatorWindow);
void YLPE_EngineClose();
// A file that is named without a folder lies beside the lesson.
std::string BesideLesson(const std::string& file);
std::string MediaFile(const std::string& file); // the same for pictures, sounds ..., even if moved
// Loads from the program folder. A missing file switches its feature off silently, a damaged one says so.
bool BindLibrary(DynamicLibrary& library, const char* fileName);

struct LessonScale {
    float x, y;
};
LessonScale CurrentScale();

// Milliseconds. In a lesson it stands still while the student pauses or plays freely, and never restarts.
int32_t LessonClock();
// ms since the last tick, at most a second: longer gaps mean that the program was held up, as by a box.
DWORD LessonStep(DWORD& lastTick);
void YLPE_ClockReset(); // one stopwatch, for the event that a lesson waits for or for a recording
int32_t YLPE_ClockElapsed(bool inFrames = false);

// Over the parameters of engine.lesson. Gives an error text, or an empty one.
std::string YLPE_ExprEvaluate(std::string_view expression, double* number, std::string* valueText = nullptr);
// For dialogs: shows what is wrong. Evaluates nothing, for a divisor that is zero now may not be so in play.
bool YLPE_TrigExprCheck(std::string_view expression, std::span<const YLPE_TrigComp> components = {});
