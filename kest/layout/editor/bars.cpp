// The bars of the editor's window.
#include "kest/layout/editor/clayout.h"

#include "kest/layout/editor/commands.h"
#include "kest/layout/editor/controls.h"

#include <cstdio>
#include <span>

static WNDPROC comboProcedure; // the layout combo's own

constexpr TBBUTTON separator { 0, 0, TBSTATE_ENABLED, TBSTYLE_SEP };

constexpr TBBUTTON Button(int picture, int command, BYTE style = TBSTYLE_BUTTON)
{
    return { picture, command, TBSTATE_ENABLED, style };
}

constexpr TBBUTTON mainButtons[] = { Button(0, commandNew, TBSTYLE_AUTOSIZE), Button(1, commandOpen),
    Button(2, commandSave), Button(3, commandSaveAs), Button(4, commandPrint), separator,
    Button(5, commandUndo), Button(6, commandRedo), separator, Button(7, commandDeletePanel),
    Button(8, commandDeleteLayout), separator, separator, Button(13, commandThumbnails) };

constexpr TBBUTTON layoutButtons[] = { Button(8, commandInsertLayout), Button(11, commandInsertFromFile),
    separator, Button(9, commandLayoutManager, TBSTYLE_AUTOSIZE),
    Button(10, commandLayoutProperties, TBSTYLE_AUTOSIZE), separator };

static HWND CreateControl(
    const char* kind, const char* text, DWORD style, const Box& place, HWND parent, int id)
{
    const HWND control = CreateWindowExA(0, kind, text, WS_CHILD | style, place.x, place.y, place.width,
        place.height, parent, reinterpret_cast<HMENU>(intptr_t { id }), nullptr, nullptr);
    Send(control, WM_SETFONT, reinterpret_cast<LONG_PTR>(GetStockObject(DEFAULT_GUI_FONT)));
    return control;
}

HWND CLAYOUT::CreateToolBars()
{
    auto create = [&](DWORD style, UINT id, int pictures, std::span<const TBBUTTON> buttons) {
        constexpr int bitmap = 108, side = 16;
        return CreateToolbarEx(window, style | WS_CLIPSIBLINGS | TBSTYLE_TOOLTIPS | TBSTYLE_WRAPABLE, id,
            pictures, input.instance, bitmap, buttons.data(), int(buttons.size()), side, side, side, side,
            sizeof(TBBUTTON));
    };
    const HWND main = create(WS_VISIBLE, 200, 14, mainButtons);
    layoutToolBar = create(CCS_NOPARENTALIGN, 0, 16, layoutButtons);
    MoveTo(layoutToolBar, 0, FrameOf(main).height + 2);
    if (!settings.useRebar)
        CreateLayoutCombo();
    return main;
}

int CLAYOUT::LayoutButtonsWidth() const
{
    RECT last {};
    Send(layoutToolBar, TB_GETITEMRECT, std::size(layoutButtons) - 1, &last);
    return last.right;
}

void CLAYOUT::CreateLayoutCombo()
{
    constexpr int id = 1001, belowDivider = 4;
    const int left = LayoutButtonsWidth();
    layoutCombo = CreateControl("combobox", "",
        WS_VISIBLE | WS_DISABLED | WS_VSCROLL | CBS_DROPDOWNLIST | CBS_AUTOHSCROLL,
        { left, belowDivider + 1, ClientSize(window).cx - left, 250 }, layoutToolBar, id);
    if (!layoutCombo)
        return;
    comboProcedure = reinterpret_cast<WNDPROC>(
        SetWindowLongA(layoutCombo, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(Bound<&CLAYOUT::ComboProc>)));
    const TOOLINFOA tip { sizeof tip, TTF_IDISHWND | TTF_SUBCLASS, window,
        reinterpret_cast<UINT_PTR>(layoutCombo), {}, input.instance, LPSTR_TEXTCALLBACKA };
    Send(reinterpret_cast<HWND>(Send(layoutToolBar, TB_GETTOOLTIPS)), TTM_ADDTOOL, 0, &tip);

    for (const std::string& name : input.runningLayoutNames)
        Send(layoutCombo, CB_ADDSTRING, 0, name.c_str());
    const LRESULT current = Send(layoutCombo, CB_FINDSTRINGEXACT, -1, CurrentLayoutName(config));
    Send(layoutCombo, CB_SETCURSEL, std::max<LRESULT>(current, 0));
}

LRESULT CLAYOUT::ComboProc(HWND combo, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_COMMAND && HIWORD(wParam) == CBN_SELCHANGE)
        ApplyComboLayout(combo);
    return CallWindowProcA(comboProcedure, combo, message, wParam, lParam);
}

void CLAYOUT::ListLayouts()
{
    ListLayoutsInCombo(layoutCombo, *config, IBIScfgIndexOf(config->currentName, config));
}

// With the option REBAR, bands that the user can move take the place of the first tool bar and of the list of
// layouts. The combo box and the button on them are samples for controls to come: they do nothing.
HWND CLAYOUT::CreateRebar()
{
    constexpr int rebarId = 1000, buttonId = 2000, comboId = 2001, bitmap = 107;
    const INITCOMMONCONTROLSEX classes { sizeof classes, ICC_BAR_CLASSES | ICC_COOL_CLASSES };
    InitCommonControlsEx(&classes);
    ShowWindow(mainToolBar, SW_HIDE);
    const HWND bar = CreateWindowExA(WS_EX_TOOLWINDOW, REBARCLASSNAMEA, "",
        WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | CCS_NODIVIDER, 0, 100, 200, 10, window,
        reinterpret_cast<HMENU>(rebarId), input.instance, nullptr);
    const REBARINFO withoutImages { sizeof withoutImages };
    Send(bar, RB_SETBARINFO, 0, &withoutImages);
    rebarBackground = LoadBitmapA(input.instance, MAKEINTRESOURCEA(bitmap));

    auto addBand = [&](const char* text, HWND child, UINT fields, UINT style) {
        const REBARBANDINFOA band { .cbSize = sizeof band,
            .fMask = fields | RBBIM_STYLE | RBBIM_TEXT | RBBIM_CHILD | RBBIM_CHILDSIZE | RBBIM_SIZE
                | RBBIM_BACKGROUND | RBBIM_ID,
            .fStyle = style | RBBS_CHILDEDGE | RBBS_FIXEDBMP | RBBS_GRIPPERALWAYS,
            .lpText = const_cast<char*>(text),
            .hwndChild = child,
            .cxMinChild = UINT(FrameOf(child).width),
            .cyMinChild = UINT(FrameOf(child).height),
            .cx = 100,
            .hbmBack = rebarBackground,
            .wID = UINT(GetDlgCtrlID(child)) };
        Send(bar, RB_INSERTBANDA, -1, &band);
    };
    const HWND combo
        = CreateControl("combobox", "", WS_VISIBLE | WS_VSCROLL | WS_TABSTOP | CBS_DROPDOWN | CBS_AUTOHSCROLL,
            { 0, 0, 100, 200 }, bar, comboId);
    for (int item = 1; item <= 25; item++)
        Send(combo, CB_ADDSTRING, 0, ("Item " + std::to_string(item)).c_str());
    addBand("ComboBox", combo, RBBIM_IMAGE, 0);
    addBand("Button", CreateControl("button", "Button", BS_PUSHBUTTON, { 0, 0, 20, 25 }, bar, buttonId), 0,
        RBBS_BREAK);
    return bar;
}

void CLAYOUT::SizeRebar()
{
    const SIZE client = ClientSize(window);
    MoveWindow(rebar, 0, 50, client.cx, client.cy, TRUE); // from there the rebar finds its own place
}

HWND CLAYOUT::CreateStatusBar()
{
    statusBar = CreateStatusWindowA(WS_CHILD | WS_VISIBLE | WS_BORDER | SBT_TOOLTIPS, "Ready", window, 100);
    if (statusBar) {
        SetStatusParts();
        SetTimer(window, statusTimer, 100, nullptr);
    }
    return statusBar;
}

void CLAYOUT::SetStatusParts()
{
    const HDC dc = GetDC(window);
    auto leftOf = [&](int right, const char* sample, int length) {
        SIZE size;
        return GetTextExtentPoint32A(dc, sample, length, &size) ? right - size.cx - 2 : 0;
    };
    const int width = ClientSize(window).cx;
    const int cursorEnd = leftOf(width, "123,123 1234,123 (1234,123)", 25);
    const int edges[] = { leftOf(cursorEnd, "1234,1234", 9), cursorEnd, width };
    ReleaseDC(window, dc);
    Send(statusBar, SB_SETPARTS, std::size(edges), edges);
    Send(statusBar, SB_SETTIPTEXTA, 1, "Cursor Position");
    Send(statusBar, SB_SETTIPTEXTA, 2, "Panel Coordinates");
    SetStatusText("Ready");
}

void CLAYOUT::SetStatusText(const char* text, int part, int flags)
{
    if (statusBar)
        Send(statusBar, SB_SETTEXTA, part | flags, text);
}

void CLAYOUT::ShowCursorPosition()
{
    POINT cursor;
    GetCursorPos(&cursor);
    ScreenToClient(input.mainWindow, &cursor);
    char text[100];
    snprintf(text, sizeof text, " %d,%d", cursor.x, cursor.y);
    SetStatusText(text, 1);
    snprintf(text, sizeof text, " %d,%d %d,%d (%d,%d)", input.panelX, input.panelY,
        input.panelX + input.panelW, input.panelY + input.panelH, input.panelW, input.panelH);
    SetStatusText(ShowsPanelCoords() ? text : "", 2);
}
