// A message box that opens by itself, over whatever somebody is doing. Its buttons are disabled for a second,
// and its Yes has no mnemonic unless given one: clicks and keys meant for something else must not decide.
#pragma once

#include <windows.h>

// While an object lives, the next message box with a Yes button that this thread opens is of that kind.
class SuddenQuestion {
public:
    explicit SuddenQuestion(const char* yes = "Yes");
    ~SuddenQuestion();
    SuddenQuestion(const SuddenQuestion&) = delete;
};
