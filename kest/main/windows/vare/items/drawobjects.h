// Named pictures of a panel that other code draws, in a size of its choosing.
#pragma once

#include "kest/main/windows/vare/core/names.h"
#include "kest/main/windows/vare/core/places.h"

#include <string>

struct VARE_PANEL;
struct VARE_BITMAP;
struct VARE_BITMAPSET;
class BitmapTable;
class PanelRecord;

struct VARE_DRAWOBJECT {
    std::string name;
    std::string objectName; // its picture's file in the panel's folder, unless it has `bitmaps`
    VARE_BITMAPSET* bitmaps = nullptr;
    Scaled<Box> box; // as large as the picture unless the record says otherwise
};

void IBISfileLoadDrawObject(PanelRecord& record, VARE_DRAWOBJECT& object, VARE_PANEL& panel);
void IBISfileSaveDrawObjects(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps);
void RescaleDrawObject(VARE_DRAWOBJECT& object, const VARE_PANEL& panel);

VARE_DRAWOBJECT* IBISfindDrawObject(VARE_PANEL* panel, Text object);

// The picture nearest to a size, and the factors that stretch it to that; null when there is none. The
// pointer holds until another bitmap is read: copy the bitmap.
const VARE_BITMAP* IBISgetDrawObjectFrame(
    Text panel, Text object, int width, int height, double* scaleX = nullptr, double* scaleY = nullptr);

// 1, or 0 without the object. `panels` has commas between the names; the first that has the object counts.
int IBISgetDrawObjectFile(Text panels, Text object, std::string* path);
int IBISgetDrawObjectName(Text panel, Text object, std::string* name); // of its picture's file
