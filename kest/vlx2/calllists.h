// Call lists: drawing that a back end records once and replays moved, turned and scaled. The GDI back end
// can't: it gives no lists, and callers draw directly.
#pragma once

#include "kest/generic/include/vlxpoint.h"

// A list is 0 or more, -1 for none. Nothing is culled while one is recorded.
int VLXnewCallList(int hint);
void VLXendCallList();
void VLXcallList(int list);
void VLXcallListExtended(int list, const VLXpoint& offset, double angle, double scaleX, double scaleY);
int VLXdeleteCallList(int list); // 1 when its last user has gone
bool VLXisListAllocated(int list);
void VLXregisterCallListUse(int list);

// One list for each glyph. These are recorded unscaled, and get the view's scale when they are replayed.
void VLXfontNewCallList(int reserved, int font, char character);
void VLXfontEndCallList();
void VLXfontCallList(int font, char character);
void VLXfontCallListExtended(
    int font, char character, const VLXpoint& offset, double angle, double scaleX, double scaleY);
void VLXfontDeleteCallList(int font, char character);
bool VLXfontIsListAllocated(int font, char character);
