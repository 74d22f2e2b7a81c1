// What a window carries for its program: numbers, properties, its text.
#include <cstring>

#include "platform/user/frame.h"
#include "platform/user/picture.h"
#include "platform/user/window.h"

namespace Layer {

// When WS_VISIBLE changes here, nothing is painted: the program does that by itself.
static void ChangeStyle(Window& window, DWORD style)
{
    if ((window.style ^ style) & WS_VISIBLE) {
        const Appearance before(window);
        window.style = style;
        Repair(window, before, Redraw::Nothing);
    }
    window.style = style;
}

static bool IsInExtra(const Window& window, int index)
{
    return index >= 0 && size_t(index) + sizeof(LONG_PTR) <= window.extra.size();
}

static std::string PropertyName(LPCSTR name)
{
    if (IS_INTRESOURCE(name))
        return "#" + std::to_string(reinterpret_cast<uintptr_t>(name));
    std::string lower = name;
    for (char& character : lower)
        character = char(tolower(BYTE(character)));
    return lower;
}

}

using namespace Layer;

LONG_PTR GetWindowLongA(HWND handle, int index)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window)
        return 0;
    switch (index) {
    case GWL_WNDPROC:
        return reinterpret_cast<LONG_PTR>(window->procedure);
    case GWL_HINSTANCE:
        return reinterpret_cast<LONG_PTR>(window->instance);
    case GWL_HWNDPARENT:
        return reinterpret_cast<LONG_PTR>(window->IsTopLevel() ? window->owner : GetParent(handle));
    case GWL_ID:
        return window->id;
    case GWL_STYLE:
        return LONG_PTR(window->style);
    case GWL_EXSTYLE:
        return LONG_PTR(window->exStyle);
    case GWL_USERDATA:
        return window->userData;
    }
    LONG_PTR value = 0;
    if (IsInExtra(*window, index))
        memcpy(&value, &window->extra[size_t(index)], sizeof value);
    else
        SetLastError(ERROR_INVALID_INDEX);
    return value;
}

LONG_PTR SetWindowLongA(HWND handle, int index, LONG_PTR value)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window)
        return 0;
    const LONG_PTR previous = GetWindowLongA(handle, index);
    switch (index) {
    case GWL_WNDPROC:
        window->procedure = reinterpret_cast<WNDPROC>(value);
        break;
    case GWL_HINSTANCE:
        window->instance = reinterpret_cast<HINSTANCE>(value);
        break;
    case GWL_HWNDPARENT:
        window->owner = reinterpret_cast<HWND>(value);
        break;
    case GWL_ID:
        window->id = value;
        break;
    case GWL_STYLE:
        ChangeStyle(*window, DWORD(value));
        break;
    case GWL_EXSTYLE:
        window->exStyle = DWORD(value);
        break;
    case GWL_USERDATA:
        window->userData = value;
        break;
    default:
        if (IsInExtra(*window, index))
            memcpy(&window->extra[size_t(index)], &value, sizeof value);
    }
    return previous;
}

HANDLE GetPropA(HWND handle, LPCSTR name)
{
    WindowsLock lock;
    const Window* window = Lookup(handle);
    if (!window || !name)
        return nullptr;
    auto found = window->properties.find(PropertyName(name));
    return found == window->properties.end() ? nullptr : found->second;
}

BOOL SetPropA(HWND handle, LPCSTR name, HANDLE data)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window || !name)
        return FALSE;
    window->properties[PropertyName(name)] = data;
    return TRUE;
}

HANDLE RemovePropA(HWND handle, LPCSTR name)
{
    WindowsLock lock;
    const HANDLE data = GetPropA(handle, name);
    if (Window* window = name ? Lookup(handle) : nullptr)
        window->properties.erase(PropertyName(name));
    return data;
}

BOOL SetWindowTextA(HWND window, LPCSTR text)
{
    return IsWindow(window) && SendMessageA(window, WM_SETTEXT, 0, reinterpret_cast<LPARAM>(text)) > 0;
}

int GetWindowTextA(HWND window, LPSTR buffer, int size)
{
    if (!buffer || size <= 0)
        return 0;
    *buffer = 0;
    return int(SendMessageA(window, WM_GETTEXT, WPARAM(size), reinterpret_cast<LPARAM>(buffer)));
}

int GetWindowTextLengthA(HWND window) { return int(SendMessageA(window, WM_GETTEXTLENGTH, 0, 0)); }

int GetDlgCtrlID(HWND window) { return int(GetWindowLongA(window, GWL_ID)); }

HWND GetDlgItem(HWND dialog, int id)
{
    WindowsLock lock;
    if (const Window* window = Lookup(dialog)) {
        for (const Window* child : window->children) {
            if (int(child->id) == id)
                return child->handle;
        }
    }
    SetLastError(ERROR_CONTROL_ID_NOT_FOUND);
    return nullptr;
}
