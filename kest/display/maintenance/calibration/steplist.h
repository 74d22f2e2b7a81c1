#pragma once

#include "kest/display/maintenance/pages/pagetext.h"

// The page of a calibration that goes point by point: a prompt in each row, and beside it how that went.
class StepList {
public:
    static PageGrid Grid(); // for the present display geometry

    StepList(const PageGrid& grid, const char* title);

    void Add(const char* prompt);
    void Mark(const char* state, Color colour = Color::Yellow); // beside the last prompt
    void Conclude(const char* verdict, Color colour = Color::White);
    void Remark(float indent, const char* remark); // under the verdict
    void Scroll(int rows); // hides that many prompts at the top; called before Add

private:
    const PageGrid grid;
    PageText text;
    float y;
    int hiddenRows = 0;
    bool isRowShown = true;
};
