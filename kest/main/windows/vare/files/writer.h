// What the kinds use to write their records into the text of a panel file.
#pragma once

#include <string>
#include <vector>

struct VARE_PANEL;

__attribute__((format(printf, 2, 3))) void Print(std::string& file, const char* format, ...);

// The number under which a record of the same panel is written; 0 for none.
template <typename Item> int NumberOf(const Item* item, const std::vector<Item>& items)
{
    return item ? int(item - items.data()) : 0;
}
