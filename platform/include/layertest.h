// How a test, a tool or the control socket drives the program from outside: time, input, pictures.
#pragma once

#include <functional>
#include <string>
#include <vector>
#include <windef.h>

#pragma GCC visibility push(default)

namespace Layer {

// Time stands still from now on and moves only in Advance, or while the test itself waits for something.
void StopClock();
// Waits until every thread of the program waits and nothing is left to handle or to paint. Messages of the
// calling thread are handled here, so a test may own windows.
void WaitUntilIdle();
// Moves the stopped clock, from one deadline to the next, with all that happens on the way. Threads that are
// due at the same moment run one after another.
void Advance(int milliseconds);

// Input at desktop positions, through the same queue that real input takes.
void MoveMouse(int x, int y);
void PressButton(int button, bool down); // VK_LBUTTON, VK_RBUTTON, VK_MBUTTON
void Click(int x, int y); // left button, waits until idle
void TurnWheel(int delta);
void PressKey(int key, bool down);
void TypeKey(int key); // down and up, waits until idle
void TypeText(const std::string& text);

// Waits until the machine's desktop shows all that has been drawn so far; without one there is nothing to
// wait for.
void WaitUntilShown();

// What the desktop shows.
COLORREF PixelAt(int x, int y);
bool SavePicture(const std::string& path); // PNG

// What the program tells its debugger. Called on the thread that tells it; an empty listener ends it.
void HearDebugOutput(std::function<void(const std::string&)> listener);

// Message boxes without a person: each is logged and answered at once.
struct ShownBox {
    std::string caption, text;
    UINT type;
    int answer;
};
void AnswerBoxes(int answer); // from now on; 0 shows real ones again
std::vector<ShownBox> TakeShownBoxes();

}

#pragma GCC visibility pop
