// The small window that explains what the pointer rests on.
#include <algorithm>
#include <commctrl/tooltips.h>
#include <vector>
#include <winbase.h>

#include "platform/controls/control.h"
#include "platform/desk/desk.h"
#include "platform/user/classes.h"

namespace Layer {

// For tools with TTF_SUBCLASS no window is subclassed: one hook shows this thread's mouse messages to all
// tips that have such a tool.
static thread_local std::vector<HWND> watchers;
static thread_local HHOOK mouseHook;
constexpr UINT mouseSeen = WM_USER + 200; // beyond all TTM_ numbers: the hook passes on the mouse's message

static LRESULT ShowMouseToTips(int code, WPARAM message, LPARAM seen)
{
    for (size_t i = 0; i < watchers.size(); i++)
        SendMessageA(watchers[i], mouseSeen, message, seen);
    return CallNextHookEx(mouseHook, code, message, seen);
}

static void Watch(HWND tips, bool watches)
{
    std::erase(watchers, tips);
    if (watches)
        watchers.push_back(tips);
    if (!watchers.empty() && !mouseHook)
        mouseHook = SetWindowsHookExA(WH_MOUSE, ShowMouseToTips, nullptr, GetCurrentThreadId());
    else if (watchers.empty() && mouseHook)
        UnhookWindowsHookEx(std::exchange(mouseHook, nullptr));
}

struct ToolKey {
    HWND window = nullptr;
    UINT_PTR id = 0;
    bool operator==(const ToolKey&) const = default;
};

struct Tool {
    ToolKey key;
    UINT flags;
    RECT rect;
    LPARAM parameter;
    ItemText text;

    HWND Place() const { return flags & TTF_IDISHWND ? reinterpret_cast<HWND>(key.id) : key.window; }
    int64_t Area() const
    {
        return flags & TTF_IDISHWND ? INT64_MAX
                                    : int64_t { rect.right - rect.left } * (rect.bottom - rect.top);
    }
};

class ToolTips : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
            SetStyle(WS_CAPTION | WS_CHILD | WS_POPUP, WS_POPUP);
            SetWindowLongA(window, GWL_EXSTYLE, WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_TRANSPARENT);
            return 0;
        case WM_DESTROY:
            Watch(window, false);
            return 0;
        case WM_TIMER:
            TimeHasCome();
            return 0;
        case mouseSeen: {
            const auto& seen = *reinterpret_cast<const MOUSEHOOKSTRUCT*>(lParam);
            SeeMouse(UINT(wParam), seen.hwnd, seen.pt);
            return 0;
        }
        case TTM_RELAYEVENT:
            Relay(*reinterpret_cast<const MSG*>(lParam));
            return 0;
        case TTM_ACTIVATE:
            isActive = wParam != 0;
            Leave();
            return 0;
        case TTM_POP:
            Hide();
            return 0;
        case TTM_SETDELAYTIME:
            (wParam == TTDT_RESHOW ? reshowMs : wParam == TTDT_AUTOPOP ? shownMs : initialMs) = UINT(lParam);
            return 0;
        case TTM_GETTOOLCOUNT:
            ForgetDeadTools();
            return LRESULT(tools.size());
        case TTM_ADDTOOL:
        case TTM_DELTOOL:
        case TTM_NEWTOOLRECT:
        case TTM_GETTOOLINFO:
        case TTM_UPDATETIPTEXT:
            return lParam && HandleTool(message, *reinterpret_cast<TOOLINFOA*>(lParam));
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        RECT rect = Client();
        FillRect(dc, &rect, GetSysColorBrush(COLOR_INFOBK));
        FrameRect(dc, &rect, GetSysColorBrush(COLOR_WINDOWFRAME));
        InflateRect(&rect, -margin.cx, -margin.cy);
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, GetSysColor(COLOR_INFOTEXT));
        const std::string text = Text();
        DrawTextA(dc, text.data(), int(text.size()), &rect, textFormat);
    }

private:
    static constexpr SIZE margin = { 5, 3 };
    static constexpr UINT textFormat = DT_NOPREFIX | DT_WORDBREAK;
    static constexpr UINT timer = 1,
                          lookMs = 100; // finds out that the pointer went to another thread's window

    // The tools

    bool HandleTool(UINT message, TOOLINFOA& info)
    {
        if (message == TTM_ADDTOOL)
            return Add(info);
        Tool* tool = Find({ info.hwnd, info.uId });
        if (!tool)
            return false;
        switch (message) {
        case TTM_DELTOOL:
            if (hot == tool->key)
                Leave();
            std::erase_if(tools, [&](const Tool& other) {
                return other.key == ToolKey { info.hwnd, info.uId };
            });
            break;
        case TTM_NEWTOOLRECT:
            tool->rect = info.rect;
            break;
        case TTM_UPDATETIPTEXT:
            if (tool->text.Set(info.lpszText) && hot == tool->key && isShown)
                Show();
            break;
        case TTM_GETTOOLINFO:
            info.uFlags = tool->flags;
            info.rect = tool->rect;
            info.lParam = tool->parameter;
            CopyText(tool->text.own, info.lpszText, sizeof NMTTDISPINFOA::szText);
            break;
        }
        return true;
    }

    bool Add(const TOOLINFOA& info)
    {
        Tool tool = { { info.hwnd, info.uId }, info.uFlags, info.rect, info.lParam };
        if (!IsWindow(tool.Place()))
            return false;
        tool.text.Set(info.lpszText);
        ForgetDeadTools();
        tools.push_back(std::move(tool));
        if (info.uFlags & TTF_SUBCLASS)
            Watch(window, true);
        return true;
    }

    void ForgetDeadTools()
    {
        std::erase_if(tools, [](const Tool& tool) { return !IsWindow(tool.Place()); });
    }

    Tool* Find(ToolKey key)
    {
        auto tool = std::ranges::find(tools, key, &Tool::key);
        return tool != tools.end() && IsWindow(tool->Place()) ? &*tool : nullptr;
    }

    // Of tools that lie over one another the smallest.
    std::optional<ToolKey> ToolAt(HWND under, POINT point) const
    {
        ScreenToClient(under, &point);
        const Tool* best = nullptr;
        for (const Tool& tool : tools) {
            const bool isHit
                = tool.Place() == under && (tool.flags & TTF_IDISHWND || PtInRect(&tool.rect, point));
            if (isHit && (!best || tool.Area() < best->Area()))
                best = &tool;
        }
        return best ? std::optional(best->key) : std::nullopt;
    }

    // The mouse

    void Relay(const MSG& message)
    {
        POINT point = PointOf(message.lParam);
        ClientToScreen(message.hwnd, &point);
        if (message.message >= WM_MOUSEFIRST && message.message <= WM_MOUSELAST)
            SeeMouse(message.message, message.hwnd, point);
    }

    void SeeMouse(UINT message, HWND under, POINT point)
    {
        const auto tool = isActive ? ToolAt(under, point) : std::nullopt;
        if (message != WM_MOUSEMOVE && message != WM_NCMOUSEMOVE) {
            Hide(); // until the pointer comes to the tool anew
            hot = tool;
        } else if (tool != hot) {
            const UINT delay = isShown ? reshowMs : initialMs;
            Hide();
            hot = tool;
            if (hot)
                SetTimer(window, timer, delay, nullptr);
        }
    }

    void TimeHasCome()
    {
        POINT pointer;
        GetCursorPos(&pointer);
        const HWND under = WindowFromPoint(pointer);
        if (ToolAt(under, pointer) != hot)
            SeeMouse(WM_MOUSEMOVE, under, pointer);
        else if (!isShown && (Has(TTS_ALWAYSTIP) || IsInForeground(under)))
            Show();
        else if (!isShown || GetTickCount() - shownSince >= shownMs)
            Hide();
    }

    static bool IsInForeground(HWND under)
    {
        return under == GetForegroundWindow() || IsChild(GetForegroundWindow(), under);
    }

    // The tip

    std::string TextOf(const Tool& tool) const
    {
        if (!tool.text.isOnRequest)
            return tool.text.own;
        NMTTDISPINFOA request = {
            .hdr = { window, tool.key.id, TTN_GETDISPINFO }, .uFlags = tool.flags, .lParam = tool.parameter
        };
        request.lpszText = request.szText;
        SendMessageA(tool.key.window, WM_NOTIFY, tool.key.id, reinterpret_cast<LPARAM>(&request));
        if (request.lpszText && IS_INTRESOURCE(request.lpszText)) {
            const UINT number = LOWORD(reinterpret_cast<ULONG_PTR>(request.lpszText));
            LoadStringA(request.hinst, number, request.szText, sizeof request.szText);
            return request.szText;
        }
        return request.lpszText ? request.lpszText : "";
    }

    // Below the pointer's arrow, or above it at the screen's lower edge.
    RECT FrameFor(const std::string& text) const
    {
        constexpr int arrow = 20;
        POINT pointer;
        GetCursorPos(&pointer);
        const RECT screen = MonitorAt(pointer).whole;
        const SIZE inside = TextSize(text, textFormat, (screen.right - screen.left) / 2);
        const int width = inside.cx + 2 * margin.cx, height = inside.cy + 2 * margin.cy;
        const int left = std::min(pointer.x, screen.right - width);
        const int top
            = pointer.y + arrow + height <= screen.bottom ? pointer.y + arrow : pointer.y - height - 2;
        return { left, top, left + width, top + height };
    }

    void Show()
    {
        const Tool* tool = hot ? Find(*hot) : nullptr;
        const std::string text = tool ? TextOf(*tool) : "";
        if (text.empty())
            return Hide();
        const RECT frame = FrameFor(text);
        isShown = true;
        shownSince = GetTickCount();
        SetWindowTextA(window, text.c_str());
        SetWindowPos(window, HWND_TOPMOST, frame.left, frame.top, frame.right - frame.left,
            frame.bottom - frame.top, SWP_NOACTIVATE | SWP_SHOWWINDOW | SWP_FRAMECHANGED);
        Repaint();
        SetTimer(window, timer, lookMs, nullptr);
    }

    void Hide()
    {
        KillTimer(window, timer);
        if (std::exchange(isShown, false))
            ShowWindow(window, SW_HIDE);
    }

    void Leave()
    {
        Hide();
        hot.reset();
    }

    std::vector<Tool> tools;
    std::optional<ToolKey> hot; // under the pointer
    UINT initialMs = 500, reshowMs = 100, shownMs = 5000;
    DWORD shownSince = 0;
    bool isActive = true, isShown = false;
};

static const SystemClass toolTips(TOOLTIPS_CLASSA, ControlProcedure<ToolTips>, CS_SAVEBITS, controlBytes);

}
