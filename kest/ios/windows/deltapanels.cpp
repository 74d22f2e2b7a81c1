#include "kest/ios/windows/deltapanels.h"

#include "kest/components/print.h"
#include "kest/ios/core/paneldisplay.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/mousequeue.h"
#include "kest/main/windows/vare/windows/show.h"

#include <utility>

DeltaWindow::DeltaWindow(const StationMembers& station, std::string_view name, std::string_view otherName)
    : StationPart(station)
    , panel(name)
    , other(otherName)
{
}

void DeltaWindow::ShowAt(int x, int y) const
{
    const RECT& rect = panel.Find()->rect.current;
    IBISshowPanelAt(panel.Name(), x, y, Width(rect), Height(rect), -1, -1, 0, 0, false, true);
}

// In the middle of the screen that the reference panel stands on.
void DeltaWindow::Open(DeltaBinding* newBinding, Text reference, int usableRockers)
{
    constexpr int rockerKeys = 6;
    binding = newBinding;
    for (int key = 0; key < rockerKeys; key++) {
        const std::string name = Printed("HOTSPOT%d", key);
        panel.SetUsable(name, key / 2 < usableRockers);
        IBISenableHotspot(panelSystem.root, panel.Name(), name, key / 2 < usableRockers);
    }
    const SIZE screen = inputs.layoutSize;
    const RECT beside = GetLayoutAreaRect(reference), &own = panel.Find()->rect.current;
    const RECT cell = PanelDisplay::AlignRect(beside.left, beside.top, screen.cx, screen.cy);
    ShowAt(cell.left + (screen.cx - Width(own)) / 2, cell.top + (screen.cy - Height(own)) / 2);
    IBISclosePanel(other.Shown(), false);
}

void DeltaWindow::Close()
{
    if (std::exchange(isDragging, false))
        ReleaseCapture();
    IBISclosePanel(panel.Shown(), false);
}

bool DeltaWindow::IsButtonDownOver(HWND window) const
{
    return window && inputs.mouseWindow == window && inputs.mouseKind == mousePressed
        && inputs.mouseSource == leftButton;
}

bool DeltaWindow::IsButtonUp() const
{
    return inputs.mouseKind == mouseReleased && inputs.mouseSource == leftButton;
}

void DeltaWindow::BeginDrag(HWND window, POINT pointer)
{
    const RECT& rect = panel.Find()->rect.current;
    dragOffset = { rect.left - pointer.x, rect.top - pointer.y };
    SetCapture(window);
    isDragging = true;
}

// The panel moves only now.
void DeltaWindow::Drop()
{
    if (!std::exchange(isDragging, false))
        return;
    ReleaseCapture();
    if (!panel.Shown())
        return;
    ShowAt(inputs.mouse.x + dragOffset.x, inputs.mouse.y + dragOffset.y);
    BringWindowToTop(panel.Find()->window);
}

DeltaPanel::DeltaPanel(const StationMembers& station)
    : DeltaWindow(station, "DELTA", "DELTA1")
{
}

void DeltaPanel::HandleDeltaPanel(int action, bool held, int mode, DeltaBinding* newBinding, Text reference)
{
    const VARE_PANEL* found = panel.Find();
    if (!found)
        return;
    if (action == deltaOpen && !found->isVisible) {
        Open(newBinding, reference, mode == 1 || mode == 2 ? mode : 3);
    } else if (action == deltaUpdate) {
        if (found->isVisible && IsButtonDownOver(found->window) && !isRockerHeld)
            BeginDrag(found->window, inputs.mouse);
        else if (IsButtonUp())
            Drop();
    } else if (action == commandDeltaClose) {
        isRockerHeld = false;
        Close();
    } else if (IsAmong(action, commandFirstRocker, commandLastRocker)) {
        Rock(action - commandFirstRocker, held);
    }
}

// Each number has a key for less, then one for more. It is 0 again when the key is let go.
void DeltaPanel::Rock(int key, bool held)
{
    int32_t* value = Value(key / 2);
    if (!value)
        return;
    *value = held ? *value + (key % 2 ? 1 : -1) : 0;
    isRockerHeld = held;
}
