// The base class of tool bars, status bars and rebars: their place at the parent's edge, and tool tips.
#pragma once

#include <commctrl.h>

#include "platform/controls/control.h"

namespace Layer {

class Bar : public Control {
public:
    using Control::Control;

protected:
    enum class Edge { Top, Bottom };

    // Puts the bar at its parent's edge, as far as its CCS_ styles allow. The height is its client area's.
    void Align(Edge edge, int height);
    int AlignedWidth() const; // of the client area, once aligned

    // Tool tips for rectangles of the bar. They end with it.
    void MakeTips();
    void SetTip(UINT_PTR id, const RECT& rect, LPCSTR text);

    // Passes WM_COMMAND and WM_NOTIFY of the controls on the bar to its parent.
    std::optional<LRESULT> HandleShared(UINT message, WPARAM wParam, LPARAM lParam);

    HWND tips = nullptr;

private:
    SIZE Borders() const;
};

}
