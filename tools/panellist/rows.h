// Checks the rows that name panels, which the trainer would answer with a box and an empty cockpit.
#pragma once

#include "tools/tables/table.h"

#include <filesystem>
#include <set>

struct ListPlace {
    const std::filesystem::path& path;
    int line;

    std::string Say(const std::string& reason) const;
    [[noreturn]] void Fail(const std::string& reason) const { throw WrongLine(Say(reason)); }
};

// Panels, their lists and layouts also stand ready-made in data/program.
std::filesystem::path ReadyPanels(const std::filesystem::path& folder);

// The panels that the lists of a folder name, and those that stand ready, in capitals.
std::set<std::string> PanelsListedIn(const std::filesystem::path& folder);

// "@VAREnnn:PFD,0,45,640,570" of a layout, or "@VARE_nnn:pfd.ibs,{PFD}0,45,640,570" of a panel.
bool IsRow(std::string_view line);
void CheckRow(std::string_view row, const ListPlace& place, const std::set<std::string>& panels);
