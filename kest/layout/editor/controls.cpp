#include "kest/layout/editor/controls.h"

#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/main/windows/vare/windows/controls.h"

#include <commdlg.h>

Box FrameOf(HWND window)
{
    RECT frame {};
    GetWindowRect(window, &frame);
    return ToBox(frame);
}

Box FrameInParent(HWND window)
{
    RECT frame = ToRect(FrameOf(window));
    ScreenToClientRect(GetParent(window), &frame);
    return ToBox(frame);
}

SIZE ClientSize(HWND window)
{
    RECT client {};
    GetClientRect(window, &client);
    return { client.right, client.bottom };
}

void MoveTo(HWND window, int x, int y)
{
    SetWindowPos(window, nullptr, x, y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void Resize(HWND window, int width, int height)
{
    SetWindowPos(window, nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

std::string ItemText(HWND dialog, int id) { return TextOf(GetDlgItem(dialog, id)); }

int ItemNumber(HWND dialog, int id) { return LeadingNumber<int>(ItemText(dialog, id).substr(0, 9)); }

void EnableItems(HWND dialog, std::initializer_list<int> ids, bool enable)
{
    for (int id : ids)
        EnableWindow(GetDlgItem(dialog, id), enable);
}

void ListLayoutsInCombo(HWND combo, const VARE_CONFIG& config, int selected)
{
    Send(combo, CB_RESETCONTENT);
    for (const VARE_LAYOUT& layout : config.layouts)
        Send(combo, CB_ADDSTRING, 0, layout.name.c_str());
    Send(combo, CB_SETCURSEL, selected);
}

std::string SizeText(SIZE size) { return std::to_string(size.cx) + " X " + std::to_string(size.cy); }

std::string FileTitle(const std::string& path)
{
    char title[MAX_PATH] = "";
    return GetFileTitleA(path.c_str(), title, sizeof title) == 0 ? title : "";
}
