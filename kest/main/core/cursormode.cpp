#include "kest/main/core/cursormode.h"

std::atomic<CursorMode> IBIScursorMode;
