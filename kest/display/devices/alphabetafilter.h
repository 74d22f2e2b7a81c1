#pragma once

// Follows a value and its rate of change, critically damped. Theta, from 0 to 1, is how much it remembers.
class AlphaBetaFilter {
public:
    explicit AlphaBetaFilter(double theta)
        : alpha(1 - theta * theta)
        , beta((1 - theta) * (1 - theta))
    {
    }

    double Step(double input, double seconds) // seconds above 0
    {
        double predicted = estimate + seconds * rate;
        double residual = input - predicted;
        rate += beta / seconds * residual;
        return estimate = predicted + alpha * residual;
    }
    void Reset(double steady = 0)
    {
        estimate = steady;
        rate = 0;
    }

    double estimate = 0;
    double rate = 0; // a second

private:
    double alpha, beta;
};
