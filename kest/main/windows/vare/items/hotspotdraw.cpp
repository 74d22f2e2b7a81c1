#include "kest/main/windows/vare/items/hotspotdraw.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/items/highlights.h"

// A state without a picture looks like the released one of its group.
static Picture CurrentPicture(const VARE_HOTSPOT& hotspot)
{
    Picture picture = hotspot.StatePicture(hotspot.state);
    return picture.kind == 'N' ? hotspot.StatePicture(hotspot.state / 3 * 3) : picture;
}

static POINT PlaceOf(const Picture& picture, const VARE_HOTSPOT& hotspot)
{
    return picture.rect ? POINT {} : hotspot.statePosition.current;
}

// The set with its first bitmap, whatever the panel's scale.
static VARE_BITMAPSET Unscaled(const VARE_BITMAPSET& set)
{
    VARE_BITMAPSET unscaled;
    if (set.frames.empty())
        return unscaled;
    unscaled.bitmap = set.frames[0].bitmap;
    unscaled.source.Set(set.frames[0].source);
    if (set.mask)
        unscaled.mask.Make() = Unscaled(*set.mask);
    return unscaled;
}

void DrawHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel, HDC dc)
{
    constexpr int black = 0;
    Picture picture = CurrentPicture(hotspot);
    if (picture.kind == 'C')
        IBISdrawEllipse(hotspot.rect.current, 0, 0, panel, dc);
    else if (picture.kind == 'H')
        IBISdrawRectItem(hotspot.rect.current, black, panel, dc);
    else if (hotspot.style == bitmapOnHighlight && picture.bitmaps && !hotspot.isHighlighted)
        return;
    else if (hotspot.isUnscaled && picture.bitmaps)
        IBISbmap(Unscaled(*picture.bitmaps), hotspot.statePosition.current, panel, dc);
    else
        DrawPicture(picture, PlaceOf(picture, hotspot), panel, dc);
}

static RECT PictureAreaOf(const VARE_HOTSPOT& hotspot)
{
    Picture picture = CurrentPicture(hotspot);
    if (picture.kind == 'C' || picture.kind == 'H')
        return hotspot.rect.current;
    if (hotspot.isUnscaled && picture.bitmaps) {
        VARE_BITMAPSET unscaled = Unscaled(*picture.bitmaps);
        return PictureArea({ .kind = 'B', .bitmaps = &unscaled }, hotspot.statePosition.current);
    }
    return PictureArea(picture, PlaceOf(picture, hotspot));
}

void InvalidateHotspot(const VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    InvalidateArea(panel, PictureAreaOf(hotspot));
}

// Opens the hotspot's sub-panel in a window of its own, at the hotspot's place.
static void ShowPanelOf(const VARE_HOTSPOT& hotspot, VARE_PANEL& panel)
{
    VARE_PANEL* shown = CurrentPicture(hotspot).panel;
    if (!shown || !panel.isVisible)
        return;
    const POINT &position = hotspot.statePosition.current, &scroll = panel.scroll;
    const SIZE& size = hotspot.subPanelSize.current;
    IBISnew(shown, panel.placement.x - scroll.x + position.x, panel.placement.y - scroll.y + position.y,
        size.cx, size.cy, true);
}

void ShowPanelsOfHotspots(VARE_PANEL& panel)
{
    for (const VARE_HOTSPOT& hotspot : panel.hotspots)
        ShowPanelOf(hotspot, panel);
}

bool IBISdrawHotspotState(VARE_HOTSPOT* hotspot, VARE_PANEL* panel, int state)
{
    if (!hotspot || !panel)
        return false;
    // Callers set the same look in every frame: that paints nothing.
    bool isNew = hotspot->state != state;
    if (isNew) {
        InvalidateHotspot(*hotspot, *panel);
        hotspot->state = state;
        InvalidateHotspot(*hotspot, *panel);
    }
    if (const VARE_PANEL* shown = CurrentPicture(*hotspot).panel; shown && (isNew || !shown->isVisible))
        ShowPanelOf(*hotspot, *panel);
    Picture picture = hotspot->StatePicture(state);
    return picture.kind != 'B' || picture.bitmaps;
}
