#include "kest/main/windows/vare/core/lessonhooks.h"

LessonHooks lessonHooks;
