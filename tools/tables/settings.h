// The settings of a readable file: "KEY = VALUE" lines below a "[SECTION]", where ';' begins a comment.
#pragma once

#include "tools/tables/table.h"

#include <span>

struct Setting {
    const char *section, *key;
    Range range;
    double& value;
};

// Every setting must be there, once, and no other. Throws a WrongLine for what doesn't fit.
void ReadSettings(const std::string& path, std::span<const Setting> settings);
