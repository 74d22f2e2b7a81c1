// Showing a rich-text event.
#pragma once

#include "kest/lessons/events/richtext/richtext.h"

// Opens its window, and unless createOnly shows a page in it: in a lesson the first, in a test the dialog's.
bool YLPE_RTextEvStart(YLPE_Event& event, bool createOnly);
void SetTestedPage(YLPE_Event& event, int index);
void YLPE_RTextEvEditPlace(YLPE_Event& event);

// Opens the event's window where it has none.
bool TurnToPage(YLPE_Event& event, const YLPE_RTextPage& page);
