#include "kest/links/panels/controlpanel.h"

#include "kest/VIWIN/edits.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/items/elements.h"
#include "kest/main/windows/vare/items/lists.h"

constexpr const char* panel = "CONTROL";

CPANEL_CONTROL::CPANEL_CONTROL(CIO_CONTROL& channel)
    : CRtx(panel)
    , CIBSReceiver(panel)
    , channel(channel)
{
}

bool CPANEL_CONTROL::Run(RtxMode mode, double)
{
    if (mode == RtxMode::Initialise)
        Init();
    if (mode == RtxMode::Step) {
        ShowWaypoints();
        ShowValue("NavFreq", channel.frequencyText, shownFrequency);
        ShowValue("SpeedTarget", channel.speedText, shownSpeed);
        TakeFrequency();
        if (IBISisEditActive(panel, "SpeedTarget")) // it is stepped or dragged, never typed
            IBISsetEditFocus(panel, "NewWaypoint");
        Update();
    }
    return true;
}

void CPANEL_CONTROL::Init()
{
    IBISenableEdit(panel, "NavFreq", true);
    IBISenableEdit(panel, "SpeedTarget", true);
    IBISsetEditCase(panel, "NewWaypoint", 1);
    if (VARE_LIST* list = IBISfindList(panel, "Waypoints"))
        list->isOwnerDrawn = false;
    channel.sliderSpeed = channel.typedFrequency = noData;
    shownFrequency.clear();
    shownSpeed.clear();
    slider = {};
}

// These count while they are held.
bool* CPANEL_CONTROL::ButtonNamed(const char* hotspot)
{
    const struct {
        const char* hotspot;
        bool& pressed;
    } buttons[] = {
        { "Delete", channel.deletePressed },
        { "SetActive", channel.setActivePressed },
        { "Reposition", channel.repositionPressed },
        { "ClearAll", channel.clearAllPressed },
    };
    for (const auto& button : buttons) {
        if (SameIgnoringCase(hotspot, button.hotspot))
            return &button.pressed;
    }
    return nullptr;
}

bool CPANEL_CONTROL::OnHotspot(const char* hotspot)
{
    if (bool* pressed = ButtonNamed(hotspot))
        return *pressed = true;
    const struct {
        const char* hotspot;
        int32_t& count;
        int step;
    } steps[] = {
        { "NavFreq_Plus", channel.frequencySteps, 1 },
        { "NavFreq_Minus", channel.frequencySteps, -1 },
        { "Speed_Plus", channel.speedSteps, 1 },
        { "Speed_Minus", channel.speedSteps, -1 },
    };
    for (const auto& step : steps) {
        if (SameIgnoringCase(hotspot, step.hotspot)) {
            step.count += step.step;
            return true;
        }
    }
    if (SameIgnoringCase(hotspot, "SpeedThumb"))
        slider.Grab();
    else if (SameIgnoringCase(hotspot, "FlyPfdNavSource"))
        channel.flyNavSource = !channel.flyNavSource;
    else if (SameIgnoringCase(hotspot, "AddWaypoint"))
        AddWaypoint();
    else
        return false;
    return true;
}

bool CPANEL_CONTROL::OnRelease(const char* hotspot)
{
    if (bool* pressed = ButtonNamed(hotspot)) {
        *pressed = false;
        return true;
    }
    if (!SameIgnoringCase(hotspot, "SpeedThumb"))
        return false;
    slider.Release();
    return true;
}

void CPANEL_CONTROL::AddWaypoint()
{
    char typed[11] = "";
    IBISgetEditText(panel, "NewWaypoint", sizeof typed, typed);
    channel.newWaypoint = WithoutBlanks(typed);
    IBISsetEditText(panel, "NewWaypoint", "");
}

// The lines stand one behind the other, so a line's row is its waypoint's place.
void CPANEL_CONTROL::ShowWaypoints()
{
    const VARE_LIST* list = IBISfindList(panel, "Waypoints");
    const HWND window = list ? list->window : nullptr;
    if (window && (window != shownList || shownLines != channel.listLines)) {
        SendMessageA(window, LB_RESETCONTENT, 0, 0);
        for (const std::string& line : channel.listLines) {
            if (!line.empty())
                SendMessageA(window, LB_ADDSTRING, 0, reinterpret_cast<LPARAM>(line.c_str()));
        }
        shownLines = channel.listLines;
    }
    shownList = window;
    channel.selectedIndex = window ? int(SendMessageA(window, LB_GETCURSEL, 0, 0)) : -1;
}

void CPANEL_CONTROL::ShowValue(const char* edit, const std::string& value, std::string& shown)
{
    if (shown == value)
        return;
    IBISsetEditText(panel, edit, " " + value);
    shown = value;
}

static WNDPROC panelProcedure; // the panel window's own, below ours

static LRESULT ControlPanelWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    constexpr COLORREF amber = RGB(255, 216, 0);
    static const HBRUSH amberBrush = CreateSolidBrush(amber);
    const IEdit edit(message == WM_CTLCOLOREDIT ? reinterpret_cast<HWND>(lParam) : nullptr);
    if (!edit.m_hWnd || edit.m_hWnd != IBISgetEditWindow(panel, "NavFreq") || !edit.GetModify())
        return CallWindowProcA(panelProcedure, window, message, wParam, lParam);
    SetBkColor(reinterpret_cast<HDC>(wParam), amber);
    return reinterpret_cast<LRESULT>(amberBrush);
}

// What is typed but not tuned yet stands on amber.
static void MarkTypedFrequency(HWND panelWindow)
{
    const auto ours = reinterpret_cast<LONG_PTR>(ControlPanelWindowProc);
    if (GetWindowLongA(panelWindow, GWL_WNDPROC) != ours)
        panelProcedure = reinterpret_cast<WNDPROC>(SetWindowLongA(panelWindow, GWL_WNDPROC, ours));
}

// A typed frequency counts when Enter is pressed or the keyboard goes elsewhere, for one frame: the control
// head then shows the one that it has tuned.
void CPANEL_CONTROL::TakeFrequency()
{
    channel.typedFrequency = noData;
    const IEdit edit(IBISgetEditWindow(panel, "NavFreq"));
    if (!edit.m_hWnd)
        return;
    if (!edit.GetModify()) {
        IBISsetEditValue(panel, "NavFreq", 0);
        if (IBISisEditActive(panel, "NavFreq")) {
            MarkTypedFrequency(edit.GetParent());
            edit.SetSel(0, -1); // typing replaces it
        }
        return;
    }
    const bool isTyping = GetFocus() == edit.m_hWnd && !IBISgetEditValue(panel, "NavFreq");
    if (isTyping)
        return;

    char typed[8] = "";
    IBISgetEditText(panel, "NavFreq", sizeof typed, typed);
    if (const double frequency = LeadingNumber<double>(typed); frequency > 0)
        channel.typedFrequency = frequency;
    shownFrequency.clear();
    edit.SetModify(false);
    edit.InvalidateRect(nullptr, TRUE);
    ::SetFocus(edit.GetParent());
}

int CPANEL_CONTROL::Update()
{
    IBISsetElementState(panelSystem.root, panel, "FlyPfdNavSourceInd", channel.flyNavSource, false);
    channel.sliderSpeed = noData;
    const double lowest = channel.speedMinimum, range = channel.speedMaximum - lowest;
    if (range <= 0)
        return 1;
    if (const auto wanted = slider.Update((LeadingNumber<double>(channel.speedText) - lowest) / range * 100))
        channel.sliderSpeed = lowest + *wanted / 100 * range;
    return 1;
}
