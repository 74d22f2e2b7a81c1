#include "kest/lessons/events/trainer/panel.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/events/trainer/cockpit.h"
#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/lessonhooks.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/config.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/show.h"

#include <algorithm>

using Panel = YLPE_PanelEvData;

static void ListFields(LessonFields& fields, Panel& panel)
{
    fields.About("the Panel event structure");
    fields.Byte("ACTION", panel.action, { Panel::show, Panel::closeAll });
    fields.Text("NAME", panel.panel);
    fields.Byte("PLACE", panel.place, { Panel::inLayout, Panel::atRect });
    fields.Rect("", panel.rect);
    fields.Flag("IS_FLOATING", panel.isFloating);
}

namespace {

// Stands for the panel while its place is edited.
class PanelFrame : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

private:
    LessonRect& Rect() override { return event->As<Panel>().rect; }

    SIZE ContentSize() override
    {
        Mailbox mail;
        for (const PanelName& panel : mail->panels) {
            if (SameIgnoringCase(panel.name, event->As<Panel>().panel) && panel.size.cx > 0)
                return panel.size;
        }
        return DisplayWindow::ContentSize();
    }

    void Paint(HDC dc) override
    {
        RECT client = ClientRect();
        FillRect(dc, &client, HBRUSH(GetStockObject(GRAY_BRUSH)));
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, RGB(255, 255, 255));
        DrawTextA(dc, event->As<Panel>().panel.c_str(), -1, &client, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    }
};

class PanelDialog : public CockpitDialog<Panel> {
public:
    PanelDialog(HWND window, YLPE_Event& event)
        : CockpitDialog(window, event)
    {
        BindRadios({ showChoice, closeChoice, closeAllChoice }, record.action);
        BindPanel(panelBox, record.panel);
        BindRadios({ layoutChoice, rectChoice }, record.place);
        BindCheck(floatingBox, record.isFloating);
        BindRect(record.rect);
    }

private:
    enum Id {
        showChoice = 102,
        closeChoice,
        closeAllChoice,
        panelBox,
        layoutChoice,
        rectChoice,
        floatingBox = 120,
    };

    void Update() override
    {
        const bool isShown = record.action == Panel::show, hasRect = isShown && record.place == Panel::atRect;
        Enable({ panelBox }, record.action != Panel::closeAll);
        Enable({ layoutChoice, rectChoice, floatingBox }, isShown);
        Enable({ editButton, xField, yField, widthField, heightField }, hasRect);
    }

    void EditPosition() override
    {
        OpenPositionWindow(working, positionWindow, DisplayWindow::Procedure<PanelFrame>);
    }

    bool Validate() override { return record.action == Panel::closeAll || CheckPanel(record.panel); }
};

}

// No larger than a layout may show the panel: its pictures are stretched to its size.
static void Place(const Box& box, LessonInterface& requests)
{
    const POINT view = MainWindowScroll();
    requests.x = box.x - view.x;
    requests.y = box.y - view.y;
    requests.width = std::min(box.width, PlaceLimits::longestSide);
    requests.height = std::min(box.height, PlaceLimits::largestArea / std::max(requests.width, 1));
}

// Uses the layout that shows, or else the first that has the panel.
static bool PlaceAsInLayout(std::string_view name, LessonInterface& requests)
{
    auto placeIn = [&](const VARE_CONFIG& config, const VARE_LAYOUT& layout) {
        for (const VARE_LAYOUTPANEL& row : layout.panels) {
            if (!row.panel || !SameIgnoringCase(row.panel->name, name))
                continue;
            Place(row.windowRect.PartOf(ReferenceSize(config, layout)), requests);
            return true;
        }
        return false;
    };
    const VARE_LAYOUT* current = panelSystem.config ? IBIScfgCurrent(panelSystem.config) : nullptr;
    if (current && placeIn(*panelSystem.config, *current))
        return true;
    return panelSystem.ownConfig
        && std::ranges::any_of(panelSystem.ownConfig->layouts,
            [&](const auto& layout) { return placeIn(*panelSystem.ownConfig, layout); });
}

// A large panel leaves the toolbar above it free.
static void PlaceInMiddle(const VARE_PANEL& panel, LessonInterface& requests)
{
    const SIZE screen = lessonScreen, size = panel.designSize;
    const POINT view = MainWindowScroll();
    const VARE_PANEL* toolbar = IBISgetVisiblePanel(toolbarName);
    const int above = toolbar ? ClientInMainWindow(toolbar->window).bottom : 0, room = screen.cy - size.cy;
    const int top = above <= room ? std::max(room / 2, above) : room / 2;
    Place({ view.x + (screen.cx - size.cx) / 2, view.y + top, size.cx, size.cy }, requests);
}

static void RequestShow(const VARE_PANEL& panel, LessonInterface& requests)
{
    requests.showPanel = true;
    requests.panelName = panel.name;
    requests.scrollX = requests.scrollY = -1; // a panel that contains others stays scrolled as it is
    requests.scaleX = requests.scaleY = panel.isVisible && panel.isVirtual ? 0 : fittedToPlace;
    lessonHooks.isCovered = true;
}

static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    const auto& record = event.As<Panel>();
    return record.action == Panel::closeAll || IBISfindPanel(panelSystem.root, record.panel);
}

static bool Request(YLPE_Event& event, LessonInterface& requests)
{
    const auto& record = event.As<Panel>();
    if (record.action == Panel::closeAll) {
        requests.closeAll = true;
        return true;
    }
    const VARE_PANEL& panel = *IBISfindPanel(panelSystem.root, record.panel);
    if (record.action == Panel::close) {
        requests.closePanel = true;
        requests.panelName = panel.name;
        return true;
    }
    RequestShow(panel, requests);
    requests.panelFloats = requests.panelKeepsAspect = record.isFloating;
    if (record.place == Panel::atRect) {
        Place({ record.rect.x, record.rect.y, record.rect.width, record.rect.height }, requests);
        requests.scaleX = requests.scaleY = fittedToPlace;
    } else if (!PlaceAsInLayout(panel.name, requests)) {
        PlaceInMiddle(panel, requests);
    }
    return true;
}

static std::string Line(const YLPE_Event& event)
{
    const auto& record = event.As<Panel>();
    constexpr const char* actions[] = { "show ", "close ", "close all" };
    return LineWith(event, actions[record.action] + (record.action == Panel::closeAll ? "" : record.panel));
}

const EventKind panelKind = {
    .code = YLPE_EventKind::panel,
    .name = "Panel",
    .element = "EVENT.PANEL",
    .record = recordOf<Panel>,
    .dialog = { "LPE_InsertPanelDlg", LessonDialog::Procedure<PanelDialog> },
    .line = Line,
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = AskedOnce<Request>,
    .isRemovable = false,
};
