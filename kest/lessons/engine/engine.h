// What the editor's thread and the simulation's each have for themselves, and the little that they share.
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
    YLPE_Lesson* lesson = nullptr; // the one that plays, or the editor's: its parameters and its scale count
    LessonPlayer* player = nullptr; // only on the simulation thread, while a lesson plays

    HWND eventDialog = nullptr; // the innermost that is open
    YLPE_Event* runningEvent = nullptr; // that is being tested
    std::vector<YLPE_LessonParam> authorsParameters; // meanwhile; the test may change the lesson's
    std::vector<ParameterNames> renamedParameters; // by its dialogs, one after the other
    bool hasConfirmedAtEnd = false; // the dialog that has just gone, in which the trainer's end has come

    int32_t clock = 0; // see LessonClock
    int32_t frames = 0; // in which a lesson has played; a box may hold one for long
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
std::string MediaFile(const std::string& file); // the same for all but lessons, wherever it lies now
// From the program folder. A missing file switches its feature off silently, a damaged one says so.
bool BindLibrary(DynamicLibrary& library, const char* fileName);

struct LessonScale {
    float x, y;
};
LessonScale CurrentScale();

// ms. In a lesson it stands while the pupil pauses or plays freely, and nothing restarts it.
int32_t LessonClock();
// ms since the last tick, as far as they count: a long time means that a box, the host or the machine has
// held the program.
DWORD LessonStep(DWORD& lastTick);
void YLPE_ClockReset();
int32_t YLPE_ClockElapsed(bool inFrames = false);

// Over the parameters of engine.lesson. Gives an error text, or an empty one.
std::string YLPE_ExprEvaluate(std::string_view expression, double* number, std::string* valueText = nullptr);
// For dialogs: shows what is wrong. A division by zero may still turn out otherwise in play.
bool YLPE_TrigExprCheck(std::string_view expression, std::span<const YLPE_TrigComp> components = {});
