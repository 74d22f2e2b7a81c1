// Recorded drawing is for other back ends. Who asks for a list here gets none, and draws directly.
#include "vlxgdi/view.h"

#include "kest/generic/include/vlxpoint.h"

EXPORTED int VGDInewCallList(int) { return -1; }
EXPORTED void VGDIendCallList() { }
EXPORTED void VGDIcallList(int) { }
EXPORTED void VGDIcallListExtended(int, VLXpoint, double, double, double) { }
EXPORTED int VGDIdeleteCallList(int) { return 0; }
EXPORTED bool VGDIisListAllocated(int) { return false; }
EXPORTED void VGDIregisterCallListUse(int) { }

EXPORTED void VGDIfontNewCallList(int, int, char) { }
EXPORTED void VGDIfontEndCallList() { }
EXPORTED void VGDIfontCallList(int, char) { }
EXPORTED void VGDIfontCallListExtended(int, char, VLXpoint, double, double, double) { }
EXPORTED void VGDIfontDeleteCallList(int, char) { }
EXPORTED bool VGDIfontIsListAllocated(int, char) { return false; }
