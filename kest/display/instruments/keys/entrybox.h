// The hints at the foot of the screen: what turning each knob does, and what pushing it does.
#pragma once

#include "kest/display/draw/cells.h"

class EntryBox : public Widget {
public:
    void Draw() override;
    static void ResetContext(); // once a frame

protected:
    void Show(const Cell& turning, const Cell& pushing);

    float centreX = 601;

private:
    const Cell *turn = &cells::turnRange, *push = &cells::pushView;
};

// Of the right knob.
class BugEntryBox : public EntryBox {
public:
    void Layout() override { centreX = 716; }
    void Draw() override;
};

// Of the left knob.
class NavMapEntryBox : public EntryBox {
public:
    void Layout() override { centreX = 89; }
    void Draw() override;
};

extern BugEntryBox bugEntryBox;
extern NavMapEntryBox navMapEntryBox;
