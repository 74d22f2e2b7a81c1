// Conditions on the flight: components that compare one value each, and an expression over them.
#pragma once

#include "kest/lessons/model/lesson.h"

#include <optional>

class LessonFields;

struct YLPE_TrigComp {
    enum Relation { equal, greater, less }; // lesson files hold the numbers

    bool IsTimeOut() const { return variable < 0 && parameter.empty(); }

    int32_t variable = -1; // in the catalogue; -1 for a lesson parameter or the time-out
    std::string value; // the time-out's in seconds
    double tolerance = 0;
    int32_t relation = equal;
    bool isSet = false;
    std::string parameter;
};

// The record of a monitor; a trigger has neither the jump nor the flags.
struct YLPE_Trigger {
    static constexpr size_t mostComponents = 50, longestExpression = 4999;

    std::vector<YLPE_TrigComp> components;
    std::string expression;
    std::optional<YLPE_Event> jump;
    bool isMaintained = false, isCheckedOnce = false;
};

std::string YLPE_TrigCompLabel(size_t index); // "A" to "Z", then "AA"
std::string YLPE_TrigCompText(std::span<const YLPE_TrigComp> components, size_t index); // its line in a list
std::string NameOfComponent(const YLPE_TrigComp& component); // of what it compares

// Each component's variable takes its value. Only on the simulation thread.
void WriteVariables(std::span<const YLPE_TrigComp> components);

// Reads or writes the components that follow their count.
void ComponentFields(LessonFields& fields, std::vector<YLPE_TrigComp>& components, size_t count, size_t most);
void ConditionFields(LessonFields& fields, YLPE_Trigger& trigger); // its components and its expression
