// The host's life and measures, and what the text services ask of it.
#include "notepane/texthost.h"

#include "notepane/border.h"

#include <algorithm>
#include <cstdlib>

constexpr int himetricPerInch = 2540, twipsPerInch = 1440;

TextHost* TextHost::Create(HWND window, DWORD style, const RECT& client)
{
    auto* host = new TextHost(window, style, client);
    if (host->Open())
        return host;
    host->Release();
    return nullptr;
}

TextHost::TextHost(HWND window, DWORD style, const RECT& client)
    : window(window)
    , style(style)
    , hasBorder(style & (WS_BORDER | ES_SUNKEN))
    , wrapsWords(!(style & (ES_AUTOHSCROLL | WS_HSCROLL)))
    , client(client)
{
    paraFormat.cbSize = sizeof paraFormat;
    paraFormat.dwMask = 0x8001003F; // all that a paragraph has
    paraFormat.wAlignment = style & ES_CENTER ? PFA_CENTER : style & ES_RIGHT ? PFA_RIGHT : PFA_LEFT;
    paraFormat.cTabCount = 1;
    paraFormat.rgxTabs[0] = twipsPerInch / 2;
}

TextHost::~TextHost()
{
    if (services) {
        AcceptDrops(false);
        services->OnTxInPlaceDeactivate();
        services->Release();
    }
    if (library)
        FreeLibrary(library);
}

bool TextHost::Open()
{
    GdiSetBatchLimit(1);
    if (!TakeFont(nullptr) || !MeasureSystemFont())
        return false;
    ResetInset();
    TxGetExtent(&extent);
    if (!CreateServices() || FAILED(services->TxSetText(u""))
        || FAILED(services->OnTxInPlaceActivate(&client)))
        return false;
    if (!(style & ES_DISABLENOSCROLL))
        SetWindowLongA(window, GWL_STYLE, GetWindowLongA(window, GWL_STYLE) & ~(WS_VSCROLL | WS_HSCROLL));
    AcceptDrops(!(style & ES_READONLY));
    HideCaret(window);
    return true;
}

bool TextHost::MeasureSystemFont()
{
    const HDC dc = GetDC(window);
    if (!dc)
        return false;
    const HGDIOBJ previous = SelectObject(dc, GetStockObject(SYSTEM_FONT));
    TEXTMETRICA metrics {};
    GetTextMetricsA(dc, &metrics);
    character = { metrics.tmAveCharWidth, metrics.tmHeight };
    pixelsPerInch = { GetDeviceCaps(dc, LOGPIXELSX), GetDeviceCaps(dc, LOGPIXELSY) };
    SelectObject(dc, previous);
    ReleaseDC(window, dc);
    return previous;
}

bool TextHost::CreateServices()
{
    constexpr WORD exportNumber = 4;
    library = LoadLibraryA("RICHED20.dll");
    if (!library)
        return false;
    const auto CreateTextServices
        = reinterpret_cast<PCreateTextServices>(GetProcAddress(library, MAKEINTRESOURCEA(exportNumber)));
    IUnknown* made = nullptr;
    if (!CreateTextServices || FAILED(CreateTextServices(nullptr, this, &made)))
        return false;
    made->QueryInterface(IID_ITextServices, reinterpret_cast<void**>(&services));
    made->Release();
    return services;
}

// The font of text that names none. Without a handle it is the system's.
bool TextHost::TakeFont(HFONT handle)
{
    LOGFONTA font {};
    if (!GetObjectA(handle ? handle : GetStockObject(SYSTEM_FONT), sizeof font, &font))
        return false;
    const HDC screen = GetDC(nullptr);
    charFormat = { .cbSize = 84, // the services don't look at it
        .dwMask = 0xFC00003F, // all that a character has
        .dwEffects = CFE_AUTOCOLOR | CFE_AUTOBACKCOLOR | (font.lfWeight >= FW_BOLD ? CFE_BOLD : 0)
            | (font.lfItalic ? CFE_ITALIC : 0) | (font.lfUnderline ? CFE_UNDERLINE : 0)
            | (font.lfStrikeOut ? CFE_STRIKEOUT : 0),
        .yHeight = std::abs(font.lfHeight) * twipsPerInch / GetDeviceCaps(screen, LOGPIXELSY),
        .crTextColor = systemValues.textColor,
        .bCharSet = font.lfCharSet,
        .bPitchAndFamily = font.lfPitchAndFamily };
    ReleaseDC(nullptr, screen);
    MultiByteToWideChar(CP_ACP, 0, font.lfFaceName, LF_FACESIZE, charFormat.szFaceName, LF_FACESIZE);
    return true;
}

void TextHost::ActivateInPlace() { isActive = SUCCEEDED(services->OnTxInPlaceActivate(&client)); }

void TextHost::BecomeTransparent()
{
    isTransparent = true;
    TellChange(TXTBIT_BACKSTYLECHANGE);
}

void TextHost::AcceptDrops(bool accepts)
{
    if (accepts == isDropTarget)
        return;
    IDropTarget* target = nullptr;
    if (!accepts) {
        RevokeDragDrop(window);
        isDropTarget = false;
    } else if (SUCCEEDED(services->TxGetDropTarget(&target))) {
        isDropTarget = SUCCEEDED(RegisterDragDrop(window, target));
        target->Release();
    }
}

DWORD TextHost::PropertyBits() const
{
    return TXTBIT_RICHTEXT | (style & ES_MULTILINE ? TXTBIT_MULTILINE : 0)
        | (style & ES_READONLY ? TXTBIT_READONLY : 0) | (style & ES_PASSWORD ? TXTBIT_USEPASSWORD : 0)
        | (style & ES_NOHIDESEL ? 0 : TXTBIT_HIDESELECTION) | (style & ES_SAVESEL ? TXTBIT_SAVESELECTION : 0)
        | (selectsWords ? TXTBIT_AUTOWORDSEL : 0) | (wrapsWords ? TXTBIT_WORDWRAP : 0);
}

// Properties come with their values; the other bits are set to say that something has changed.
void TextHost::TellChange(DWORD bits)
{
    constexpr DWORD properties
        = TXTBIT_READONLY | TXTBIT_HIDESELECTION | TXTBIT_SAVESELECTION | TXTBIT_AUTOWORDSEL;
    services->OnTxPropertyBitsChange(bits, bits & (PropertyBits() | ~properties));
}

LONG TextHost::HimetricX(LONG pixels) const { return MulDiv(pixels, himetricPerInch, pixelsPerInch.cx); }

LONG TextHost::HimetricY(LONG pixels) const { return MulDiv(pixels, himetricPerInch, pixelsPerInch.cy); }

void TextHost::ResetInset()
{
    const LONG side = HimetricX(character.cx / 2), quarter = character.cy / 4;
    inset = hasBorder ? RECT { side, HimetricY(quarter), side, HimetricY(quarter - 1) } : RECT {};
}

void TextHost::SetTextRect(const RECT* wanted)
{
    if (wanted) {
        RECT room = client, text {};
        if (hasBorder)
            InflateRect(&room, -(character.cx / 2), -(character.cy / 4));
        room.right = std::max(room.right, room.left + character.cx);
        room.bottom = std::max(room.bottom, room.top + character.cy);
        if (!IntersectRect(&text, wanted, &room))
            text = room;
        inset = { HimetricX(text.left - client.left), HimetricY(text.top - client.top),
            HimetricX(client.right - text.right), HimetricY(client.bottom - text.bottom) };
    } else {
        ResetInset();
    }
    TellChange(TXTBIT_VIEWINSETCHANGE);
}

RECT TextHost::TextRect() const
{
    auto across = [&](LONG length) { return MulDiv(length, pixelsPerInch.cx, himetricPerInch); };
    auto down = [&](LONG length) { return MulDiv(length, pixelsPerInch.cy, himetricPerInch); };
    return { client.left + across(inset.left), client.top + down(inset.top),
        client.right - across(inset.right), client.bottom - down(inset.bottom) };
}

HRESULT TextHost::QueryInterface(REFIID wanted, void** object)
{
    if (wanted == IID_IUnknown || wanted == IID_ITextHost)
        *object = static_cast<ITextHost*>(this);
    else
        *object = wanted == IID_ITextMessageFilter ? static_cast<ITextMessageFilter*>(this) : nullptr;
    if (!*object)
        return E_NOINTERFACE;
    AddRef();
    return S_OK;
}

ULONG TextHost::Release()
{
    const ULONG left = --references;
    if (left == 0)
        delete this;
    return left;
}

BOOL TextHost::TxSetScrollRange(INT bar, LONG lowest, INT highest, BOOL redraw)
{
    return SetScrollRange(window, bar, lowest, highest, redraw);
}

BOOL TextHost::TxSetScrollPos(INT bar, INT position, BOOL redraw)
{
    return SetScrollPos(window, bar, position, redraw);
}

BOOL TextHost::TxCreateCaret(HBITMAP bitmap, INT width, INT height)
{
    return CreateCaret(window, bitmap, width, height);
}

BOOL TextHost::TxSetTimer(UINT id, UINT milliseconds)
{
    return SetTimer(window, id, milliseconds, nullptr) != 0;
}

void TextHost::TxKillTimer(UINT id) { KillTimer(window, id); }

void TextHost::TxScrollWindowEx(
    INT x, INT y, LPCRECT scroll, LPCRECT clip, HRGN update, LPRECT updateRect, UINT flags)
{
    ScrollWindowEx(window, x, y, scroll, clip, update, updateRect, flags);
}

void TextHost::TxSetCapture(BOOL capture)
{
    if (capture)
        SetCapture(window);
    else
        ReleaseCapture();
}

COLORREF TextHost::TxGetSysColor(int index)
{
    return index == COLOR_WINDOW && hasOwnBackground ? background : GetSysColor(index);
}

HRESULT TextHost::TxGetBackStyle(TXTBACKSTYLE* backStyle)
{
    return Give(backStyle, isTransparent ? TXTBACK_TRANSPARENT : TXTBACK_OPAQUE);
}

HRESULT TextHost::TxGetScrollBars(DWORD* styles)
{
    return Give(
        styles, style & (WS_VSCROLL | WS_HSCROLL | ES_AUTOVSCROLL | ES_AUTOHSCROLL | ES_DISABLENOSCROLL));
}

HRESULT TextHost::TxGetExtent(SIZEL* size)
{
    extent = { HimetricX(client.right - client.left), HimetricY(client.bottom - client.top) };
    return Give(size, extent);
}

HRESULT TextHost::TxNotify(DWORD code, void* record)
{
    if (code != EN_REQUESTRESIZE)
        return S_OK;
    const RECT& wanted = static_cast<REQRESIZE*>(record)->rc;
    const bool extentFollows = extent.cy == HimetricY(client.bottom - client.top);
    client.right = client.left + wanted.right - wanted.left;
    client.bottom = client.top + wanted.bottom - wanted.top;
    return extentFollows ? TxGetExtent(&extent) : S_OK;
}
