#include "kest/main/windows/vare/draw/frame3d.h"

void IBISdraw3DFrame(HDC, int, int, int, int) { }
int IBISdraw3DFrame(HDC, int, int, int, int, int, int) { return {}; }
void IBISdrawClippedLine(HDC, int, int, int, int) { }
