// What a panel can be made of. Each part draws itself and writes the records that make it work.
#pragma once

#include "tools/panelart/sketch.h"

#include <string>
#include <vector>

// One line of a panel's description: the part's key, its name, its place, and what else it takes.
struct Line {
    std::string key, name;
    Box place;
    std::vector<std::string> rest;

    const std::string& Label(size_t index = 0) const;
    bool Has(const std::string& word) const;
};

// Adds the part; throws with a message when there is no such part.
void AddPart(Sketch& panel, const Line& line);
