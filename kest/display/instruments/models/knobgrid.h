#pragma once

// Where a knob leads from a value that is not negative. From off the grid, the first click leads onto it.
constexpr double StepOnGrid(int value, int grid, float clicks)
{
    int offGrid = value % grid;
    if (offGrid != 0 && clicks <= 0)
        clicks += 1;
    return value - offGrid + double(clicks) * grid;
}
