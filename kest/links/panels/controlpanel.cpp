#include "kest/links/panels/controlpanel.h"

#include "kest/VIWIN/edits.h"
#include "kest/VIWIN/listbox.h"
#include "kest/blocks/app.h"
#include "kest/blocks/ibs.h"
#include "kest/blocks/snap.h"
#include "kest/components/print.h"
#include "kest/generic/include/leadingnumber.h"
#include "kest/generic/include/text.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/items/edits.h"
#include "kest/main/windows/vare/items/elements.h"
#include "kest/main/windows/vare/items/hotspots.h"
#include "kest/main/windows/vare/items/lists.h"
#include "kest/main/windows/vare/items/texts.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

constexpr const char* panel = "CONTROL";
constexpr COLORREF amber = RGB(255, 216, 0);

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
        UpdateControls();
        Refresh();
    }
    if (mode == RtxMode::Shutdown)
        Shutdown();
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
    slider.emplace(panel, "Slider1", "SpeedThumb");
    NumberSlider();
    if (!highlight)
        highlight = CreateSolidBrush(amber);
}

// The slider's numbers, from the highest down.
void CPANEL_CONTROL::NumberSlider()
{
    auto name = [](int number) { return "Slider1_" + std::to_string(number); };
    int last = 0;
    while (IBISgetText(panelSystem.root, panel, name(last + 1)))
        last++;
    for (int number = 0; last > 0 && number <= last; number++) {
        const double way = double(number) / last;
        IBISsetText(panelSystem.root, panel, name(number),
            Printed("%3.0f", channel.speedMaximum + (channel.speedMinimum - channel.speedMaximum) * way));
    }
}

void CPANEL_CONTROL::Shutdown()
{
    panelWindow.GiveBack();
    frequencyEdit.GiveBack();
    slider.reset();
    DeleteObject(highlight);
    highlight = nullptr;
}

void CPANEL_CONTROL::UpdateControls()
{
    if (SharedData.GSNAP->restoreDone) { // what is half typed belongs to the flight before
        IBISsetEditText(panel, "NewWaypoint", "");
        ForgetFrequency();
    }
    if (SharedData.GAPP->escapeKey && IBISisEditActive(panel, "NavFreq"))
        ForgetFrequency();
    ShowWaypoints();
    ShowValue("NavFreq", channel.frequencyText, shownFrequency);
    ShowValue("SpeedTarget", channel.speedText, shownSpeed);
    TakeWindows();
    TakeFrequency();
    if (IBISgetEditValue(panel, "NewWaypoint")) {
        IBISsetEditValue(panel, "NewWaypoint", 0);
        PressAdd();
    }
    if (IBISisEditActive(panel, "SpeedTarget")) // it is stepped or dragged, never typed
        IBISsetEditFocus(panel, "NewWaypoint");
}

// The keys of which the channel says whether they are held.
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
    if (slider && SameIgnoringCase(hotspot, "SpeedThumb"))
        return &slider->isDragging;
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
    if (SameIgnoringCase(hotspot, "FlyPfdNavSource"))
        channel.flyNavSource = !channel.flyNavSource;
    else if (SameIgnoringCase(hotspot, "AddWaypoint"))
        AddWaypoint();
    else
        return false;
    return true;
}

// A lesson that waits for ADD hears of Enter as well.
static void TellLesson(char command)
{
    RECT add {};
    if (lessonHooks.awaitsStudent && lessonHooks.takesKeySequenceInput
        && IBISgetHotspotRectByName(panel, "AddWaypoint", &add))
        lessonHooks.takesKeySequenceInput(command, (add.left + add.right) / 2, (add.top + add.bottom) / 2);
}

bool CPANEL_CONTROL::OnRelease(const char* hotspot)
{
    if (SameIgnoringCase(hotspot, "AddWaypoint"))
        TellLesson(mouseReleased);
    bool* pressed = ButtonNamed(hotspot);
    if (pressed)
        *pressed = false;
    return pressed != nullptr;
}

// Enter in the waypoint's field is a press of the key below it, which a lesson may keep from the student.
void CPANEL_CONTROL::PressAdd()
{
    VARE_PANEL* shown = IBISfindPanel(panelSystem.root, panel);
    const int add = IBISfindHotspotIndex(panel, "AddWaypoint");
    if (!shown || add < 0)
        return;
    char typed[11] = "";
    IBISgetEditText(panel, "NewWaypoint", sizeof typed, typed);
    if (!WithoutBlanks(typed).empty()) // Enter may repeat
        TellLesson(pressedByKeyboard);
    RecordPanelEvent(hotspotPressed, shown, add);
    RecordPanelEvent(hotspotReleased, shown, add);
}

void CPANEL_CONTROL::AddWaypoint()
{
    char text[11] = ""; // the database's identifiers are shorter
    IBISgetEditText(panel, "NewWaypoint", sizeof text, text);
    channel.newWaypoint = WithoutBlanks(text);
    IBISsetEditText(panel, "NewWaypoint", "");
    const HWND field = IBISgetEditWindow(panel, "NewWaypoint");
    if (field && !channel.newWaypoint.empty() && GetFocus() == GetParent(field)) // after a click on ADD
        IBISsetEditFocus(panel, "NewWaypoint"); // for the next waypoint
}

// Without the active leg's mark "(A) ", or the blanks in its place.
static std::string_view WaypointIn(const std::string& line)
{
    return std::string_view(line).substr(std::min<size_t>(4, line.size()));
}

// The lines have no gaps, so a row's number is its waypoint's index.
void CPANEL_CONTROL::ShowWaypoints()
{
    const VARE_LIST* list = IBISfindList(panel, "Waypoints");
    const IListBox box(list ? list->window : nullptr);
    if (box.m_hWnd && (box.m_hWnd != shownList || shownLines != channel.listLines)) {
        const bool isAnotherFlight = SharedData.GSNAP->restoreDone;
        const int top = isAnotherFlight ? 0 : box.GetTopIndex();
        const bool isNextLeg = !isAnotherFlight && !channel.setActivePressed
            && std::ranges::equal(shownLines, channel.listLines, {}, WaypointIn, WaypointIn);
        const int selected = isNextLeg ? box.GetCurSel() : -1;
        box.ResetContent();
        for (const std::string& line : channel.listLines) {
            if (!line.empty())
                box.AddStringData(line.c_str(), IListBox::noData);
        }
        box.SetCurSel(selected); // the next leg begins by itself, while somebody works with the list
        box.SetTopIndex(top);
        shownLines = channel.listLines;
    }
    shownList = box.m_hWnd;
    channel.selectedIndex = box.m_hWnd ? box.GetCurSel() : -1;
}

void CPANEL_CONTROL::ShowValue(const char* edit, const std::string& value, std::string& shown)
{
    if (shown == value)
        return;
    IBISsetEditText(panel, edit, " " + value);
    shown = value;
}

// A panel that was closed and shown again has new windows.
bool CPANEL_CONTROL::Subclass::Take(HWND taken, WNDPROC ours, CPANEL_CONTROL* module)
{
    if (taken == window && GetPropA(taken, "THIS"))
        return false;
    GiveBack();
    window = taken;
    SetPropA(window, "THIS", module);
    previous
        = reinterpret_cast<WNDPROC>(SetWindowLongA(window, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(ours)));
    return true;
}

void CPANEL_CONTROL::Subclass::GiveBack()
{
    if (window && RemovePropA(window, "THIS"))
        SetWindowLongA(window, GWL_WNDPROC, reinterpret_cast<LONG_PTR>(previous));
    *this = {};
}

static CPANEL_CONTROL& ModuleOf(HWND window)
{
    return *static_cast<CPANEL_CONTROL*>(GetPropA(window, "THIS"));
}

static LRESULT LightOnDark(HDC dc)
{
    SetTextColor(dc, RGB(222, 245, 255));
    SetBkColor(dc, RGB(0, 0, 0));
    return reinterpret_cast<LRESULT>(GetStockObject(BLACK_BRUSH));
}

// What is typed but not tuned yet stands on amber. What can't be typed is a reading, light on dark.
LRESULT CPANEL_CONTROL::ControlPanelWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    const CPANEL_CONTROL& module = ModuleOf(window);
    const HWND edit = message == WM_CTLCOLOREDIT ? reinterpret_cast<HWND>(lParam) : nullptr;
    const HDC dc = reinterpret_cast<HDC>(wParam);
    if (edit && edit == module.frequencyEdit.window && IEdit(edit).GetModify()) {
        SetBkMode(dc, TRANSPARENT);
        SetBkColor(dc, amber);
        return reinterpret_cast<LRESULT>(module.highlight);
    }
    const VARE_LIST* route = message == WM_CTLCOLORLISTBOX ? IBISfindList(panel, "Waypoints") : nullptr;
    const bool isRoute = route && route->window == reinterpret_cast<HWND>(lParam);
    if (isRoute || (edit && edit == IBISgetEditWindow(panel, "SpeedTarget")))
        return LightOnDark(dc);
    return CallWindowProcA(module.panelWindow.previous, window, message, wParam, lParam);
}

LRESULT CPANEL_CONTROL::ControlFreqEditProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if ((message == WM_KEYDOWN || message == WM_CHAR) && wParam == VK_RETURN)
        IBISsetEditValue(panel, "NavFreq", 1);
    if (message == WM_DESTROY && IEdit(window).GetModify())
        ModuleOf(window).isTypedInClosed = true;
    return CallWindowProcA(ModuleOf(window).frequencyEdit.previous, window, message, wParam, lParam);
}

void CPANEL_CONTROL::TakeWindows()
{
    const HWND frequency = IBISgetEditWindow(panel, "NavFreq");
    if (!frequency)
        return;
    if (panelWindow.Take(GetParent(frequency), ControlPanelWindowProc, this)) {
        const IEdit speed(IBISgetEditWindow(panel, "SpeedTarget"));
        speed.SetWindowLong(GWL_STYLE, GetWindowLongA(speed.m_hWnd, GWL_STYLE) & ~WS_TABSTOP);
        speed.InvalidateRect(nullptr, TRUE); // painted without our colours
        if (const VARE_LIST* list = IBISfindList(panel, "Waypoints"); list && list->window)
            InvalidateRect(list->window, nullptr, TRUE);
    }
    if (IBISisEditActive(panel, "NavFreq"))
        frequencyEdit.Take(frequency, ControlFreqEditProc, this);
}

// Drops what is half typed: the field shows the tuned frequency again.
void CPANEL_CONTROL::ForgetFrequency()
{
    if (const IEdit edit(IBISgetEditWindow(panel, "NavFreq")); edit.m_hWnd)
        edit.SetModify(false);
    isTypedInClosed = false;
    shownFrequency.clear();
}

// A typed frequency counts when Enter is pressed or the keyboard goes elsewhere. A click beside an opened
// panel's keys closes it, and the field's window with it.
void CPANEL_CONTROL::TakeFrequency()
{
    channel.typedFrequency = noData;
    if (std::exchange(isTypedInClosed, false))
        return Tune(false);
    const IEdit edit(IBISgetEditWindow(panel, "NavFreq"));
    if (!edit.m_hWnd)
        return;
    if (!edit.GetModify()) {
        IBISsetEditValue(panel, "NavFreq", 0);
        if (IBISisEditActive(panel, "NavFreq"))
            edit.SetSel(0, -1); // typing replaces it
        return;
    }
    const bool isEntered = IBISgetEditValue(panel, "NavFreq");
    const bool isElsewhere = !GetForegroundWindow(); // in another program, perhaps to look it up
    if ((GetFocus() == edit.m_hWnd || isElsewhere) && !isEntered) // still typing
        return;

    Tune(isEntered);
    edit.SetModify(false);
    edit.InvalidateRect(nullptr, TRUE);
    if (GetFocus() == edit.m_hWnd) // else it belongs to another field already
        ::SetFocus(edit.GetParent());
}

// For one frame: the control head then shows the frequency that it has tuned. One below the band, perhaps
// half typed, counts only with Enter.
void CPANEL_CONTROL::Tune(bool isEntered)
{
    char typed[8] = "";
    IBISgetEditText(panel, "NavFreq", sizeof typed, typed);
    std::ranges::replace(typed, ',', '.'); // the decimal key of many number pads
    const double frequency = LeadingNumber<double>(typed);
    if (frequency >= channel.frequencyMinimum || (isEntered && frequency > 0))
        channel.typedFrequency = frequency;
    shownFrequency.clear();
    IBISsetText(panelSystem.root, panel, "NavFreq", "");
    IBISsetEditValue(panel, "NavFreq", 0);
}

bool CPANEL_CONTROL::Refresh()
{
    IBISsetElementState(panelSystem.root, panel, "FlyPfdNavSourceInd", channel.flyNavSource, false);
    channel.sliderSpeed = noData;
    const double lowest = channel.speedMinimum, range = channel.speedMaximum - lowest;
    if (!slider || range <= 0)
        return true;
    const double position = std::clamp((LeadingNumber<double>(channel.speedText) - lowest) / range, 0.0, 1.0);
    const CIBSInterface& panels = *SharedData.GIBS;
    const double wanted = slider->Update(
        position * 100, panels.mouseWindow, panels.mouse, panels.mouseSource, panels.mouseKind);
    if (wanted != noData)
        channel.sliderSpeed = lowest + wanted / 100 * range;
    return true;
}
