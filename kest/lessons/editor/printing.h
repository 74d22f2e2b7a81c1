// The lesson on paper: the lines of the editor's tree.
#pragma once

#include "kest/lessons/model/lesson.h"

// Where no printer takes the pages, they may be saved beside the lesson, or a new lesson's in the folder.
void PrintLesson(YLPE_Lesson& lesson, const std::string& folder, HWND owner);
