#include "kest/main/windows/vare/core/lessonhooks.h"

LessonHooks lessonHooks;

bool IBISnotifyInputHook(char phase, HDC dc, int left, int top, int right, int bottom)
{
    if (lessonHooks.onPictureCopy)
        lessonHooks.onPictureCopy(phase, dc, left, top, right, bottom);
    return lessonHooks.onPictureCopy != nullptr;
}
