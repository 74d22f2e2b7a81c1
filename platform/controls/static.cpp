// Labels, pictures and plain areas.
#include "platform/controls/control.h"
#include "platform/user/classes.h"

namespace Layer {

class Label : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        switch (message) {
        case WM_CREATE:
            LoadPicture(reinterpret_cast<const CREATESTRUCTA*>(lParam));
            return 0;
        case WM_NCHITTEST:
            if (!Has(SS_NOTIFY))
                return HTTRANSPARENT;
            return {};
        case WM_LBUTTONDOWN:
            TellByCommand(STN_CLICKED);
            return 0;
        case WM_LBUTTONDBLCLK:
            TellByCommand(STN_DBLCLK);
            return 0;
        case WM_SETTEXT:
            DefWindowProcA(window, message, wParam, lParam);
            Repaint();
            return TRUE;
        case WM_GETDLGCODE:
            return DLGC_STATIC;
        case STM_SETICON:
            return SetPicture(reinterpret_cast<HANDLE>(wParam));
        case STM_SETIMAGE:
            return SetPicture(reinterpret_cast<HANDLE>(lParam));
        case STM_GETICON:
        case STM_GETIMAGE:
            return reinterpret_cast<LRESULT>(picture);
        }
        return {};
    }

    void Paint(HDC dc) override
    {
        RECT rect = Client();
        HBRUSH back = AskColors(dc, WM_CTLCOLORSTATIC);
        if (Kind() == SS_OWNERDRAW) {
            UINT id = UINT(GetDlgCtrlID(window));
            DRAWITEMSTRUCT item = { ODT_STATIC, id, 0, ODA_DRAWENTIRE, 0, window, dc, rect, 0 };
            TellParent(WM_DRAWITEM, id, reinterpret_cast<LPARAM>(&item));
            return;
        }
        FillRect(dc, &rect, Kind() == SS_BLACKRECT ? GetSysColorBrush(COLOR_WINDOWFRAME) : back);
        if (Has(SS_SUNKEN))
            DrawEdge(dc, &rect, BDR_SUNKENOUTER, BF_RECT | BF_ADJUST);
        if (Kind() == SS_ICON)
            DrawIcon(dc, 0, 0, HICON(picture));
        else if (Kind() == SS_BITMAP)
            PaintBitmap(dc, rect);
        else if (Kind() != SS_BLACKRECT)
            PaintText(dc, rect);
    }

private:
    int Kind() const { return int(Style() & 0x1F); }

    // The title of an icon's or a bitmap's window is its name in the resources: "#200" or a word.
    void LoadPicture(const CREATESTRUCTA* created)
    {
        LPCSTR name = created->lpszName;
        if (!name || !*name || (Kind() != SS_ICON && Kind() != SS_BITMAP))
            return;
        if (*name == '#')
            name = MAKEINTRESOURCEA(atoi(name + 1));
        if (Kind() == SS_BITMAP)
            SetPicture(LoadBitmapA(created->hInstance, name));
        else
            SetPicture(LoadIconA(created->hInstance, name));
    }

    SIZE PictureSize() const
    {
        BITMAP bitmap;
        if (Kind() == SS_BITMAP && GetObjectA(picture, sizeof bitmap, &bitmap))
            return { bitmap.bmWidth, bitmap.bmHeight };
        return { GetSystemMetrics(SM_CXICON), GetSystemMetrics(SM_CYICON) };
    }

    // The window takes its picture's size, unless the picture is to be centred in it.
    LRESULT SetPicture(HANDLE next)
    {
        HANDLE previous = std::exchange(picture, next);
        if (picture && !Has(SS_CENTERIMAGE)) {
            auto [width, height] = PictureSize();
            SetWindowPos(window, nullptr, 0, 0, width, height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        }
        Repaint();
        return reinterpret_cast<LRESULT>(previous);
    }

    void PaintBitmap(HDC dc, const RECT& rect) const
    {
        auto [width, height] = PictureSize();
        HDC source = CreateCompatibleDC(dc);
        {
            Selection selected(source, picture);
            bool isCentred = Has(SS_CENTERIMAGE);
            int x = isCentred ? (rect.right - width) / 2 : 0, y = isCentred ? (rect.bottom - height) / 2 : 0;
            BitBlt(dc, x, y, width, height, source, 0, 0, SRCCOPY);
        }
        DeleteDC(source);
    }

    void PaintText(HDC dc, const RECT& rect) const
    {
        constexpr DWORD breaksLikeEdits = 0x2000;
        UINT format = DT_EXPANDTABS;
        if (Kind() == SS_CENTER)
            format |= DT_CENTER;
        else if (Kind() == SS_RIGHT)
            format |= DT_RIGHT;
        if (Kind() == SS_SIMPLE)
            format |= DT_SINGLELINE;
        else if (Kind() != SS_LEFTNOWORDWRAP)
            format |= DT_WORDBREAK;
        if (Has(SS_CENTERIMAGE))
            format |= DT_SINGLELINE | DT_VCENTER;
        if (Has(SS_NOPREFIX))
            format |= DT_NOPREFIX;
        if (Has(breaksLikeEdits))
            format |= DT_EDITCONTROL;
        std::string text = Text();
        RECT area = rect;
        if (IsWindowEnabled(window))
            DrawTextA(dc, text.data(), int(text.size()), &area, format);
        else
            DrawDisabledText(dc, text, area, format);
    }

    HANDLE picture = nullptr;
};

static const SystemClass label("Static", ControlProcedure<Label>, CS_DBLCLKS, controlBytes);

}
