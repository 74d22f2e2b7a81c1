#include "kest/vlx2/draw/inside.h"

static double stippleUnit = 1;

void VLXsetStippleUnit(double unit)
{
    if (unit > 0)
        stippleUnit = unit;
}

double VLXstippleUnit() { return stippleUnit; }

void VLXstippleRunLengths(int* position, int* onLength, int* offLength, const char* pattern)
{
    const int cells = VLXrhythm::CellsOf(pattern);
    *onLength = *offLength = 0;
    for (; *position <= cells && pattern[*position]; ++*position)
        ++*onLength;
    for (; *position <= cells && !pattern[*position]; ++*position)
        ++*offLength;
}

VLXrhythm::VLXrhythm(std::initializer_list<double> lengths)
{
    for (double length : lengths)
        runs[count++] = length;
}

VLXrhythm::VLXrhythm(const char* pattern, double cellLength)
    : beginsOn(CellsOf(pattern) > 0 && pattern[1])
{
    for (int position = 1, on, off; position <= CellsOf(pattern);) {
        VLXstippleRunLengths(&position, &on, &off, pattern);
        for (int cells : { on, off }) {
            if (cells)
                runs[count++] = cells * cellLength;
        }
    }
}

bool VLXrhythm::Advances() const
{
    double period = 0;
    for (double run : std::span(runs, count)) {
        if (run < 0)
            return false;
        period += run;
    }
    return period > 0;
}
