// What is kept behind a menu's handle.
#pragma once

#include <string>
#include <vector>
#include <winuser.h>

namespace Layer {

constexpr int noItem = -1;

struct MenuItem {
    UINT flags = 0, command = 0;
    HMENU submenu = nullptr;
    std::string text; // what follows a tab stands at the right

    bool IsSeparator() const { return flags & MF_SEPARATOR; }
    bool IsEnabled() const { return !(flags & (MF_GRAYED | MF_DISABLED | MF_SEPARATOR)); }
};

struct Menu {
    std::vector<MenuItem> items;
    int marked = noItem;
    bool isMarkedOpen = false; // the marked item's sub-menu is shown
    HWND popup = nullptr; // while it is shown in a window of its own

    const MenuItem* At(int index) const
    {
        return index >= 0 && index < int(items.size()) ? &items[size_t(index)] : nullptr;
    }
};

// Good while the windows' lock is held; null for an unknown handle.
Menu* FindMenu(HMENU handle);
// As it is now, for those who can't keep the lock; an empty one for an unknown handle.
Menu CopyOfMenu(HMENU handle);

}
