#include "kest/main/windows/vare/core/input.h"

#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/items/hover.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

constexpr float repeatDelay = 1, delayPerFrame = 0.1f;

static std::vector<InputSlot> slots(2); // the last is the lessons'

void SetInputDevices(int count)
{
    slots.clear();
    slots.resize(std::clamp(count, 1, mostInputDevices) + 1);
}

int InputDevices() { return int(slots.size()) - 1; }

InputSlot& SlotOf(int device)
{
    if (device == lessonsHand)
        return slots.back();
    return slots[device >= 0 && device < InputDevices() ? device : 0];
}

void IBISsetSlotState(char state) { slots[0].state = InputSlot::State(state); }

void ForgetHeldHotspots(const VARE_PANEL* panel)
{
    for (InputSlot& slot : slots) {
        if (slot.panel == panel)
            slot = {};
    }
}

static VARE_HOTSPOT* HeldHotspot(const InputSlot& slot)
{
    bool isThere = slot.panel && slot.hotspot >= 0 && slot.hotspot < int(slot.panel->hotspots.size());
    return isThere ? &slot.panel->hotspots[slot.hotspot] : nullptr;
}

bool IsHeldIn(const VARE_PANEL* panel, const RECT& area)
{
    return std::ranges::any_of(slots, [&](const InputSlot& slot) {
        const VARE_HOTSPOT* hotspot = slot.panel == panel ? HeldHotspot(slot) : nullptr;
        RECT common;
        return hotspot && IntersectRect(&common, &hotspot->rect.current, &area);
    });
}

static void ShowCursorUnlessHeld()
{
    if (!panelSettings.hideCursorOnHold)
        return;
    bool isHeld
        = std::ranges::any_of(slots, [](const InputSlot& slot) { return slot.state != InputSlot::idle; });
    if (panelSystem.isCursorShown == isHeld) {
        panelSystem.isCursorShown = !isHeld;
        ShowCursor(panelSystem.isCursorShown);
    }
}

// The frame's share of holding a hotspot: first the delay runs down, then it is pressed again and again.
static bool RepeatHeld(InputSlot& slot)
{
    if (slot.state == InputSlot::idle)
        return false;
    if (!HeldHotspot(slot) || IsBehindModalPanel(slot.panel->name)) {
        slot.state = InputSlot::idle;
        return false;
    }
    if (slot.state == InputSlot::held) {
        slot.delay -= delayPerFrame;
        if (slot.delay <= 0)
            slot.state = InputSlot::repeating;
        return false;
    }
    for (int i = 0; i < slot.repeatCount; i++)
        RecordPanelEvent(hotspotPressed, slot.panel, slot.hotspot);
    return true;
}

static void ReleaseHeld(InputSlot& slot)
{
    if (VARE_HOTSPOT* hotspot = HeldHotspot(slot)) {
        if (hotspot->type == 0 && !hotspot->isLocked)
            IBISdrawHotspotState(hotspot, slot.panel, hotspot->StateOf(VARE_HOTSPOT::released));
        RecordPanelEvent(hotspotReleased, slot.panel, slot.hotspot);
    }
    slot.panel = nullptr;
    slot.hotspot = -1;
    slot.state = InputSlot::idle;
    slot.delay = repeatDelay;
}

static void ReleaseRadioGroup(VARE_PANEL& panel, const VARE_HOTSPOT& pressed)
{
    for (VARE_HOTSPOT& hotspot : panel.hotspots) {
        if (&hotspot != &pressed && hotspot.radioGroup == pressed.radioGroup && hotspot.state != 0)
            IBISdrawHotspotState(&hotspot, &panel, 0);
    }
}

static void Press(VARE_PANEL& panel, int number, HWND window, InputSlot& slot)
{
    constexpr int fullForPresses = 7; // events; well below the 50 that may wait, so that releases find room
    VARE_HOTSPOT& hotspot = panel.hotspots[number];
    if (HeldHotspot(slot) && (slot.panel != &panel || slot.hotspot != number))
        ReleaseHeld(slot);
    if (hotspot.repeatCount > 0 && &slot != &slots.back()) { // a lesson presses again by itself
        slot.state = InputSlot::held;
        slot.delay = repeatDelay;
        slot.repeatCount = hotspot.repeatCount;
    }
    slot.panel = &panel;
    slot.hotspot = number;

    if (hotspot.radioGroup)
        ReleaseRadioGroup(panel, hotspot);
    bool turnsOff = hotspot.type == 'T' && hotspot.state != hotspot.StateOf(VARE_HOTSPOT::released);
    IBISdrawHotspotState(
        &hotspot, &panel, hotspot.StateOf(turnsOff ? VARE_HOTSPOT::released : VARE_HOTSPOT::pressed));
    if (!lessonHooks.isPlaying)
        SetFocus(window);
    if (WaitingEvents() < fullForPresses)
        RecordPanelEvent(hotspotPressed, &panel, number);
}

// A lesson's press reaches the cockpit behind a modal panel, but not the instructor station's panels there.
static bool IsRefused(const VARE_PANEL& panel, const VARE_HOTSPOT& hotspot, const InputSlot& slot)
{
    const bool isLessons = &slot == &slots.back(), isFree = isLessons && !WorksInLesson(&panel);
    const bool isBehind = IsBehindModalPanel(panel.name) && !LeadsThroughLesson(hotspot.name);
    return hotspot.isLocked || (hotspot.isDisabled && !isLessons) || (isBehind && !isFree);
}

static void PressHotspotAt(VARE_PANEL& panel, int x, int y, HWND window, InputSlot& slot)
{
    for (const VARE_HOTSPOT& hotspot : panel.hotspots) {
        if (IsRefused(panel, hotspot, slot) || !IsInside(hotspot.rect.current, { x, y }))
            continue;
        Press(panel, int(&hotspot - panel.hotspots.data()), window, slot);
        return;
    }
}

// A panel of a group is drawn in the group's window, and takes only what happens there.
static bool IsDrawnIn(const VARE_PANEL& panel, HWND window)
{
    return IBISisInParentWindow(&panel, nullptr) && window == panel.parent->window;
}

// Sub-panels come before the panel's own hotspots. True ends the search: the window is the panel's own.
static bool PressIn(VARE_PANEL& panel, int x, int y, HWND window, InputSlot& slot)
{
    if (panel.isVirtual && panel.isVisible && window == panel.window) {
        x += panel.scroll.x;
        y += panel.scroll.y;
    }
    bool isInParent = IsDrawnIn(panel, window);
    if (isInParent) {
        const RECT& rect = panel.rect.current;
        if (x < rect.left || x > rect.right || y < rect.top || y > rect.bottom)
            return false;
        x -= rect.left;
        y -= rect.top;
    }
    for (auto& subPanel : panel.subPanels) {
        if (PressIn(*subPanel, x, y, window, slot))
            return true;
    }
    if (!panel.isVisible || !window || (window != panel.window && !isInParent))
        return false;
    PressHotspotAt(panel, x, y, window, slot);
    return window == panel.window;
}

bool IBISprocessMouse(char kind, char, short x, short y, VARE_PANEL* panel, HWND window, int device)
{
    if (!panel)
        return false;
    InputSlot& slot = SlotOf(device);
    for (InputSlot& other : slots) {
        if (&other != &slot)
            RepeatHeld(other);
    }
    IBIShoverPanels(panel, window, x, y);

    bool isTaken = false;
    if (kind == mouseMoved) {
        isTaken = RepeatHeld(slot);
    } else if (kind == mouseReleased) {
        ReleaseHeld(slot);
        isTaken = true;
    } else {
        slot.state = InputSlot::idle;
        slot.delay = repeatDelay;
        isTaken = PressIn(*panel, x, y, window, slot);
    }
    ShowCursorUnlessHeld();
    return isTaken;
}

bool IBISinjectMouse(char kind, char source, int x, int y)
{
    POINT point { x, y };
    ScreenToClient(panelSystem.mainWindow, &point);
    HWND window = ChildWindowFromPointEx(panelSystem.mainWindow, point, CWP_SKIPDISABLED | CWP_SKIPINVISIBLE);
    MapWindowPoints(panelSystem.mainWindow, window, &point, 1);
    IBISprocessMouse(kind, source, short(point.x), short(point.y), panelSystem.root, window, 0);
    return true;
}
