#include "tests/trainer/student.h"

#include <algorithm>

constexpr RECT menuPlace = { 424, 203, 864, 803 };
constexpr int patience = 4; // seconds

bool Student::MenuShows()
{
    return std::ranges::any_of(
        Windows(), [](const Window& window) { return EqualRect(&window.place, &menuPlace); });
}

void Student::Choose(MenuLine line)
{
    Advance(1000);
    ASSERT_TRUE(MenuShows());
    Click({ 644, line.y });
    Advance(1000);
    ASSERT_FALSE(MenuShows());
}

// False when no window asks for anything.
bool Student::Answer()
{
    const std::optional<Window> ok = FindWindowWith("OK");
    if (!ok)
        return false;
    for (const Window& window : Windows()) {
        if (window.className == "Button" && window.text != "OK") {
            Click(window.Middle());
            break;
        }
    }
    Click(ok->Middle());
    return true;
}

void Student::Take(MenuLine lesson)
{
    ASSERT_NO_FATAL_FAILURE(Choose(lesson));
    bool hasShown = false;
    for (int step = 0, waited = 0; !MenuShows(); step++) {
        ASSERT_LT(step, 300) << lesson.name << " doesn't end";
        Picture(lesson.name + std::to_string(1000 + step));
        hasShown |= std::ranges::any_of(
            Windows(), [](const Window& window) { return window.className == "#32770"; });
        if (Answer()) {
            waited = 0;
        } else if (++waited % patience == 0) {
            // What can't be skipped waits for the pause key.
            Click(waited % (3 * patience) ? Toolbar::skip : Toolbar::pause);
        }
        Advance(1000);
    }
    EXPECT_TRUE(hasShown) << lesson.name << " has said nothing";
}
