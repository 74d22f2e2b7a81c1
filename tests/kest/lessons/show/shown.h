#pragma once

#include "kest/lessons/engine/eventdialog.h"
#include "tests/kest/lessons/classroom.h"

class Shown : public Classroom {
protected:
    static void Drag(POINT from, POINT to)
    {
        Classroom::Drag(from, to);
        Layer::Advance(1000); // the next press is no double click
    }

    static void DoubleClick(int x, int y)
    {
        Layer::Click(x, y);
        Layer::Click(x, y);
    }

    static LessonRect PlaceOf(HWND window) { return YLPE_GetWindowRectInSim(window); }
};
