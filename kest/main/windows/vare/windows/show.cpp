#include "kest/main/windows/vare/windows/show.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/draw/paint.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/panelwindow.h"

static bool IsGroup(const VARE_PANEL& panel) { return panel.parent && !panel.subPanels.empty(); }

// A group of panels is as large as designed, or half of it, and seen through a window of the given size.
static void SizeGroup(VARE_PANEL& panel, int x, int y, POINT scroll, double scaleX, double scaleY)
{
    if (scaleX == 0 || scaleY == 0) {
        scaleX = panel.scaleX;
        scaleY = panel.scaleY;
    }
    panel.scroll = { scroll.x >= 0 ? scroll.x : panel.scroll.x, scroll.y >= 0 ? scroll.y : panel.scroll.y };
    // Half of an odd number of pixels was rounded.
    auto isHalf = [](double scale, int whole) { return std::abs(scale - 0.5) * whole < 1; };
    panel.isHalved = isHalf(scaleX, panel.designSize.cx) && isHalf(scaleY, panel.designSize.cy);
    double scale = panel.isHalved ? 0.5 : 1;
    IBISsetSize(&panel, x, y, x + panel.designSize.cx * scale, y + panel.designSize.cy * scale);
}

// A place without a size leaves the panel as large as it is.
static void SizeOrMove(VARE_PANEL& panel, const Box& place)
{
    bool hasSize = place.width != 0 || place.height != 0;
    int width = hasSize ? place.width : Width(panel.rect.current);
    int height = hasSize ? place.height : Height(panel.rect.current);
    IBISsetSize(&panel, place.x, place.y, place.x + width, place.y + height);
}

// The group's panels will open within it again, also those that a layout has placed beside it.
static void TakePanelsBack(VARE_PANEL& group)
{
    group.isVirtual = group.isHalved = false;
    for (auto& panel : group.subPanels)
        IBISclosePanel(panel.get(), false);
}

static void Show(
    VARE_PANEL& panel, Box place, POINT scroll, double scaleX, double scaleY, int flags, bool show)
{
    panel.windowFlags = flags;
    panel.isFloating = flags & withSizingFrame;
    const bool isFitted = IsGroup(panel) && scaleX == fittedToPlace;
    if (isFitted)
        TakePanelsBack(panel);
    if (!IsGroup(panel) || isFitted) {
        SizeOrMove(panel, place);
        IBISnew(&panel, panel.rect.current.left, panel.rect.current.top, -1, -1, show);
        return;
    }
    constexpr int usual = 100;
    place.width = place.width ? place.width : usual;
    place.height = place.height ? place.height : usual;
    SizeGroup(panel, place.x, place.y, scroll, scaleX, scaleY);
    IBISnew(&panel, place.x, place.y, place.width, place.height, show);
}

static VARE_PANEL* FindToShow(Text name, int width, int height)
{
    return width < 0 || height < 0 ? nullptr : IBISfindPanel(panelSystem.root, name);
}

VARE_PANEL* IBISshowPanelAt(Text name, int x, int y, int width, int height, int scrollX, int scrollY,
    double scaleX, double scaleY, bool topLevel, bool show)
{
    VARE_PANEL* panel = FindToShow(name, width, height);
    if (!panel)
        return nullptr;
    panel->keepsAspect = true;
    int flags = withoutFrame | (topLevel ? 0 : inMainWindow);
    Show(*panel, { x, y, width, height }, { scrollX, scrollY }, scaleX, scaleY, flags, show);
    return panel;
}

VARE_PANEL* IBISshowFloatingPanel(Text name, int x, int y, int width, int height, int scrollX, int scrollY,
    double scaleX, double scaleY, bool topLevel, bool keepAspect)
{
    VARE_PANEL* panel = FindToShow(name, width, height);
    if (!panel)
        return nullptr;
    panel->keepsAspect = keepAspect;
    panelWindows.editPanel = panel;
    int flags = withSizingFrame | (topLevel ? 0 : inMainWindow);
    Show(*panel, { x, y, width, height }, { scrollX, scrollY }, scaleX, scaleY, flags, true);

    // Whoever still holds the button drags the new window at once.
    if (GetKeyState(VK_LBUTTON) < 0) {
        POINT pointer;
        GetCursorPos(&pointer);
        windowSignals.dragStarts = true;
        SendMessageA(panel->window, WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(pointer.x, pointer.y));
    }
    return panel;
}

VARE_PANEL* IBISshowPanelInRect(Text name, int x, int y, int width, int height, int windowX, int windowY,
    int windowWidth, int windowHeight)
{
    VARE_PANEL* panel = FindToShow(name, width, height);
    if (!panel)
        return nullptr;
    SizeOrMove(*panel, { x, y, width, height });
    panel->windowFlags = withoutFrame | inMainWindow;
    panel->isFloating = false;
    IBISnew(panel, windowX, windowY, windowWidth, windowHeight, true);
    return panel;
}

void IBIScenterPanel(Text name, int left, int top, int width, int height)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel)
        return;
    Box own = ToBox(panel->rect.current);
    if (IsWindow(panel->window))
        own = panel->placement;
    IBISshowPanelAt(name, left + (width - own.width) / 2, top + (height - own.height) / 2, own.width,
        own.height, panel->scroll.x, panel->scroll.y, panel->scaleX, panel->scaleY, false, true);
}

bool IBISclosePanelByName(Text name, bool destroy)
{
    return IBISclosePanel(IBISfindPanel(panelSystem.root, name), destroy);
}

VARE_PANEL* IBIScloseAllPanels(VARE_PANEL* panel)
{
    if (!panel) {
        panel = panelSystem.root;
        IBISclosePanel(panel, false);
    }
    if (!panel)
        return nullptr;
    for (auto& subPanel : panel->subPanels) {
        IBISclosePanel(subPanel.get(), false);
        IBIScloseAllPanels(subPanel.get());
    }
    return panel;
}

template <typename To, typename From> static void Give(To* to, From value)
{
    if (to)
        *to = To(value);
}

int IBISgetPanelRect(Text name, int* x, int* y, int* width, int* height, int* scrollX, int* scrollY,
    double* scaleX, double* scaleY)
{
    constexpr int noWindow = -3000;
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, name);
    if (!panel)
        return 1;
    *width = *height = noWindow;
    if (IsWindow(panel->window)) {
        RECT rect = ClientInMainWindow(panel->window);
        *x = rect.left;
        *y = rect.top;
        *width = Width(rect);
        *height = Height(rect);
    }
    Give(scrollX, panel->scroll.x);
    Give(scrollY, panel->scroll.y);
    Give(scaleX, panel->scaleX);
    Give(scaleY, panel->scaleY);
    return 0;
}

HWND IBISgetPanelPlacement(Text panels, int* x, int* y, float* scaleX, float* scaleY, int* onScreen)
{
    const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, panels);
    if (!panel)
        return nullptr;
    Give(scaleX, panel->scaleX);
    Give(scaleY, panel->scaleY);
    Give(onScreen, panel->isVisible);
    if (!panel->isVisible)
        return nullptr;
    Give(x, 0);
    Give(y, 0);
    if (!IBISisInParentWindow(panel, panel->window))
        return panel->window;

    Box place = ToBox(panel->rect.current);
    place.x -= panel->parent->scroll.x;
    place.y -= panel->parent->scroll.y;
    Give(x, place.x);
    Give(y, place.y);
    Give(onScreen,
        place.x <= panelSystem.screenWidth && place.y <= panelSystem.screenHeight
            && place.x + place.width >= 0 && place.y + place.height >= 0);
    return panel->parent->window;
}
