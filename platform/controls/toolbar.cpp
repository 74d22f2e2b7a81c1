// Rows of buttons with images, each of which sends its command.
#include <algorithm>
#include <vector>

#include "platform/controls/bar.h"
#include "platform/controls/imagelist.h"
#include "platform/user/classes.h"

namespace Layer {

constexpr UINT takeImages = WM_USER + 200; // beyond all TB_ numbers: gives the tool bar images to own

class ToolBar : public Bar {
public:
    using Bar::Bar;
    ~ToolBar() override { ImageList_Destroy(ownImages); }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            SetStyle(0, WS_CLIPCHILDREN);
            if (Has(TBSTYLE_TOOLTIPS))
                MakeTips();
            return 0;
        case WM_SIZE:
        case TB_AUTOSIZE:
            Arrange();
            return 0;
        case takeImages:
            ownImages = reinterpret_cast<HIMAGELIST>(lParam);
            [[fallthrough]];
        case TB_SETIMAGELIST: {
            const HIMAGELIST previous = std::exchange(images, reinterpret_cast<HIMAGELIST>(lParam));
            Arrange();
            return reinterpret_cast<LRESULT>(previous);
        }
        case TB_ADDBUTTONSA:
            for (const TBBUTTON& button : std::span(reinterpret_cast<const TBBUTTON*>(lParam), wParam))
                buttons.push_back({ button });
            Arrange();
            return TRUE;
        case TB_BUTTONCOUNT:
            return LRESULT(buttons.size());
        case TB_GETTOOLTIPS:
            return reinterpret_cast<LRESULT>(tips);
        case TB_GETITEMRECT:
            if (wParam < buttons.size())
                *reinterpret_cast<RECT*>(lParam) = buttons[wParam].rect;
            return wParam < buttons.size();
        case TB_GETSTATE:
        case TB_GETBITMAP:
        case TB_ISBUTTONENABLED:
        case TB_ISBUTTONCHECKED:
        case TB_ISBUTTONHIDDEN:
            return Find(int(wParam)) ? Ask(message, *Find(int(wParam))) : -1;
        case TB_GETRECT:
        case TB_ENABLEBUTTON:
        case TB_CHECKBUTTON:
        case TB_HIDEBUTTON:
        case TB_CHANGEBITMAP:
        case TB_SETBUTTONINFOA:
            if (Button* button = Find(int(wParam)))
                return HandleButton(message, *button, lParam), TRUE;
            return FALSE;
        case WM_LBUTTONDOWN:
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP:
            HandleMouse(message, PointOf(lParam));
            return 0;
        case WM_CAPTURECHANGED:
            held.reset();
            Repaint();
            return 0;
        }
        return HandleShared(message, wParam, lParam);
    }

    void Paint(HDC dc) override
    {
        RECT client = Client();
        FillRect(dc, &client, GetSysColorBrush(COLOR_BTNFACE));
        if (!Has(CCS_NODIVIDER))
            DrawEdge(dc, &client, EDGE_ETCHED, BF_TOP);
        for (const Button& button : buttons) {
            RECT rect = button.rect;
            if (IsRectEmpty(&rect) || button.IsSeparator())
                continue;
            const bool isDown = (isOverHeld && held == button.idCommand) || button.fsState & TBSTATE_CHECKED;
            const POINT at = { rect.left + margin.cx + isDown, rect.top + margin.cy + isDown };
            DrawEdge(dc, &rect, isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);
            if (button.fsState & TBSTATE_ENABLED)
                ImageList_Draw(images, button.iBitmap, dc, at.x, at.y, ILD_TRANSPARENT);
            else
                PaintPale(dc, button.iBitmap, at);
        }
    }

private:
    static constexpr SIZE margin = { 4, 3 }; // around an image
    static constexpr int separatorWidth = 8, dividerHeight = 4, rowGap = 2;

    struct Button : TBBUTTON {
        RECT rect; // empty for a hidden button: the next one takes its place
        bool IsSeparator() const { return fsStyle & TBSTYLE_SEP; }
    };

    Button* Find(int command)
    {
        for (Button& button : buttons) {
            if (button.idCommand == command && !button.IsSeparator())
                return &button;
        }
        return nullptr;
    }

    static LRESULT Ask(UINT message, const Button& button)
    {
        switch (message) {
        case TB_GETBITMAP:
            return button.iBitmap;
        case TB_ISBUTTONENABLED:
            return button.fsState & TBSTATE_ENABLED;
        case TB_ISBUTTONCHECKED:
            return button.fsState & TBSTATE_CHECKED;
        case TB_ISBUTTONHIDDEN:
            return button.fsState & TBSTATE_HIDDEN;
        }
        return button.fsState;
    }

    void HandleButton(UINT message, Button& button, LPARAM lParam)
    {
        const TBBUTTON before = button;
        auto set
            = [&](int bit) { button.fsState = BYTE(lParam ? button.fsState | bit : button.fsState & ~bit); };
        switch (message) {
        case TB_GETRECT:
            *reinterpret_cast<RECT*>(lParam) = button.rect;
            break;
        case TB_ENABLEBUTTON:
            set(TBSTATE_ENABLED);
            break;
        case TB_CHECKBUTTON:
            set(TBSTATE_CHECKED);
            break;
        case TB_HIDEBUTTON:
            set(TBSTATE_HIDDEN);
            break;
        case TB_CHANGEBITMAP:
            button.iBitmap = int(lParam);
            break;
        case TB_SETBUTTONINFOA: {
            const auto& info = *reinterpret_cast<const TBBUTTONINFOA*>(lParam);
            button.fsState = info.dwMask & TBIF_STATE ? info.fsState : button.fsState;
            button.iBitmap = info.dwMask & TBIF_IMAGE ? info.iImage : button.iBitmap;
            break;
        }
        }
        if (button.fsState != before.fsState || button.iBitmap != before.iBitmap)
            Arrange();
    }

    void Arrange()
    {
        const SIZE image = ImageSize(images);
        const SIZE size = { image.cx + 2 * margin.cx, image.cy + 2 * margin.cy };
        const int room = Has(TBSTYLE_WRAPABLE) ? AlignedWidth() : INT32_MAX;
        POINT at = { 0, Has(CCS_NODIVIDER) ? 0 : dividerHeight };
        for (Button& button : buttons) {
            const int width = button.IsSeparator() ? separatorWidth : size.cx;
            button.rect = {};
            if (!(button.fsState & TBSTATE_HIDDEN)) {
                if (at.x > 0 && at.x + width > room && !button.IsSeparator())
                    at = { 0, at.y + size.cy + rowGap };
                button.rect = { at.x, at.y, at.x + width, at.y + size.cy };
                at.x += width;
            }
            if (!button.IsSeparator())
                SetTip(UINT_PTR(button.idCommand), button.rect, LPSTR_TEXTCALLBACKA);
        }
        Repaint();
        Align(Edge::Top, at.y + size.cy + rowGap);
    }

    // The image of a disabled button: in greys, and closer to the colour of the bar.
    void PaintPale(HDC dc, int index, POINT at) const
    {
        const auto list = FindImageList(images);
        if (!list || !list->Has(index))
            return;
        Sprite pale = list->images[size_t(index)];
        for (uint32_t& pixel : pale.pixels) {
            const uint32_t sum = (pixel & 0xFF) + (pixel >> 8 & 0xFF) + (pixel >> 16 & 0xFF);
            pixel = pixel ? (pixel & 0xFF000000) | (140 + sum / 8) * 0x010101 : 0;
        }
        DrawSprite(dc, at.x, at.y, pale);
    }

    std::optional<int> CommandAt(POINT point) const
    {
        for (const Button& button : buttons) {
            if (button.fsState & TBSTATE_ENABLED && !button.IsSeparator() && PtInRect(&button.rect, point))
                return button.idCommand;
        }
        return {};
    }

    void HandleMouse(UINT message, POINT point)
    {
        if (message == WM_LBUTTONDOWN && CommandAt(point)) {
            SetCapture(window);
            held = CommandAt(point);
        }
        if (!held)
            return;
        isOverHeld = CommandAt(point) == held;
        Repaint();
        if (message != WM_LBUTTONUP)
            return;
        const int command = *std::exchange(held, std::nullopt);
        ReleaseCapture();
        if (!isOverHeld)
            return;
        if (Button* button = Find(command); button->fsStyle & TBSTYLE_CHECK)
            button->fsState ^= TBSTATE_CHECKED;
        TellParent(WM_COMMAND, MAKEWPARAM(command, BN_CLICKED), reinterpret_cast<LPARAM>(window));
    }

    std::vector<Button> buttons;
    HIMAGELIST images = nullptr, ownImages = nullptr;
    std::optional<int> held; // the command of the button that the mouse went down on
    bool isOverHeld = false;
};

static const SystemClass toolBar(TOOLBARCLASSNAMEA, ControlProcedure<ToolBar>, 0, controlBytes);

}

HWND CreateToolbarEx(HWND parent, DWORD style, UINT id, int, HINSTANCE library, UINT_PTR bitmap,
    const TBBUTTON* buttons, int count, int, int, int pictureWidth, int, UINT)
{
    RECT room = {};
    GetClientRect(parent, &room);
    const HWND bar = CreateWindowExA(0, TOOLBARCLASSNAMEA, "", style | WS_CHILD, 0, 0, room.right, 0, parent,
        reinterpret_cast<HMENU>(uintptr_t { id }), library, nullptr);
    if (!bar)
        return nullptr;
    const HIMAGELIST images = ImageList_LoadImageA( // programs' pictures have this grey behind them
        library, MAKEINTRESOURCEA(int(bitmap)), pictureWidth, 0, RGB(192, 192, 192), IMAGE_BITMAP, 0);
    SendMessageA(bar, Layer::takeImages, 0, reinterpret_cast<LPARAM>(images));
    SendMessageA(bar, TB_ADDBUTTONSA, WPARAM(count), reinterpret_cast<LPARAM>(buttons));
    return bar;
}
