// What a panel can be made of. Each part draws itself and writes the records that make it work: the program
// finds them by name, endings like _HS included, and chooses their looks by number. Most keep to their place;
// a knob's arrows reach 16 further on each side, and a slider's thumb is 50 wide.
#pragma once

#include "tools/panelart/line.h"
#include "tools/panelart/sketch.h"

// Adds the part; throws with a message when there is no such part.
void AddPart(Sketch& panel, const Line& line);
