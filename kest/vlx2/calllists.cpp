#include "kest/vlx2/calllists.h"

#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/views.h"

int VLXnewCallList(int hint)
{
    const auto begin = VLXcurrentTable().newCallList;
    const int list = begin ? begin(hint) : -1;
    if (list >= 0)
        VLXsetClipTest(false);
    return list;
}

void VLXendCallList()
{
    VLXcall(VLXcurrentTable().endCallList);
    VLXsetClipTest(true);
}

void VLXcallList(int list) { VLXcall(VLXcurrentTable().callList, list); }

void VLXcallListExtended(int list, const VLXpoint& offset, double angle, double scaleX, double scaleY)
{
    VLXcall(VLXcurrentTable().callListExtended, list, offset, angle, scaleX, scaleY);
}

int VLXdeleteCallList(int list) { return VLXcall(VLXcurrentTable().deleteCallList, list); }
bool VLXisListAllocated(int list) { return VLXcall(VLXcurrentTable().isListAllocated, list); }
void VLXregisterCallListUse(int list) { VLXcall(VLXcurrentTable().registerCallListUse, list); }

void VLXfontNewCallList(int reserved, int font, char character)
{
    VLXcall(VLXcurrentTable().fontNewCallList, reserved, font, character);
    if (VLXfontIsListAllocated(font, character)) {
        VLXsetClipTest(false);
        VLXsetScaling(false);
    }
}

void VLXfontEndCallList()
{
    VLXcall(VLXcurrentTable().fontEndCallList);
    VLXsetScaling(true);
    VLXsetClipTest(true);
}

void VLXfontCallList(int font, char character) { VLXfontCallListExtended(font, character, {}, 0, 1, 1); }

void VLXfontCallListExtended(
    int font, char character, const VLXpoint& offset, double angle, double scaleX, double scaleY)
{
    const VLXpoint unit = VLXpixelsPerUnit();
    VLXcall(VLXcurrentTable().fontCallListExtended, font, character, offset * unit, angle, scaleX * unit.x,
        scaleY * unit.y);
}

void VLXfontDeleteCallList(int font, char character)
{
    VLXcall(VLXcurrentTable().fontDeleteCallList, font, character);
}

bool VLXfontIsListAllocated(int font, char character)
{
    return VLXcall(VLXcurrentTable().fontIsListAllocated, font, character);
}
