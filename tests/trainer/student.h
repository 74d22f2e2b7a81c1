// An impatient student: he gives the first answer to every question, and skips what keeps him waiting.
#pragma once

#include "tests/trainer/realtrainer.h"

struct MenuLine {
    const char* name;
    int y;
    friend void PrintTo(const MenuLine& line, std::ostream* out) { *out << line.name; }
};
constexpr MenuLine starterLessons[]
    = { { "tour", 300 }, { "quiz", 348 }, { "tuning", 396 }, { "vor", 444 }, { "departure", 492 } };
constexpr MenuLine freeFlight = { "free flight", 540 };

class Student : public RealTrainer {
protected:
    void Choose(MenuLine line);
    void Take(MenuLine lesson); // from the menu until that shows again

private:
    bool MenuShows();
    bool Answer();
};
