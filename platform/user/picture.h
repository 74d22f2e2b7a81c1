// What a top-level window shows, kept right while windows in it change.
#pragma once

#include "platform/user/window.h"

namespace Layer {

// How a window looked before it was moved, sized, shown, hidden, reordered or given to another parent.
struct Appearance {
    explicit Appearance(Window& window);

    HWND topLevel, parent;
    RECT frame, client; // all on the surface
    Region visible, uncovered;
};

enum class Redraw {
    Nothing, // the caller sees to it
    WhatChanged, // pixels that are still right move with the window
    All,
};

// To be called after the change: moves pixels, invalidates what was uncovered, and corrects open contexts.
void Repair(Window& window, const Appearance& before, Redraw redraw);

// Moves pixels by x, y. The target is the region of the surface that they fill afterwards.
void MovePixels(Surface& surface, const Region& target, int x, int y);

}
