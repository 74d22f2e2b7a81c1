#include "kest/lessons/events/ask/menuwindow.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/ask/menubuttons.h"
#include "kest/lessons/events/ask/menulayout.h"

#include <algorithm>
#include <utility>

namespace {

class MenuWindow : public DisplayWindow {
public:
    explicit MenuWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        closingMessage = 0;
        if (view.menu.fill.type == MenuFill::grey)
            view.menu.fill.color = menuGrey; // the colour dialog is to begin with it
        if (role == WindowRole::test)
            beforeTest = view.menu;
        YLPE_MenuInitLayout(view.menu);
        MakeScrollFaces(window);
        SettleMenu(view);
    }

    bool Turn(bool isDown)
    {
        if (view.hasScrollButtons)
            Scroll(isDown ? 1 : -1);
        return view.hasScrollButtons;
    }

private:
    LessonRect& Rect() override { return view.menu.rect; }
    OpenMenu& State() { return event->state.Own<OpenMenu>(); }

    void Paint(HDC dc) override
    {
        RECT wanted {};
        GetClipBox(dc, &wanted);
        MenuCanvas canvas(MenuRect::Of(wanted));
        DrawMenu(canvas, view);
        canvas.ShowOn(dc);
    }

    void Closing() override
    {
        FreeScrollFaces(window);
        if (role == WindowRole::test)
            view.menu = beforeTest; // the measured sizes would leave no room for later items
        if (role != WindowRole::lesson)
            SendMessageA(engine.eventDialog, refreshMessage, 0, 0); // the first layout may have set sizes
    }

    // Before a transparent menu is first painted, its window still shows the pixels of what lies below.
    void CopyScreen()
    {
        constexpr int largest = 4096;
        RenewBeneath(window);
        const MenuRect client = view.Client();
        screenCopy.emplace(
            MenuRect { 0, 0, std::min(client.right, largest), std::min(client.bottom, largest) });
        const HDC dc = GetDC(window);
        BitBlt(screenCopy->dc, 0, 0, client.Width(), client.Height(), dc, 0, 0, SRCCOPY);
        ReleaseDC(window, dc);
        view.screenCopy = screenCopy->dc;
    }

    void Scroll(int step)
    {
        if (State().isHeld || !YLPE_MenuItemAt(view.menu, view.scrollPosition + step))
            return;
        view.scrollPosition += step;
        view.highlighted = -1;
        SettleMenu(view);
        InvalidateRect(window, nullptr, FALSE);
    }

    // A held button goes on scrolling, first after a moment. It is drawn pressed while the mouse is on it.
    void FollowButton(const DRAWITEMSTRUCT& button)
    {
        constexpr UINT firstDelay = 400;
        DrawScrollButton(window, button);
        const int pressed
            = button.itemState & ODS_SELECTED && !(button.itemState & ODS_DISABLED) ? int(button.CtlID) : 0;
        if (!pressed && int(button.CtlID) != heldButton)
            return; // the other button, which scrolling has enabled
        if (!pressed)
            KillTimer(window, holdTimer);
        else if (!heldButton) {
            SetTimer(window, holdTimer, firstDelay, nullptr);
            hasScrolledOn = false;
        }
        heldButton = pressed;
    }

    void ScrollOn()
    {
        constexpr UINT nextDelay = 100;
        SetTimer(window, holdTimer, nextDelay, nullptr);
        hasScrolledOn = true;
        ScrollBy(heldButton);
    }

    void ScrollBy(int button) { Scroll(button == scrollUpButton ? -1 : 1); }

    void Press(POINT point)
    {
        if (role == WindowRole::position) {
            YLPE_MenuLayoutBeginDrag(view, mouse, point);
            SetCapture(window);
        } else if (view.menu.isMovable && view.highlighted < 0) {
            ClientToScreen(window, &point);
            SendMessageA(window, WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(point.x, point.y));
        }
    }

    // In a test a click anywhere is the end of it.
    void Release()
    {
        const int chosen = YLPE_MenuMouseUp(view, mouse);
        if (role == WindowRole::position) {
            ReleaseCapture();
        } else if (chosen >= 0 || role == WindowRole::test) {
            State().chosen = chosen;
            DestroyWindow(window);
        }
    }

    // The window may have come up under a mouse that rests, so a click is a move too.
    void FollowMouse(UINT message, LPARAM lParam)
    {
        if (State().isHeld)
            return;
        const POINT point = { SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)) };
        YLPE_MenuMouseMove(view, mouse, point);
        SetCursor(LoadCursorA(nullptr, mouse.Cursor()));
        if (message == WM_LBUTTONUP)
            Release();
        else if (message != WM_MOUSEMOVE)
            Press(point);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_MOUSEMOVE:
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
        case WM_LBUTTONUP:
            FollowMouse(message, lParam);
            return 0;
        case WM_SETCURSOR:
            if (HWND(wParam) != window || LOWORD(lParam) != HTCLIENT)
                break;
            SetCursor(LoadCursorA(nullptr, mouse.Cursor()));
            return TRUE;
        case WM_COMMAND: // with any code: the second of two quick clicks has its own
            if (const int button = LOWORD(wParam); button == scrollUpButton || button == scrollDownButton) {
                if (!std::exchange(hasScrolledOn, false))
                    ScrollBy(button);
            }
            return 0;
        case WM_DRAWITEM:
            FollowButton(*reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
            return TRUE;
        case WM_TIMER:
            if (wParam != holdTimer)
                break;
            ScrollOn();
            return 0;
        case WM_SIZE:
            SettleMenu(view);
            [[fallthrough]];
        case WM_MOVE:
        case WM_SHOWWINDOW:
            view.screenCopy = nullptr;
            InvalidateRect(window, nullptr, FALSE);
            break;
        case WM_PAINT:
            if (view.menu.fill.type == MenuFill::seeThrough && role != WindowRole::position
                && !view.screenCopy)
                CopyScreen();
            break;
        }
        return {};
    }

    MenuView view { window, event->As<YLPE_MenuEvData>(), State().tile };
    YLPE_MenuEvData beforeTest;
    MenuMouse mouse { role == WindowRole::position };
    std::optional<MenuCanvas> screenCopy;

    static constexpr UINT_PTR holdTimer = 1;
    int heldButton = 0;
    bool hasScrolledOn = false; // while the button was held, so its release scrolls no further
};

}

const DLGPROC YLPE_MenuEvWndProc = DisplayWindow::Procedure<MenuWindow>;

bool TurnMenuAt(POINT onScreen, bool isDown)
{
    for (HWND window = WindowFromPoint(onScreen); window; window = GetParent(window)) {
        if (auto* menu = dynamic_cast<MenuWindow*>(DisplayWindow::Of(window)))
            return menu->Turn(isDown);
    }
    return false;
}
