#include "kest/main/windows/vare/core/layouts.h"

#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/modalpanels.h"
#include "kest/main/windows/vare/core/panelevents.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/show.h"

#include <heldpicture.h>

static std::string movablePanelName, screenSelectorParentName;

const char* IBISgetMovablePanelName() { return movablePanelName.c_str(); }
const char* IBISgetScreenSelectorParentName() { return screenSelectorParentName.c_str(); }

// The lessons' toolbars come on top of whatever is shown.
static bool IsToolbarLayout(std::string_view name)
{
    return IsOneOf(name, { "LessonFreeplayToolbar", "LessonToolbar", "FreeplayToolbar" });
}

static void CloseVisiblePanels(auto staysOpen)
{
    auto close = [&](VARE_PANEL& panel) {
        if (panel.isVisible && !staysOpen(panel))
            IBISclosePanel(&panel, false);
    };
    for (auto& panel : panelSystem.root->subPanels) {
        close(*panel);
        for (auto& subPanel : panel->subPanels) {
            if (!IBISisInParentWindow(subPanel.get(), nullptr)) // else it goes and stays with its parent
                close(*subPanel);
        }
    }
}

static void ShowRoot()
{
    VARE_PANEL& root = *panelSystem.root;
    if (root.window)
        return;
    CloseVisiblePanels([](const VARE_PANEL&) { return false; });
    RECT client {};
    GetClientRect(panelSystem.mainWindow, &client);
    IBISshowPanelAt(root.name, 0, 0, Width(client), Height(client), -1, -1, 0, 0, false, true);
}

static VARE_LAYOUT* LayoutOrFirst(const std::string& name, VARE_CONFIG& config)
{
    if (VARE_LAYOUT* layout = IBISfindConfig(name, &config))
        return layout;
    std::string text = "The layout \"" + name + "\" was not found. The first layout will be displayed.";
    MessageBoxA(panelSystem.mainWindow, text.c_str(), "Warning", MB_OK);
    return config.layouts.empty() ? nullptr : &config.layouts[size_t(FirstLayoutToShow(config))];
}

void NameSelectorPanels(const VARE_LAYOUT* layout)
{
    movablePanelName.clear();
    screenSelectorParentName.clear();
    if (!layout)
        return;
    for (const VARE_LAYOUTPANEL& row : layout->panels) {
        if (row.panel && row.kind == movablePanel)
            movablePanelName = row.panel->name;
        if (row.panel && row.kind == screenSelectorParent)
            screenSelectorParentName = row.panel->name;
    }
}

static void RecordRows(const VARE_LAYOUT& layout)
{
    for (const VARE_LAYOUTPANEL& row : layout.panels) {
        if (row.panel)
            IBISpushHistory(row.panel, row.rect.pixels.x, row.rect.pixels.y);
    }
}

SIZE ReferenceSize(const VARE_CONFIG& config, const VARE_LAYOUT& layout)
{
    bool isFixed = !layout.isScalable && config.designWidth > 0 && config.designHeight > 0;
    return isFixed ? SIZE { config.designWidth, config.designHeight }
                   : SIZE { panelSystem.screenWidth, panelSystem.screenHeight };
}

struct RowPlace {
    Box panel, window;
};

static RowPlace PlaceOf(const VARE_CONFIG& config, const VARE_LAYOUT& layout, const VARE_LAYOUTPANEL& row)
{
    SIZE whole = ReferenceSize(config, layout);
    if (row.popup.editPopup)
        return { row.popup.rect.PartOf(whole), row.popup.windowRect.PartOf(whole) };
    return { row.rect.PartOf(whole), row.windowRect.PartOf(whole) };
}

static void ShowRowAt(const RowPlace& place, const VARE_CONFIG& config, const VARE_LAYOUTPANEL& row)
{
    POINT scroll {};
    if (!config.designSizes.empty()) {
        SIZE design = config.designSizes[0];
        scroll = { ToInt32(double(row.viewportX) * panelSystem.screenWidth / design.cx),
            ToInt32(double(row.viewportY) * panelSystem.screenHeight / design.cy) };
    }
    IBISshowConfigPanel(row.panel, place.panel, place.window, row.scaleX, row.scaleY, scroll.x, scroll.y);
}

static RowPlace FromVirtualScreen(const RowPlace& place)
{
    const POINT scroll = MainWindowScroll();
    return { place.panel.Moved(-scroll.x, -scroll.y), place.window.Moved(-scroll.x, -scroll.y) };
}

static void ShowRow(const VARE_CONFIG& config, const VARE_LAYOUT& layout, const VARE_LAYOUTPANEL& row)
{
    ShowRowAt(FromVirtualScreen(PlaceOf(config, layout, row)), config, row);
    HoldPicture(panelSystem.mainWindow, untilNextFrame); // the next frame fills in what the panel shows
}

void ShowLayoutRow(VARE_CONFIG& config, const VARE_LAYOUTPANEL& row)
{
    const VARE_LAYOUT* layout = IBIScfgCurrent(&config);
    if (layout && row.panel)
        ShowRow(config, *layout, row);
    lessonHooks.isCovered = true;
}

bool ShowAtOwnPlace(Text panel, const Box& area)
{
    const VARE_LAYOUTPANEL* row = IBISfindLayoutRow(panel);
    if (!row)
        return false;
    VARE_CONFIG& config = *panelSystem.config;
    const Box place = PlaceOf(config, *IBIScfgCurrent(&config), *row).panel;
    const RECT within = ToRect(area);
    if (!PtInRect(&within, { place.x, place.y }))
        return false;
    ShowLayoutRow(config, *row);
    return true;
}

static void ShowRows(const VARE_CONFIG& config, VARE_LAYOUT& layout)
{
    for (VARE_LAYOUTPANEL& row : layout.panels) {
        if (!row.panel || row.panel->isLeftToItself)
            continue;
        if (layout.isVirtual && row.kind == virtualPanel)
            row.panel->isVirtual = true;
        if (!panelWindows.editMode)
            row.popup.editPopup = false;
        ShowRow(config, layout, row);
    }
    lessonHooks.isCovered = true;
}

void TakeAsCurrent(Text layout, VARE_CONFIG& config)
{
    int number = IBIScfgIndexOf(layout, &config);
    if (number >= 0)
        config.currentLayout = number;
}

void IBISapplyLayout(Text layoutName, VARE_CONFIG* config)
{
    if (IBISisModalOpen())
        return;
    NameSelectorPanels(nullptr);
    VARE_PANEL* root = panelSystem.root;
    if (layoutName.empty() || !config || config->fileName.empty()) {
        if (root)
            ShowRoot();
        return;
    }

    std::string name(layoutName); // a copy: closing panels may change the caller's text
    VARE_LAYOUT* layout = LayoutOrFirst(name, *config);
    if (!layout)
        return;
    NameSelectorPanels(layout);
    RecordRows(*layout);
    if (!root)
        return;
    ShowRoot();
    bool isToolbar = IsToolbarLayout(name);
    if (!isToolbar) {
        CloseVisiblePanels([&](const VARE_PANEL& panel) {
            return std::ranges::any_of(
                layout->panels, [&](const VARE_LAYOUTPANEL& row) { return row.panel == &panel; });
        });
    }
    if (!isToolbar) { // before groups are shown: they look up their panels in the current layout
        panelSystem.config = config;
        TakeAsCurrent(name, *config);
        config->currentName = name;
    }
    ShowRows(*config, *layout);
    RefreshNavigatorMap();
    IBISrepaintPending = true;
}

// Within two pixels: rounding moves panels by as much.
static bool IsNear(const Box& a, const Box& b)
{
    auto isNear = [](int x, int y) { return std::abs(x - y) <= 2; };
    return isNear(a.x, b.x) && isNear(a.y, b.y) && isNear(a.width, b.width) && isNear(a.height, b.height);
}

// In the right place a panel may still be drawn in another size, or show only a part of itself.
static bool FillsAlready(const VARE_PANEL& panel, const Box& rect)
{
    Box drawn { rect.x, rect.y, Pixels(panel.designSize.cx * panel.scaleX),
        Pixels(panel.designSize.cy * panel.scaleY) };
    Box seen { rect.x, rect.y, panel.placement.width, panel.placement.height };
    return IsNear(ToBox(panel.rect.current), rect) && IsNear(drawn, rect) && IsNear(seen, rect);
}

// False while a panel of the group has still to be taken back from a window of its own.
static bool HasItsPanels(const VARE_PANEL& group)
{
    return std::ranges::all_of(group.subPanels, [](const auto& panel) {
        return IBISisInParentWindow(panel.get(), nullptr) || HasPlaceOfItsOwn(*panel);
    });
}

void IBISshowConfigPanel(VARE_PANEL* panel, const Box& rect, const Box& window, double zoomX, double zoomY,
    int scrollX, int scrollY)
{
    const bool isInGroup = IBISisInParentWindow(panel, nullptr); // its place counts from the group's corner
    const bool isSettled = panel->isVisible && panel->window && !panel->isFloating && !isInGroup;
    if (isSettled && !panel->isVirtual && FillsAlready(*panel, rect) && HasItsPanels(*panel)) {
        BringWindowToTop(panel->window);
        return;
    }
    if (!layoutNavigator.isApplying) {
        panel->scroll = { scrollX, scrollY };
        panel->isHalved = zoomX != 1 || zoomY != 1;
    }
    panel->isHalved &= panel->isVirtual;
    panel->view = { window.width, window.height };
    int zoomedOut = panel->isHalved ? 2 : 1;
    IBISshowPanelInRect(panel->name, rect.x, rect.y, rect.width / zoomedOut, rect.height / zoomedOut,
        window.x, window.y, window.width, window.height);
}

void RecognisePopup(const VARE_PANEL& panel, const Box& place)
{
    VARE_LAYOUTPANEL* row = IBISfindLayoutRow(panel.name);
    if (!row || !row->popup.HasSize())
        return;
    const VARE_CONFIG& config = *panelSystem.config;
    SIZE whole = ReferenceSize(config, *IBIScfgCurrent(panelSystem.config));
    row->popup.editPopup = IsNear(row->popup.rect.PartOf(whole), place);
}

VARE_PANEL* IBISshowLayoutPanel(Text layoutName, Text panel, int x, int y)
{
    VARE_CONFIG* config = panelSystem.ownConfig;
    VARE_LAYOUT* layout = IBISfindConfig(layoutName, config);
    const VARE_LAYOUTPANEL* row = layout ? FindByName(layout->panels, panel) : nullptr;
    if (!row || !row->panel)
        return nullptr;
    RowPlace place = PlaceOf(*config, *layout, *row);
    // A place counts from the window's corner, but one beyond the window is meant on the virtual screen.
    if (place.panel.x >= panelSystem.screenWidth || place.panel.y >= panelSystem.screenHeight)
        place = FromVirtualScreen(place);
    if (x != -1)
        place.panel.x = place.window.x = x;
    if (y != -1)
        place.panel.y = place.window.y = y;
    ShowRowAt(place, *config, *row);
    return row->panel;
}
