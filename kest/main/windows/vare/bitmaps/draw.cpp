#include "kest/main/windows/vare/bitmaps/draw.h"

int VARE_Draw(int, int, int, int, int, int, const VARE_BITMAPSET*, HDC) { return {}; }
int VARE_StretchBitmap(int, int, int, int, int, int, int, int, const VARE_BITMAPSET*, HDC) { return {}; }
int VARE_StretchBitmap(int, int, int, int, int, int, int, int, const VARE_BITMAP&, HDC) { return {}; }
int IBISdrawBitmapClipped(int, int, int, int, int, int, const VARE_BITMAPSET*, HDC, HWND) { return {}; }
bool IBISclipToWindow(int*, int*, int*, int*, int*, int*, HWND, HDC) { return {}; }
HBITMAP IBISbmpSetToDdb(const VARE_BITMAPSET*) { return {}; }
void IBISenableBitmapDimming(bool) { }
DimFunction dimContext;
