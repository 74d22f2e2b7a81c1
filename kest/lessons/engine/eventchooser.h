// The dialog in which an author chooses the earlier event that another one acts on.
#pragma once

#include "kest/lessons/model/kind.h"

// Among the event and those before it. Null when the author cancels, and without asking when there is none.
YLPE_Event* ChooseEarlierEvent(YLPE_Event& event, YLPE_EventKind kind, HWND parent);

inline YLPE_Event* YLPE_MediaEvFindPrevById(YLPE_Event& event, int32_t id)
{
    return YLPE_EventFindPrevById(event, id);
}
