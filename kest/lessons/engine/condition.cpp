#include "kest/lessons/engine/condition.h"

#include "kest/lessons/engine/engine.h"

#include <utility>

bool Condition::Begin(const YLPE_Trigger& trigger)
{
    time = LessonClock();
    isTimed = true;
    const std::string error = expression.Parse(trigger.expression, *engine.lesson, trigger.components);
    if (!error.empty())
        YLPE_ErrorBox(error);
    return error.empty();
}

Condition::Result Condition::Evaluate()
{
    if (!std::exchange(isTimed, true))
        time = LessonClock();
    const std::string error = expression.Evaluate((LessonClock() - time) / 1000.0);
    if (error.empty())
        return expression.Value().IsTrue() ? holds : notYet;
    YLPE_ErrorBox(error);
    return faulty;
}

bool Condition::IsTimeLimit() { return expression.Evaluate().empty() && !expression.Value().IsTrue(); }
