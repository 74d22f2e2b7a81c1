// The outside players of movies and presentations, and what their events have in common.
#pragma once

#include "kest/components/dynamiclibrary.h"
#include "kest/lessons/model/kind.h"
#include "outside/animplay/animplay.h"
#include "outside/slideshow/slideshow.h"

// A function of a library that plays files: does nothing when the library or the player is missing.
template <typename Function> struct PlayerCall;
template <typename Result, typename First, typename... Others>
struct PlayerCall<Result(First, Others...)> : Imported<Result(First, Others...)> {
    using Imported<Result(First, Others...)>::Imported;
    Result operator()(First first, Others... others) const
    {
        return first ? Imported<Result(First, Others...)>::operator()(first, others...) : Result();
    }
};

struct AnimplayLibrary : DynamicLibrary {
    PlayerCall<decltype(AnimplayDisplay)> Display { *this, "AnimplayDisplay" };
    PlayerCall<decltype(AnimplayClose)> Close { *this, "AnimplayClose" };
    PlayerCall<decltype(AnimplayResize)> Resize { *this, "AnimplayResize" };
    PlayerCall<decltype(AnimplaySetLoop)> SetLoop { *this, "AnimplaySetLoop" };
    PlayerCall<decltype(AnimplaySetScaleMode)> SetScaleMode { *this, "AnimplaySetScaleMode" };
    PlayerCall<decltype(AnimplayGotoLabel)> GotoLabel { *this, "AnimplayGotoLabel" };
    PlayerCall<decltype(AnimplayContinue)> Continue { *this, "AnimplayContinue" };
    PlayerCall<decltype(AnimplayPause)> Pause { *this, "AnimplayPause" };
    PlayerCall<decltype(AnimplayComplete)> Complete { *this, "AnimplayComplete" };
    PlayerCall<decltype(AnimplayGetVariable)> GetVariable { *this, "AnimplayGetVariable" };
    PlayerCall<decltype(AnimplaySetVariable)> SetVariable { *this, "AnimplaySetVariable" };
};

struct SlideshowLibrary : DynamicLibrary {
    PlayerCall<decltype(PPplayerDisplay)> Display { *this, "PPplayerDisplay" };
    PlayerCall<decltype(PPplayerClose)> Close { *this, "PPplayerClose" };
    PlayerCall<decltype(PPplayerResize)> Resize { *this, "PPplayerResize" };
};

// Loaded from the engine's start to its close.
extern AnimplayLibrary animplay;
extern SlideshowLibrary slideshow;
void OpenAnimplay();
void CloseAnimplay();
void OpenSlideshow();
void CloseSlideshow();

struct PlayedFile {
    std::string fileName;
    bool isFrame = false;
    LessonRect rect;
};

// Both try the file first, and say what goes wrong.
bool StartPlayerWindow(YLPE_Event& event, const PlayedFile& record, DLGPROC procedure);
void EditPlayerPosition(YLPE_Event& event, const PlayedFile& record, DLGPROC procedure);
bool StopPlayerWindow(YLPE_Event& event); // false when it has none

LessonRect PreviewRect(HWND dialog); // in its client area
