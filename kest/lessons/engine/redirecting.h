// Renaming and copying: whatever names a segment, a parameter or a file of its lesson goes on meaning it.
#pragma once

#include "kest/lessons/engine/engine.h"

// The jumps, also those that are part of other events: of questions, menus, monitors and attempts.
// With an event's id only those that lead to this event.
void RedirectJumps(YLPE_Lesson& lesson, const std::string& from, const std::string& to, int32_t eventId = 0);

// For a copy under another name. What was typed without a folder still means the file beside the old lesson,
// and a jump that names the lesson itself stays inside.
void KeepNames(YLPE_Lesson& lesson);

// "$NAME$" in texts, the names in expressions, and what sets, compares, shows or hands on a parameter. An
// event whose field has no room for a longer name keeps the old one, and the author is told.
void RenameParameters(YLPE_Lesson& lesson, const ParameterNames& names);
