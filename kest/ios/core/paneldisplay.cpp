#include "kest/ios/core/paneldisplay.h"

#include "kest/ios/core/cios.h"
#include "kest/main/windows/vare/core/instructorpanels.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/show.h"

#include <commctrl.h>

void PanelDisplay::Start()
{
    if (config.VPT && config.FILEOPENSAVE == 1 && browserPanel.Find())
        messageBox = std::make_unique<IOS_MessageBox>(panelSystem.instance);

    area = { config.SCREENOFFSETX, config.SCREENOFFSETY, config.SCREENCX, config.SCREENCY };
    if (config.RESOLUTION != 0 && config.RESOLUTION != 1)
        return;
    const SIZE whole
        = config.RESOLUTION ? inputs.layoutSize : SIZE { config.screenWidth, config.screenHeight };
    area.width = std::min(whole.cx, inputs.windowSize.cx);
    area.height = std::min(whole.cy, inputs.windowSize.cy);
}

void PanelDisplay::Stop()
{
    messageBox.reset();
    openPanels.clear();
    modalPanels.clear();
    madeModal.clear();
}

Box PanelDisplay::ConfiguredArea() const
{
    const Box configured { config.SCREENOFFSETX, config.SCREENOFFSETY, config.SCREENCX, config.SCREENCY };
    return configured.HasArea() ? configured : area;
}

VARE_PANEL* PanelDisplay::FindPanel(Text name) { return IBISfindPanel(panelSystem.root, name); }

VARE_PANEL* PanelDisplay::FindOrReport(Text name)
{
    VARE_PANEL* panel = FindPanel(name);
    if (panel)
        return panel;
    const std::string text = "\"" + std::string(name) + "\" VARE does not exist. Panel can not be display.";
    Report(text, "Error", MB_ICONERROR | MB_SYSTEMMODAL);
    return nullptr;
}

const PanelEntry* FindEntry(const std::vector<PanelEntry>& list, std::string_view panel)
{
    auto found = std::ranges::find(list, panel, &PanelEntry::name);
    return found != list.end() ? &*found : nullptr;
}

void PanelDisplay::Remember(std::vector<PanelEntry>& list, const VARE_PANEL& panel)
{
    if (!FindEntry(list, panel.name))
        list.push_back({ panel.name, activeCommand });
}

static void Forget(std::vector<PanelEntry>& list, const VARE_PANEL& panel)
{
    std::erase_if(list, [&](const PanelEntry& entry) { return entry.name == panel.name; });
}

static SIZE OwnExtent(const VARE_PANEL& panel)
{
    return { Width(panel.rect.current), Height(panel.rect.current) };
}

static SIZE WindowExtent(const VARE_PANEL& panel)
{
    return panel.placement.HasArea() ? SIZE { panel.placement.width, panel.placement.height }
                                     : OwnExtent(panel);
}

void PanelDisplay::Place(VARE_PANEL& panel, SIZE size, Coordinate x, Coordinate y)
{
    if (IBISshowLayoutPanel("IOS", panel.name, -1, -1))
        return;
    IBISshowPanelAt(panel.name, x.value_or(area.x + (area.width - size.cx) / 2),
        y.value_or(area.y + (area.height - size.cy) / 2), size.cx, size.cy, -1, -1, 0, 0, false, true);
}

VARE_PANEL* PanelDisplay::ShowPanelObject(VARE_PANEL* panel, ShowMode mode, Coordinate x, Coordinate y)
{
    if (!panel)
        return nullptr;
    if (config.VPT && mode == showModal)
        mode = showAsTopDialog;
    Place(*panel, WindowExtent(*panel), x, y);
    if (mode == showListed || mode == showModal) {
        SetPanelModal(panel, mode == showModal);
        Remember(openPanels, *panel);
    } else if (mode == showAsTopDialog && config.VPT) {
        Remember(modalPanels, *panel);
    }
    return panel;
}

VARE_PANEL* PanelDisplay::ShowPanel(Text name, ShowMode mode, Coordinate x, Coordinate y)
{
    return ShowPanelObject(FindOrReport(name), mode, x, y);
}

VARE_PANEL* PanelDisplay::ShowPopupObject(VARE_PANEL* panel, ShowMode mode, Coordinate x, Coordinate y)
{
    if (!panel)
        return nullptr;
    Place(*panel, OwnExtent(*panel), x, y);
    if (mode >= showListed && config.VPT)
        Remember(modalPanels, *panel);
    else if (mode >= showListed)
        SetPanelModal(panel, mode != showListed);
    return panel;
}

VARE_PANEL* PanelDisplay::ShowPopup(Text name, ShowMode mode, Coordinate x, Coordinate y)
{
    return ShowPopupObject(FindOrReport(name), mode, x, y);
}

VARE_PANEL* PanelDisplay::ShowPanelNear(
    Text name, Text reference, int dx, int dy, Placement placement, ShowMode mode)
{
    if (SameIgnoringCase(reference, weightsPage.Name()) && !weightsPage.Shown())
        reference = positionPage.Name();
    const VARE_PANEL *panel = FindPanel(name), *other = FindPanel(reference);
    if (!panel || !other)
        return ShowPanel(name, mode);

    const SIZE size = WindowExtent(*panel);
    const RECT& beside = other->rect.current;
    POINT at { beside.left, beside.bottom };
    if (placement == placeBelowCentred || placement == placeCentred)
        at.x += (Width(beside) - size.cx) / 2;
    if (placement == placeCentred) {
        at.y = beside.top + (Height(beside) - size.cy) / 2;
        const VARE_PANEL* tabs = tabStrip.Find();
        if (tabs && SameIgnoringCase(reference.substr(0, 6), "TISIMC"))
            at.y -= Height(tabs->rect.current) / 2;
    }
    return ShowPanel(name, mode, at.x + dx, at.y + dy);
}

VARE_PANEL* PanelDisplay::ShowDialog(PanelItems dialog)
{
    if (!dialog.Find())
        return nullptr;
    const ShowMode mode = config.VPT ? showAsTopDialog : showListed;
    VARE_PANEL* panel = SimControlPages::GetVisibleSimControlPage()
        ? ShowPanelNear(dialog.Name(), weightsPage.Name(), 0, 0, placeCentred, mode)
        : ShowPanel(dialog.Name(), mode);
    SetPanelModal(panel, true);
    SetSimControlPagesModal(false);
    dialog.Focus();
    return panel;
}

void PanelDisplay::HidePopupObject(VARE_PANEL* panel)
{
    if (!panel)
        return;
    SetPanelModal(panel, false);
    keyboard.ForgetPanel(panel);
    if (panel->isVisible)
        IBISclosePanel(panel, false);
    Forget(modalPanels, *panel);
}

void PanelDisplay::HidePanelObject(VARE_PANEL* panel)
{
    HidePopupObject(panel);
    if (panel)
        Forget(openPanels, *panel);
}

void PanelDisplay::HidePanel(Text name) { HidePanelObject(FindPanel(name)); }

void PanelDisplay::HidePopup(Text name) { HidePopupObject(FindPanel(name)); }

void PanelDisplay::SetPanelModal(VARE_PANEL* panel, bool modal)
{
    if (!panel)
        return;
    if (!modal || config.VPT) {
        IBISsetModalPanel(panel->name, false);
        std::erase(madeModal, panel->name);
    } else if (panel->isVisible && IBISsetModalPanel(panel->name, true)) {
        madeModal.push_back(panel->name);
        if (VARE_PANEL* covered = snapshotPanel.Shown()) { // its keys would be dead
            HidePanelObject(covered);
            dialogs.ReturnToPanelBelow();
        }
    }
}

void PanelDisplay::SetSimControlPagesModal(bool modal)
{
    SetPanelModal(tabStrip.Shown(), modal);
    for (int i = 0; i < SimControlPages::mostPages; i++)
        SetPanelModal(IBISgetVisiblePanel(SimControlPages::PageName(i)), modal);
    if (modal)
        activeCommand = commandSimControl;
}

const PanelEntry* PanelDisplay::IsTopDialog(const VARE_PANEL* panel) const
{
    const bool isTop = panel && !modalPanels.empty() && modalPanels.back().name == panel->name;
    return isTop ? &modalPanels.back() : nullptr;
}

// A restored snapshot or a change of the layout closes panels too. One that stayed on the panel system's
// modal list would keep all clicks from the others.
void PanelDisplay::ForgetClosedPanels()
{
    bool isActiveClosed = false; // the panel of the active command
    auto isClosed = [&](const PanelEntry& entry) {
        if (IBISgetVisiblePanel(entry.name))
            return false;
        isActiveClosed |= entry.command == activeCommand;
        return true;
    };
    std::erase_if(openPanels, isClosed);
    std::erase_if(modalPanels, isClosed);
    keyboard.ForgetClosedPanel();
    for (size_t i = madeModal.size(); i-- > 0;) {
        if (!IBISgetVisiblePanel(madeModal[i])) {
            IBISsetModalPanel(madeModal[i], false);
            madeModal.erase(madeModal.begin() + i);
        }
    }
    if (switches.dialogFreeze)
        switches.dialogFreeze = quickSlotsPanel.Shown() || groundResetPanel.Shown();
    if (isActiveClosed)
        dialogs.ReturnToPanelBelow();
}

bool PanelDisplay::IsDialogOpen()
{
    bool isOpen = false;
    if (panelSystem.root) {
        EachPanelBelow(*panelSystem.root,
            [&](const VARE_PANEL& panel) { isOpen |= panel.isVisible && IsInstructorsDialog(panel); });
    }
    return isOpen;
}

void PanelDisplay::CloseDialogs()
{
    if (!panelSystem.root)
        return;
    EachPanelBelow(*panelSystem.root, [&](VARE_PANEL& panel) {
        if (panel.isVisible && IsInstructorsDialog(panel))
            HidePanelObject(&panel);
    });
    switches.dialogFreeze = false;
}

// Whether the window of a lesson hides most of the panel. Smaller and invisible ones may stay above it: they
// point at a key, or wait for a click on it.
static bool HidesMostOf(const RECT& panel, const RECT& common, HWND window)
{
    if (GetWindowLongA(window, GWL_EXSTYLE) & WS_EX_TRANSPARENT)
        return false;
    const auto area = [](const RECT& rect) { return (rect.right - rect.left) * (rect.bottom - rect.top); };
    const POINT middle { (common.left + common.right) / 2, (common.top + common.bottom) / 2 };
    const HWND seen = 2 * area(common) > area(panel) ? WindowFromPoint(middle) : nullptr;
    return seen && (seen == window || IsChild(window, seen));
}

// The topmost window that covers this one, the instructor's own apart.
static HWND CoverOf(HWND window)
{
    RECT own {}, common;
    GetWindowRect(window, &own);
    for (HWND other = GetWindow(window, GW_HWNDFIRST); other != window;
         other = GetWindow(other, GW_HWNDNEXT)) {
        const VARE_PANEL* panel = IBISgetPanelFromWindow(other);
        RECT rect {};
        GetWindowRect(other, &rect);
        if (!IntersectRect(&common, &own, &rect))
            continue;
        if (panel ? panel->isVisible && !IsInstructorsPanel(panel) : HidesMostOf(own, common, other))
            return other;
    }
    return nullptr;
}

// In the lesson trainer the pages aren't modal, and panels of the cockpit may cover them.
void PanelDisplay::KeepDialogsOnTop()
{
    for (HWND next, window = GetWindow(inputs.mainWindow, GW_CHILD); window; window = next) {
        next = GetWindow(window, GW_HWNDNEXT);
        const VARE_PANEL* panel = IBISgetPanelFromWindow(window);
        if (!panel || !panel->isVisible || !IsInstructorsPanel(panel)
            || (config.VPT && IsInstructorsPage(*panel)))
            continue;
        if (HWND cover = CoverOf(window)) {
            HWND above = GetWindow(cover, GW_HWNDPREV);
            SetWindowPos(
                window, above ? above : HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        }
    }
}

// The message box on a thread of its own isn't modal: a click or a refused field takes the keyboard away from
// it. Here it gets the keyboard back, unless a field of the cockpit has it.
void PanelDisplay::GiveKeysToBox()
{
    const HWND focus = GetFocus();
    const VARE_PANEL* panel = nullptr;
    for (HWND window = focus; window && !panel; window = GetParent(window))
        panel = IBISgetPanelFromWindow(window);
    const bool isFree
        = focus == inputs.mainWindow || (panel && (focus == panel->window || IsStationPanel(panel)));
    if (isFree && GetForegroundWindow()) // else the user is in another program
        SetForegroundWindow(messageBox->GetBoxWindow());
}

int PanelDisplay::MessageBox(HWND owner, const std::string& text, const char* caption, UINT type)
{
    hooks.HookMessageBox();
    const int answer = MessageBoxA(owner, text.c_str(), caption, type);
    hooks.UnhookMessageBox();
    return answer;
}

void PanelDisplay::Report(const std::string& text, const char* caption, UINT icon, const VARE_PANEL* panel)
{
    if (messageBox) {
        messageBox->SetUserValue(0).Show(text, caption, icon);
        return;
    }
    MessageBox(inputs.mainWindow, text, caption, icon);
    PanelItems(panel).Focus();
}

void PanelDisplay::CenterDialog(HWND dialogWindow) const
{
    const HWND dialog = GetParent(dialogWindow);
    RECT client {};
    GetClientRect(dialog, &client);
    POINT at { area.x + (area.width - client.right) / 2, area.y + (area.height - client.bottom) / 2 };
    ClientToScreen(inputs.mainWindow, &at);
    SetWindowPos(dialog, nullptr, at.x, at.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void PanelDisplay::HideDialogToolbarButtons(HWND toolbar)
{
    constexpr WPARAM upOneLevel = 40961, newFolder = 40962;
    TBBUTTONINFOA button { .cbSize = sizeof button, .dwMask = TBIF_STATE };
    button.fsState = TBSTATE_HIDDEN | TBSTATE_INDETERMINATE;
    for (WPARAM command : { upOneLevel, newFolder })
        SendMessageA(toolbar, TB_SETBUTTONINFOA, command, reinterpret_cast<LPARAM>(&button));
}

RECT PanelDisplay::AlignRect(int x, int y, int cellWidth, int cellHeight)
{
    auto aligned = [](int at, int cell) { return cell ? at / cell * cell : 0; };
    return ToRect({ aligned(x, cellWidth), aligned(y, cellHeight), cellWidth, cellHeight });
}

bool PanelDisplay::PollPanelNameText()
{
    if (!inputs.layoutName || *inputs.layoutName == polledLayoutName)
        return false;
    polledLayoutName = *inputs.layoutName;
    return true;
}

RECT GetLayoutAreaRect(Text name)
{
    const VARE_LAYOUTPANEL* row = IBISfindLayoutRow(name);
    return row ? ToRect(row->rect.pixels) : RECT {};
}
