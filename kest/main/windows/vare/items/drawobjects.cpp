#include "kest/main/windows/vare/items/drawobjects.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/record.h"

static std::string PathOf(const VARE_DRAWOBJECT& object, const VARE_PANEL& panel)
{
    if (!object.bitmaps)
        return panel.folder + "\\" + object.objectName;
    return object.bitmaps->frames.empty() ? "" : object.bitmaps->frames[0].bitmap.name;
}

// 0 for a picture that can't be had.
static SIZE PictureSize(const VARE_DRAWOBJECT& object, const VARE_PANEL& panel)
{
    if (object.bitmaps)
        return object.bitmaps->size;
    VARE_BITMAP bitmap;
    if (!object.objectName.empty())
        VARE_LoadBitmap(PathOf(object, panel), &bitmap);
    return { bitmap.width, bitmap.height };
}

void IBISfileLoadDrawObject(PanelRecord& record, VARE_DRAWOBJECT& object, VARE_PANEL& panel)
{
    object = {};
    std::string_view name = record.NextWithBraces();
    bool isNamed = name.find('{') != name.npos;
    object.name = isNamed ? Cut(SplitBraces(name).first, 24) : Printed("DRAWOBJECT%03d", record.number);
    std::string_view picture = record.Next();
    if (picture.starts_with("@BMAP"))
        object.bitmaps = ItemNamedBy(picture, panel.bitmapSets);
    else
        object.objectName = Cut(picture, MAX_PATH - 1);
    SIZE size = PictureSize(object, panel);
    Box box { 0, 0, size.cx, size.cy };
    record.Read(box);
    object.box.Set(box);
}

void IBISfileSaveDrawObjects(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    file += "//@DRAWOBJECT_[num]:{[name]}:object_name,[x,y,w,h]\n";
    for (const VARE_DRAWOBJECT& object : panel.drawObjects) {
        Print(file, "@DRAWOBJECT_%03d:{%s}:", NumberOf(&object, panel.drawObjects), object.name.c_str());
        if (object.bitmaps)
            file += bitmaps.FieldOf(object.bitmaps);
        else
            file += object.objectName.empty() ? "@BMAP" : object.objectName; // read back as no bitmaps
        const Box& box = object.box.design;
        Print(file, ",%d,%d,%d,%d\n", box.x, box.y, box.width, box.height);
    }
}

void RescaleDrawObject(VARE_DRAWOBJECT& object, const VARE_PANEL& panel)
{
    object.box.Rescale(panel.scaleX, panel.scaleY);
}

VARE_DRAWOBJECT* IBISfindDrawObject(VARE_PANEL* panel, Text object)
{
    return panel && !object.empty() ? FindByName(panel->drawObjects, object) : nullptr;
}

static const VARE_BITMAP* NearestFrame(const VARE_BITMAPSET& set, int width, int height)
{
    double distance;
    int frame = IBISbmpSetNearestFrame(&set, width, height, &distance);
    return frame < 0 ? nullptr : &set.frames[frame].bitmap;
}

static const VARE_BITMAP* BestPicture(
    const VARE_DRAWOBJECT& object, const VARE_PANEL& panel, int width, int height)
{
    if (object.bitmaps)
        return NearestFrame(*object.bitmaps, width, height);
    if (object.objectName.empty())
        return nullptr;
    if (int set = IBISfindBitmapForImage(object.objectName, panel); set >= 0)
        return NearestFrame(panel.bitmapSets[set], width, height);
    char path[MAX_PATH];
    DWORD length = GetFullPathNameA(PathOf(object, panel).c_str(), sizeof path, path, nullptr);
    return length > 0 && length < sizeof path ? IBISbmpAdd(path) : nullptr;
}

const VARE_BITMAP* IBISgetDrawObjectFrame(
    Text panelName, Text name, int width, int height, double* scaleX, double* scaleY)
{
    VARE_PANEL* panel = IBISfindPanel(panelSystem.root, panelName);
    const VARE_DRAWOBJECT* object = IBISfindDrawObject(panel, name);
    const VARE_BITMAP* picture = object ? BestPicture(*object, *panel, width, height) : nullptr;
    if (!picture || picture->width == 0 || picture->height == 0)
        return nullptr;
    if (scaleX)
        *scaleX = double(width) / picture->width;
    if (scaleY)
        *scaleY = double(height) / picture->height;
    return picture;
}

int IBISgetDrawObjectFile(Text panels, Text name, std::string* path)
{
    return AnyName(panels, [&](std::string_view panelName) {
        VARE_PANEL* panel = IBISfindPanel(panelSystem.root, panelName);
        const VARE_DRAWOBJECT* object = IBISfindDrawObject(panel, name);
        if (object)
            *path = PathOf(*object, *panel);
        return object != nullptr;
    });
}

int IBISgetDrawObjectName(Text panel, Text objectName, std::string* name)
{
    const VARE_DRAWOBJECT* object = IBISfindDrawObject(IBISfindPanel(panelSystem.root, panel), objectName);
    if (object)
        *name = object->bitmaps ? object->bitmaps->FileName() : object->objectName;
    return object != nullptr;
}
