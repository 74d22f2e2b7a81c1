// Scroll bars that are windows of their own.
#include "platform/controls/control.h"
#include "platform/user/classes.h"
#include "platform/user/scrollbars.h"

namespace Layer {

class ScrollBar : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK: {
            POINT point = PointOf(lParam);
            ClientToScreen(window, &point);
            TrackScrollBar(window, SB_CTL, point);
            return 0;
        }
        case WM_KEYDOWN:
            Scroll(int(wParam));
            return 0;
        case WM_GETDLGCODE:
            return DLGC_WANTARROWS;
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        SCROLLINFO info = { sizeof info, SIF_ALL };
        GetScrollInfo(window, SB_CTL, &info);
        ScrollBarState state = { info.nMin, info.nMax, info.nPos, info.nTrackPos, info.nPage };
        state.isDisabled = !IsWindowEnabled(window);
        DrawScrollBar(dc, state, Client(), IsVertical());
    }

private:
    bool IsVertical() const { return Style() & verticalStyle; }

    void Scroll(int key)
    {
        static constexpr struct {
            int key, code;
        } codes[] = { { VK_UP, SB_LINEUP }, { VK_LEFT, SB_LINEUP }, { VK_DOWN, SB_LINEDOWN },
            { VK_RIGHT, SB_LINEDOWN }, { VK_PRIOR, SB_PAGEUP }, { VK_NEXT, SB_PAGEDOWN }, { VK_HOME, SB_TOP },
            { VK_END, SB_BOTTOM } };
        for (auto [known, code] : codes) {
            if (known != key)
                continue;
            UINT message = IsVertical() ? WM_VSCROLL : WM_HSCROLL;
            TellParent(message, WPARAM(code), reinterpret_cast<LPARAM>(window));
            TellParent(message, SB_ENDSCROLL, reinterpret_cast<LPARAM>(window));
        }
    }
};

static const SystemClass scrollBar(
    "ScrollBar", ControlProcedure<ScrollBar>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, controlBytes);

}
