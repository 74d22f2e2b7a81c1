// The text services keep and draw the text; their host keeps all that has to do with the window.
#pragma once

#include <optional>
#include <textserv.h>
#include <windows.h>

constexpr GUID IID_ITextMessageFilter { 0xF6642620 };

struct ITextMessageFilter : IUnknown {
    virtual LRESULT Filter(HWND window, UINT message, WPARAM wParam, LPARAM lParam) = 0;
};

class TextHost final : public ITextHost, public ITextMessageFilter {
public:
    static TextHost* Create(HWND window, DWORD style, const RECT& client); // with one reference, or null
    void ActivateInPlace();
    void BecomeTransparent();

    HRESULT QueryInterface(REFIID wanted, void** object) override;
    ULONG AddRef() override { return ++references; }
    ULONG Release() override;

    LRESULT Filter(HWND window, UINT message, WPARAM wParam, LPARAM lParam) override;

    HDC TxGetDC() override { return GetDC(window); }
    INT TxReleaseDC(HDC dc) override { return ReleaseDC(window, dc); }
    BOOL TxShowScrollBar(INT bar, BOOL show) override { return ShowScrollBar(window, bar, show); }
    BOOL TxEnableScrollBar(INT bar, INT arrows) override { return EnableScrollBar(window, bar, arrows); }
    BOOL TxSetScrollRange(INT bar, LONG lowest, INT highest, BOOL redraw) override;
    BOOL TxSetScrollPos(INT bar, INT position, BOOL redraw) override;
    void TxInvalidateRect(LPCRECT rect, BOOL erase) override { InvalidateRect(window, rect, erase); }
    void TxViewChange(BOOL) override { UpdateWindow(window); }
    BOOL TxCreateCaret(HBITMAP bitmap, INT width, INT height) override;
    BOOL TxShowCaret(BOOL) override { return HideCaret(window); } // this control never shows one
    BOOL TxSetCaretPos(INT x, INT y) override { return SetCaretPos(x, y); }
    BOOL TxSetTimer(UINT id, UINT milliseconds) override;
    void TxKillTimer(UINT id) override;
    void TxScrollWindowEx(
        INT x, INT y, LPCRECT scroll, LPCRECT clip, HRGN update, LPRECT updateRect, UINT flags) override;
    void TxSetCapture(BOOL capture) override;
    void TxSetFocus() override { SetFocus(window); }
    void TxSetCursor(HCURSOR cursor, BOOL) override { SetCursor(cursor); }
    BOOL TxScreenToClient(LPPOINT point) override { return ScreenToClient(window, point); }
    BOOL TxClientToScreen(LPPOINT point) override { return ClientToScreen(window, point); }
    HRESULT TxActivate(LONG*) override { return S_OK; }
    HRESULT TxDeactivate(LONG) override { return S_OK; }
    HRESULT TxGetClientRect(LPRECT rect) override { return Give(rect, client); }
    HRESULT TxGetViewInset(LPRECT rect) override { return Give(rect, inset); }
    HRESULT TxGetCharFormat(const CHARFORMATW** format) override { return Give(format, &charFormat); }
    HRESULT TxGetParaFormat(const PARAFORMAT2** format) override { return Give(format, &paraFormat); }
    COLORREF TxGetSysColor(int index) override;
    HRESULT TxGetBackStyle(TXTBACKSTYLE* backStyle) override;
    HRESULT TxGetMaxLength(DWORD* length) override { return Give(length, longestText); }
    HRESULT TxGetScrollBars(DWORD* styles) override;
    HRESULT TxGetPasswordChar(char* character) override { return Give(character, '\0'); }
    HRESULT TxGetAcceleratorPos(LONG* position) override { return Give(position, -1); }
    HRESULT TxGetExtent(SIZEL* size) override;
    HRESULT OnTxCharFormatChange(const CHARFORMATW*) override { return S_OK; }
    HRESULT OnTxParaFormatChange(const PARAFORMAT2* format) override { return Give(&paraFormat, *format); }
    HRESULT TxGetPropertyBits(DWORD mask, DWORD* bits) override { return Give(bits, PropertyBits() & mask); }
    HRESULT TxNotify(DWORD code, void* record) override;
    HIMC TxImmGetContext() override { return nullptr; }
    void TxImmReleaseContext(HIMC context) override { ImmReleaseContext(window, context); }
    HRESULT TxGetSelectionBarWidth(LONG* width) override { return Give(width, selectionBarWidth); }

private:
    template <typename Answer, typename Value> static HRESULT Give(Answer* answer, const Value& value)
    {
        *answer = value;
        return S_OK;
    }

    TextHost(HWND window, DWORD style, const RECT& client);
    ~TextHost();
    bool Open();
    bool MeasureSystemFont();
    bool CreateServices();
    bool TakeFont(HFONT font);
    void AcceptDrops(bool accepts);
    DWORD PropertyBits() const;
    void TellChange(DWORD bits);

    LONG HimetricX(LONG pixels) const;
    LONG HimetricY(LONG pixels) const;
    void ResetInset();
    void SetTextRect(const RECT* wanted);
    RECT TextRect() const;
    void Resize(SIZE size);

    // These give no answer where the text services are to get the message.
    std::optional<LRESULT> HandleWindowMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleEditMessage(UINT message, WPARAM wParam, LPARAM lParam);
    bool TakesDialogKey(WPARAM key);
    bool TakesDialogCharacter(WPARAM character) const;
    LRESULT DialogCode(WPARAM key, bool hasMessage);
    LRESULT SetText(const char* text);
    LRESULT SetBackground(bool isSystemColor, COLORREF color);
    void SetLimit(DWORD length);
    void SetStyleBit(DWORD bit, bool isSet) { style = isSet ? style | bit : style & ~bit; }
    DWORD Options() const;
    void SetOptions(WORD operation, DWORD options);
    void Paint(HDC dc, RECT* update);

    const HWND window;
    ULONG references = 1;
    HMODULE library = nullptr; // of the services
    ITextServices* services = nullptr;

    DWORD style;
    const bool hasBorder, wrapsWords;
    bool selectsWords = false, isInDialog = false, isTransparent = false, hasOwnBackground = false;
    bool isActive = false, isDropTarget = false, isMinimised = false, isResizeUntold = false;
    COLORREF background = GetSysColor(COLOR_WINDOW);
    DWORD longestText = 32767;
    DWORD eventMask = 0;
    CHARFORMATW charFormat {};
    PARAFORMAT2 paraFormat {};

    RECT client; // pixels
    SIZE character {}; // the system font's average
    SIZE pixelsPerInch {};
    RECT inset {}; // these three are HIMETRIC
    SIZEL extent {};
    LONG selectionBarWidth = 0;
};

struct ControlWindow {
    RECT client {}; // at its creation
    TextHost* host = nullptr; // null without a window
};
