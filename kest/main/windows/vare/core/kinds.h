// Everything that a panel can carry, one row a kind, from the lowest layer to the highest. Reading, scaling,
// drawing, sorting and writing walk this table.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <windows.h>

struct VARE_PANEL;
class BitmapTable;
class PanelRecord;

struct ItemKind {
    std::string_view key; // begins its records and its number in the count line of a panel file
    std::function<int(const VARE_PANEL& panel)> count;
    std::function<void(VARE_PANEL& panel, int count)> make;
    std::function<void(VARE_PANEL& panel)> free;
    std::function<void(PanelRecord& record, VARE_PANEL& panel)> read;

    // What a kind has no use for is empty.
    std::function<void(VARE_PANEL& panel)> sort; // by name: callers number them in this order
    std::function<void(VARE_PANEL& panel)> rescale; // to the panel's new scale
    std::function<void(const VARE_PANEL& panel, HDC dc)> draw; // each item as it is now
    std::function<void(VARE_PANEL& panel)> createControls; // child windows in the panel's new window
    std::function<void(const VARE_PANEL& panel)> placeControls;
    std::function<void(VARE_PANEL& panel)> forgetControls;
    std::function<void(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps)> save;
};

std::span<const ItemKind> ItemKinds();
