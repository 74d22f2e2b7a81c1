// Parts that are clicked or light up. Each comment shows what follows the name and the place in its line.
// In a legend '|' begins a second line.
#pragma once

#include "tools/panelart/line.h"
#include "tools/panelart/sketch.h"

// "LEGEND" ["tip"] [lamp] [large] [repeat]: with a lamp it has a second face, the lit one.
void AddButton(Sketch& panel, const Line& line);

// "tip" FACE...: a key whose face the program chooses by number. A face is a legend; behind '*' it glows,
// behind '-' it has a dark lamp and behind '+' a lit one.
void AddFaces(Sketch& panel, const Line& line);

// Nothing: the name holds the characters of a row of the keyboard, the place is that of its first key.
void AddKeyRow(Sketch& panel, const Line& line);

void AddTab(Sketch& panel, const Line& line); // ELEMENT "LEGEND" [selected]; state 0 is the selected one

// ["legend"] [ELEMENT]: a hotspot, and an element of the same name unless ELEMENT is given. The element's
// states are off, on and gone; the last hides the legend too.
void AddCheck(Sketch& panel, const Line& line);
void AddChoice(Sketch& panel, const Line& line);

void AddNamePlate(Sketch& panel, const Line& line); // "NAME"
void AddLamp(Sketch& panel, const Line& line); // "LEGEND" [red]; dark or lit
void AddLight(Sketch& panel, const Line& line); // a dot that can't be seen until it is lit
