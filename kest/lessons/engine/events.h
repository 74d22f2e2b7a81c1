// Making, editing, starting and stopping an event of any kind.
#pragma once

#include "kest/lessons/engine/engine.h"

YLPE_Event YLPE_EventAlloc(YLPE_EventKind code); // a new one in the editor, with the values last used
bool YLPE_EventCopy(YLPE_Event& destination, const YLPE_Event& source); // the destination keeps its place
void YLPE_EventFree(YLPE_Event& event); // takes away what it shows, and its record

// Opens its dialog; true when that was confirmed. A kind without a dialog has nothing to confirm.
bool YLPE_EventEdit(YLPE_Event& event, HWND parent);
// Edits an event that is part of the owner's record, or makes one, which stays only when it is confirmed.
bool EditNestedEvent(
    std::optional<YLPE_Event>& nested, YLPE_EventKind code, const YLPE_Event& owner, HWND parent);
bool MayEdit(const YLPE_Lesson& lesson); // else says why not

// In a lesson or, outside one, as the editor's test.
bool YLPE_EventStart(YLPE_Event& event);
bool YLPE_EventTerminate(YLPE_Event& event); // the test
void EndEventTest(); // for a test that has come to its end by itself
void RemoveEvent(YLPE_Event& event); // from the lesson's screen; nothing unless it was started
