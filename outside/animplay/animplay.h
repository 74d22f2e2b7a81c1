// What animplay.dll exports, with its maker's numbers. A player is used by the thread that has opened it.
#pragma once

#include <windows.h>

class AnimplayPlayer;

constexpr int animplayValueSize = 4096; // what AnimplayGetVariable may write, with the closing zero
enum AnimplayScaleMode { animplayFit = 0, animplayOwnSize = 3 };

// Opens the movie in a rectangle of the parent's client area and starts it; null when that fails.
EXPORTED AnimplayPlayer* AnimplayDisplay(
    HWND parent, const char* path, int isTransparent, int x, int y, int width, int height);
EXPORTED void AnimplayClose(AnimplayPlayer* player);
EXPORTED void AnimplayResize(AnimplayPlayer* player, int x, int y, int width, int height);
EXPORTED void AnimplaySetLoop(AnimplayPlayer* player, int loops);
EXPORTED void AnimplaySetScaleMode(AnimplayPlayer* player, int mode);

// Shows the frame of that label and waits. "/" is the only timeline; an unknown label changes nothing.
EXPORTED void AnimplayGotoLabel(AnimplayPlayer* player, const char* timeline, const char* label);
EXPORTED void AnimplayPause(AnimplayPlayer* player);
// Ends a pause or the wait at a label; without either it leaves the stop at which the movie stands.
EXPORTED void AnimplayContinue(AnimplayPlayer* player);
EXPORTED int AnimplayComplete(AnimplayPlayer* player);

// The buffer stays as it is when there is no such variable.
EXPORTED void AnimplayGetVariable(AnimplayPlayer* player, const char* name, char* value);
EXPORTED void AnimplaySetVariable(AnimplayPlayer* player, const char* name, const char* value);
