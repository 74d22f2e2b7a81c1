// Pictures in the size that their panel has now: the frame that is near enough, else a stretched copy.
#pragma once

#include <windows.h>

struct VARE_PANEL;
struct VARE_BITMAPSET;

bool CanBeCopiedIn(SIZE size); // neither empty nor above a fixed number of pixels
// Scales the set's mask, too.
void IBISscaleBitmapCache(VARE_BITMAPSET* set, double scaleX, double scaleY, bool rescale);
void RescaleBitmaps(VARE_BITMAPSET& set, const VARE_PANEL& panel);

// Makes the set's scaled copy from a part of its picture, blending neighbouring pixels. A picture with a
// colour table keeps that. 0 when there is no such part, or no such size.
int IBISbmpScaleBitmapInMemory(
    int width, int height, int sourceX, int sourceY, int sourceWidth, int sourceHeight, VARE_BITMAPSET* set);
