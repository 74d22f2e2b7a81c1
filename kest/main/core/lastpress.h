// Whether the latest press was a person's or played by a lesson. A lesson from the web must leave nothing
// behind: whatever changes files or opens an editor on a press asks MayKeep first.
#pragma once

#include <windows.h>

void ListenToPresses(bool isOn); // a person's, in any window of the program
void NotePersonsInput(UINT message); // from an input device, which the hooks don't hear
void NotePlayedPress(bool isFromTheWeb);
void FollowPlayedPresses(bool isLessonFromTheWeb); // in each frame

bool HasPersonPressed(); // and no lesson since
bool IsPersonAnswered(); // a press or release is so recent that what happens now may answer it
bool MayKeep();
