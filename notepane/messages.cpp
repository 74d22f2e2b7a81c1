// The messages that the host answers itself, or has a share in.
#include "notepane/border.h"
#include "notepane/texthost.h"

#include <algorithm>
#include <cstring>
#include <utility>

constexpr DWORD settableOptions
    = ES_AUTOVSCROLL | ES_AUTOHSCROLL | ES_NOHIDESEL | ES_READONLY | ES_WANTRETURN | ES_SAVESEL;

static bool IsDown(int key) { return GetKeyState(key) < 0; }

LRESULT TextHost::Filter(HWND target, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (const std::optional<LRESULT> answer = HandleWindowMessage(target, message, wParam, lParam))
        return *answer;
    if (const std::optional<LRESULT> answer = HandleEditMessage(message, wParam, lParam))
        return *answer;
    LRESULT result = 0;
    return services->TxSendMessage(message, wParam, lParam, &result) == S_FALSE ? 0 : result;
}

std::optional<LRESULT> TextHost::HandleWindowMessage(HWND target, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_KEYDOWN:
        if (TakesDialogKey(wParam))
            return 0;
        break;
    case WM_CHAR:
        if (TakesDialogCharacter(wParam))
            return 0;
        break;
    case WM_GETDLGCODE:
        return DialogCode(wParam, lParam != 0);
    case WM_PAINT:
        Paint(HDC(wParam), reinterpret_cast<RECT*>(lParam));
        return 0;
    case WM_SIZE:
        Resize({ LOWORD(lParam), HIWORD(lParam) });
        return 0;
    case WM_SHOWWINDOW:
        if (!wParam && std::exchange(isResizeUntold, false))
            TellChange(TXTBIT_CLIENTRECTCHANGE);
        return 0;
    case WM_SETTEXT:
        return SetText(reinterpret_cast<const char*>(lParam));
    case WM_SETFONT:
        if (!TakeFont(HFONT(wParam)))
            return 0;
        TellChange(TXTBIT_CHARFORMATCHANGE);
        return 1;
    case WM_SYSCOLORCHANGE:
        systemValues.textColor = GetSysColor(COLOR_WINDOWTEXT);
        background = TxGetSysColor(COLOR_WINDOW);
        TxInvalidateRect(nullptr, TRUE);
        break;
    case WM_NCCALCSIZE:
        systemValues = {};
        return 0;
    case WM_SETCURSOR:
        return 0;
    case WM_WINDOWPOSCHANGING:
    case WM_NCPAINT: {
        const LRESULT result = DefWindowProcA(target, message, wParam, lParam);
        if (style & ES_SUNKEN && message == WM_NCPAINT)
            DrawSunkenBorder(target, nullptr);
        else if (style & ES_SUNKEN)
            InvalidateSunkenBorder(target);
        return result;
    }
    }
    return {};
}

std::optional<LRESULT> TextHost::HandleEditMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto hasSize = [&](size_t size) { return lParam && *reinterpret_cast<const UINT*>(lParam) == size; };
    switch (message) {
    case EM_GETRECT:
        *reinterpret_cast<RECT*>(lParam) = TextRect();
        return 0;
    case EM_SETRECT:
        SetTextRect(reinterpret_cast<const RECT*>(lParam));
        return 0;
    case EM_LIMITTEXT:
        SetLimit(DWORD(wParam));
        return 0;
    case EM_EXLIMITTEXT:
        SetLimit(DWORD(lParam));
        return 0;
    case EM_SETREADONLY:
        SetStyleBit(ES_READONLY, wParam);
        AcceptDrops(!wParam);
        TellChange(TXTBIT_READONLY);
        return 1;
    case EM_GETEVENTMASK:
        return eventMask;
    case EM_SETEVENTMASK:
        eventMask = DWORD(lParam);
        break;
    case EM_HIDESELECTION:
        if (lParam) {
            SetStyleBit(ES_NOHIDESEL, !wParam);
            TellChange(TXTBIT_HIDESELECTION);
        }
        break;
    case EM_SETOPTIONS:
        SetOptions(LOWORD(wParam), DWORD(lParam));
        return Options();
    case EM_GETOPTIONS:
        return Options();
    case EM_SETBKGNDCOLOR:
        return SetBackground(wParam, COLORREF(lParam));
    case EM_SETCHARFORMAT:
        if (!hasSize(sizeof(CHARFORMATA)))
            return 0;
        if (wParam & SCF_SELECTION)
            break;
        TellChange(TXTBIT_CHARFORMATCHANGE); // the default itself comes only from WM_SETFONT
        return 0;
    case EM_SETPARAFORMAT:
        if (!hasSize(sizeof(PARAFORMAT2)))
            return 0;
        break;
    }
    return {};
}

static void PressDefaultButton(HWND dialog)
{
    const LRESULT id = SendMessageA(dialog, DM_GETDEFID, 0, 0);
    const HWND button = LOWORD(id) ? GetDlgItem(dialog, LOWORD(id)) : nullptr;
    if (!button)
        return;
    SendMessageA(dialog, WM_NEXTDLGCTL, WPARAM(button), TRUE);
    if (GetFocus() != dialog)
        PostMessageA(button, WM_KEYDOWN, VK_RETURN, 0);
}

bool TextHost::TakesDialogKey(WPARAM key)
{
    if (!isInDialog)
        return false;
    if (key == VK_TAB)
        SendMessageA(window, WM_NEXTDLGCTL, IsDown(VK_SHIFT), 0);
    else if (key == VK_RETURN && !IsDown(VK_CONTROL) && !(style & ES_WANTRETURN))
        PressDefaultButton(window);
    else if (key == VK_ESCAPE)
        PostMessageA(window, WM_CLOSE, 0, 0);
    else
        return false;
    return true;
}

bool TextHost::TakesDialogCharacter(WPARAM typed) const
{
    const bool endsLine = typed == '\n' || typed == '\r';
    return isInDialog && !IsDown(VK_CONTROL) && (typed == '\t' || (endsLine && !(style & ES_WANTRETURN)));
}

// Only a dialog passes the message that it asks about: that tells the control that it stands in one.
LRESULT TextHost::DialogCode(WPARAM key, bool hasMessage)
{
    isInDialog |= hasMessage;
    const bool wantsAll = style & ES_MULTILINE || (hasMessage && key == VK_BACK);
    return DLGC_WANTARROWS | DLGC_WANTTAB | DLGC_WANTCHARS | (wantsAll ? DLGC_WANTALLKEYS : 0)
        | (style & ES_SAVESEL ? 0 : DLGC_HASSETSEL);
}

// Double-buffered, over what the DC shows. The buffer covers only the visible part: the window may be huge.
void TextHost::Paint(HDC dc, RECT* update)
{
    RECT seen {};
    GetClipBox(dc, &seen);
    IntersectRect(&seen, &seen, &client);
    const HDC memory = CreateCompatibleDC(dc);
    const HBITMAP picture = CreateCompatibleBitmap(dc, seen.right, seen.bottom);
    SelectObject(memory, picture);
    BitBlt(memory, 0, 0, seen.right, seen.bottom, dc, 0, 0, SRCCOPY);
    services->TxDraw(DVASPECT_CONTENT, -1, nullptr, nullptr, memory, nullptr, isActive ? nullptr : &client,
        nullptr, update, nullptr, 0, isActive ? TXTVIEW_ACTIVE : TXTVIEW_INACTIVE);
    BitBlt(dc, 0, 0, seen.right, seen.bottom, memory, 0, 0, SRCCOPY);
    DeleteDC(memory);
    DeleteObject(picture);
    if (style & ES_SUNKEN)
        DrawSunkenBorder(window, dc);
}

static bool IsInMinimised(HWND window)
{
    return window && (IsIconic(window) || IsInMinimised(GetParent(window)));
}

// The text isn't laid out for the size of an icon.
void TextHost::Resize(SIZE size)
{
    client.right = client.left + size.cx;
    client.bottom = client.top + size.cy;
    const bool wasMinimised = std::exchange(isMinimised, IsInMinimised(window));
    isResizeUntold = isMinimised;
    if (isMinimised)
        return;
    TellChange(TXTBIT_CLIENTRECTCHANGE);
    if (wasMinimised)
        TxInvalidateRect(nullptr, FALSE);
    if (style & ES_SUNKEN)
        DrawSunkenBorder(window, nullptr);
}

LRESULT TextHost::SetText(const char* text)
{
    LRESULT result = 0;
    if (FAILED(services->TxSendMessage(WM_SETTEXT, 0, LPARAM(text), &result)))
        return 0;
    if (text && strlen(text) > longestText)
        SetLimit(DWORD(strlen(text)));
    return 1;
}

void TextHost::SetLimit(DWORD length)
{
    longestText = length ? length : 65536;
    TellChange(TXTBIT_MAXLENGTHCHANGE);
}

LRESULT TextHost::SetBackground(bool isSystemColor, COLORREF color)
{
    hasOwnBackground = !isSystemColor;
    const COLORREF previous = std::exchange(background, isSystemColor ? GetSysColor(COLOR_WINDOW) : color);
    LRESULT ignored = 0;
    services->TxSendMessage(WM_SYSCOLORCHANGE, 0, 0, &ignored);
    if (background != previous)
        TxInvalidateRect(nullptr, TRUE);
    return previous;
}

DWORD TextHost::Options() const
{
    return (style & (settableOptions | ES_SELECTIONBAR)) | (selectsWords ? ECO_AUTOWORDSELECTION : 0);
}

static DWORD Combined(WORD operation, DWORD present, DWORD given)
{
    switch (operation) {
    case ECOOP_SET:
        return given;
    case ECOOP_OR:
        return present | given;
    case ECOOP_AND:
        return present & given;
    case ECOOP_XOR:
        return present ^ given;
    }
    return present;
}

// ES_SELECTIONBAR can be taken away but not set. Oddly, only its removal gives the bar a width.
void TextHost::SetOptions(WORD operation, DWORD given)
{
    constexpr DWORD styleOptions = settableOptions | ES_SELECTIONBAR;
    const DWORD options = Combined(operation, Options(), given & (settableOptions | ECO_AUTOWORDSELECTION));
    const DWORD changed = options ^ Options();
    selectsWords = options & ECO_AUTOWORDSELECTION;
    if (changed & styleOptions) {
        auto withOptions = [&](DWORD bits) { return (bits & ~styleOptions) | (options & styleOptions); };
        style = withOptions(style);
        SetWindowLongA(window, GWL_STYLE, withOptions(DWORD(GetWindowLongA(window, GWL_STYLE))));
    }
    if (changed & ES_READONLY)
        AcceptDrops(!(style & ES_READONLY));
    if (changed & ES_SELECTIONBAR)
        selectionBarWidth = 212; // 8 pixels at 96 dpi

    const DWORD bits = (changed & ECO_AUTOWORDSELECTION ? TXTBIT_AUTOWORDSEL : 0)
        | (changed & ES_NOHIDESEL ? TXTBIT_HIDESELECTION : 0) | (changed & ES_READONLY ? TXTBIT_READONLY : 0)
        | (changed & ES_SELECTIONBAR ? TXTBIT_SELBARCHANGE : 0);
    if (bits)
        TellChange(bits);
}
