#include "platform/user/dialog.h"

#include <algorithm>
#include <utility>

#include "platform/desk/desk.h"
#include "platform/user/activation.h"
#include "platform/user/classes.h"
#include "platform/user/metrics.h"
#include "platform/user/modal.h"
#include "platform/user/places.h"

namespace Layer {

struct DialogState {
    HFONT font = nullptr;
    bool ownsFont = false;
    SIZE units = { 4, 8 }; // pixels for 4 x 8 dialog units
    int defaultId = 0;
    HWND lastFocus = nullptr; // gets the focus back when the dialog is activated
    bool isBox = false, isEnded = false;
    INT_PTR result = 0;
};

static std::map<HWND, DialogState>& Dialogs()
{
    static auto& dialogs = *new std::map<HWND, DialogState>;
    return dialogs;
}

static DialogState StateOf(HWND dialog)
{
    WindowsLock lock;
    auto found = Dialogs().find(dialog);
    return found == Dialogs().end() ? DialogState() : found->second;
}

bool IsDialog(HWND window)
{
    WindowsLock lock;
    return Dialogs().contains(window);
}

bool IsBox(HWND window)
{
    WindowsLock lock;
    const auto found = Dialogs().find(window);
    return found != Dialogs().end() && found->second.isBox;
}

template <typename Change> static void ChangeState(HWND dialog, const Change& change)
{
    WindowsLock lock;
    if (auto found = Dialogs().find(dialog); found != Dialogs().end())
        change(found->second);
}

static SIZE UnitsOf(HFONT font)
{
    constexpr char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    const HDC dc = GetDC(nullptr);
    const HGDIOBJ previous = SelectObject(dc, font);
    SIZE extent = {};
    TEXTMETRICA metrics = {};
    GetTextExtentPoint32A(dc, letters, 52, &extent);
    GetTextMetricsA(dc, &metrics);
    SelectObject(dc, previous);
    ReleaseDC(nullptr, dc);
    return { std::max<LONG>((extent.cx / 26 + 1) / 2, 1), std::max<LONG>(metrics.tmHeight, 1) };
}

static DialogState StateFor(const DialogTemplate& dialog)
{
    DialogState state;
    state.font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
    if (dialog.pointSize) {
        const HDC dc = GetDC(nullptr);
        const int height = MulDiv(dialog.pointSize, GetDeviceCaps(dc, LOGPIXELSY), 72);
        ReleaseDC(nullptr, dc);
        state.font = CreateFontA(
            -height, 0, 0, 0, FW_NORMAL, 0, 0, 0, DEFAULT_CHARSET, 0, 0, 0, 0, dialog.face.c_str());
        state.ownsFont = true;
    }
    if (!dialog.isInPixels)
        state.units = UnitsOf(state.font);
    return state;
}

static RECT ToPixels(const RECT& rect, SIZE units)
{
    return { MulDiv(rect.left, units.cx, 4), MulDiv(rect.top, units.cy, 8), MulDiv(rect.right, units.cx, 4),
        MulDiv(rect.bottom, units.cy, 8) };
}

// The frame of the dialog on the desktop, or in its parent.
static RECT FrameFor(const DialogTemplate& dialog, SIZE units, HWND owner, bool hasMenu)
{
    RECT frame = ToPixels(dialog.place, units);
    AdjustWindowRectEx(&frame, dialog.style, hasMenu, dialog.exStyle);
    // A template gives the place of the frame's corner, but the size of the client area.
    const RECT client = ToPixels(dialog.place, units);
    frame = Moved(frame, client.left - frame.left, client.top - frame.top);
    const bool isChild = dialog.style & WS_CHILD;
    if (dialog.style & DS_CENTER && !isChild) {
        RECT around = {};
        GetWindowRect(owner, &around);
        const RECT screen = MonitorAt(MiddleOf(around)).whole;
        frame = Moved(frame, (screen.left + screen.right - WidthOf(frame)) / 2 - frame.left,
            (screen.top + screen.bottom - HeightOf(frame)) / 2 - frame.top);
    } else if (!isChild && !(dialog.style & DS_ABSALIGN) && owner) {
        POINT corner = {};
        ClientToScreen(owner, &corner);
        frame = Moved(frame, corner.x, corner.y);
    }
    return frame;
}

static bool CreateItems(
    HWND window, const DialogTemplate& dialog, const DialogState& state, HINSTANCE library)
{
    for (const DialogItem& item : dialog.items) {
        const RECT place = ToPixels(item.place, state.units);
        const void* data = item.data.empty() ? nullptr : item.data.data();
        const HWND control = CreateWindowExA(item.exStyle | WS_EX_NOPARENTNOTIFY, item.windowClass.AsName(),
            item.title.AsName(), item.style | WS_CHILD, place.left, place.top, WidthOf(place),
            HeightOf(place), window, reinterpret_cast<HMENU>(intptr_t(item.id)), library,
            const_cast<void*>(data));
        if (!control)
            return false;
        SendMessageA(control, WM_SETFONT, reinterpret_cast<WPARAM>(state.font), FALSE);
        if (SendMessageA(control, WM_GETDLGCODE, 0, 0) & DLGC_DEFPUSHBUTTON)
            SendMessageA(window, DM_SETDEFID, WPARAM(item.id), 0);
    }
    return true;
}

HWND CreateDialogFrom(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    DialogTemplate framed = dialog;
    framed.exStyle |= WS_EX_CONTROLPARENT | (dialog.style & DS_MODALFRAME ? WS_EX_DLGMODALFRAME : 0);
    const DialogState state = StateFor(framed);
    const bool wantsMenu = !dialog.menu.IsEmpty() && !(dialog.style & WS_CHILD);
    const HMENU menu = wantsMenu ? LoadMenuA(library, dialog.menu.AsName()) : nullptr;
    const RECT frame = FrameFor(framed, state.units, owner, menu);
    const bool hasClass = !dialog.windowClass.IsEmpty();
    const HWND window = CreateWindowExA(framed.exStyle, hasClass ? dialog.windowClass.AsName() : "#32770",
        dialog.title.c_str(), dialog.style & ~WS_VISIBLE, frame.left, frame.top, WidthOf(frame),
        HeightOf(frame), owner, menu, library, nullptr);
    if (!window) {
        DestroyMenu(menu);
        if (state.ownsFont)
            DeleteObject(state.font);
        return nullptr;
    }
    {
        WindowsLock lock;
        Dialogs()[window] = state;
    }
    SetWindowLongA(window, DWL_DLGPROC, reinterpret_cast<LONG_PTR>(procedure));
    SendMessageA(window, WM_SETFONT, reinterpret_cast<WPARAM>(state.font), FALSE);
    if (!CreateItems(window, dialog, state, library)) {
        DestroyWindow(window);
        return nullptr;
    }

    const HWND first = NextTabStop(window, nullptr, false);
    const bool mayFocus
        = SendMessageA(window, WM_INITDIALOG, reinterpret_cast<WPARAM>(first), parameter) != 0;
    if (mayFocus && first && IsWindow(window)) {
        ChangeState(window, [&](DialogState& changed) { changed.lastFocus = first; });
        if (dialog.style & WS_VISIBLE && !(dialog.style & DS_CONTROL))
            FocusControl(window, first);
        else if (SendMessageA(first, WM_GETDLGCODE, 0, 0) & DLGC_HASSETSEL)
            SendMessageA(first, EM_SETSEL, 0, -1); // for when it is shown
    }
    if (dialog.style & WS_VISIBLE && !StateOf(window).isEnded)
        ShowWindow(window, SW_SHOW);
    return IsWindow(window) ? window : nullptr;
}

INT_PTR RunDialog(
    const DialogTemplate& dialog, HINSTANCE library, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    if (owner) { // may be a child, such as a panel: its whole window has to wait
        WindowsLock lock;
        Window* window = Lookup(owner);
        owner = window ? TopLevelOf(*window).handle : nullptr;
    }
    const bool wasEnabled = owner && !dialog.keepsOwnerEnabled && IsWindowEnabled(owner);
    const HWND focus = GetFocus();
    DialogTemplate hidden = dialog;
    hidden.style &= ~WS_VISIBLE;
    const HWND window = CreateDialogFrom(hidden, library, owner, procedure, parameter);
    if (!window)
        return -1;
    ChangeState(window, [](DialogState& state) { state.isBox = true; });
    if (wasEnabled)
        EnableWindow(owner, FALSE);
    auto goesOn = [&] { return IsWindow(window) && !StateOf(window).isEnded; };
    // Hooks see the box with its real size before anybody sees it.
    if (goesOn()) {
        SetActiveWindow(window);
        ShowWindow(window, SW_SHOW);
    }
    RunModal(goesOn, [&](const MSG& message) {
        MSG copy = message;
        return IsDialogMessageA(window, &copy) != FALSE;
    });
    const INT_PTR result = StateOf(window).result;
    // The owner is enabled first, to become active after the dialog. Its control gets the keyboard back.
    if (wasEnabled)
        EnableWindow(owner, TRUE);
    if (GetActiveWindow() == window && IsChild(owner, focus) && IsWindowVisible(focus))
        SetFocus(focus);
    DestroyWindow(window);
    return result;
}

void NoteFocus(HWND topLevel, HWND control)
{
    ChangeState(topLevel, [&](DialogState& state) { state.lastFocus = control; });
}

void PassOnFocus(const Window& ended)
{
    for (auto& [dialog, state] : Dialogs()) {
        if (state.lastFocus == ended.handle && ended.parent)
            state.lastFocus = ended.parent->handle;
    }
}

static void RestoreFocus(HWND dialog)
{
    HWND last = StateOf(dialog).lastFocus;
    if (!last || !IsChild(dialog, last) || !IsWindowVisible(last) || !IsWindowEnabled(last))
        last = NextTabStop(dialog, nullptr, false);
    SetFocus(last ? last : dialog);
}

static void Forget(HWND dialog)
{
    DialogState state;
    {
        WindowsLock lock;
        state = StateOf(dialog);
        Dialogs().erase(dialog);
    }
    if (state.ownsFont)
        DeleteObject(state.font);
}

static LRESULT HandleByDefault(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_ERASEBKGND: {
        RECT client;
        GetClientRect(dialog, &client);
        const LRESULT brush = SendMessageA(dialog, WM_CTLCOLORDLG, wParam, reinterpret_cast<LPARAM>(dialog));
        return FillRect(reinterpret_cast<HDC>(wParam), &client, reinterpret_cast<HBRUSH>(brush));
    }
    case WM_ACTIVATE:
        if (LOWORD(wParam) != WA_INACTIVE)
            RestoreFocus(dialog);
        return 0;
    case WM_SETFOCUS:
        RestoreFocus(dialog);
        return 0;
    case WM_NEXTDLGCTL: {
        const HWND next
            = LOWORD(lParam) ? reinterpret_cast<HWND>(wParam) : NextTabStop(dialog, GetFocus(), wParam);
        if (next)
            FocusControl(dialog, next);
        return 0;
    }
    case WM_GETFONT:
        return reinterpret_cast<LRESULT>(StateOf(dialog).font);
    case DM_SETDEFID:
        ChangeState(dialog, [&](DialogState& state) { state.defaultId = int(wParam); });
        return TRUE;
    case DM_GETDEFID: {
        const int id = StateOf(dialog).defaultId;
        return id ? MAKELONG(id, DC_HASDEFID) : 0;
    }
    case WM_CLOSE:
        if (const HWND cancel = GetDlgItem(dialog, IDCANCEL); !cancel || IsWindowEnabled(cancel))
            PostMessageA(
                dialog, WM_COMMAND, MAKEWPARAM(IDCANCEL, BN_CLICKED), reinterpret_cast<LPARAM>(cancel));
        return 0;
    case WM_NCDESTROY:
        Forget(dialog);
        break;
    }
    return DefWindowProcA(dialog, message, wParam, lParam);
}

// The answer to these is what the dialog procedure returns; to others it stands in DWL_MSGRESULT.
static bool IsAnsweredDirectly(UINT message)
{
    constexpr UINT direct[] = { WM_INITDIALOG, WM_COMPAREITEM, WM_VKEYTOITEM, WM_CHARTOITEM };
    return (message >= WM_CTLCOLORMSGBOX && message <= WM_CTLCOLORSTATIC)
        || std::ranges::count(direct, message);
}

static LRESULT DialogProcedure(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    SetWindowLongA(dialog, DWL_MSGRESULT, 0);
    const DLGPROC procedure = reinterpret_cast<DLGPROC>(GetWindowLongA(dialog, DWL_DLGPROC));
    const INT_PTR answer = procedure ? procedure(dialog, message, wParam, lParam) : FALSE;
    if (answer && message != WM_NCDESTROY)
        return IsAnsweredDirectly(message) ? answer : GetWindowLongA(dialog, DWL_MSGRESULT);
    return HandleByDefault(dialog, message, wParam, lParam);
}

// Callers know dialogs by this name.
static const SystemClass dialogClass("#32770", DialogProcedure, CS_DBLCLKS, DWL_USER + int(sizeof(void*)));

// Of a template that is given as a pointer the size is unknown: no more than this is read.
constexpr size_t largestTemplate = 0x10000;

static bool ReadGiven(const DLGTEMPLATE* given, DialogTemplate* dialog)
{
    if (!given) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return false;
    }
    return ReadTemplate({ reinterpret_cast<const BYTE*>(given), largestTemplate }, dialog);
}

static bool ReadResource(HINSTANCE library, LPCSTR name, DialogTemplate* dialog)
{
    const HRSRC resource = FindResourceA(library, name, RT_DIALOG);
    const HGLOBAL loaded = resource ? LoadResource(library, resource) : nullptr;
    const auto* bytes = loaded ? static_cast<const BYTE*>(LockResource(loaded)) : nullptr;
    return bytes && ReadTemplate({ bytes, SizeofResource(library, resource) }, dialog);
}

}

using namespace Layer;

INT_PTR DialogBoxIndirectParamA(
    HINSTANCE library, const DLGTEMPLATE* given, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    DialogTemplate dialog;
    return ReadGiven(given, &dialog) ? RunDialog(dialog, library, owner, procedure, parameter) : -1;
}

INT_PTR DialogBoxParamA(HINSTANCE library, LPCSTR name, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    DialogTemplate dialog;
    return ReadResource(library, name, &dialog) ? RunDialog(dialog, library, owner, procedure, parameter)
                                                : -1;
}

HWND CreateDialogIndirectParamA(
    HINSTANCE library, const DLGTEMPLATE* given, HWND owner, DLGPROC procedure, LPARAM parameter)
{
    DialogTemplate dialog;
    return ReadGiven(given, &dialog) ? CreateDialogFrom(dialog, library, owner, procedure, parameter)
                                     : nullptr;
}

BOOL EndDialog(HWND dialog, INT_PTR result)
{
    if (!IsWindow(dialog))
        return FALSE;
    ChangeState(dialog, [&](DialogState& state) {
        state.isEnded = true;
        state.result = result;
    });
    PostMessageA(dialog, WM_NULL, 0, 0); // its loop may be waiting
    return TRUE;
}

LONG GetDialogBaseUnits()
{
    const SIZE units = UnitsOf(static_cast<HFONT>(GetStockObject(SYSTEM_FONT)));
    return MAKELONG(units.cx, units.cy);
}
