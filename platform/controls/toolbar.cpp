// A row of buttons with images, each of which sends its command.
#include <algorithm>
#include <commctrl.h>
#include <vector>

#include "platform/controls/control.h"
#include "platform/controls/imagelist.h"
#include "platform/user/classes.h"

namespace Layer {

class ToolBar : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case TB_SETIMAGELIST:
            Repaint();
            return reinterpret_cast<LRESULT>(std::exchange(images, reinterpret_cast<HIMAGELIST>(lParam)));
        case TB_ADDBUTTONSA:
            std::copy_n(reinterpret_cast<const TBBUTTON*>(lParam), wParam, std::back_inserter(buttons));
            Repaint();
            return TRUE;
        case TB_BUTTONCOUNT:
            return LRESULT(buttons.size());
        case TB_GETSTATE:
        case TB_ISBUTTONHIDDEN:
        case TB_ENABLEBUTTON:
        case TB_SETBUTTONINFOA:
        case TB_GETRECT:
            return HandleButton(message, int(wParam), lParam);
        case WM_LBUTTONDOWN:
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP:
            HandleMouse(message, PointOf(lParam));
            return 0;
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        const RECT client = Client();
        FillRect(dc, &client, GetSysColorBrush(COLOR_BTNFACE));
        for (const TBBUTTON& button : buttons) {
            RECT rect = RectOf(button);
            if (IsRectEmpty(&rect))
                continue;
            const bool isDown = isOverHeld && held == button.idCommand;
            const POINT at = { rect.left + margin.cx + isDown, rect.top + margin.cy + isDown };
            DrawEdge(dc, &rect, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
            ImageList_DrawEx(images, button.iBitmap, dc, at.x, at.y, 0, 0, CLR_NONE,
                GetSysColor(COLOR_BTNFACE), button.fsState & TBSTATE_ENABLED ? ILD_NORMAL : ILD_SELECTED);
        }
    }

private:
    static constexpr SIZE margin = { 4, 3 }; // around an image

    LRESULT HandleButton(UINT message, int command, LPARAM lParam)
    {
        const auto button = std::ranges::find(buttons, command, &TBBUTTON::idCommand);
        if (button == buttons.end())
            return message == TB_GETSTATE || message == TB_ISBUTTONHIDDEN ? -1 : FALSE;
        const TBBUTTON before = *button;
        switch (message) {
        case TB_GETSTATE:
            return button->fsState;
        case TB_ISBUTTONHIDDEN:
            return button->fsState & TBSTATE_HIDDEN;
        case TB_GETRECT:
            *reinterpret_cast<RECT*>(lParam) = RectOf(*button);
            break;
        case TB_ENABLEBUTTON:
            button->fsState
                = BYTE(lParam ? button->fsState | TBSTATE_ENABLED : button->fsState & ~TBSTATE_ENABLED);
            break;
        case TB_SETBUTTONINFOA: {
            const auto& info = *reinterpret_cast<const TBBUTTONINFOA*>(lParam);
            button->fsState = info.dwMask & TBIF_STATE ? info.fsState : button->fsState;
            button->iBitmap = info.dwMask & TBIF_IMAGE ? info.iImage : button->iBitmap;
            break;
        }
        }
        if (button->fsState != before.fsState || button->iBitmap != before.iBitmap)
            Repaint();
        return TRUE;
    }

    // Empty for a hidden one: the others close up.
    RECT RectOf(const TBBUTTON& button) const
    {
        constexpr int gap = 2;
        auto isShown = [](const TBBUTTON& each) { return !(each.fsState & TBSTATE_HIDDEN); };
        const SIZE image = ImageSize(images);
        const int width = image.cx + 2 * margin.cx;
        const int left = int(std::count_if(buttons.data(), &button, isShown)) * (width + gap);
        return isShown(button) ? RECT { left, 0, left + width, image.cy + 2 * margin.cy } : RECT {};
    }

    std::optional<int> CommandAt(POINT point) const
    {
        for (const TBBUTTON& button : buttons) {
            const RECT rect = RectOf(button);
            if (button.fsState & TBSTATE_ENABLED && PtInRect(&rect, point))
                return button.idCommand;
        }
        return {};
    }

    void HandleMouse(UINT message, POINT point)
    {
        if (message == WM_LBUTTONDOWN && (held = CommandAt(point)))
            SetCapture(window);
        if (!held)
            return;
        isOverHeld = CommandAt(point) == held;
        Repaint();
        if (message != WM_LBUTTONUP)
            return;
        const int command = *std::exchange(held, std::nullopt);
        ReleaseCapture();
        if (isOverHeld)
            TellParent(WM_COMMAND, MAKEWPARAM(command, BN_CLICKED), reinterpret_cast<LPARAM>(window));
    }

    std::vector<TBBUTTON> buttons;
    HIMAGELIST images = nullptr; // the caller's
    std::optional<int> held; // the command of the button that the mouse went down on
    bool isOverHeld = false;
};

static const SystemClass toolBar(TOOLBARCLASSNAMEA, ControlProcedure<ToolBar>, 0, controlBytes);

}
