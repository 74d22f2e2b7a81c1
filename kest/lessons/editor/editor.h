// The lesson editor: one window on a thread of its own, which owns the lesson that is open in it.
#pragma once

// Both from the simulation thread.
void OpenLessonEditor(); // or brings it to the front
void CloseLessonEditor(); // asks about unsaved changes, and waits for the answer
