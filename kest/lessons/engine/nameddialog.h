// For the dialogs of parameters and segments. These are found by their names, and letter case counts.
#pragma once

#include "kest/lessons/engine/dialog.h"

#include <algorithm>

// The value that a dialog edits, and the names that others have already.
template <typename Value> struct Named {
    Value value;
    std::vector<std::string> otherNames {};

    bool HasFreeName() const { return std::ranges::find(otherNames, value.name) == otherNames.end(); }
};

// Edits one of all, or a new one, which the caller adds to them afterwards.
template <typename Dialog, typename Value>
bool EditNamed(const char* name, Value& value, const std::vector<Value>& all, HWND parent)
{
    Named<Value> copy { value };
    for (const Value& other : all) {
        if (&other != &value)
            copy.otherNames.push_back(other.name);
    }
    if (YLPE_LoadDialog(name, parent, LessonDialog::Procedure<Dialog, Named<Value>>, &copy, true) != IDOK)
        return false;
    value = std::move(copy.value);
    return true;
}
