// The editor's window: its beginning and its end, its size, and where its commands lead.
#include "kest/layout/editor/clayout.h"

#include "kest/VIWIN/suddenquestion.h"
#include "kest/layout/editor/commands.h"
#include "kest/layout/editor/controls.h"
#include "kest/main/windows/vare/core/registry.h"

#include <endsession.h>
#include <utility>

constexpr auto className = "LAYOUTED";

static bool isInTimer; // while a message of the timer is answered no other one is

static constexpr auto toolbarPanel = "TIMTLB";

// Leaves the toolbar uncovered, whose keys answer until a layout file is open.
static POINT BelowToolbar(HWND mainWindow)
{
    const VARE_PANEL* toolbar = IBISgetVisiblePanel(toolbarPanel);
    if (!toolbar)
        return { CW_USEDEFAULT, CW_USEDEFAULT };
    POINT corner { toolbar->rect.current.left, toolbar->rect.current.bottom };
    ClientToScreen(mainWindow, &corner);
    return corner;
}

bool CLAYOUT::OpenWindow()
{
    constexpr DWORD style = WS_POPUPWINDOW | WS_DLGFRAME | WS_THICKFRAME | WS_MINIMIZEBOX | WS_CLIPCHILDREN;
    WNDCLASSA windows {};
    if (!GetClassInfoA(input.instance, className, &windows)) {
        InitCommonControls();
        windows = { .style = CS_DBLCLKS,
            .lpfnWndProc = Bound<&CLAYOUT::WindowProc>,
            .hInstance = input.instance,
            .hIcon = LoadIconA(nullptr, IDI_APPLICATION),
            .hCursor = LoadCursorA(nullptr, IDC_ARROW),
            .hbrBackground = reinterpret_cast<HBRUSH>(COLOR_WINDOW + 1),
            .lpszMenuName = "LAYOUTED_MENU",
            .lpszClassName = className };
        if (!RegisterClassA(&windows))
            return false;
    }
    SetModified(false);
    if (!window) {
        const POINT corner = BelowToolbar(input.mainWindow);
        CreateWindowExA(WS_EX_CONTROLPARENT, className, caption, style, corner.x, corner.y,
            ToInt32(input.mainWidth * 0.3), ToInt32(input.mainHeight * 0.12), input.mainWindow, nullptr,
            input.instance, nullptr);
    }
    ShowWindow(window, SW_SHOWNORMAL);
    UpdateWindow(window);
    return window != nullptr;
}

// Minimised, it leaves dead keys in the cockpit: a click on the toolbar brings the window back.
void CLAYOUT::ReturnForToolbar(const std::string& selected)
{
    if (IsIconic(window) && SameIgnoringCase(selected, toolbarPanel))
        ShowWindow(window, SW_SHOWNORMAL);
}

LRESULT CLAYOUT::WindowProc(HWND own, UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE:
        OnCreate(own);
        FillThumbnails();
        break;
    case WM_SIZE:
        OnSize(wParam, lParam);
        break;
    case WM_CLOSE:
        if (!OnClose())
            return 0;
        break;
    case WM_QUERYENDSESSION: {
        const SuddenQuestion sudden("&Yes"); // it stands where the trainer's own question was
        const int answer = AskSaveChanges();
        return answer != IDCANCEL && answer != IDABORT;
    }
    case WM_DESTROY:
        OnDestroy();
        break;
    case WM_NOTIFY:
        OnNotify(*reinterpret_cast<NMHDR*>(lParam));
        break;
    case WM_COMMAND:
        OnCommand(LOWORD(wParam));
        break;
    case WM_TIMER:
        if (!IsIconic(own) && !std::exchange(isInTimer, true)) {
            OnTimer(wParam);
            isInTimer = false;
        }
        break;
    case WM_INITMENUPOPUP:
        UpdateMenus();
        break;
    }
    return DefWindowProcA(own, message, wParam, lParam);
}

void CLAYOUT::OnCreate(HWND created)
{
    constexpr int thumbListId = 300;
    window = created;
    panelProps.lostFocusPanel.clear();
    panelProps.returnedPanel.clear();
    fileLoaded = false;
    IBIScfgFree(config);
    SetEditable(false);

    mainToolBar = CreateToolBars();
    statusBar = CreateStatusBar();
    rebar = settings.useRebar ? CreateRebar() : nullptr;
    thumbList = CreateThumbnailView(window, thumbListId);
    const Box frame = FrameOf(window);
    Resize(window, frame.width,
        ToRect(FrameOf(mainToolBar)).bottom - frame.y + GetSystemMetrics(SM_CYMENUSIZE) + 2);
    EnableDropTarget(false);
    SetModified(false);
}

void CLAYOUT::OnSize(WPARAM wParam, LPARAM lParam)
{
    constexpr int droppedHeight = 250;
    if (wParam == SIZE_MINIMIZED) {
        // Only a press that newly selects the toolbar is noticed, so the toolbar can't stay selected.
        letsGoOfPanel = SameIgnoringCase(input.selectedPanel, toolbarPanel);
        return;
    }
    const SIZE client = ClientSize(window);
    SendMessageA(statusBar, WM_SIZE, wParam, lParam);
    SetStatusParts();
    SendMessageA(mainToolBar, WM_SIZE, wParam, lParam);
    MoveWindow(layoutToolBar, 0, ToRect(FrameInParent(mainToolBar)).bottom, client.cx,
        FrameOf(layoutToolBar).height, TRUE);
    Resize(layoutCombo, client.cx - LayoutButtonsWidth(), droppedHeight);
    if (rebar)
        SizeRebar();
    const int bands = rebar ? FrameOf(rebar).height : ToRect(FrameInParent(layoutToolBar)).bottom;
    MoveWindow(
        thumbList, 1, bands + 3, client.cx - 2, client.cy - bands - FrameOf(statusBar).height - 5, TRUE);
}

void CLAYOUT::OnNotify(NMHDR& header)
{
    if (header.hwndFrom == thumbList) {
        OnThumbnailNotify(header);
    } else if (header.code == TTN_GETDISPINFO) {
        auto& tip = reinterpret_cast<NMTTDISPINFOA&>(header);
        const bool isCombo = tip.uFlags & TTF_IDISHWND;
        const char* text = isCombo               ? "Layouts"
            : header.idFrom == commandThumbnails ? "Show/Hide the thumbnails"
                                                 : MAKEINTRESOURCEA(int(header.idFrom));
        tip.hinst = input.instance;
        tip.lpszText = const_cast<char*>(text);
    } else if (header.code == RBN_ENDDRAG) {
        const RECT list = ToRect(FrameInParent(thumbList));
        const int top = ToRect(FrameInParent(rebar)).bottom + 4;
        MoveWindow(thumbList, list.left, top, Width(list), list.bottom - top, TRUE);
    }
}

void CLAYOUT::OnCommand(int command)
{
    switch (command) {
    case commandSetAsDefault:
        return SetAsDefault();
    case commandThumbnails:
        return ShowThumbnails(expanded = !expanded);
    case commandNew:
        return void(NewConfig());
    case commandOpen:
        OpenConfigDialog();
        return SetStatusText("Ready");
    case commandOpenBackup:
        return void(OpenBackupConfig());
    case commandSave:
        return SaveConfig();
    case commandSaveAs:
        return void(SaveConfigAs());
    case commandBackup:
        return void(BackupConfig());
    case commandThisConfig:
        return void(SetNextRunConfig());
    case commandExit:
        return void(Send(window, WM_CLOSE));
    case commandUndo:
    case commandRedo:
        return void(UndoRedo(nullptr, command == commandRedo));
    case commandCutPanel:
    case commandCopyPanel:
        return void(CopyPanelToClipboard());
    case commandCopyLayout:
        return void(CopyLayout());
    case commandPasteLayout:
        return void(PasteLayout());
    case commandPanelProperties:
        return void(ShowPanelProperties());
    case commandLayoutProperties:
        return void(ShowLayoutProperties());
    case commandDeletePanel:
        return DeletePanel();
    case commandDeleteLayout:
        return void(DeleteLayout());
    case commandLayoutManager:
        return void(LayoutManager());
    case commandDefaultLayout:
        return ShowDefaultLayout();
    case commandInsertLayout:
        return InsertLayout();
    case commandInsertFromFile:
        return void(InsertLayoutFromFile());
    case commandLayoutOffset:
        return OpenLayoutOffset();
    }
}

// Cancel to the first question only leads to the second.
bool CLAYOUT::OnClose()
{
    const int saving = AskSaveChanges();
    if (saving == IDABORT)
        return false;
    const int answer = Ask(
        input.mainWindow, "Do you want to restore the\noriginal layout?", MB_ICONQUESTION | MB_YESNOCANCEL);
    if (answer == IDCANCEL) {
        SetModified(IsModified() || saving == IDNO);
        return false;
    }
    if (answer == IDYES)
        requests.restoreCountdown = requestFrames;
    return true;
}

void CLAYOUT::OnDestroy()
{
    KillTimer(std::exchange(window, nullptr), statusTimer);
    DestroyWindow(panelPropsDialog);
    if (GetFocus() != input.mainWindow)
        SetFocus(input.mainWindow);
    EmptyThumbnails();
    ImageList_Destroy(std::exchange(imageList, nullptr));
    DeleteObject(std::exchange(rebarBackground, nullptr));
    mainToolBar = layoutToolBar = layoutCombo = statusBar = rebar = nullptr; // they end with the window
    EnableDropTarget(false);
    RemoveCallWndHook();
    ForgetHiddenPanels();
    windowOpen = fileLoaded = false;
    SetShowPanelCoords(false);
    SetEditable(false);
    SetUntitled(false);
}

void CLAYOUT::ShowThumbnails(bool show)
{
    const Box frame = FrameOf(window);
    if (show)
        ShowWindow(layoutToolBar, SW_SHOW);
    const int collapsed = ToRect(FrameOf(layoutToolBar)).bottom + ClientSize(statusBar).cy + 2 - frame.y;
    Resize(window, frame.width, show ? ToInt32(input.mainHeight * 0.5) : collapsed);
    ShowWindow(thumbList, show ? SW_SHOW : SW_HIDE);
}

void CLAYOUT::SetEditable(bool on)
{
    if (on && !isOpen) {
        SetWindowLongA(window, GWL_STYLE, GetWindowLongA(window, GWL_STYLE) | WS_THICKFRAME);
        ShowThumbnails(true);
        SetStatusText("Ready", 1);
    }
    expanded = on && (expanded || !isOpen);
    isOpen = on;
}
