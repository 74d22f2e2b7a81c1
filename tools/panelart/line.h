// One line of a panel's description: the part's key, its name, its place, then its labels and flags.
#pragma once

#include "tools/panelart/canvas.h"

#include <algorithm>
#include <string>
#include <vector>

struct Line {
    std::string key, name;
    Box place;
    std::vector<std::string> rest;

    const std::string& Label(size_t index = 0) const
    {
        static const std::string none;
        return index < rest.size() ? rest[index] : none;
    }
    bool Has(const std::string& word) const { return std::ranges::find(rest, word) != rest.end(); }
};
