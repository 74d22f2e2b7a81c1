// Pictures in the size that their panel has now: the frame that is near enough, else a stretched copy.
#pragma once

struct VARE_PANEL;
struct VARE_BITMAPSET;

void IBISscaleBitmapCache(VARE_BITMAPSET* set, double scaleX, double scaleY, bool rescale);
void RescaleBitmaps(VARE_BITMAPSET& set, const VARE_PANEL& panel); // with their mask
