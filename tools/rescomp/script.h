// A resource script, line by line. Texts stand in quotes with \" \\ \n and \t; '#' starts a comment. Files
// are named from the script's folder.
//
//     string 101 "Unable to initialize"
//     value 10 1280                              four bytes, found as RT_RCDATA
//     data SPLASH splash.bin                     any file, found as RT_RCDATA
//     bitmap 200 night.bmp                       pictures are PNG or BMP files
//     pixels 108 toolbar.pixels                  a bitmap that is drawn from a text, see pixels.h
//     icon RTX_ICON rtx.png
//     cursor HAND hand.png 4 9                   with its hot spot
//     include more.res                           another script, as if it stood here
//     dialog CONFIRM 186 70 "Confirm"            size in dialog units; styles may follow
//         menu MAIN                              its menu bar, if it has one, comes first
//         label 200 10 10 166 40 ""              kind, id, x, y, width, height, text, styles
//         button 1 68 50 50 14 "OK" BS_DEFPUSHBUTTON -WS_TABSTOP
//         msctls_progress32 5 10 30 166 8 ""     any other word is a window class
//     end
//     menu MAIN
//         popup "&File"                          a menu within the menu, up to its own 'end'
//             item 40020 "&New\tCtrl+N"          command, text; 'grey' and 'checked' may follow
//             separator
//         end
//     end
#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

struct Line {
    int number;
    std::vector<std::string> words; // in code page 1252
};

class ScriptError : public std::runtime_error {
public:
    ScriptError(const Line& line, const std::string& text)
        : std::runtime_error(std::to_string(line.number) + ": " + text)
    {
    }
};

std::vector<Line> ReadScript(const std::filesystem::path& path); // without empty lines

int NumberIn(const Line& line, size_t word);
const std::string& WordIn(const Line& line, size_t word);
