// What list views and tree views have in common: styles by name, a font, an image list.
#pragma once

#include "kest/main/windows/vare/windows/controls.h"

// The names of a text such as "WS_CHILD|WS_BORDER", in any letter case; unknown ones don't count.
DWORD ListViewStyleOf(std::string_view names);
DWORD TreeViewStyleOf(std::string_view names);
DWORD ExtendedStyleOf(std::string_view names);

// Creates a view at the item's place in the panel's window.
HWND CreateViewWindow(
    IWindow& view, const Box& box, const VARE_PANEL& panel, DWORD style, DWORD extendedStyle);

// @FONT_000,@IMAGELIST_000. Either may be left out, or a blank hold its place.
template <typename View> void ReadFontAndImages(PanelRecord& record, View& view, VARE_PANEL& panel)
{
    for (std::string_view field; !(field = record.Next(controlSeparators)).empty();) {
        if (SameIgnoringCase(field.substr(0, 5), "@FONT"))
            view.font = ItemNamedBy(field, panel.fonts);
        else if (SameIgnoringCase(field.substr(0, 5), "@IMAG"))
            view.imageList = ItemNamedBy(field, panel.imageLists);
    }
}

template <typename View> void GiveFont(const View& view)
{
    if (view.window && view.font)
        view.view.SetFont(view.font->font, TRUE);
}

// The panel's fonts are made anew with its scale.
template <typename View> void RescaleView(View& view, const VARE_PANEL& panel)
{
    view.box.Rescale(panel.scaleX, panel.scaleY);
    PlaceItemControl(view, panel);
    GiveFont(view);
}
