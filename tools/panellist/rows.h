// Checks the rows that name panels, which the trainer would answer with a box and an empty cockpit.
#pragma once

#include "tools/tables/table.h"

#include <filesystem>
#include <set>

struct ListPlace {
    const std::filesystem::path& path;
    int line;
};

// The panels that the lists of a folder name, in capitals.
std::set<std::string> PanelsListedIn(const std::filesystem::path& folder);

// "@VAREnnn:PFD,0,45,640,570" of a layout, or "@VARE_nnn:pfd.ibs,{PFD}0,45,640,570" of a panel. Others pass.
void CheckRow(std::string_view line, const ListPlace& place, const std::set<std::string>& panels);
