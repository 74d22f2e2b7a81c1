// Everything that a panel can carry, one row a kind, from the lowest layer to the highest. Reading, scaling,
// drawing and sorting walk this table; writing has its own lists in panelwriter.cpp, in the files' order.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <windows.h>

struct VARE_PANEL;
class BitmapTable;
class PanelRecord;

// An operation that a kind has no use for does nothing.
class ItemKind {
public:
    std::string_view key; // begins its records and its number in the count line of a panel file

    virtual int Count(const VARE_PANEL& panel) const = 0;
    virtual void Make(VARE_PANEL& panel, int count) const = 0;
    virtual void Free(VARE_PANEL& panel) const = 0;
    virtual void Read(PanelRecord& record, VARE_PANEL& panel) const = 0;
    virtual void Sort(VARE_PANEL& panel) const = 0; // by name: callers number them in this order
    virtual void Rescale(VARE_PANEL& panel) const = 0; // to the panel's new scale
    virtual void Draw(const VARE_PANEL& panel, HDC dc) const = 0; // each item as it is now
    virtual void CreateControls(VARE_PANEL& panel) const = 0; // child windows in the panel's new window
    virtual void PlaceControls(const VARE_PANEL& panel) const = 0;
    virtual void ForgetControls(VARE_PANEL& panel) const = 0;
    virtual void Save(std::string& file, const VARE_PANEL& panel, const BitmapTable& bitmaps) const = 0;

protected:
    constexpr explicit ItemKind(std::string_view key)
        : key(key)
    {
    }
    ~ItemKind() = default;
};

std::span<const ItemKind* const> ItemKinds();
