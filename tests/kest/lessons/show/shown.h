#pragma once

#include "kest/lessons/engine/eventdialog.h"
#include "tests/kest/lessons/classroom.h"

class Shown : public Classroom {
protected:
    static void Drag(POINT from, POINT to)
    {
        for (const auto& [point, isDown] : { std::pair(from, true), std::pair(to, false) }) {
            Layer::MoveMouse(point.x, point.y);
            Layer::WaitUntilIdle();
            Layer::PressButton(VK_LBUTTON, isDown);
            Layer::WaitUntilIdle();
        }
        Layer::Advance(1000); // the next press is no double click
    }

    static void DoubleClick(int x, int y)
    {
        Layer::Click(x, y);
        Layer::Click(x, y);
    }

    static LessonRect PlaceOf(HWND window) { return YLPE_GetWindowRectInSim(window); }
};
