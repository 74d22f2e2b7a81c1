// The line of texts at the foot of a window.
#include <vector>

#include "platform/controls/bar.h"
#include "platform/user/classes.h"

namespace Layer {

class StatusBar : public Bar {
public:
    using Bar::Bar;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
            parts[0].text = Text();
            SetStyle(WS_BORDER, WS_CLIPSIBLINGS); // its parts have the borders
            if (Has(SBT_TOOLTIPS))
                MakeTips();
            [[fallthrough]];
        case WM_SIZE:
            Align(Edge::Bottom, TextSize("Ay").cy + 5);
            PartsChanged();
            return 0;
        case WM_SETTEXT:
            return HandlePart(SB_SETTEXTA, 0, lParam);
        case SB_SETPARTS:
            return SetParts(wParam, reinterpret_cast<const int*>(lParam));
        case SB_GETPARTS:
            for (size_t i = 0; lParam && i < std::min(wParam, parts.size()); i++)
                reinterpret_cast<int*>(lParam)[i] = parts[i].right;
            return LRESULT(parts.size());
        case SB_SETTEXTA:
        case SB_GETTEXTA:
        case SB_GETTEXTLENGTHA:
        case SB_GETRECT:
        case SB_SETTIPTEXTA:
            return LOBYTE(wParam) < parts.size() ? HandlePart(message, wParam, lParam) : 0;
        }
        return HandleShared(message, wParam, lParam);
    }

    void Paint(HDC dc) override
    {
        const RECT client = Client();
        FillRect(dc, &client, GetSysColorBrush(COLOR_BTNFACE));
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
        for (size_t i = 0; i < parts.size(); i++) {
            const Part& part = parts[i];
            RECT rect = RectOf(i);
            if (IsRectEmpty(&rect))
                continue;
            if (!(part.look & SBT_NOBORDERS))
                DrawEdge(dc, &rect, part.look & SBT_POPOUT ? BDR_RAISEDINNER : BDR_SUNKENOUTER, BF_RECT);
            InflateRect(&rect, -2, -1);
            DrawTextA(
                dc, part.text.data(), int(part.text.size()), &rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
        }
    }

private:
    static constexpr int gap = 2;

    struct Part {
        int right = -1, look = 0;
        std::string text, tip;
    };

    RECT RectOf(size_t index) const
    {
        const RECT client = Client();
        auto rightOf = [&](size_t i) { return parts[i].right == -1 ? client.right : parts[i].right; };
        return { index ? rightOf(index - 1) + gap : 0, gap, rightOf(index), client.bottom };
    }

    bool SetParts(size_t count, const int* edges)
    {
        if (!edges || count < 1 || count > 256)
            return false;
        for (size_t i = count; i < parts.size(); i++)
            SetTip(i, {}, "");
        parts.resize(count);
        for (size_t i = 0; i < count; i++)
            parts[i].right = edges[i];
        PartsChanged();
        return true;
    }

    void PartsChanged()
    {
        for (size_t i = 0; i < parts.size(); i++)
            SetTip(i, RectOf(i), parts[i].tip.c_str());
        Repaint();
    }

    LRESULT HandlePart(UINT message, WPARAM wParam, LPARAM lParam)
    {
        Part& part = parts[LOBYTE(wParam)];
        const RECT rect = RectOf(LOBYTE(wParam));
        const char* text = lParam ? reinterpret_cast<const char*>(lParam) : "";
        switch (message) {
        case SB_SETTEXTA:
            if (std::exchange(part.look, int(wParam & 0xFF00)) != int(wParam & 0xFF00) || part.text != text) {
                part.text = text;
                InvalidateRect(window, &rect, FALSE);
            }
            return TRUE;
        case SB_SETTIPTEXTA:
            part.tip = text;
            PartsChanged();
            return TRUE;
        case SB_GETRECT:
            *reinterpret_cast<RECT*>(lParam) = rect;
            return TRUE;
        case SB_GETTEXTA:
            CopyText(part.text, reinterpret_cast<LPSTR>(lParam), int(part.text.size()) + 1);
        }
        return MAKELONG(int(part.text.size()), part.look);
    }

    std::vector<Part> parts = std::vector<Part>(1);
};

static const SystemClass statusBar(STATUSCLASSNAMEA, ControlProcedure<StatusBar>, 0, controlBytes);

}

HWND CreateStatusWindowA(LONG style, LPCSTR text, HWND parent, UINT id)
{
    return CreateWindowExA(0, STATUSCLASSNAMEA, text, DWORD(style), 0, 0, 0, 0, parent,
        reinterpret_cast<HMENU>(uintptr_t { id }), nullptr, nullptr);
}
