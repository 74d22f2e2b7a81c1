// An impatient pupil: he gives the first answer to every question, and skips what keeps him waiting.
#pragma once

#include "tests/trainer/realtrainer.h"

struct MenuLine {
    const char* name;
    int y;
    friend void PrintTo(const MenuLine& line, std::ostream* out) { *out << line.name; }
};
constexpr MenuLine starterLessons[]
    = { { "tour", 361 }, { "quiz", 413 }, { "tuning", 465 }, { "vor", 517 }, { "departure", 569 } };
constexpr MenuLine freeFlight = { "free flight", 621 };

class Pupil : public RealTrainer {
protected:
    void Choose(MenuLine line);
    void Take(MenuLine lesson); // from the menu until that shows again

private:
    bool MenuShows();
    bool Answer();
};
