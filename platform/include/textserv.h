// Formatted text without a window of its own: the text services keep, edit and draw it, their host lends them
// a window. "riched20.dll" offers CreateTextServices, also as its export number 4.
#pragma once

#include <imm.h>
#include <ole2.h>
#include <richedit.h>

#pragma GCC visibility push(default)

constexpr GUID IID_ITextServices { 0x8D33F740 }, IID_ITextHost { 0xC5BDD8D0 };

// What a host's text is like...
#define TXTBIT_RICHTEXT 1u
#define TXTBIT_MULTILINE 2u
#define TXTBIT_READONLY 4u
#define TXTBIT_USEPASSWORD 0x10u
#define TXTBIT_HIDESELECTION 0x20u // without the focus
#define TXTBIT_SAVESELECTION 0x40u
#define TXTBIT_AUTOWORDSEL 0x80u
#define TXTBIT_WORDWRAP 0x400u
// ... and what else it says has changed.
#define TXTBIT_SELBARCHANGE 0x200u
#define TXTBIT_VIEWINSETCHANGE 0x2000u
#define TXTBIT_BACKSTYLECHANGE 0x4000u
#define TXTBIT_MAXLENGTHCHANGE 0x8000u
#define TXTBIT_SCROLLBARCHANGE 0x10000u
#define TXTBIT_CHARFORMATCHANGE 0x20000u
#define TXTBIT_PARAFORMATCHANGE 0x40000u
#define TXTBIT_EXTENTCHANGE 0x80000u
#define TXTBIT_CLIENTRECTCHANGE 0x100000u

enum TXTBACKSTYLE { TXTBACK_TRANSPARENT, TXTBACK_OPAQUE };
enum : LONG { TXTVIEW_ACTIVE = 0, TXTVIEW_INACTIVE = -1 };

using RECTL = RECT;
using SIZEL = SIZE;

// Rectangles and points are pixels of the host's window; HIMETRIC is a hundredth of a millimetre.
struct ITextHost : IUnknown {
    virtual HDC TxGetDC() = 0;
    virtual INT TxReleaseDC(HDC dc) = 0;
    virtual BOOL TxShowScrollBar(INT bar, BOOL show) = 0;
    virtual BOOL TxEnableScrollBar(INT bar, INT arrows) = 0;
    virtual BOOL TxSetScrollRange(INT bar, LONG lowest, INT highest, BOOL redraw) = 0;
    virtual BOOL TxSetScrollPos(INT bar, INT position, BOOL redraw) = 0;
    virtual void TxInvalidateRect(LPCRECT rect, BOOL erase) = 0;
    virtual void TxViewChange(BOOL update) = 0;
    virtual BOOL TxCreateCaret(HBITMAP bitmap, INT width, INT height) = 0;
    virtual BOOL TxShowCaret(BOOL show) = 0;
    virtual BOOL TxSetCaretPos(INT x, INT y) = 0;
    virtual BOOL TxSetTimer(UINT id, UINT milliseconds) = 0;
    virtual void TxKillTimer(UINT id) = 0;
    virtual void TxScrollWindowEx(
        INT x, INT y, LPCRECT scroll, LPCRECT clip, HRGN update, LPRECT updateRect, UINT flags)
        = 0;
    virtual void TxSetCapture(BOOL capture) = 0;
    virtual void TxSetFocus() = 0;
    virtual void TxSetCursor(HCURSOR cursor, BOOL isText) = 0;
    virtual BOOL TxScreenToClient(LPPOINT point) = 0;
    virtual BOOL TxClientToScreen(LPPOINT point) = 0;
    virtual HRESULT TxActivate(LONG* oldState) = 0;
    virtual HRESULT TxDeactivate(LONG newState) = 0;
    virtual HRESULT TxGetClientRect(LPRECT rect) = 0;
    virtual HRESULT TxGetViewInset(LPRECT inset) = 0; // HIMETRIC, from each side
    virtual HRESULT TxGetCharFormat(const CHARFORMATW** format) = 0; // its size field is not looked at
    virtual HRESULT TxGetParaFormat(const PARAFORMAT2** format) = 0;
    virtual COLORREF TxGetSysColor(int index) = 0;
    virtual HRESULT TxGetBackStyle(TXTBACKSTYLE* style) = 0;
    virtual HRESULT TxGetMaxLength(DWORD* length) = 0;
    virtual HRESULT TxGetScrollBars(DWORD* styles) = 0;
    virtual HRESULT TxGetPasswordChar(char* character) = 0;
    virtual HRESULT TxGetAcceleratorPos(LONG* position) = 0;
    virtual HRESULT TxGetExtent(SIZEL* extent) = 0; // HIMETRIC
    virtual HRESULT OnTxCharFormatChange(const CHARFORMATW* format) = 0;
    virtual HRESULT OnTxParaFormatChange(const PARAFORMAT2* format) = 0;
    virtual HRESULT TxGetPropertyBits(DWORD mask, DWORD* bits) = 0;
    virtual HRESULT TxNotify(DWORD code, void* record) = 0; // EN_; REQRESIZE or SELCHANGE, else null
    virtual HIMC TxImmGetContext() = 0;
    virtual void TxImmReleaseContext(HIMC context) = 0;
    virtual HRESULT TxGetSelectionBarWidth(LONG* width) = 0; // HIMETRIC
};

struct ITextServices : IUnknown {
    // S_FALSE for a message that they don't know.
    virtual HRESULT TxSendMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) = 0;
    // Without bounds into the host's client rectangle, without an update rectangle all of it. Of the other
    // parameters only the DC counts.
    virtual HRESULT TxDraw(DWORD aspect, LONG index, void* aspectInfo, DVTARGETDEVICE* device, HDC dc,
        HDC targetDC, const RECTL* bounds, const RECTL* metafileBounds, LPRECT update, BOOL (*goOn)(DWORD),
        DWORD goOnParameter, LONG view)
        = 0;
    virtual HRESULT OnTxInPlaceActivate(LPCRECT client) = 0;
    virtual HRESULT OnTxInPlaceDeactivate() = 0;
    virtual HRESULT TxSetText(LPCWSTR text) = 0;
    virtual HRESULT TxGetDropTarget(IDropTarget** target) = 0; // the caller releases it
    virtual HRESULT OnTxPropertyBitsChange(DWORD mask, DWORD bits) = 0;
};

// The services hold no reference to their host, which must outlive them. They ask it for its formats and
// property bits at once, for everything else when they need it.
using PCreateTextServices = HRESULT (*)(IUnknown* outer, ITextHost* host, IUnknown** services);

#pragma GCC visibility pop
