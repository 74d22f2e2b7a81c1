// Names of panels and items: any letter case will do.
#pragma once

#include "kest/generic/include/text.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A text given by a caller in whatever form he has it. Null is as good as an empty one.
struct Text : std::string_view {
    Text(const char* text)
        : std::string_view(text ? text : "")
    {
    }
    Text(std::string_view text)
        : std::string_view(text)
    {
    }
    Text(const std::string& text)
        : std::string_view(text)
    {
    }
};

inline bool ComesBefore(std::string_view a, std::string_view b)
{
    auto order = [](char x, char y) { return uint8_t(LowerCase(x)) < uint8_t(LowerCase(y)); };
    return std::ranges::lexicographical_compare(a, b, order);
}

inline bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names)
{
    return std::ranges::any_of(names, [&](std::string_view other) { return SameIgnoringCase(name, other); });
}

// The first with this name, or null.
template <typename Item> Item* FindByName(std::vector<Item>& items, std::string_view name)
{
    for (Item& item : items) {
        if (SameIgnoringCase(item.name, name))
            return &item;
    }
    return nullptr;
}

// Calls visit for each name of a comma-separated list, until it answers true; the result is whether it did.
template <typename Visit> bool AnyName(std::string_view names, Visit visit)
{
    while (!names.empty()) {
        size_t end = std::min(names.find(','), names.size());
        if (end > 0 && visit(names.substr(0, end)))
            return true;
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    return false;
}
