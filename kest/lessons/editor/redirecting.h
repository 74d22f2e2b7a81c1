// Jumps inside a lesson name their segment, so they change with its name.
#pragma once

#include "kest/lessons/model/lesson.h"

// Also those that are part of other events: of questions, menus, monitors and attempts.
void RedirectJumps(YLPE_Lesson& lesson, const std::string& from, const std::string& to);
