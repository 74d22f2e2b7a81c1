// The cursor that panels and lessons ask the main window for.
#pragma once

#include <atomic>

enum CursorMode : char { cursorUnchanged, cursorLesson, cursorArrow };
extern std::atomic<CursorMode> IBIScursorMode;
