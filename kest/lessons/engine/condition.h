// The expression of a trigger or a monitor while it is watched.
#pragma once

#include "kest/lessons/model/expression.h"

class Condition {
public:
    enum Result { notYet, holds, faulty }; // when faulty, the error has been shown already

    bool Begin(const YLPE_Trigger& trigger); // false after the error has been shown
    void RestartTime() { isTimed = false; } // "Time Out" begins at 0 with the next evaluation
    Result Evaluate();
    bool IsTimeLimit(); // after `holds`: whether it holds only because time has passed

private:
    Expression expression;
    bool isTimed = false;
    int32_t time = 0; // ms of the lesson clock
};
