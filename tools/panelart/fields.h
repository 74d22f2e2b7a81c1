// Parts whose contents the program writes. Each comment shows what follows name and place in the line.
#pragma once

#include "tools/panelart/line.h"
#include "tools/panelart/sketch.h"

void AddText(Sketch& panel, const Line& line); // "text" [quiet] [small] [light] [cut]: clipped to its place

void AddEdit(Sketch& panel, const Line& line); // [center]; large, in a recess

// [HOTSPOT] [left] [hidden]: an edit without a recess, which would stay when it is hidden or moved. It
// covers the hotspot.
void AddEntry(Sketch& panel, const Line& line);

void AddList(Sketch& panel, const Line& line); // [words] or [icons]; otherwise in letters of equal width
void AddCombo(Sketch& panel, const Line& line); // the height is without the open list
void AddListView(Sketch& panel, const Line& line);
void AddTree(Sketch& panel, const Line& line); // with the panel's first image list

// Icons are: closed, open, off, set, armed. Only the size of the place counts.
void AddImageList(Sketch& panel, const Line& line); // ICON...
void AddDrawObject(Sketch& panel, const Line& line); // ICON
