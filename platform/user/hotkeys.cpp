#include "platform/user/hotkeys.h"

#include <algorithm>
#include <vector>

#include "platform/user/activation.h"

namespace Layer {

struct HotKey {
    HWND window;
    int id; // any number: callers make it from their process number
    UINT modifiers, key;
};

static std::vector<HotKey>& HotKeys()
{
    static auto& hotKeys = *new std::vector<HotKey>;
    return hotKeys;
}

bool TakeHotKey(int key)
{
    WindowsLock lock;
    const InputState& input = Input();
    if (!input.isApplicationActive)
        return false;
    auto held = [&](int modifier, UINT flag) { return input.held[modifier] & keyDown ? flag : 0; };
    const UINT modifiers = held(VK_MENU, MOD_ALT) | held(VK_CONTROL, MOD_CONTROL) | held(VK_SHIFT, MOD_SHIFT);
    for (const HotKey& hotKey : HotKeys()) {
        if (hotKey.key == UINT(key) && hotKey.modifiers == modifiers)
            return PostMessageA(hotKey.window, WM_HOTKEY, WPARAM(hotKey.id), MAKELPARAM(int(modifiers), key));
    }
    return false;
}

void ForgetHotKeys(HWND window)
{
    std::erase_if(HotKeys(), [&](const HotKey& hotKey) { return hotKey.window == window; });
}

}

using namespace Layer;

BOOL RegisterHotKey(HWND window, int id, UINT modifiers, UINT key)
{
    WindowsLock lock;
    if (window && !Lookup(window))
        return FALSE;
    auto isTaken = [&](const HotKey& other) { return other.modifiers == modifiers && other.key == key; };
    if (std::ranges::any_of(HotKeys(), isTaken)) {
        SetLastError(ERROR_HOTKEY_ALREADY_REGISTERED);
        return FALSE;
    }
    HotKeys().push_back({ window, id, modifiers, key });
    return TRUE;
}

BOOL UnregisterHotKey(HWND window, int id)
{
    WindowsLock lock;
    auto isIt = [&](const HotKey& hotKey) { return hotKey.window == window && hotKey.id == id; };
    if (std::erase_if(HotKeys(), isIt) > 0)
        return TRUE;
    SetLastError(ERROR_HOTKEY_NOT_REGISTERED);
    return FALSE;
}
