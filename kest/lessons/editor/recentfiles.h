// The lessons last opened or saved, newest first. They outlast the program.
#pragma once

#include <string>
#include <vector>

constexpr size_t mostRecentFiles = 8;

std::vector<std::string> RecentFiles();
void NoteRecentFile(const std::string& file);
void ForgetRecentFile(const std::string& file);

// Short enough for a menu: "C:\...\spring\landing.lpn".
std::string ShortPath(const std::string& path);
