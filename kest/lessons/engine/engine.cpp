#include "kest/lessons/engine/engine.h"

#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/files/fetching.h"
#include "kest/lessons/model/expression.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/windows/vare/core/lessonhooks.h"

#include <algorithm>
#include <openfile.h>
#include <urlmon.h>
#include <utility>

thread_local LessonEngine engine;
SharedEngine sharedEngine;

static DynamicLibrary oscompat;

bool BindLibrary(DynamicLibrary& library, const char* fileName)
{
    const std::string path = ProgramFile(fileName);
    if (!OpenFilePath(path, "rb"))
        return false;
    if (library.Load(path.c_str()))
        return true;
    std::string capitals = fileName;
    for (char& letter : capitals)
        letter = char(toupper(letter));
    YLPE_ErrorBox("The file " + capitals + " is not a valid DLL file");
    return false;
}

static std::string FolderOfLesson() { return engine.lesson ? FolderOf(engine.lesson->fileName) : ""; }

std::string BesideLesson(const std::string& file) { return AbsoluteName(FolderOfLesson(), file); }

std::string MediaFile(const std::string& file) { return FindNamed(FolderOfLesson(), file); }

HWND YLPE_EngineInit(HINSTANCE instance, HWND simulatorWindow)
{
    sharedEngine.instance = instance;
    sharedEngine.simulatorWindow = simulatorWindow;
    WholeLessonName = BesideLesson;
    BindLibrary(photoread, "photoread.dll");
    BindLibrary(oscompat, "oscompat.dll");
    lessonHooks.DimDC = oscompat.Find<std::remove_pointer_t<decltype(lessonHooks.DimDC)>>("DimDC");
    BindLibrary(netfetch, "netfetch.dll");
    for (const EventKind* kind : EventKinds()) {
        if (kind->open)
            kind->open();
    }
    return simulatorWindow;
}

void YLPE_EngineClose()
{
    for (const EventKind* kind : EventKinds()) {
        if (kind->close)
            kind->close();
    }
    photoread.Free();
    lessonHooks.DimDC = nullptr;
    oscompat.Free();
    netfetch.Free();
    ForgetDownloads();
    EmptyDownloadCache();
    sharedEngine.simulatorWindow = nullptr;
}

LessonScale CurrentScale()
{
    return engine.lesson ? LessonScale { engine.lesson->scaleX, engine.lesson->scaleY }
                         : LessonScale { 1, 1 };
}

int32_t LessonClock() { return engine.player ? engine.clock : int32_t(GetTickCount() & INT32_MAX); }

DWORD LessonStep(DWORD& lastTick)
{
    constexpr DWORD longest = 1000;
    const DWORD now = GetTickCount();
    return std::min(now - std::exchange(lastTick, now), longest);
}

void YLPE_ClockReset() { engine.stopwatch = { LessonClock(), 0 }; }

int32_t YLPE_ClockElapsed(bool inFrames)
{
    return inFrames ? engine.stopwatch.frames : LessonClock() - engine.stopwatch.start;
}

std::string YLPE_ExprEvaluate(std::string_view text, double* number, std::string* valueText)
{
    Expression expression;
    std::string error = expression.Parse(text, *engine.lesson);
    if (error.empty())
        error = expression.Evaluate();
    if (!error.empty())
        return error;
    if (number)
        *number = expression.Value().number;
    if (valueText)
        *valueText = expression.Value().AsText();
    return "";
}

bool YLPE_TrigExprCheck(std::string_view text, std::span<const YLPE_TrigComp> components)
{
    const std::string error = Expression().Parse(text, *engine.lesson, components);
    if (!error.empty())
        YLPE_ErrorBox(error);
    return error.empty();
}
