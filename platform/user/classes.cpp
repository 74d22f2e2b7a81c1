#include "platform/user/classes.h"

#include <algorithm>
#include <cstring>

#include "platform/user/window.h"

namespace Layer {

// Classes and registered messages draw their numbers from one table of names.
static std::vector<std::string>& Names()
{
    static std::vector<std::string>& names = *new std::vector<std::string>;
    return names;
}

static ATOM NumberOf(LPCSTR name)
{
    constexpr ATOM first = 0xC000;
    auto& names = Names();
    for (size_t i = 0; i < names.size(); i++) {
        if (lstrcmpiA(names[i].c_str(), name) == 0)
            return ATOM(first + i);
    }
    if (first + names.size() > 0xFFFF)
        return 0;
    names.push_back(name);
    return ATOM(first + names.size() - 1);
}

static std::vector<std::shared_ptr<WindowClass>>& Classes()
{
    static auto& classes = *new std::vector<std::shared_ptr<WindowClass>>;
    return classes;
}

bool IsNamed(const WindowClass& windowClass, LPCSTR name)
{
    if (IS_INTRESOURCE(name))
        return windowClass.atom == ATOM(reinterpret_cast<uintptr_t>(name));
    return lstrcmpiA(windowClass.name.c_str(), name) == 0;
}

// Classes of the same library come first, then those that everybody may use.
std::shared_ptr<WindowClass> FindClass(HINSTANCE instance, LPCSTR name)
{
    std::shared_ptr<WindowClass> shared;
    for (const auto& windowClass : Classes()) {
        if (!name || !IsNamed(*windowClass, name))
            continue;
        if (windowClass->description.hInstance == instance)
            return windowClass;
        if (!instance || !windowClass->description.hInstance
            || windowClass->description.style & CS_GLOBALCLASS)
            shared = windowClass;
    }
    if (!shared)
        SetLastError(ERROR_CLASS_DOES_NOT_EXIST);
    else if (shared->systemCursor && !shared->description.hCursor)
        shared->description.hCursor = LoadCursorA(nullptr, shared->systemCursor);
    return shared;
}

SystemClass::SystemClass(
    const char* name, WNDPROC procedure, UINT style, int extraBytes, LPCSTR cursor, int brush)
{
    WindowsLock lock;
    auto windowClass = std::make_shared<WindowClass>();
    windowClass->name = name;
    windowClass->atom = NumberOf(name);
    windowClass->description = { sizeof(WNDCLASSEXA), style | CS_GLOBALCLASS, procedure, 0, extraBytes };
    windowClass->description.hbrBackground = reinterpret_cast<HBRUSH>(intptr_t(brush));
    windowClass->systemCursor = cursor;
    Classes().push_back(windowClass);
}

}

using namespace Layer;

ATOM RegisterClassExA(const WNDCLASSEXA* description)
{
    WindowsLock lock;
    if (!description || !description->lpszClassName || !*description->lpszClassName
        || !description->lpfnWndProc || description->cbWndExtra < 0 || description->cbWndExtra > 0x10000) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    for (const auto& other : Classes()) {
        if (other->description.hInstance == description->hInstance
            && IsNamed(*other, description->lpszClassName)) {
            SetLastError(ERROR_CLASS_ALREADY_EXISTS);
            return 0;
        }
    }
    auto windowClass = std::make_shared<WindowClass>();
    windowClass->name = description->lpszClassName;
    windowClass->atom = NumberOf(description->lpszClassName);
    windowClass->description = *description;
    windowClass->description.lpszClassName = windowClass->name.c_str();
    Classes().push_back(windowClass);
    return windowClass->atom;
}

ATOM RegisterClassA(const WNDCLASSA* description)
{
    if (!description) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    const WNDCLASSEXA extended
        = { sizeof(WNDCLASSEXA), description->style, description->lpfnWndProc, description->cbClsExtra,
              description->cbWndExtra, description->hInstance, description->hIcon, description->hCursor,
              description->hbrBackground, description->lpszMenuName, description->lpszClassName };
    return RegisterClassExA(&extended);
}

BOOL UnregisterClassA(LPCSTR name, HINSTANCE instance)
{
    WindowsLock lock;
    auto windowClass = FindClass(instance, name);
    if (!windowClass)
        return FALSE;
    if (windowClass->windows > 0) {
        SetLastError(ERROR_CLASS_HAS_WINDOWS);
        return FALSE;
    }
    std::erase(Classes(), windowClass);
    return TRUE;
}

BOOL GetClassInfoExA(HINSTANCE instance, LPCSTR name, WNDCLASSEXA* description)
{
    WindowsLock lock;
    auto windowClass = FindClass(instance, name);
    if (!windowClass || !description)
        return FALSE;
    *description = windowClass->description;
    description->lpszClassName = name;
    return TRUE;
}

BOOL GetClassInfoA(HINSTANCE instance, LPCSTR name, WNDCLASSA* description)
{
    WNDCLASSEXA extended;
    if (!description || !GetClassInfoExA(instance, name, &extended))
        return FALSE;
    *description = { extended.style, extended.lpfnWndProc, extended.cbClsExtra, extended.cbWndExtra,
        extended.hInstance, extended.hIcon, extended.hCursor, extended.hbrBackground, extended.lpszMenuName,
        name };
    return TRUE;
}

int GetClassNameA(HWND handle, LPSTR buffer, int size)
{
    WindowsLock lock;
    Window* window = Lookup(handle);
    if (!window || !window->windowClass || !buffer || size <= 0)
        return 0;
    return int(strlen(strncpy(buffer, window->windowClass->name.substr(0, size - 1).c_str(), size)));
}

UINT RegisterWindowMessageA(LPCSTR name)
{
    WindowsLock lock;
    return name && *name ? NumberOf(name) : 0;
}
