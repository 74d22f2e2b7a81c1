#include "kest/main/windows/vare/items/hotspots.h"

#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

Picture VARE_HOTSPOT::StatePicture(int number) const
{
    return isHidden || number < 0 || number >= int(states.size()) ? Picture {} : states[number];
}

void RescaleHotspot(VARE_HOTSPOT& hotspot, const VARE_PANEL& panel)
{
    double x = panel.scaleX, y = panel.scaleY;
    hotspot.rect.Rescale(x, y);
    hotspot.statePosition.Rescale(x, y);
    hotspot.styleArea.Rescale(x, y);
    hotspot.stylePosition.Rescale(x, y);
    if (hotspot.subPanelSize.design.cx != -1)
        hotspot.subPanelSize.current.cx = Pixels(hotspot.subPanelSize.design.cx * x);
    if (hotspot.subPanelSize.design.cy != -1)
        hotspot.subPanelSize.current.cy = Pixels(hotspot.subPanelSize.design.cy * y);
}

using FoundHotspot = FoundItem<VARE_HOTSPOT>;

static FoundHotspot Find(VARE_PANEL* root, Text panel, Text name)
{
    return FindItem(&VARE_PANEL::hotspots, root, panel, name);
}

static FoundHotspot Find(VARE_PANEL* root, Text panelName, int number)
{
    return FindItem(&VARE_PANEL::hotspots, root, panelName, number);
}

static void DrawLook(const FoundHotspot& found, VARE_HOTSPOT::Look look)
{
    int state = found->StateOf(look);
    if (found->StatePicture(state).HasTarget())
        IBISdrawHotspotState(found.item, found.panel, state);
}

static bool Lock(const FoundHotspot& found, bool lock)
{
    if (!found)
        return false;
    found->isLocked = lock;
    DrawLook(found, lock ? VARE_HOTSPOT::held : VARE_HOTSPOT::released);
    return true;
}

static bool LockWithoutHighlight(const FoundHotspot& found, bool lock)
{
    if (found)
        found->hasNoHighlight = lock;
    return Lock(found, lock);
}

static void ShowGroup(const FoundHotspot& found, int group)
{
    found->group = std::clamp(group, 0, VARE_HOTSPOT::mostGroups - 1);
    IBISdrawHotspotState(found.item, found.panel, found->StateOf(VARE_HOTSPOT::released));
}

VARE_HOTSPOT* IBISfindHotspot(VARE_PANEL* root, Text panel, Text hotspot)
{
    return Find(root, panel, hotspot).item;
}

int IBISfindHotspotIndex(Text panel, Text hotspot)
{
    return FindItemIndex(&VARE_PANEL::hotspots, panelSystem.root, panel, hotspot);
}

bool IBISisHotspotEnabled(VARE_PANEL* root, Text panel, Text hotspot)
{
    FoundHotspot found = Find(root, panel, hotspot);
    return found && !found->isLocked && !found->isDisabled;
}

const char* IBISgetHotspotName(int panelNumber, int hotspot)
{
    const VARE_PANEL* panel = panelSystem.root;
    if (!panel || panelNumber < 0 || panelNumber > int(panel->subPanels.size()))
        return "";
    if (panelNumber > 0)
        panel = panel->subPanels[panelNumber - 1].get();
    return hotspot >= 0 && hotspot < int(panel->hotspots.size()) ? panel->hotspots[hotspot].name.c_str() : "";
}

HWND IBISgetHotspotRectByName(Text panelName, Text hotspot, RECT* rect)
{
    FoundHotspot found = Find(panelSystem.root, panelName, hotspot);
    if (!found || found->name != hotspot) // here the letter case counts
        return nullptr;
    const VARE_PANEL* panel = found.panel;
    *rect = found->rect.current;
    if (panel->isVirtual)
        OffsetRect(rect, -panel->scroll.x, -panel->scroll.y);
    if (IBISisInParentWindow(panel, nullptr)) {
        OffsetRect(rect, panel->rect.current.left, panel->rect.current.top);
        panel = panel->parent;
        if (panel->isVirtual)
            OffsetRect(rect, -panel->scroll.x, -panel->scroll.y);
    }
    if (panel->window)
        IBISclientToScreenRect(panel->window, rect);
    else
        OffsetRect(rect, panel->rect.current.left, panel->rect.current.top);
    return panel->window;
}

bool IBISpressHotspot(VARE_PANEL* root, Text panel, Text hotspot)
{
    return Lock(Find(root, panel, hotspot), true);
}
bool IBISreleaseHotspot(VARE_PANEL* root, Text panel, Text hotspot)
{
    return Lock(Find(root, panel, hotspot), false);
}
bool IBISpressHotspotIndex(VARE_PANEL* root, Text panel, int hotspot)
{
    return Lock(Find(root, panel, hotspot), true);
}
bool IBISreleaseHotspotIndex(VARE_PANEL* root, Text panel, int hotspot)
{
    return Lock(Find(root, panel, hotspot), false);
}
bool IBISdisableHotspotByName(VARE_PANEL* root, Text panel, Text hotspot)
{
    return LockWithoutHighlight(Find(root, panel, hotspot), true);
}
bool IBISenableHotspotByName(VARE_PANEL* root, Text panel, Text hotspot)
{
    return LockWithoutHighlight(Find(root, panel, hotspot), false);
}
bool IBISdisableHotspotIndex(VARE_PANEL* root, Text panel, int hotspot)
{
    return LockWithoutHighlight(Find(root, panel, hotspot), true);
}
bool IBISenableHotspotIndex(VARE_PANEL* root, Text panel, int hotspot)
{
    return LockWithoutHighlight(Find(root, panel, hotspot), false);
}

bool IBISenableHotspot(VARE_PANEL* root, Text panel, Text hotspot, bool enable)
{
    FoundHotspot found = Find(root, panel, hotspot);
    if (found)
        found->isDisabled = !enable;
    return bool(found);
}

bool IBISenableHotspotHighlight(VARE_PANEL* root, Text panel, Text hotspot, bool enable)
{
    FoundHotspot found = Find(root, panel, hotspot);
    if (found)
        found->hasNoHighlight = !enable;
    return bool(found);
}

bool IBISsetHotspotStateIndex(VARE_PANEL* root, Text panel, Text hotspot, int group)
{
    FoundHotspot found = Find(root, panel, hotspot);
    if (found)
        ShowGroup(found, group);
    return bool(found);
}

// The panel of that name, or without a name the root and two levels below it.
template <typename Visit> static void EachPanel(Text name, Visit visit)
{
    VARE_PANEL* root = panelSystem.root;
    if (!root)
        return;
    if (!name.empty()) {
        if (VARE_PANEL* panel = IBISfindPanel(root, name))
            visit(*panel);
        return;
    }
    visit(*root);
    for (auto& panel : root->subPanels) {
        visit(*panel);
        for (auto& subPanel : panel->subPanels)
            visit(*subPanel);
    }
}

static bool Blink(const FoundHotspot& found, int groupA, int groupB)
{
    if (!found)
        return false;
    found->isBlinking = true;
    found->blinkGroups[0] = groupA;
    found->blinkGroups[1] = groupB;
    // All blink together from now on.
    EachPanel("", [](VARE_PANEL& other) {
        for (VARE_HOTSPOT& hotspot : other.hotspots)
            hotspot.nextBlink = 0;
    });
    return true;
}

static bool StopBlinking(const FoundHotspot& found)
{
    if (!found)
        return false;
    found->isBlinking = false;
    ShowGroup(found, found->blinkGroups[0]);
    return true;
}

bool IBISblinkHotspot(VARE_PANEL* root, Text panel, Text hotspot, int groupA, int groupB)
{
    return Blink(Find(root, panel, hotspot), groupA, groupB);
}

bool IBISstopBlinkHotspot(VARE_PANEL* root, Text panel, Text hotspot)
{
    return StopBlinking(Find(root, panel, hotspot));
}

void IBISblinkStep(VARE_PANEL* panel, char mouseKind)
{
    if (mouseKind == mousePressed)
        return;
    for (VARE_HOTSPOT& hotspot : panel->hotspots) {
        if (!hotspot.isBlinking || hotspot.isLocked)
            continue;
        int next = std::exchange(hotspot.nextBlink, 1 - hotspot.nextBlink);
        ShowGroup({ panel, &hotspot }, hotspot.blinkGroups[next]);
    }
    for (auto& subPanel : panel->subPanels)
        IBISblinkStep(subPanel.get(), mouseKind);
}

int IBISshowHotspot(Text panelName, Text name, bool hide)
{
    EachPanel(panelName, [&](VARE_PANEL& panel) {
        FoundHotspot found { &panel, FindByName(panel.hotspots, name) };
        if (!found)
            return;
        if (std::exchange(found->isHidden, false) != hide) // a hidden one has no area to draw anew
            InvalidateHotspot(*found.item, panel);
        found->isHidden = hide;
        LockWithoutHighlight(found, hide);
    });
    return 1;
}

static void Act(const FoundHotspot& found, int action, int a, int b)
{
    switch (action) {
    case hotspotHold:
        Lock(found, true);
        break;
    case hotspotRelease:
        Lock(found, false);
        break;
    case hotspotBlink:
        Blink(found, a, b);
        break;
    case hotspotStopBlinking:
        StopBlinking(found);
        break;
    case hotspotShowFace:
        ShowGroup(found, a);
        break;
    }
}

int IBIShotspotAction(Text panelName, Text name, int action, int a, int b)
{
    EachPanel(panelName, [&](VARE_PANEL& panel) {
        if (FoundHotspot found { &panel, FindByName(panel.hotspots, name) })
            Act(found, action, a, b);
    });
    return 1;
}

int IBIShotspotActionInPanel(Text panel, Text hotspot, int action, int a, int b)
{
    if (FoundHotspot found = Find(panelSystem.root, panel, hotspot))
        Act(found, action, a, b);
    return 1;
}

bool IBISsetHotspotRect(Text panel, Text hotspot, int left, int top, int right, int bottom)
{
    FoundHotspot found = Find(panelSystem.root, panel, hotspot);
    if (!found)
        return false;
    double x = found.panel->scaleX, y = found.panel->scaleY;
    Scaled<RECT>& rect = found->rect;
    rect.design = { left, top, right, bottom };
    rect.current = { ToInt32(left * x), ToInt32(top * y), ToInt32(right * x), ToInt32(bottom * y) };
    found->stylePosition = { { left, top }, { rect.current.left, rect.current.top } };
    return true;
}

bool IBISsetHotspotX(Text panel, Text hotspot, int x)
{
    FoundHotspot found = Find(panelSystem.root, panel, hotspot);
    if (!found)
        return false;
    InvalidateHotspot(*found.item, *found.panel);
    Scaled<RECT>& rect = found->rect;
    int pixels = ToInt32(x * found.panel->scaleX);
    OffsetRect(&rect.design, x - rect.design.left, 0);
    OffsetRect(&rect.current, pixels - rect.current.left, 0);
    found->statePosition.design.x = found->stylePosition.design.x = x;
    found->statePosition.current.x = found->stylePosition.current.x = pixels;
    InvalidateHotspot(*found.item, *found.panel);
    return true;
}

// Moves a hotspot in pixels; its design values follow.
static void MoveTo(const FoundHotspot& found, int left, int top)
{
    auto design = [](int pixels, double scale) { return scale ? ToInt32(pixels / scale) : pixels; };
    double x = found.panel->scaleX, y = found.panel->scaleY;
    Scaled<RECT>& rect = found->rect;
    OffsetRect(&rect.current, left - rect.current.left, top - rect.current.top);
    rect.design = { design(rect.current.left, x), design(rect.current.top, y), design(rect.current.right, x),
        design(rect.current.bottom, y) };
}

bool IBISalignHotspot(
    VARE_PANEL* root, Text panel, Text reference, Text hotspot, int flags, const POINT* offset)
{
    FoundHotspot found = Find(root, panel, hotspot), other = Find(root, panel, reference);
    if (!found || !other)
        return false;
    InvalidateHotspot(*found.item, *found.panel);
    const RECT& edges = other->rect.current;
    POINT away = offset ? *offset : POINT {};
    POINT place { found->rect.current.left, found->rect.current.top };
    POINT& style = found->stylePosition.current;
    Scaled<POINT>& state = found->statePosition;
    if (flags & (toLeft | toRight)) {
        style.x = flags & toRight ? edges.right : edges.left;
        place.x = state.current.x = flags & toRight ? edges.right + away.x : edges.left - away.x;
    }
    if (flags & (toTop | toBottom)) {
        style.y = flags & toBottom ? edges.bottom : edges.top;
        place.y = state.current.y = flags & toBottom ? edges.bottom + away.y : edges.top - away.y;
    }
    MoveTo(found, place.x, place.y);
    if (flags & (toLeft | toRight))
        state.design.x = found->rect.design.left;
    if (flags & (toTop | toBottom))
        state.design.y = found->rect.design.top;
    InvalidateHotspot(*found.item, *found.panel);
    return true;
}

bool IBISplaceHotspotOnSlider(
    VARE_PANEL* root, Text panel, Text hotspot, Text sliderName, const POINT* offset)
{
    FoundHotspot found = Find(root, panel, hotspot);
    if (!found)
        return false;
    Scaled<RECT>& rect = found->rect;
    Scaled<POINT>& style = found->stylePosition;
    if (sliderName.empty()) {
        if (offset) {
            OffsetRect(&rect.current, offset->x, offset->y);
            style.current = { rect.current.left, rect.current.top };
        }
        return true;
    }
    const VARE_SLIDER* slider = FindByName(found.panel->sliders, sliderName);
    if (!slider)
        return false;
    int top = std::max(slider->knobPosition, 0) + ToInt32((offset ? offset->y : 0) * found.panel->scaleY);
    InvalidateHotspot(*found.item, *found.panel);
    style.current = { ToInt32(style.design.x * found.panel->scaleX), top };
    MoveTo(found, rect.current.left, top);
    Scaled<POINT>& pictures = found->statePosition;
    pictures.current.y = top;
    pictures.design.y = rect.design.top;
    InvalidateHotspot(*found.item, *found.panel);
    return true;
}
