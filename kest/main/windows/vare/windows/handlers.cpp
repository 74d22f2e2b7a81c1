#include "kest/main/windows/vare/windows/handlers.h"

#include "kest/main/windows/vare/core/panelevents.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/navigator/virtualnavigator.h"
#include "kest/main/windows/vare/windows/controls.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/scrolling.h"
#include "kest/main/windows/vare/windows/show.h"

static bool IsOnScreen(const VARE_PANEL& panel)
{
    int isOnScreen = 0;
    return IBISgetPanelPlacement(panel.name, nullptr, nullptr, nullptr, nullptr, &isOnScreen) && isOnScreen;
}

static const VARE_HOTSPOT* HotspotOfKey(const VARE_PANEL& panel, int key)
{
    for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
        if (!hotspot.isDisabled && std::ranges::count(hotspot.keys, key))
            return &hotspot;
    }
    return nullptr;
}

int IBISdispatchKey(VARE_PANEL* panel, UINT message, unsigned key)
{
    const VARE_HOTSPOT* hotspot = panel->isFloating ? nullptr : HotspotOfKey(*panel, int(key));
    if (hotspot && IsOnScreen(*panel)) {
        RecordPanelEvent(message == WM_KEYDOWN ? hotspotPressed : hotspotReleased, panel,
            int(hotspot - panel->hotspots.data()));
        return 1;
    }
    return std::ranges::any_of(panel->subPanels,
        [&](const auto& subPanel) { return IBISdispatchKey(subPanel.get(), message, key) != 0; });
}

static void NoteEdit(VARE_EDIT& edit, int code)
{
    if (code == EN_SETFOCUS || code == EN_KILLFOCUS)
        edit.isActive = code == EN_SETFOCUS;
    if (code != EN_CHANGE)
        return;
    edit.changed = 1;
    edit.text = TextOf(edit.window); // a new window will show it again
}

static void NoteList(VARE_LIST& list, int code)
{
    if (code == LBN_DBLCLK)
        list.userValue = 1;
    if (code != LBN_SELCHANGE)
        return;
    list.userData = 1;
    list.selectedIndex = int(SendMessageA(list.window, LB_GETCURSEL, 0, 0));
}

static void NoteCombo(VARE_COMBO& combo, int code)
{
    if (code == CBN_DROPDOWN)
        combo.droppedDown = 1;
    if (code == CBN_SELCHANGE)
        combo.userValue = 1;
}

static void OpenNavigatorBeside(HWND button, HWND window)
{
    RECT client {};
    GetClientRect(button, &client);
    IBISopenVirtualNavigator(window, client.right + 1, client.bottom + 1);
}

void IBISonCommand(HWND window, WPARAM wParam, LPARAM lParam)
{
    constexpr int navigatorButton = 100, closeButton = 101; // made by other aircraft's modules
    HWND control = reinterpret_cast<HWND>(lParam);
    VARE_PANEL* panel = PanelOfControl(window, control);
    if (!panel)
        return;
    int code = HIWORD(wParam);
    if (VARE_EDIT* edit = FindByWindow(panel->edits, control))
        NoteEdit(*edit, code);
    else if (VARE_LIST* list = FindByWindow(panel->lists, control))
        NoteList(*list, code);
    else if (VARE_COMBO* combo = FindByWindow(panel->combos, control))
        NoteCombo(*combo, code);
    else if (wParam == navigatorButton)
        OpenNavigatorBeside(control, window);
    else if (wParam == closeButton)
        ClosedByUser(*panel);
}

static LRESULT NoteTreeView(VARE_TREEVIEW& tree, NMHDR* notification)
{
    if (tree.notify)
        return tree.notify(&tree, notification);
    UINT code = notification->code;
    if (code == NM_CLICK || code == NM_DBLCLK || code == TVN_ITEMEXPANDED)
        tree.lastNotification = int(code);
    return code == NM_CUSTOMDRAW && tree.customDraw ? tree.customDraw(&tree, notification) : 0;
}

static bool IsOnItem(const VARE_LISTVIEW& list, const NMITEMACTIVATE& click)
{
    RECT item {};
    return list.view.GetItemRect(click.iItem, &item, LVIR_SELECTBOUNDS) && PtInRect(&item, click.ptAction);
}

static LRESULT NoteListView(VARE_LISTVIEW& list, NMHDR* notification)
{
    if (list.notify)
        return list.notify(&list, notification);
    switch (notification->code) {
    case NM_DBLCLK:
        list.doubleClicked = 1;
        break;
    case NM_CLICK:
        if (IsOnItem(list, *reinterpret_cast<NMITEMACTIVATE*>(notification)))
            list.clicked = 1;
        break;
    case NM_RCLICK:
        list.rightClicked = 1;
        break;
    case LVN_ENDLABELEDIT:
        list.labelEdited = 1;
        if (const char* text = reinterpret_cast<NMLVDISPINFOA*>(notification)->item.pszText)
            list.labelText = text;
        else
            list.labelText.reset();
        return TRUE; // the item takes the text
    }
    return 0;
}

LRESULT IBISonNotify(HWND window, WPARAM, NMHDR* notification)
{
    VARE_PANEL* panel = PanelOfControl(window, notification->hwndFrom);
    if (VARE_TREEVIEW* tree = IBISfindTreeViewByWindow(panel, notification->hwndFrom))
        return NoteTreeView(*tree, notification);
    if (VARE_LISTVIEW* list = IBISfindListViewByWindow(panel, notification->hwndFrom))
        return NoteListView(*list, notification);
    return 0;
}

void IBISkeepAspect(RECT* rect, const RECT& design)
{
    if (Height(design) == 0)
        return;
    double aspect = double(Width(design)) / Height(design);
    double height = std::min<double>(Height(*rect), Width(*rect) / aspect);
    rect->right = rect->left + Pixels(aspect * height);
    rect->bottom = rect->top + Pixels(height);
}

// What a shrunk panel no longer covers is cleared.
static void EraseBeside(HWND window, const RECT& panel)
{
    RECT client;
    GetClientRect(window, &client);
    const RECT beside[] = { { Width(panel), 0, client.right, client.bottom },
        { 0, Height(panel), client.right, client.bottom } };
    for (const RECT& rect : beside)
        InvalidateRect(window, &rect, TRUE);
}

static void FitToWindow(VARE_PANEL& panel, RECT& rect)
{
    if (panel.keepsAspect && panelWindows.isSizing)
        IBISkeepAspect(&rect, panel.rect.design);
    bool isSameSize = Width(rect) == Width(panel.rect.current) && Height(rect) == Height(panel.rect.current);
    IBISsetSize(&panel, rect.left, rect.top, rect.right, rect.bottom);
    if (isSameSize)
        return;
    InvalidateRect(panel.window, nullptr, FALSE);
    EraseBeside(panel.window, rect);
    UpdateWindow(panel.window);
}

// A panel that doesn't float moves too, when the main window scrolls.
static void FollowWindow(VARE_PANEL& panel)
{
    RECT rect = ClientInMainWindow(panel.window);
    int right = rect.left - panel.placement.x, down = rect.top - panel.placement.y;
    panel.placement = panel.placement.Moved(right, down);
    OffsetRect(&panel.rect.current, right, down);
}

void IBISonMoveSize(HWND window, UINT message, WPARAM wParam)
{
    VARE_PANEL* panel = IBISgetPanelFromWindow(window);
    if (panel && message == WM_MOVE && !panelWindows.isPlacing && panel->placement.HasArea()
        && !IBISisInParentWindow(panel, nullptr))
        FollowWindow(*panel);
    if (!panel || !panel->isFloating || panelWindows.isPlacing || IBISisInParentWindow(panel, nullptr)
        || (message == WM_SIZE && wParam == SIZE_MINIMIZED))
        return;
    RECT rect = ClientInMainWindow(window);
    if (rect.right < 0 || rect.left > panelSystem.screenWidth || rect.bottom < 0
        || rect.top > panelSystem.screenHeight)
        return;

    panel->view = { Width(rect), Height(rect) };
    if (panel->isVirtual)
        IBISsetScrollState(
            panel, panel->scroll.x, panel->scroll.y, panel->view.cx, panel->view.cy, panel->hasScrollBars);
    else
        FitToWindow(*panel, rect); // may make it smaller
    panel->placement = ToBox(rect);
}
