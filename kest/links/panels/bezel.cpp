#include "kest/links/panels/bezel.h"

#include "kest/display/common/bezelcodes.h"
#include "kest/display/host/application.h"
#include "kest/generic/include/text.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/elements.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/regions.h"
#include "kest/main/windows/vare/windows/panelwindow.h"
#include "kest/main/windows/vare/windows/show.h"

#include <heldpicture.h>

BezelPanel::BezelPanel(
    const char* panel, const char* otherPanel, BezelControls& controls, std::span<bool> keys)
    : CRtx(panel)
    , CIBSReceiver(panel)
    , PanelRegionDisplay(panel)
    , otherPanel(otherPanel)
    , controls(controls)
    , keys(keys)
{
}

bool BezelPanel::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        TakeContext();
    if (mode == RtxMode::Step && !PlaceWindow())
        Refresh();
    return true;
}

bool BezelPanel::Refresh()
{
    ShowLamps();
    ExchangePanels();
    return true;
}

// As the panels' files name them: "LSK_1L" is the highest key on the left.
static std::string KeyName(size_t index, size_t keys)
{
    size_t rows = keys / 2;
    return "LSK_" + std::to_string(index % rows + 1) + (index < rows ? "L" : "R");
}

static bool AreMaintenancePagesOpen()
{
    const ScheduleRecord* schedule = PfdApplication::Instance().GetSchedule();
    return schedule && schedule->id == MaintenanceSchedule;
}

bool BezelPanel::Press(const char* hotspot, bool down)
{
    for (size_t i = 0; i < keys.size(); i++) {
        if (SameIgnoringCase(hotspot, KeyName(i, keys.size()) + "_HS")) {
            keys[i] = down;
            return true;
        }
    }
    // The keys that open the flight display's maintenance pages; on the other bezel those of the same names.
    if (SameIgnoringCase(hotspot, "Setup_Key_Combo")) {
        using namespace BezelCode;
        if (down && AreMaintenancePagesOpen())
            return true; // on those pages the same keys would change the aircraft's model or equipment
        constexpr size_t rows = std::size(lineKeys) / 2;
        for (int code : entryPair) {
            const size_t place = std::ranges::find(lineKeys, code) - lineKeys;
            keys[place / rows * (keys.size() / 2) + place % rows] = down;
        }
        return true;
    }
    const struct {
        const char* hotspot;
        bool& pressed;
    } buttons[] = {
        { "Left_Knob_HS", controls.leftKnobPushed },
        { "Right_Knob_HS", controls.rightKnobPushed },
        { "Bright_HS", controls.bright },
        { "Dim_HS", controls.dim },
    };
    for (const auto& button : buttons) {
        if (SameIgnoringCase(hotspot, button.hotspot)) {
            button.pressed = down;
            return true;
        }
    }
    return false;
}

bool BezelPanel::OnHotspot(const char* hotspot)
{
    const struct {
        const char* hotspot;
        int32_t& count;
        int step;
    } turns[] = {
        { "Left_Knob_L_HS", controls.leftKnob, -1 },
        { "Left_Knob_R_HS", controls.leftKnob, 1 },
        { "Right_Knob_L_HS", controls.rightKnob, -1 },
        { "Right_Knob_R_HS", controls.rightKnob, 1 },
    };
    for (const auto& turn : turns) {
        if (SameIgnoringCase(hotspot, turn.hotspot)) {
            turn.count = int32_t(int64_t(turn.count) + turn.step); // wraps round, wherever a snapshot left it
            return true;
        }
    }
    if (SameIgnoringCase(hotspot, "Change_Panel")) {
        exchangeWanted = !exchangeWanted;
        return true;
    }
    return Press(hotspot, true);
}

bool BezelPanel::OnRelease(const char* hotspot) { return Press(hotspot, false); }

bool CPANEL_MFD::OnRelease(const char* hotspot)
{
    for (const char* half : { "Left_Knob_L_HS", "Left_Knob_R_HS" }) {
        if (SameIgnoringCase(hotspot, half)) {
            channel.leftKnob = 0;
            return true;
        }
    }
    for (const char* half : { "Right_Knob_L_HS", "Right_Knob_R_HS" }) {
        if (SameIgnoringCase(hotspot, half)) {
            channel.rightKnob = 0;
            return true;
        }
    }
    return BezelPanel::OnRelease(hotspot);
}

// While layouts are edited, the window lets the mouse through, and the panel can be dragged by its glass.
static LRESULT DisplayWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    const bool isSeenThrough = message == WM_NCHITTEST && panelWindows.editMode;
    return isSeenThrough ? HTTRANSPARENT : DefWindowProcA(window, message, wParam, lParam);
}

static HWND CreateDisplayWindow(const std::string& panel, HWND parent, const RECT& place)
{
    std::string className = panel + "_CLASS", title = panel + "_WINDOW";
    WNDCLASSA windowClass {};
    windowClass.lpfnWndProc = DisplayWindowProc;
    windowClass.hInstance = panelSystem.instance;
    windowClass.hbrBackground = static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH));
    windowClass.lpszClassName = className.c_str();
    RegisterClassA(&windowClass); // fails harmlessly when the window is made anew
    return CreateWindowExA(0, className.c_str(), title.c_str(), WS_CHILD | WS_VISIBLE, place.left, place.top,
        place.right - place.left, place.bottom - place.top, parent, nullptr, panelSystem.instance, nullptr);
}

// Keeps the window over the glass while the panel moves, scales, closes and opens again. A panel's window
// takes this one with it when it is destroyed.
bool BezelPanel::PlaceWindow()
{
    const PanelPlacement now(panelList);
    if (!now.window) {
        controls.displayWindow = nullptr;
        return false;
    }
    bool isNew = !IsWindow(window);
    RECT place;
    if ((isNew || IsBlank() || !(now == placement))
        && IBISgetDrawRegion(panelList, "DrawRegion1", &place, nullptr)) {
        OffsetRect(&place, now.x, now.y);
        if (isNew) {
            window = CreateDisplayWindow(panelList, now.window, place);
        } else {
            SetParent(window, now.window);
            MoveWindow(
                window, place.left, place.top, place.right - place.left, place.bottom - place.top, TRUE);
        }
    }
    if (isNew || (!(now == placement) && !panelWindows.editMode))
        HoldPicture(window, untilDisplaysFollow);
    placement = now;
    controls.displayWindow = IsWindow(window) ? window : nullptr;
    return Refresh();
}

void BezelPanel::ShowLamp(const std::string& element, bool pressed)
{
    bool lit = controls.displayScale > 0;
    IBISsetElementState(root, panelList, element, (lit ? 2 : 0) + (pressed ? 1 : 0), false);
}

void BezelPanel::ShowLamps()
{
    for (size_t i = 0; i < keys.size(); i++)
        ShowLamp(KeyName(i, keys.size()) + "_PB", keys[i]);
    ShowLamp("Left_Knob", controls.leftKnobPushed);
    ShowLamp("Right_Knob", controls.rightKnobPushed);

    int rocker = controls.bright ? 2 : controls.dim ? 3 : 1;
    IBISsetElementState(root, panelList, "Bright_Dim_Switch", controls.displayScale > 0 ? rocker : 0, false);
}

// Disables the exchange key for the mouse only: a lesson may still press it, and keeps its own lock on it.
void BezelPanel::OfferExchange(bool isOffered)
{
    VARE_HOTSPOT* key = IBISfindHotspot(root, panelList, "Change_Panel");
    if (!key)
        return;
    const bool isDim = key->state == key->StateOf(VARE_HOTSPOT::held);
    if (isOffered ? key->isDisabled && !key->isLocked : !isDim)
        IBISdrawHotspotState(key, IBISfindPanel(root, panelList),
            key->StateOf(isOffered ? VARE_HOTSPOT::released : VARE_HOTSPOT::held));
    key->isDisabled = !isOffered;
}

// Shown alone, this display gives its place to the other. While both are shown the request waits; it lapses
// when a layout has left only the other.
void BezelPanel::ExchangePanels()
{
    const bool isShown = IBISgetVisiblePanel(panelList), isOtherShown = IBISgetVisiblePanel(otherPanel);
    OfferExchange(!isShown || !isOtherShown);
    if (!exchangeWanted || (isShown && isOtherShown))
        return;
    exchangeWanted = false;
    int x, y, width, height;
    if (!isShown
        || IBISgetPanelRect(panelList, &x, &y, &width, &height, nullptr, nullptr, nullptr, nullptr) != 0)
        return;
    IBISclosePanelByName(panelList);
    IBISshowPanelAt(otherPanel, x, y, width, height, -1, -1, 0, 0, false, true);
}
