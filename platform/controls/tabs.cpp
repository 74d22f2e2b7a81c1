// A row of tabs over a frame, in which the parent shows the page of the chosen one.
#include <commctrl/tabs.h>
#include <vector>

#include "platform/controls/control.h"
#include "platform/user/classes.h"

namespace Layer {

class Tabs : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const int index = int(wParam);
        switch (message) {
        case TCM_INSERTITEM:
            return Insert(index, *reinterpret_cast<const TCITEMA*>(lParam));
        case TCM_DELETEITEM:
            return Delete(index);
        case TCM_DELETEALLITEMS:
            while (Delete(0)) { }
            return TRUE;
        case TCM_GETITEMCOUNT:
            return LRESULT(tabs.size());
        case TCM_GETITEM:
            return Describe(index, *reinterpret_cast<TCITEMA*>(lParam));
        case TCM_GETITEMRECT:
            if (Exists(index))
                *reinterpret_cast<RECT*>(lParam) = RectOf(index);
            return Exists(index);
        case TCM_GETCURSEL:
            return selected;
        case TCM_SETCURSEL:
            Repaint();
            return Exists(index) ? std::exchange(selected, index) : -1;
        case TCM_ADJUSTRECT: {
            RECT& rect = *reinterpret_cast<RECT*>(lParam);
            const int outwards = wParam ? 1 : -1;
            InflateRect(&rect, outwards * frameWidth, outwards * frameWidth);
            rect.top -= outwards * RowHeight();
            return 0;
        }
        case WM_NCHITTEST: { // a page that lies behind the tab control gets its clicks
            POINT point = PointOf(lParam);
            ScreenToClient(window, &point);
            return point.y < RowHeight() ? HTCLIENT : HTTRANSPARENT;
        }
        case WM_LBUTTONDOWN:
            Choose(TabAt(PointOf(lParam)));
            return 0;
        case WM_GETDLGCODE:
            return DLGC_WANTARROWS;
        case WM_KEYDOWN:
            if (wParam == VK_LEFT || wParam == VK_RIGHT)
                Choose(selected + (wParam == VK_LEFT ? -1 : 1));
            return 0;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            Repaint();
            return 0;
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        const int saved = SaveDC(dc);
        SparePages(dc);
        RECT body = Client();
        FillRect(dc, &body, GetSysColorBrush(COLOR_BTNFACE));
        body.top = RowHeight();
        DrawEdge(dc, &body, EDGE_RAISED, BF_RECT);
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
        for (int index = 0; Exists(index); index++) {
            if (index != selected)
                PaintTab(dc, index);
        }
        if (Exists(selected))
            PaintTab(dc, selected); // larger, over its neighbours and the frame's edge
        RestoreDC(dc, saved);
    }

private:
    static constexpr int frameWidth = 4, raised = 2, padding = 8;

    struct Tab {
        std::string text;
        LPARAM parameter;
    };

    bool Exists(int index) const { return index >= 0 && index < int(tabs.size()); }
    int RowHeight() const { return TextSize("Ay").cy + 5 + raised; }

    RECT RectOf(int index) const
    {
        RECT rect = { 0, raised, raised, RowHeight() };
        for (size_t i = 0; i <= size_t(index); i++) {
            rect.left = rect.right;
            rect.right += TextSize(tabs[i].text, DT_SINGLELINE).cx + 2 * padding;
        }
        return rect;
    }

    int TabAt(POINT point) const
    {
        for (int index = 0; Exists(index); index++) {
            if (const RECT rect = RectOf(index); PtInRect(&rect, point))
                return index;
        }
        return -1;
    }

    int Insert(int index, const TCITEMA& item)
    {
        if (index < 0)
            return -1;
        index = std::min(index, int(tabs.size()));
        tabs.insert(tabs.begin() + index,
            { item.mask & TCIF_TEXT && item.pszText ? item.pszText : "",
                item.mask & TCIF_PARAM ? item.lParam : 0 });
        selected = tabs.size() == 1 ? 0 : selected + (index <= selected);
        Repaint();
        return index;
    }

    bool Delete(int index)
    {
        if (!Exists(index))
            return false;
        tabs.erase(tabs.begin() + index);
        selected = index == selected ? -1 : selected - (index < selected);
        Repaint();
        return true;
    }

    bool Describe(int index, TCITEMA& item) const
    {
        if (!Exists(index))
            return false;
        if (item.mask & TCIF_TEXT)
            CopyText(tabs[size_t(index)].text, item.pszText, item.cchTextMax);
        if (item.mask & TCIF_PARAM)
            item.lParam = tabs[size_t(index)].parameter;
        return true;
    }

    void Choose(int index)
    {
        if (!Exists(index))
            return;
        SetFocus(window);
        if (index == selected || TellByNotify(TCN_SELCHANGING))
            return;
        selected = index;
        Repaint();
        TellByNotify(TCN_SELCHANGE);
    }

    // The pages, siblings of the tab control, aren't painted over, wherever they stand in the z-order.
    void SparePages(HDC dc) const
    {
        for (HWND other = GetWindow(window, GW_HWNDFIRST); other; other = GetWindow(other, GW_HWNDNEXT)) {
            RECT rect;
            if (other == window || !IsWindowVisible(other) || !GetWindowRect(other, &rect))
                continue;
            MapWindowPoints(nullptr, window, reinterpret_cast<POINT*>(&rect), 2);
            const HRGN covered = CreateRectRgn(rect.left, rect.top, rect.right, rect.bottom);
            ExtSelectClipRgn(dc, covered, RGN_DIFF);
            DeleteObject(covered);
        }
    }

    void PaintTab(HDC dc, int index) const
    {
        RECT rect = RectOf(index), text = rect;
        if (index == selected) {
            InflateRect(&rect, raised, raised);
            OffsetRect(&text, 0, -1);
        }
        FillRect(dc, &rect, GetSysColorBrush(COLOR_BTNFACE));
        DrawEdge(dc, &rect, EDGE_RAISED, BF_LEFT | BF_TOP | BF_RIGHT);
        const std::string& name = tabs[size_t(index)].text;
        OffsetRect(&text, 0, 1);
        DrawTextA(dc, name.data(), int(name.size()), &text, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        InflateRect(&text, -2, -1);
        if (index == selected && HasFocus())
            DrawFocusRect(dc, &text);
    }

    std::vector<Tab> tabs;
    int selected = -1;
};

static const SystemClass tabs(WC_TABCONTROLA, ControlProcedure<Tabs>, CS_HREDRAW | CS_VREDRAW, controlBytes);

}
