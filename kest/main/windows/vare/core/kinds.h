// Everything that a panel can carry, one row a kind, from the lowest layer to the highest. Reading, scaling,
// drawing, sorting and writing walk this table.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <windows.h>

struct VARE_PANEL;
class PanelRecord;

struct ItemKind {
    std::string_view key; // begins its records and its number in the count line of a panel file
    int (*count)(const VARE_PANEL& panel);
    void (*make)(VARE_PANEL& panel, int count);
    void (*free)(VARE_PANEL& panel);
    void (*read)(PanelRecord& record, VARE_PANEL& panel);

    // What a kind has no use for is null.
    void (*rescale)(VARE_PANEL& panel); // to the panel's new scale
    void (*draw)(const VARE_PANEL& panel, HDC dc); // each item as it is now
    void (*createControls)(VARE_PANEL& panel); // child windows in the panel's new window
    void (*sort)(VARE_PANEL& panel); // by name: callers number them in this order
    void (*save)(std::string& file, const VARE_PANEL& panel);
};

std::span<const ItemKind> ItemKinds();
