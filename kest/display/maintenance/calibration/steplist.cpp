#include "kest/display/maintenance/calibration/steplist.h"

#include "kest/display/draw/layout.h"

constexpr float promptColumn = -25, stateColumn = 17;

PageGrid StepList::Grid() { return PageGrid::For(0.06f * GetLayoutUnit(), 1.3f); }

StepList::StepList(const PageGrid& grid, const char* title)
    : grid(grid)
    , text(PageText::Bold(grid.fontSize))
    , y(2 * grid.row)
{
    text.Centre(-2 * grid.column, 3 * grid.row, title);
}

void StepList::Scroll(int rows) { hiddenRows = rows; }

void StepList::Add(const char* prompt)
{
    isRowShown = hiddenRows-- <= 0;
    if (!isRowShown)
        return;
    y -= 1.5f * grid.row;
    text.Write(promptColumn * grid.column, y, prompt);
}

void StepList::Mark(const char* state, Color colour)
{
    if (isRowShown)
        text.Write(stateColumn * grid.column, y, state, colour);
}

void StepList::Conclude(const char* verdict, Color colour)
{
    y -= 2 * grid.row;
    text.Write(promptColumn * grid.column, y, verdict, colour);
}

void StepList::Remark(float indent, const char* remark)
{
    text.Write(promptColumn * grid.column + indent, y - grid.row, remark);
}
