// The window class "RichEdit": a host of text services like any other, with a window all to itself.
#include <utility>
#include <winbase.h>

#include "platform/controls/control.h"
#include "platform/richtext/doors.h"
#include "platform/richtext/formats.h"
#include "platform/richtext/services.h"

namespace Layer::Rich {

class RichEdit final : public Control, private ITextHost {
public:
    explicit RichEdit(HWND window)
        : Control(window)
        , scrollStyles(
              Style() & (WS_VSCROLL | WS_HSCROLL | ES_AUTOVSCROLL | ES_AUTOHSCROLL | ES_DISABLENOSCROLL))
        , format(Wide(RecordOf(FormatOf(nullptr))))
        , paragraph(RecordOf(ParaFormat { WORD(Has(ES_CENTER) ? PFA_CENTER
                  : Has(ES_RIGHT)                             ? PFA_RIGHT
                                                              : PFA_LEFT) }))
        , services(*this, FontQuality())
    {
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (const auto answer = HandleSettings(message, wParam, lParam))
            return answer;
        switch (message) {
        case WM_CREATE:
            Handle(
                WM_SETTEXT, 0, reinterpret_cast<LPARAM>(reinterpret_cast<CREATESTRUCTA*>(lParam)->lpszName));
            services.OnTxInPlaceActivate(nullptr);
            return 0;
        case WM_DESTROY:
            services.OnTxInPlaceDeactivate();
            return 0;
        case WM_SIZE:
            Announce(TXTBIT_CLIENTRECTCHANGE);
            return 0;
        case WM_GETDLGCODE:
            return WantedKeys(wParam);
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
            SetFocus(window); // also where it is only to be read
            break;
        case WM_KILLFOCUS:
            DestroyCaret();
            break;
        }
        LRESULT result;
        if (services.TxSendMessage(message, wParam, lParam, &result) == S_OK)
            return result;
        return {};
    }

    void Paint(HDC dc) override
    {
        const RECT client = Client();
        services.TxDraw(DVASPECT_CONTENT, -1, nullptr, nullptr, dc, nullptr, &client, nullptr, nullptr,
            nullptr, 0, TXTVIEW_ACTIVE);
    }

    void FontChanged() override
    {
        format = Wide(RecordOf(FormatOf(font)));
        Announce(TXTBIT_CHARFORMATCHANGE);
    }

private:
    static constexpr RECT usualMargins = { 1, 1, 1, 1 };

    // Programs register this window class under other names too, and combine what such a window shows with
    // other pictures by raster operations: there the edges of smooth letters would leave specks.
    BYTE FontQuality() const
    {
        char name[64] = "";
        GetClassNameA(window, name, sizeof name);
        return lstrcmpiA(name, richEditClass) == 0 ? ANTIALIASED_QUALITY : NONANTIALIASED_QUALITY;
    }

    // A multi-line text that can be edited takes Enter and Tab; Escape and Shift+Tab lead out of it.
    LRESULT WantedKeys(WPARAM key) const
    {
        const bool leaves = key == VK_ESCAPE || (key == VK_TAB && GetKeyState(VK_SHIFT) < 0);
        const bool takesAll = Has(ES_MULTILINE) && !Has(ES_READONLY) && !leaves;
        return DLGC_WANTCHARS | DLGC_WANTARROWS | (takesAll ? DLGC_WANTALLKEYS : 0)
            | (Has(ES_MULTILINE) || Has(ES_SAVESEL) ? 0 : DLGC_HASSETSEL);
    }

    std::optional<LRESULT> HandleSettings(UINT message, WPARAM wParam, LPARAM lParam)
    {
        auto* rect = reinterpret_cast<RECT*>(lParam);
        switch (message) {
        case EM_GETRECT:
            if (rect)
                *rect = TextRect();
            return 0;
        case EM_SETRECT:
            margins = rect
                ? RECT { rect->left, rect->top, Client().right - rect->right, Client().bottom - rect->bottom }
                : usualMargins;
            Announce(TXTBIT_VIEWINSETCHANGE);
            return 0;
        case EM_SETBKGNDCOLOR:
            Repaint();
            return std::exchange(ground, wParam ? GetSysColor(COLOR_WINDOW) : COLORREF(lParam));
        case EM_LIMITTEXT:
        case EM_EXLIMITTEXT:
            limit = message == EM_LIMITTEXT ? DWORD(wParam) : DWORD(lParam);
            limit = limit ? limit : 65536;
            return 0;
        case EM_SETREADONLY:
            SetStyle(ES_READONLY, wParam ? ES_READONLY : 0);
            Announce(TXTBIT_READONLY);
            return TRUE;
        case EM_HIDESELECTION:
            if (!lParam)
                return {};
            SetStyle(ES_NOHIDESEL, wParam ? 0 : ES_NOHIDESEL);
            Announce(TXTBIT_HIDESELECTION);
            return 0;
        }
        return {};
    }

    RECT TextRect() const
    {
        const RECT client = Client();
        return { margins.left, margins.top, client.right - margins.right, client.bottom - margins.bottom };
    }

    DWORD Properties() const
    {
        return TXTBIT_RICHTEXT | (Has(ES_MULTILINE) ? TXTBIT_MULTILINE : 0)
            | (Has(ES_READONLY) ? TXTBIT_READONLY : 0) | (Has(ES_NOHIDESEL) ? 0 : TXTBIT_HIDESELECTION)
            | (scrollStyles & (ES_AUTOHSCROLL | WS_HSCROLL) ? 0 : TXTBIT_WORDWRAP);
    }

    void Announce(DWORD changed) { services.OnTxPropertyBitsChange(changed, Properties()); }

    template <typename Value> static HRESULT Give(Value* to, std::type_identity_t<Value> value)
    {
        *to = value;
        return S_OK;
    }

    // References aren't counted: the host lives as long as its window.
    HRESULT QueryInterface(REFIID, void**) override { return E_NOINTERFACE; }
    ULONG AddRef() override { return 1; }
    ULONG Release() override { return 1; }

    HDC TxGetDC() override { return GetDC(window); }
    INT TxReleaseDC(HDC dc) override { return ReleaseDC(window, dc); }
    BOOL TxShowScrollBar(INT bar, BOOL show) override { return ShowScrollBar(window, bar, show); }
    BOOL TxEnableScrollBar(INT bar, INT arrows) override
    {
        return EnableScrollBar(window, UINT(bar), UINT(arrows));
    }
    BOOL TxSetScrollPos(INT bar, INT position, BOOL redraw) override
    {
        SetScrollPos(window, bar, position, redraw);
        return TRUE;
    }
    // The thumb is as long as the share of the text that can be seen.
    BOOL TxSetScrollRange(INT bar, LONG lowest, INT highest, BOOL redraw) override
    {
        const RECT view = TextRect();
        const int page = std::max(bar == SB_VERT ? view.bottom - view.top : view.right - view.left, 1);
        const SCROLLINFO info = { sizeof info, SIF_RANGE | SIF_PAGE | SIF_DISABLENOSCROLL, lowest,
            highest + page - 1, UINT(page) };
        SetScrollInfo(window, bar, &info, redraw);
        return TRUE;
    }
    void TxInvalidateRect(LPCRECT rect, BOOL erase) override { InvalidateRect(window, rect, erase); }
    void TxViewChange(BOOL) override { UpdateWindow(window); }
    BOOL TxCreateCaret(HBITMAP bitmap, INT width, INT height) override
    {
        return CreateCaret(window, bitmap, width, height);
    }
    BOOL TxShowCaret(BOOL show) override { return show ? ShowCaret(window) : HideCaret(window); }
    BOOL TxSetCaretPos(INT x, INT y) override { return SetCaretPos(x, y); }
    BOOL TxSetTimer(UINT id, UINT milliseconds) override
    {
        return SetTimer(window, id, milliseconds, nullptr) != 0;
    }
    void TxKillTimer(UINT id) override { KillTimer(window, id); }
    void TxScrollWindowEx(
        INT x, INT y, LPCRECT scroll, LPCRECT clip, HRGN update, LPRECT updateRect, UINT flags) override
    {
        ScrollWindowEx(window, x, y, scroll, clip, update, updateRect, flags);
    }
    void TxSetCapture(BOOL capture) override
    {
        if (capture)
            SetCapture(window);
        else if (GetCapture() == window)
            ReleaseCapture();
    }
    void TxSetFocus() override { SetFocus(window); }
    void TxSetCursor(HCURSOR cursor, BOOL) override { SetCursor(cursor); }
    BOOL TxScreenToClient(LPPOINT point) override { return ScreenToClient(window, point); }
    BOOL TxClientToScreen(LPPOINT point) override { return ClientToScreen(window, point); }
    HRESULT TxActivate(LONG*) override { return S_OK; }
    HRESULT TxDeactivate(LONG) override { return S_OK; }
    HRESULT TxGetClientRect(LPRECT rect) override { return Give(rect, Client()); }
    HRESULT TxGetViewInset(LPRECT inset) override
    {
        return Give(inset,
            { ToHimetric(margins.left), ToHimetric(margins.top), ToHimetric(margins.right),
                ToHimetric(margins.bottom) });
    }
    HRESULT TxGetCharFormat(const CHARFORMATW** given) override { return Give(given, &format); }
    HRESULT TxGetParaFormat(const PARAFORMAT2** given) override { return Give(given, &paragraph); }
    COLORREF TxGetSysColor(int index) override { return index == COLOR_WINDOW ? ground : GetSysColor(index); }
    HRESULT TxGetBackStyle(TXTBACKSTYLE* style) override { return Give(style, TXTBACK_OPAQUE); }
    HRESULT TxGetMaxLength(DWORD* length) override { return Give(length, limit); }
    HRESULT TxGetScrollBars(DWORD* styles) override { return Give(styles, scrollStyles); }
    HRESULT TxGetPasswordChar(char* character) override { return Give(character, 0); }
    HRESULT TxGetAcceleratorPos(LONG* position) override { return Give(position, -1); }
    HRESULT TxGetExtent(SIZEL* extent) override
    {
        return Give(extent, { ToHimetric(Client().right), ToHimetric(Client().bottom) });
    }
    HRESULT OnTxCharFormatChange(const CHARFORMATW* changed) override { return Give(&format, *changed); }
    HRESULT OnTxParaFormatChange(const PARAFORMAT2* changed) override { return Give(&paragraph, *changed); }
    HRESULT TxGetPropertyBits(DWORD mask, DWORD* bits) override { return Give(bits, Properties() & mask); }
    HRESULT TxNotify(DWORD code, void* record) override
    {
        if (record)
            TellByNotify(code, *static_cast<NMHDR*>(record));
        else
            TellByCommand(int(code));
        return S_OK;
    }
    HIMC TxImmGetContext() override { return nullptr; }
    void TxImmReleaseContext(HIMC) override { }
    HRESULT TxGetSelectionBarWidth(LONG* width) override { return Give(width, 0); }

    const DWORD scrollStyles; // as at creation: the window's styles change when a bar comes or goes
    CHARFORMATW format;
    PARAFORMAT2 paragraph;
    RECT margins = usualMargins; // pixels from each side
    COLORREF ground = GetSysColor(COLOR_WINDOW);
    DWORD limit = 32767;
    TextServices services;
};

}

bool Layer::RegisterRichEdit(HINSTANCE library)
{
    const WNDCLASSA description = { .style = CS_GLOBALCLASS | CS_DBLCLKS,
        .lpfnWndProc = ControlProcedure<Rich::RichEdit>,
        .cbWndExtra = controlBytes,
        .hInstance = library,
        .hCursor = LoadCursorA(nullptr, IDC_IBEAM),
        .lpszClassName = richEditClass };
    // Windows that have outlived an earlier load keep the class.
    return RegisterClassA(&description) || GetLastError() == ERROR_CLASS_ALREADY_EXISTS;
}
