// The outside players of movies and presentations, and what their events have in common.
#pragma once

#include "kest/lessons/model/kind.h"
#include "outside/animplay/animplay.h"
#include "outside/slideshow/slideshow.h"

// A call is skipped when the export isn't bound, or when there is no player to make it for.
template <typename Function> struct PlayerCall;
template <typename Result, typename First, typename... Others> struct PlayerCall<Result(First, Others...)> {
    Result operator()(First first, Others... others) const
    {
        return bound && first ? bound(first, others...) : Result();
    }

    Result (*bound)(First, Others...) = nullptr;
};

struct AnimplayLibrary {
    PlayerCall<decltype(AnimplayDisplay)> Display;
    PlayerCall<decltype(AnimplayClose)> Close;
    PlayerCall<decltype(AnimplayResize)> Resize;
    PlayerCall<decltype(AnimplaySetLoop)> SetLoop;
    PlayerCall<decltype(AnimplaySetScaleMode)> SetScaleMode;
    PlayerCall<decltype(AnimplayGotoLabel)> GotoLabel;
    PlayerCall<decltype(AnimplayContinue)> Continue;
    PlayerCall<decltype(AnimplayPause)> Pause;
    PlayerCall<decltype(AnimplayComplete)> Complete;
    PlayerCall<decltype(AnimplayGetVariable)> GetVariable;
    PlayerCall<decltype(AnimplaySetVariable)> SetVariable;
};

struct SlideshowLibrary {
    PlayerCall<decltype(PPplayerDisplay)> Display;
    PlayerCall<decltype(PPplayerClose)> Close;
    PlayerCall<decltype(PPplayerResize)> Resize;
};

// From the engine's start to its close.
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
