#include "platform/user/menus/tracking.h"

#include <cstdlib>
#include <optional>

#include "platform/base/codepage.h"
#include "platform/user/dialog.h"
#include "platform/user/input.h"
#include "platform/user/keyboard.h"
#include "platform/user/menus/looks.h"
#include "platform/user/modal.h"

namespace Layer {

class MenuTracking {
public:
    // The first menu is the owner's bar, or a pop-up that opens at a point.
    MenuTracking(HWND owner, HMENU first, std::optional<POINT> popupAt, UINT flags)
        : owner(owner)
        , flags(flags)
        , hasBar(!popupAt)
        , open { first }
    {
        GetCursorPos(&start);
        Tell(WM_ENTERMENULOOP, !hasBar, 0);
        Tell(WM_INITMENU, reinterpret_cast<WPARAM>(first), 0);
        if (hasBar)
            return;
        Tell(WM_INITMENUPOPUP, reinterpret_cast<WPARAM>(first), 0);
        ShowMenuPopup(first, owner, *popupAt, *popupAt);
    }

    void Press(POINT point)
    {
        hasMoved = true;
        const auto hit = ItemAt(point);
        if (hit && !(IsBar(hit->level) && open.size() > 1 && Marked(0) == hit->index))
            Point(*hit);
        else
            isDone = true; // beside all menus, or on the name of the open one
    }

    void Type(char letter)
    {
        const Menu menu = CopyOfMenu(open.back());
        for (int index = 0; const MenuItem* item = menu.At(index); index++) {
            if (MarkedLetter(item->text) == LowerCase(letter)) {
                Mark(Top(), index);
                return Enter();
            }
        }
        MessageBeep(0);
        isDone = IsBar(Top()) && Marked(0) == noItem;
    }

    // To the next item that is no separator, round the ends.
    void Step(size_t level, int direction)
    {
        const Menu menu = CopyOfMenu(open[level]);
        const int count = int(menu.items.size());
        int index = menu.marked == noItem && direction < 0 ? 0 : menu.marked;
        for (int tried = 0; tried < count; tried++) {
            index = (index + direction + count) % count;
            if (!menu.At(index)->IsSeparator())
                return Mark(level, index);
        }
    }

    // The command that was chosen; 0 for none.
    UINT Run()
    {
        const HWND active = GetActiveWindow();
        SetCapture(owner);
        SetCursor(LoadCursorA(nullptr, IDC_ARROW));
        RunModal([&] { return !isDone && GetCapture() == owner && GetActiveWindow() == active; },
            [&](const MSG& message) { return Take(message); });
        if (GetCapture() == owner)
            ReleaseCapture();
        Mark(0, noItem);
        HideMenuPopup(open[0]);
        Tell(WM_EXITMENULOOP, !hasBar, 0);
        if (chosen && !(flags & TPM_RETURNCMD))
            PostMessageA(owner, WM_COMMAND, MAKEWPARAM(int(chosen), 0), 0);
        return chosen;
    }

private:
    struct Hit {
        size_t level;
        int index;
    };

    size_t Top() const { return open.size() - 1; }
    bool IsBar(size_t level) const { return hasBar && level == 0; }
    int Marked(size_t level) const { return CopyOfMenu(open[level]).marked; }

    MenuItem MarkedItem() const
    {
        const Menu menu = CopyOfMenu(open.back());
        return menu.At(menu.marked) ? *menu.At(menu.marked) : MenuItem { MF_SEPARATOR };
    }

    void Tell(UINT message, WPARAM wParam, LPARAM lParam) const
    {
        if (!(flags & TPM_NONOTIFY))
            SendMessageA(owner, message, wParam, lParam);
    }

    std::optional<Hit> ItemAt(POINT point) const
    {
        for (size_t level = open.size(); level-- > 0;) {
            const std::vector<RECT> rects = MenuItemRects(owner, open[level]);
            for (size_t index = 0; index < rects.size(); index++) {
                if (PtInRect(&rects[index], point))
                    return Hit { level, int(index) };
            }
        }
        return {};
    }

    // Marks an item, and closes the menus that were opened from its level.
    void Mark(size_t level, int index)
    {
        for (; Top() > level; open.pop_back())
            HideMenuPopup(open.back());
        MarkMenuItem(owner, open[level], index, false);
    }

    bool OpenMarked()
    {
        const MenuItem item = MarkedItem();
        const int index = Marked(Top());
        RECT from;
        if (!item.submenu || !item.IsEnabled() || !GetMenuItemRect(owner, open.back(), UINT(index), &from))
            return false;
        MarkMenuItem(owner, open.back(), index, true);
        Tell(WM_INITMENUPOPUP, reinterpret_cast<WPARAM>(item.submenu), index);
        if (IsBar(Top()))
            ShowMenuPopup(item.submenu, owner, { from.left, from.bottom }, { from.right, from.top });
        else
            ShowMenuPopup(item.submenu, owner, { from.right, from.top - popupBorder },
                { from.left, from.bottom + popupBorder });
        open.push_back(item.submenu);
        return true;
    }

    void Point(Hit hit)
    {
        if (Top() > hit.level && Marked(hit.level) == hit.index)
            return Mark(hit.level + 1, noItem);
        Mark(hit.level, hit.index);
        OpenMarked();
    }

    void ChooseMarked()
    {
        const MenuItem item = MarkedItem();
        if (!item.IsEnabled() || item.submenu)
            return;
        chosen = item.command;
        isDone = true;
    }

    void Enter()
    {
        if (OpenMarked())
            Step(Top(), 1);
        else
            ChooseMarked();
    }

    void Leave()
    {
        if (Top() == 0)
            isDone = true;
        else
            Mark(Top() - 1, Marked(Top() - 1));
    }

    void StepAlongBar(int direction)
    {
        if (!hasBar)
            return;
        const bool wasOpen = Top() > 0;
        Step(0, direction);
        if (wasOpen && OpenMarked())
            Step(Top(), 1);
    }

    void PressKey(const MSG& message)
    {
        switch (message.wParam) {
        case VK_MENU:
        case VK_F10:
            if (!(message.lParam & 1 << 30)) // not the repetition of the key that opened the menu
                isDone = true;
            return;
        case VK_ESCAPE:
            return Leave();
        case VK_RETURN:
            return Enter();
        case VK_UP:
        case VK_DOWN:
            if (!IsBar(Top()) || OpenMarked())
                Step(Top(), message.wParam == VK_DOWN ? 1 : -1);
            return;
        case VK_LEFT:
            return Top() > (hasBar ? 1 : 0) ? Leave() : StepAlongBar(-1);
        case VK_RIGHT:
            return !IsBar(Top()) && OpenMarked() ? Step(Top(), 1) : StepAlongBar(1);
        }
        if (const char letter = CharacterOf(message))
            Type(letter);
    }

    void Move(POINT point)
    {
        constexpr int tremble = 4;
        hasMoved = hasMoved || std::abs(point.x - start.x) > tremble || std::abs(point.y - start.y) > tremble;
        const auto hit = ItemAt(point);
        if (hit && IsBar(hit->level) && Top() == 0)
            Mark(0, hit->index);
        else if (hit)
            Point(*hit);
        else if (!IsBar(Top()))
            Mark(Top(), noItem);
    }

    // The release after the press that opened a pop-up chooses nothing, unless the mouse has moved.
    void Release(POINT point)
    {
        const auto hit = ItemAt(point);
        if (hasMoved && hit && hit->level == Top()) {
            Mark(hit->level, hit->index);
            ChooseMarked();
        }
    }

    // Releases of keys go on to the windows, which may have seen the presses.
    bool Take(const MSG& message)
    {
        const UINT what = message.message;
        if (what == WM_KEYDOWN || what == WM_SYSKEYDOWN)
            PressKey(message);
        else if (what == WM_MOUSEMOVE)
            Move(message.pt);
        else if (IsPress(what) || what == WM_LBUTTONDBLCLK || what == WM_RBUTTONDBLCLK)
            Press(message.pt);
        else if (what == WM_LBUTTONUP || (what == WM_RBUTTONUP && flags & TPM_RIGHTBUTTON))
            Release(message.pt);
        else
            return what == WM_SYSKEYUP || (what >= WM_MOUSEFIRST && what <= WM_MOUSELAST);
        return true;
    }

    const HWND owner;
    const UINT flags;
    const bool hasBar;
    std::vector<HMENU> open; // each from the marked item of the one before
    POINT start;
    UINT chosen = 0;
    bool hasMoved = false, isDone = false;
};

void TrackMenuBarByMouse(HWND window, POINT pressed)
{
    MenuTracking tracking(window, GetMenu(window), {}, 0);
    tracking.Press(pressed);
    tracking.Run();
}

void TrackMenuBarByKey(HWND window, char letter)
{
    if (GetMenuItemCount(GetMenu(window)) < 1)
        return;
    MenuTracking tracking(window, GetMenu(window), {}, 0);
    if (letter)
        tracking.Type(letter);
    else
        tracking.Step(0, 1);
    tracking.Run();
}

}

BOOL TrackPopupMenu(HMENU menu, UINT flags, int x, int y, int, HWND owner, const RECT*)
{
    if (!IsMenu(menu) || !IsWindow(owner) || Layer::CopyOfMenu(menu).popup)
        return FALSE;
    const UINT chosen = Layer::MenuTracking(owner, menu, POINT { x, y }, flags).Run();
    return flags & TPM_RETURNCMD ? BOOL(chosen) : TRUE;
}
