// Who has pressed last. A lesson plays presses on all panels, but one from the web leaves nothing behind: who
// writes or deletes what outlasts it, or opens an editor, asks MayKeep when the press reaches him.
#pragma once

#include <windows.h>

void ListenToPresses(bool isOn); // a person's, in any window of the program
void NotePersonsInput(UINT message); // that comes another way
void NotePlayedPress(bool isFromTheWeb);
void FollowPlayedPresses(bool isLessonFromTheWeb); // in each frame

bool HasPersonPressed(); // and no lesson since
bool IsPersonAnswered(); // what he has pressed may still be on its way
bool MayKeep();
