#include "kest/vlx2/instruments/bitmaps.h"

#include "kest/generic/include/toint32.h"
#include "kest/vlx2/views.h"

void VLXaddBitmap(const char* fileName, double maxWidth, double maxHeight)
{
    for (int mode = 1; mode <= vlxTableCount; mode++) {
        const VLXbackEndTable& table = *VLXtableOf(mode);
        if (!table.addBitmap || (mode > 1 && table.addBitmap == VLXtableOf(1)->addBitmap))
            continue;
        table.addBitmap(fileName);
        VLXcall(table.loadBitmap, fileName, fileName, maxWidth, maxHeight);
    }
}

void VLXdrawBitmap(const char* name, double x, double y, double scaleX, double scaleY)
{
    VLXcall(VLXcurrentTable().drawBitmap, name, ToInt32(x), ToInt32(y), scaleX, scaleY);
}

void VLXdrawBitmapScaled(const char* name, double x, double y) { VLXdrawBitmapSized(name, x, y, 1, 1); }

void VLXdrawBitmapSized(const char* name, double x, double y, double factorX, double factorY)
{
    const VLXpoint unit = VLXpixelsPerUnit();
    if (factorX != 0 && factorY != 0)
        VLXdrawBitmap(name, x * unit.x, y * unit.y, factorX * unit.x, factorY * unit.y);
}

void VLXdrawBitmapData(HGLOBAL packedDib, double x, double y, double scaleX, double scaleY)
{
    const VLXpoint unit = VLXpixelsPerUnit();
    VLXcall(VLXcurrentTable().drawBitmapData, packedDib, ToInt32(x * unit.x), ToInt32(y * unit.y), scaleX,
        scaleY);
}

void VLXbitBlit()
{
    VLXmessage("The function VLXbitBlit has not yet been implemented and should be removed from your program "
               "until further notice!");
}
