#include "kest/vlx2/instruments/bitmaps.h"

#include "kest/generic/include/toint32.h"
#include "kest/vlx2/views.h"

void VLXdrawBitmapData(HGLOBAL packedDib, double x, double y, double scaleX, double scaleY)
{
    VLXpoint unit;
    VLXgetScale(&unit.x, &unit.y);
    VLXcall(VLXcurrentTable().drawBitmapData, packedDib, ToInt32(x * unit.x), ToInt32(y * unit.y), scaleX,
        scaleY);
}
