// Showing a rich-text event.
#pragma once

#include "kest/lessons/events/richtext/richtext.h"

// Shows its first page or, outside a lesson, the one that its dialog has named.
bool YLPE_RTextEvStart(YLPE_Event& event, bool createOnly);
void SetTestedPage(YLPE_Event& event, int index);
void YLPE_RTextEvEditPlace(YLPE_Event& event);

// Opens the event's window where it has none.
bool TurnToPage(YLPE_Event& event, const YLPE_RTextPage& page);
