// Making, editing, starting and stopping an event of any kind.
#pragma once

#include "kest/lessons/engine/engine.h"

YLPE_Event YLPE_EventAlloc(YLPE_EventKind code); // a new one in the editor, with the values last used
bool YLPE_EventCopy(YLPE_Event& destination, const YLPE_Event& source); // the destination keeps its place
void YLPE_EventFree(YLPE_Event& event); // takes away what it shows, and its record

// Opens its dialog; true when that was confirmed, and for a kind that has none.
bool YLPE_EventEdit(YLPE_Event& event, HWND parent);
// Edits an event that is part of the owner's record, or makes one, which stays only when it is confirmed.
bool EditNestedEvent(
    std::optional<YLPE_Event>& nested, YLPE_EventKind code, const YLPE_Event& owner, HWND parent);
bool MayEdit(const YLPE_Lesson& lesson); // else says why not

// In a lesson, or else as the test that an event's dialog offers.
bool YLPE_EventStart(YLPE_Event& event);
bool YLPE_EventTerminate(YLPE_Event& event); // asks the test to end; it may still fade out or play on
void EndEventTest(); // the test is over: restores the author's parameters, tells the dialog
void RemoveEvent(YLPE_Event& event); // in a lesson, with what it shows; nothing unless it was started
