// What a list holds.
#pragma once

#include <string>
#include <string_view>
#include <vector>
#include <winuser.h>

namespace Layer {

struct ListItem {
    std::string text;
    ULONG_PTR data = 0;
    bool isSelected = false;
    int height = 0; // only with LBS_OWNERDRAWVARIABLE
};

class ListItems {
public:
    int Count() const { return int(items.size()); }
    bool Has(int index) const { return index >= 0 && index < Count(); }
    ListItem& operator[](int index) { return items[size_t(index)]; }
    const ListItem& operator[](int index) const { return items[size_t(index)]; }

    void Insert(int index, ListItem item) { items.insert(items.begin() + index, std::move(item)); }
    void Erase(int index) { items.erase(items.begin() + index); }
    void Clear() { items.clear(); }

    // Searches from behind an item round to that item itself; case doesn't count. LB_ERR: none.
    enum class Match { Whole, Start };
    int Find(std::string_view text, int after, Match match) const;
    int PlaceInOrder(std::string_view text) const;

private:
    std::vector<ListItem> items;
};

// The names that LB_DIR and CB_DIR add: files, "[folders]", "[-c-]" for drives.
std::vector<std::string> FolderEntries(UINT attributes, LPCSTR pattern);

}
