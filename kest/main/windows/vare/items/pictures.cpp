#include "kest/main/windows/vare/items/pictures.h"

#include "kest/components/print.h"
#include "kest/main/windows/vare/bitmaps/table.h"
#include "kest/main/windows/vare/core/panel.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/files/record.h"

Picture ReadPicture(std::string_view field, VARE_PANEL& panel)
{
    if (field.starts_with("@BMAP"))
        return { .kind = 'B', .bitmaps = ItemNamedBy(field, panel.bitmapSets) };
    if (field.starts_with("@RECT"))
        return { .kind = 'R', .rect = ItemNamedBy(field, panel.rects) };
    if (field.starts_with("@ANIMATION"))
        return { .kind = 'A', .animation = ItemNamedBy(field, panel.animations) };
    if (field.starts_with("@VARE")) {
        auto* place = ItemNamedBy(field, panel.subPanels);
        return { .kind = 'I', .panel = place ? place->get() : nullptr };
    }
    if (field.starts_with("@HR"))
        return { .kind = 'H' };
    if (field.starts_with("@HC"))
        return { .kind = 'C' };
    if (field.starts_with("@D"))
        return { .kind = 'D' };
    return {};
}

static int PlaceOf(const VARE_PANEL* subPanel, const VARE_PANEL& panel)
{
    auto found = std::ranges::find(panel.subPanels, subPanel, &std::unique_ptr<VARE_PANEL>::get);
    return found == panel.subPanels.end() ? 0 : int(found - panel.subPanels.begin());
}

std::string PictureField(const Picture& picture, const VARE_PANEL& panel, const BitmapTable& bitmaps)
{
    if (picture.bitmaps)
        return bitmaps.FieldOf(picture.bitmaps);
    if (picture.rect)
        return Printed("@RECT_%03d", NumberOf(picture.rect, panel.rects));
    if (picture.animation)
        return Printed("@ANIMATION_%03d", NumberOf(picture.animation, panel.animations));
    if (picture.panel)
        return Printed("@VARE_%03d", PlaceOf(picture.panel, panel));
    switch (picture.kind) {
    case 'H':
        return "@HR";
    case 'C':
        return "@HC";
    case 'D':
        return "@D";
    }
    return "@N";
}

void DrawPicture(const Picture& picture, POINT at, const VARE_PANEL& panel, HDC dc)
{
    if (picture.bitmaps)
        IBISbmap(*picture.bitmaps, at, panel, dc);
    else if (picture.rect)
        IBISdrawRectItem(PictureArea(picture, at), picture.rect->fillColor, panel, dc);
}

RECT PictureArea(const Picture& picture, POINT at)
{
    RECT area {};
    if (picture.bitmaps) {
        SIZE size = picture.bitmaps->DrawnSize();
        area = { 0, 0, size.cx, size.cy };
    } else if (picture.rect) {
        area = picture.rect->rect.current;
    }
    OffsetRect(&area, at.x, at.y);
    return area;
}
