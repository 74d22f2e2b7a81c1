// Call lists (recorded drawing) are for other back ends. Callers get none here, and draw directly.
#include "vlxgdi/view.h"

int VGDInewCallList(int) { return -1; }
void VGDIendCallList() { }
void VGDIcallList(int) { }
void VGDIcallListExtended(int, VLXpoint, double, double, double) { }
int VGDIdeleteCallList(int) { return 0; }
bool VGDIisListAllocated(int) { return false; }
void VGDIregisterCallListUse(int) { }

void VGDIfontNewCallList(int, int, char) { }
void VGDIfontEndCallList() { }
void VGDIfontCallList(int, char) { }
void VGDIfontCallListExtended(int, char, VLXpoint, double, double, double) { }
void VGDIfontDeleteCallList(int, char) { }
bool VGDIfontIsListAllocated(int, char) { return false; }
