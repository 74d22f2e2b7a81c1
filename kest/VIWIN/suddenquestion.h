// A box that opens by itself, over whatever somebody is doing. It answers to nothing in its first second, and
// its Yes has no letter unless it is given one: what was clicked or typed for something else must not decide.
#pragma once

#include <windows.h>

// As long as one lives, the next question with a Yes that this thread opens is of that kind.
class SuddenQuestion {
public:
    explicit SuddenQuestion(const char* yes = "Yes");
    ~SuddenQuestion();
    SuddenQuestion(const SuddenQuestion&) = delete;
};
