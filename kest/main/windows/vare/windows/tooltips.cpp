// Callers set all tools anew in every frame: nothing here allocates once the texts have their room.
#include "kest/main/windows/vare/windows/tooltips.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/show.h"

#include <utility>

static HWND tooltips;

int IBIScreateTooltips(HWND owner)
{
    if (tooltips && IsWindow(tooltips)) // it goes with its owner
        return 1;
    InitCommonControls();
    tooltips
        = CreateWindowExA(WS_EX_TOPMOST, TOOLTIPS_CLASSA, nullptr, WS_POPUP | TTS_ALWAYSTIP, CW_USEDEFAULT,
            CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT, owner, nullptr, panelSystem.instance, nullptr);
    if (!tooltips)
        return 0;
    SetWindowPos(tooltips, HWND_TOPMOST, 0, 0, 0, 0, SWP_NOACTIVATE | SWP_NOMOVE | SWP_NOSIZE);
    return 1;
}

int IBISdestroyTooltips() { return tooltips && DestroyWindow(std::exchange(tooltips, nullptr)); }

static int Send(UINT message, TOOLINFOA tool)
{
    tool.cbSize = sizeof tool;
    return tooltips ? int(SendMessageA(tooltips, message, 0, reinterpret_cast<LPARAM>(&tool))) : 0;
}

// Holds until the next call.
static char* Trimmed(Text text)
{
    static std::string trimmed;
    return trimmed.assign(IBIStrimLine(text)).data();
}

int IBIShasTooltip(HWND window, UINT_PTR id) { return Send(TTM_GETTOOLINFO, { .hwnd = window, .uId = id }); }

int IBISmoveTooltip(HWND window, UINT_PTR id, int left, int top, int right, int bottom)
{
    if (!IBIShasTooltip(window, id))
        return 0;
    Send(TTM_NEWTOOLRECT, { .hwnd = window, .uId = id, .rect = { left, top, right, bottom } });
    return 1;
}

int IBISaddTooltip(HWND window, UINT_PTR id, int left, int top, int right, int bottom, Text text)
{
    const TOOLINFOA tool { .uFlags = TTF_SUBCLASS,
        .hwnd = window,
        .uId = id,
        .rect = { left, top, right, bottom },
        .lpszText = Trimmed(text) };
    if (!IBISmoveTooltip(window, id, left, top, right, bottom))
        return Send(TTM_ADDTOOL, tool);
    Send(TTM_UPDATETIPTEXT, tool);
    return 1;
}

int IBIShasWindowTooltip(HWND window, HWND panelWindow)
{
    return IBIShasTooltip(window ? window : panelSystem.mainWindow, reinterpret_cast<UINT_PTR>(panelWindow));
}

int IBISaddWindowTooltip(HWND panelWindow, Text text)
{
    if (IBIShasWindowTooltip(nullptr, panelWindow))
        return 1;
    return Send(TTM_ADDTOOL,
        { .uFlags = TTF_IDISHWND | TTF_SUBCLASS,
            .hwnd = panelSystem.mainWindow,
            .uId = reinterpret_cast<UINT_PTR>(panelWindow),
            .lpszText = Trimmed(text) });
}

// "Radio(COM1)". Holds until the next call.
static std::string_view TipOf(const VARE_PANEL& panel)
{
    if (panel.description.empty())
        return panel.title.empty() ? panel.fileName : panel.title;
    std::string_view title = IBIStrimLine(panel.title);
    if (title.empty())
        return panel.description;
    static std::string both;
    return both.assign(panel.description).append("(").append(title).append(")");
}

static int AddTool(HWND window, UINT_PTR id, RECT rect, POINT shift, Text text)
{
    OffsetRect(&rect, shift.x, shift.y);
    return IBISaddTooltip(window, id, rect.left, rect.top, rect.right, rect.bottom, text);
}

namespace {

// Where a panel is drawn; without a window it isn't on the screen.
struct Placement {
    HWND window;
    POINT corner;
};

}

static Placement PlacementOf(const VARE_PANEL& panel)
{
    Placement placement {};
    int isOnScreen = 0;
    HWND window = IBISgetPanelPlacement(
        panel.name, &placement.corner.x, &placement.corner.y, nullptr, nullptr, &isOnScreen);
    placement.window = isOnScreen ? window : nullptr;
    return placement;
}

// The tools of a window's sub-panels share it: each has its own range of identifiers, with the tool for the
// whole sub-panel at its end.
constexpr UINT_PTR toolsOfAPanel = 0x10000;

static UINT_PTR FirstToolOf(const VARE_PANEL& subPanel)
{
    const auto& siblings = subPanel.parent->subPanels;
    auto own = std::ranges::find(siblings, &subPanel, &std::unique_ptr<VARE_PANEL>::get);
    return UINT_PTR(own - siblings.begin() + 1) * toolsOfAPanel;
}

// What can't be seen keeps its tool, without an area.
static void AddHotspotTools(
    const VARE_PANEL& panel, HWND window, UINT_PTR id, const Placement& placement, int* result)
{
    for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
        RECT area = placement.window && !hotspot.isHidden ? hotspot.rect.current : RECT {};
        if (!hotspot.tooltip.empty())
            *result = AddTool(window, id, area, placement.corner, hotspot.tooltip);
        id++;
    }
}

static int AddSubPanelTool(const VARE_PANEL& panel, const Placement& placement, Text tip)
{
    const RECT& rect = panel.rect.current;
    RECT area = placement.window ? RECT { 0, 0, Width(rect), Height(rect) } : RECT {};
    return AddTool(panel.parent->window, FirstToolOf(panel) + toolsOfAPanel - 1, area, placement.corner, tip);
}

static int AddToolsOfSubPanels(const VARE_PANEL& panel)
{
    int result = 0;
    for (const auto& subPanel : panel.subPanels) {
        Placement placement = PlacementOf(*subPanel);
        if (placement.window != panel.window)
            placement = {};
        AddHotspotTools(*subPanel, panel.window, FirstToolOf(*subPanel), placement, &result);
        if (std::string_view tip = TipOf(*subPanel); !tip.empty())
            result = AddSubPanelTool(*subPanel, placement, tip);
    }
    return result;
}

int IBISsetPanelTooltips(Text name, const char* text)
{
    VARE_PANEL* panel = tooltips ? IBISfindPanel(panelSystem.root, name) : nullptr;
    const Placement placement = panel ? PlacementOf(*panel) : Placement {};
    if (!placement.window)
        return 0;
    if (text)
        panel->description = text;
    std::string_view tip = text ? panel->description : TipOf(*panel);
    if (placement.window != panel->window)
        return AddSubPanelTool(*panel, placement, tip);
    if (panel->isVirtual)
        return AddToolsOfSubPanels(*panel);
    int result = IBISaddWindowTooltip(panel->window, tip);
    AddHotspotTools(*panel, panel->window, 0, placement, &result);
    return result;
}
