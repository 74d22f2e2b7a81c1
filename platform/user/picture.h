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
    WhatChanged, // pixels that are still right move along
    All,
};

// To be called after the change: moves pixels, invalidates what was uncovered, and corrects open contexts.
void Repair(Window& window, const Appearance& before, Redraw redraw);

// Copies what lies x, y away into the region of a surface.
void MovePixels(Surface& surface, const Region& target, int x, int y);

}
