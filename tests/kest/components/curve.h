// The course of a value, printed for whoever runs the test to look at.
#pragma once

#include <cstdio>
#include <functional>

// Steps ten times a second and answers with the last value.
inline double Curve(const char* name, int seconds, const std::function<double()>& step)
{
    printf("%s, every %g s:", name, seconds / 20.0);
    double value = 0;
    for (int frame = 1; frame <= seconds * 10; frame++) {
        value = step();
        if (frame % (seconds / 2) == 0)
            printf(" %.4g", value);
    }
    printf("\n");
    return value;
}
