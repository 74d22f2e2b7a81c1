// The settings of a readable file: "KEY = VALUE" lines below a "[SECTION]", where ';' begins a comment.
#pragma once

#include "tools/tables/table.h"

#include <span>

struct Setting {
    const char *section, *key;
    Range range;
    double& value;
};

// Every setting must be there, once, and no other. What doesn't fit ends in a WrongLine.
void ReadSettings(const std::string& path, std::span<const Setting> settings);
