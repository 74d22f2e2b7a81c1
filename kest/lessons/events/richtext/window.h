// Showing a rich-text event.
#pragma once

#include "kest/lessons/events/richtext/richtext.h"

// Opens its window, and unless createOnly shows a page in it: the first, or the tested one.
bool YLPE_RTextEvStart(YLPE_Event& event, bool createOnly);
void SetTestedPage(YLPE_Event& event, int index); // before a test from the dialog
void YLPE_RTextEvEditPlace(YLPE_Event& event); // the author drags the window to its place

// Shows the page, and opens the event's window where it has none. False when the page can't be shown.
bool TurnToPage(YLPE_Event& event, const YLPE_RTextPage& page);
