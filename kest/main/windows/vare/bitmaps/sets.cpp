#include "kest/main/windows/vare/bitmaps/sets.h"

void IBISfileLoadBitmap(PanelRecord&, VARE_PANEL&) { }
void IBISfileSaveBitmaps(std::string&, const VARE_PANEL&) { }
void IBISbmpSetSelectFrame(VARE_BITMAPSET*, int) { }
int IBISbmpSetNearestFrame(const VARE_BITMAPSET*, double, double, double*) { return {}; }
SIZE VARE_BITMAPSET::DrawnSize() const { return {}; }
