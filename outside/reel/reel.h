// A reel: the text file that animplay and slideshow play in place of movies and presentations. The help
// file tells how one is written.
#pragma once

#include <map>
#include <string>
#include <vector>
#include <windows.h>

struct ReelText {
    int x, y, height;
    COLORREF color;
    UINT alignment; // TA_LEFT, TA_CENTER or TA_RIGHT
    std::string text;
};

struct ReelSetting {
    std::string name, value;
};

struct ReelFrame {
    int duration = 0; // ms
    std::string picture; // in the reel's folder or below it; may be empty
    std::string label;
    std::vector<ReelText> texts;
    std::vector<ReelSetting> settings;
    bool stops = false;
};

struct Reel {
    static constexpr size_t largestFile = 4'000'000, mostVariables = 1000, longestValue = 4095;

    int width = 0, height = 0;
    COLORREF paper = RGB(255, 255, 255);
    std::vector<ReelText> texts; // on every frame
    std::map<std::string, std::string, std::less<>> variables;
    std::vector<ReelFrame> frames; // none when the file is no reel, or is damaged
    std::string damage; // what is wrong with a file that begins like a reel
};

Reel ReadReel(std::string_view file);
