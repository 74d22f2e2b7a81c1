#pragma once

// Where a knob leads from a value that is not negative: the first click off the grid lands on the grid.
constexpr double StepOnGrid(int value, int grid, float clicks)
{
    int offGrid = value % grid;
    if (offGrid != 0 && clicks <= 0)
        clicks += 1;
    return value - offGrid + double(clicks) * grid;
}
