#pragma once

#include "script.h"

// The bytes of a BMP file with the pictures of a text side by side, all of one size:
//     colour k 202428        a letter, and what it stands for
//     picture "open"         the lines that follow are its rows
std::string CompilePixels(const std::vector<Line>& lines);
