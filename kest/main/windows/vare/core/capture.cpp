#include "kest/main/windows/vare/core/capture.h"

#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/navigator/navigator.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/show.h"

#include <heldpicture.h>
#include <span>

VARELayoutTable layoutTable;
CapturedPanels checkedPanels = CapturedPanels::usable;
static constexpr auto toolbarName = "TIMTLB";

static void CapturePanel(const VARE_PANEL& panel)
{
    if (layoutTable.count >= VARELayoutTable::room)
        return;
    float width = float(std::max(panelSystem.screenWidth, 1)),
          height = float(std::max(panelSystem.screenHeight, 1));
    Box rect = ToBox(panel.rect.current), client;
    IBISgetPanelRect(
        panel.name, &client.x, &client.y, &client.width, &client.height, nullptr, nullptr, nullptr, nullptr);
    POINT scroll = MainWindowScroll();
    rect = rect.Moved(scroll.x, scroll.y);
    client = client.Moved(scroll.x, scroll.y);

    VARELayoutRow& row = layoutTable.rows[layoutTable.count++];
    row = { .left = rect.x / width,
        .top = rect.y / height,
        .width = rect.width / width,
        .height = rect.height / height,
        .screenWidth = panelSystem.screenWidth,
        .screenHeight = panelSystem.screenHeight,
        .clientX = client.x / width,
        .clientY = client.y / height,
        .clientWidth = client.width / width,
        .clientHeight = client.height / height };
    SetText(row.name, panel.name);
    if (panel.isVirtual) {
        row.scrollX = panel.scroll.x;
        row.scrollY = panel.scroll.y;
        row.isHalved = panel.isHalved;
    }
}

// In z-order from the bottom up: shown again in this order, each lies over the same panels as before.
static void SortByWindows()
{
    std::vector<HWND> fromTop;
    for (HWND w = GetWindow(panelSystem.mainWindow, GW_CHILD); w; w = GetWindow(w, GW_HWNDNEXT))
        fromTop.push_back(w);
    auto depth = [&](const VARELayoutRow& row) {
        const VARE_PANEL* panel = IBISfindPanel(panelSystem.root, row.name);
        auto found = std::ranges::find(fromTop, panel ? panel->window : nullptr);
        return found == fromTop.end() ? -1 : found - fromTop.begin(); // a floating panel lies over all
    };
    std::ranges::stable_sort(layoutTable.rows, layoutTable.rows + layoutTable.count, std::greater(), depth);
}

void IBIScapturePanelLayout(VARE_PANEL* panel)
{
    if (!panel)
        return;
    if (!panel->parent)
        layoutTable.count = 0;
    for (const auto& subPanel : panel->subPanels) {
        if (subPanel->isVisible && !IBISisInParentWindow(subPanel.get(), nullptr))
            CapturePanel(*subPanel);
        IBIScapturePanelLayout(subPanel.get());
    }
    if (panel->parent)
        return;
    SortByWindows();
    if (const VARE_LAYOUT* layout = panelSystem.config ? IBIScfgCurrent(panelSystem.config) : nullptr)
        SetText(layoutTable.layout, layout->name);
}

static std::span<const VARELayoutRow> CapturedRows()
{
    return { layoutTable.rows, size_t(layoutTable.count) };
}

// The toolbar's keys lead to everything else, so a snapshot never takes it away: it's large enough to be
// clicked, and gone only where the snapshot's layout is without it.
static bool IsToolbar(std::string_view panel) { return SameIgnoringCase(panel, toolbarName); }

static bool HasToolbar(const char* layoutName)
{
    for (VARE_CONFIG* config : { panelSystem.config, panelSystem.ownConfig }) {
        if (VARE_LAYOUT* layout = IBISfindConfig(layoutName, config))
            return FindByName(layout->panels, toolbarName) != nullptr;
    }
    return true; // a damaged name, or a layout of another station
}

// Snapshots may come from anywhere: a plausible panel is at least a pixel and at most 16 screens large.
static bool IsPlausible(const VARELayoutRow& row)
{
    const int smallest = IsToolbar(row.name) ? 10 : 1;
    const float fractions[] = { row.left, row.top, row.width, row.height, row.clientX, row.clientY,
        row.clientWidth, row.clientHeight };
    auto isScroll = [](int pixels) { return pixels >= 0 && pixels <= 1'000'000; };
    return isScroll(row.scrollX) && isScroll(row.scrollY)
        && std::ranges::all_of(fractions, [](float part) { return part >= -16 && part <= 16; })
        && Pixels(row.width * panelSystem.screenWidth) >= smallest
        && Pixels(row.height * panelSystem.screenHeight) >= smallest;
}

// Another station may have more panels; their rows are passed over.
static bool IsOfThisStation(const VARELayoutRow& row) { return IBISfindPanel(panelSystem.root, row.name); }

static bool IsDamaged(const VARELayoutRow& row) { return IsOfThisStation(row) && !IsPlausible(row); }

struct ScreenPart {
    float left, top, width, height;
};

static bool IsOutOfReach(const ScreenPart& place)
{
    const SIZE whole = panelSystem.virtualScreen;
    const float right = std::max(float(whole.cx) / float(std::max(panelSystem.screenWidth, 1)), 1.F),
                bottom = std::max(float(whole.cy) / float(std::max(panelSystem.screenHeight, 1)), 1.F);
    return place.left >= right || place.top >= bottom || place.left + place.width <= 0
        || place.top + place.height <= 0;
}

// A layout that doesn't scale may leave a panel outside a small window by itself.
static bool IsOutOfReachByLayout(const char* panel)
{
    for (VARE_CONFIG* config : { panelSystem.config, panelSystem.ownConfig }) {
        VARE_LAYOUT* layout = IBISfindConfig(layoutTable.layout, config);
        const VARE_LAYOUTPANEL* row = layout ? FindByName(layout->panels, panel) : nullptr;
        if (!row)
            continue;
        const Box place = row->rect.PartOf(ReferenceSize(*config, *layout));
        const float width = float(std::max(panelSystem.screenWidth, 1)),
                    height = float(std::max(panelSystem.screenHeight, 1));
        return IsOutOfReach(
            { place.x / width, place.y / height, place.width / width, place.height / height });
    }
    return false;
}

// The layout's name says too little: a larger desktop may have one of the same name.
static bool IsBroughtOutOfReach(const VARELayoutRow& row)
{
    return IsOutOfReach({ row.left, row.top, row.width, row.height }) && !IsOutOfReachByLayout(row.name);
}

CapturedPanels JudgeCapturedPanels()
{
    if (!panelSystem.root)
        return CapturedPanels::usable;
    const auto rows = CapturedRows();
    if (std::ranges::any_of(rows, IsDamaged)
        || (!rows.empty() && std::ranges::none_of(rows, IsOfThisStation)))
        return CapturedPanels::damaged;
    return std::ranges::any_of(rows, IsBroughtOutOfReach) ? CapturedPanels::outOfReach
                                                          : CapturedPanels::usable;
}

static const VARELayoutRow* RowOf(const VARE_PANEL& panel)
{
    for (const VARELayoutRow& row : CapturedRows()) {
        if (SameIgnoringCase(row.name, panel.name))
            return &row;
    }
    return nullptr;
}

static bool StaysUncaptured(const VARE_PANEL& panel)
{
    return IsToolbar(panel.name) && HasToolbar(layoutTable.layout);
}

static void CloseWhatIsNotCaptured(VARE_PANEL& panel)
{
    for (auto& subPanel : panel.subPanels) {
        bool isPartOfPanel = IBISisInParentWindow(subPanel.get(), nullptr);
        if (subPanel->isVisible && !isPartOfPanel && !RowOf(*subPanel) && !StaysUncaptured(*subPanel))
            IBISclosePanel(subPanel.get(), false);
        CloseWhatIsNotCaptured(*subPanel);
    }
}

// The main window may have changed its size since.
static void PlaceRootAgain(VARE_PANEL& root)
{
    RECT client {};
    GetClientRect(panelSystem.mainWindow, &client);
    auto isFar = [](int a, int b) { return std::abs(a - b) > 4; };
    if (!isFar(Width(root.rect.current), client.right) && !isFar(Height(root.rect.current), client.bottom))
        return;
    for (auto& panel : root.subPanels) {
        if (panel->isVisible)
            IBISclosePanel(panel.get(), false);
    }
    IBISshowPanelAt(root.name, 0, 0, client.right, client.bottom, -1, -1, 0, 0, false, true);
}

static int ScaledScroll(int scroll, int now, int then)
{
    return now < 1 || then < 1 ? scroll : ToInt32(double(scroll) * now / then);
}

static void ShowCaptured(VARE_PANEL& panel, const VARELayoutRow& row)
{
    int width = panelSystem.screenWidth, height = panelSystem.screenHeight;
    int zoom = row.isHalved ? 2 : 1;
    Box rect { Pixels(row.left * width), Pixels(row.top * height), Pixels(row.width * width) * zoom,
        Pixels(row.height * height) * zoom };
    Box client { Pixels(row.clientX * width), Pixels(row.clientY * height), Pixels(row.clientWidth * width),
        Pixels(row.clientHeight * height) };
    panel.isVirtual = client.width < rect.width - 5 || client.height < rect.height - 5;
    RecognisePopup(panel, rect);
    double scale = row.isHalved ? 0.5 : 1;
    POINT scroll = MainWindowScroll();
    IBISshowConfigPanel(&panel, rect.Moved(-scroll.x, -scroll.y), client.Moved(-scroll.x, -scroll.y), scale,
        scale, ScaledScroll(row.scrollX, width, row.screenWidth),
        ScaledScroll(row.scrollY, height, row.screenHeight));
}

void IBISrestorePanelLayout()
{
    HoldPicture(panelSystem.mainWindow, untilNextFrame);
    VARE_PANEL* root = panelSystem.root;
    if (!root)
        return;
    PlaceRootAgain(*root);
    CloseWhatIsNotCaptured(*root);
    if (panelSystem.config) {
        panelSystem.config->currentLayout = VARE_CONFIG::isGone;
        TakeAsCurrent(layoutTable.layout, *panelSystem.config);
        NameSelectorPanels(IBIScfgCurrent(panelSystem.config));
    }
    for (const VARELayoutRow& row : CapturedRows()) {
        VARE_PANEL* panel = IBISfindPanel(root, row.name);
        if (panel && IsPlausible(row))
            ShowCaptured(*panel, row);
    }
    if (const VARE_PANEL* toolbar = IBISgetVisiblePanel(toolbarName); toolbar && !RowOf(*toolbar))
        BringWindowToTop(toolbar->window);
    RefreshNavigatorMap();
    IBISrepaintPending = true;
}
