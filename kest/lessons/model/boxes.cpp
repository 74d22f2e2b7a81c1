#include "kest/lessons/model/boxes.h"

#include "kest/components/warning.h"
#include "kest/lessons/model/paths.h"

thread_local bool hasBoxOwner = false;

// The editor's innermost dialog is the one that isn't blocked.
HWND BoxOwner()
{
    HWND owner = MainWindowHandle;
    auto take = [](HWND window, LPARAM found) {
        const bool isIt = IsWindowVisible(window) && IsWindowEnabled(window);
        if (isIt)
            *reinterpret_cast<HWND*>(found) = window;
        return BOOL(!isIt);
    };
    if (hasBoxOwner)
        EnumThreadWindows(GetCurrentThreadId(), take, LPARAM(&owner));
    return owner;
}

int YLPE_ErrorBox(const std::string& text)
{
    return MessageBoxA(
        BoxOwner(), WithoutPasswords(text).c_str(), "Error", MB_OK | MB_SYSTEMMODAL | MB_ICONWARNING);
}

int YLPE_WarningBox(const std::string& text)
{
    return MessageBoxA(
        BoxOwner(), WithoutPasswords(text).c_str(), "Warning", MB_YESNO | MB_SYSTEMMODAL | MB_ICONWARNING);
}
