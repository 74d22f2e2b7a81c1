#include "platform/user/menus/menu.h"

#include <cstring>
#include <utility>

#include "platform/base/givetext.h"
#include "platform/user/window.h"

namespace Layer {

static std::map<HMENU, Menu>& Menus()
{
    static auto& menus = *new std::map<HMENU, Menu>;
    return menus;
}

Menu* FindMenu(HMENU handle)
{
    const auto found = Menus().find(handle);
    return found == Menus().end() ? nullptr : &found->second;
}

Menu CopyOfMenu(HMENU handle)
{
    WindowsLock lock;
    const Menu* menu = FindMenu(handle);
    return menu ? *menu : Menu {};
}

struct ItemPlace {
    Menu* menu = nullptr;
    size_t index = 0;

    explicit operator bool() const { return menu != nullptr; }
    MenuItem* operator->() const { return &menu->items[index]; }
};

static ItemPlace FindItem(HMENU handle, UINT item, UINT flags)
{
    Menu* menu = FindMenu(handle);
    for (size_t index = 0; menu && index < menu->items.size(); index++) {
        const MenuItem& each = menu->items[index];
        if (flags & MF_BYPOSITION ? index == item
                                  : !each.submenu && !each.IsSeparator() && each.command == item)
            return { menu, index };
        if (const ItemPlace inner
            = flags & MF_BYPOSITION ? ItemPlace {} : FindItem(each.submenu, item, flags))
            return inner;
    }
    return {};
}

static MenuItem MakeItem(UINT flags, UINT_PTR command, LPCSTR text)
{
    MenuItem item = { flags & ~UINT(MF_BYPOSITION) };
    if (flags & MF_POPUP)
        item.submenu = reinterpret_cast<HMENU>(command);
    else
        item.command = UINT(command);
    if (text && !item.IsSeparator())
        item.text = text;
    return item;
}

static UINT ChangeFlags(HMENU menu, UINT item, UINT flags, UINT changed)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, item, flags);
    if (!place)
        return UINT(-1);
    return std::exchange(place->flags, (place->flags & ~changed) | (flags & changed)) & changed;
}

// Takes the items up to MF_END off the bytes, in the form that tools/rescomp gives them.
static HMENU ReadMenu(std::string_view& bytes)
{
    const HMENU menu = CreateMenu();
    struct {
        WORD flags, command;
    } head;
    for (size_t end; (end = bytes.find('\0', sizeof head)) != std::string_view::npos;) {
        memcpy(&head, bytes.data(), sizeof head);
        const char* text = bytes.data() + sizeof head;
        bytes.remove_prefix(end + 1);
        if (head.flags & MF_END)
            break;
        const UINT_PTR command
            = head.flags & MF_POPUP ? reinterpret_cast<UINT_PTR>(ReadMenu(bytes)) : head.command;
        AppendMenuA(menu, head.flags, command, text);
    }
    return menu;
}

}

using namespace Layer;

HMENU CreateMenu()
{
    static uintptr_t last = 0x40000000; // far from the identifiers that windows get in a menu's place
    WindowsLock lock;
    return Menus().emplace(reinterpret_cast<HMENU>(++last), Menu {}).first->first;
}

HMENU CreatePopupMenu() { return CreateMenu(); }

HMENU LoadMenuA(HINSTANCE library, LPCSTR name)
{
    const HRSRC resource = FindResourceA(library, name, RT_MENU);
    if (!resource)
        return nullptr;
    std::string_view bytes(static_cast<const char*>(LockResource(LoadResource(library, resource))),
        SizeofResource(library, resource));
    return ReadMenu(bytes);
}

BOOL DestroyMenu(HMENU handle)
{
    WindowsLock lock;
    const auto taken = Menus().extract(handle);
    if (!taken)
        return FALSE;
    for (const MenuItem& item : taken.mapped().items)
        DestroyMenu(item.submenu);
    return TRUE;
}

BOOL IsMenu(HMENU handle)
{
    WindowsLock lock;
    return FindMenu(handle) != nullptr;
}

BOOL AppendMenuA(HMENU handle, UINT flags, UINT_PTR command, LPCSTR text)
{
    WindowsLock lock;
    Menu* menu = FindMenu(handle);
    if (menu)
        menu->items.push_back(MakeItem(flags, command, text));
    return menu != nullptr;
}

BOOL InsertMenuA(HMENU menu, UINT before, UINT flags, UINT_PTR command, LPCSTR text)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, before, flags);
    if (!place)
        return flags & MF_BYPOSITION && AppendMenuA(menu, flags, command, text);
    place.menu->items.insert(
        place.menu->items.begin() + ptrdiff_t(place.index), MakeItem(flags, command, text));
    return TRUE;
}

BOOL DeleteMenu(HMENU menu, UINT item, UINT flags)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, item, flags);
    if (!place)
        return FALSE;
    DestroyMenu(place->submenu);
    place.menu->items.erase(place.menu->items.begin() + ptrdiff_t(place.index));
    return TRUE;
}

BOOL EnableMenuItem(HMENU menu, UINT item, UINT flags)
{
    return BOOL(ChangeFlags(menu, item, flags, MF_GRAYED | MF_DISABLED));
}

DWORD CheckMenuItem(HMENU menu, UINT item, UINT flags) { return ChangeFlags(menu, item, flags, MF_CHECKED); }

UINT GetMenuState(HMENU menu, UINT item, UINT flags)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, item, flags);
    return place ? place->flags : UINT(-1);
}

int GetMenuStringA(HMENU menu, UINT item, LPSTR buffer, int size, UINT flags)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, item, flags);
    return CopyText(place ? place->text : "", buffer, size);
}

int GetMenuItemCount(HMENU handle)
{
    WindowsLock lock;
    const Menu* menu = FindMenu(handle);
    return menu ? int(menu->items.size()) : -1;
}

UINT GetMenuItemID(HMENU menu, int position)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, UINT(position), MF_BYPOSITION);
    return place && !place->submenu ? place->command : UINT(-1);
}

HMENU GetSubMenu(HMENU menu, int position)
{
    WindowsLock lock;
    const ItemPlace place = FindItem(menu, UINT(position), MF_BYPOSITION);
    return place ? place->submenu : nullptr;
}

HMENU GetMenu(HWND handle)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    return window ? window->menu : nullptr;
}

BOOL SetMenu(HWND handle, HMENU menu)
{
    {
        WindowsLock lock;
        Window* window = Lookup(handle);
        if (!window || window->IsChild() || (menu && !FindMenu(menu)))
            return FALSE;
        window->menu = menu;
    }
    return SetWindowPos(handle, nullptr, 0, 0, 0, 0,
        SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}
