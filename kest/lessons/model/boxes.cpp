#include "kest/lessons/model/boxes.h"

#include "kest/components/warning.h"
#include "kest/lessons/model/paths.h"

#include <usableowner.h>

thread_local bool hasBoxOwner = false;

// Of the editor's windows only the innermost dialog is enabled.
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

// Disables only the cockpit. A host program may show it in a window of its own, and the buttons there, such
// as one that leaves the course, have to stay usable.
static int ShowOverCockpit(const std::string& text, UINT type)
{
    const HWND cockpit = MainWindowHandle, focus = GetFocus();
    EnableWindow(cockpit, FALSE);
    const int answer = MessageBoxA(cockpit, text.c_str(), "Error", type | MB_USABLEOWNER);
    EnableWindow(cockpit, TRUE);
    if (focus == cockpit && !GetFocus())
        SetFocus(cockpit);
    return answer;
}

int YLPE_ErrorBox(const std::string& text)
{
    constexpr UINT type = MB_OK | MB_SYSTEMMODAL | MB_ICONWARNING;
    const std::string shown = WithoutPasswords(text);
    const HWND owner = BoxOwner();
    return owner && owner == MainWindowHandle ? ShowOverCockpit(shown, type)
                                              : MessageBoxA(owner, shown.c_str(), "Error", type);
}

int YLPE_WarningBox(const std::string& text)
{
    return MessageBoxA(
        BoxOwner(), WithoutPasswords(text).c_str(), "Warning", MB_YESNO | MB_SYSTEMMODAL | MB_ICONWARNING);
}
