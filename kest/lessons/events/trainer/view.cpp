#include "kest/lessons/events/trainer/view.h"

#include "kest/lessons/events/trainer/cockpit.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/geometry.h"

#include <algorithm>

using View = YLPE_ViewEvData;

static void ListFields(LessonFields& fields, View& view)
{
    fields.About("the View event structure");
    fields.Byte("TARGET", view.target, { View::place, View::panel });
    fields.Point("PLACE", view.point);
    fields.Text("NAME", view.panelName);
}

namespace {

class ViewDialog : public CockpitDialog<View> {
public:
    ViewDialog(HWND window, YLPE_Event& event)
        : CockpitDialog(window, event)
    {
        BindRadios({ placeChoice, panelChoice }, record.target);
        BindNumber(xField, x, coordinates);
        BindNumber(yField, y, coordinates);
        BindPanel(panelBox, record.panelName);
    }

private:
    enum Id { placeChoice = 102, panelChoice, panelBox };

    void Update() override
    {
        record.point = { x, y };
        Enable({ xField, yField }, record.target == View::place);
        Enable({ panelBox }, record.target == View::panel);
    }

    bool Validate() override { return record.target == View::place || CheckPanel(record.panelName); }

    int32_t x = record.point.x, y = record.point.y;
};

}

static POINT MiddleOf(const RECT& rect)
{
    return { (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 };
}

// The large panel whose window shows a part of it, where the layout has one.
static const VARE_PANEL* ScrolledPanel()
{
    for (const auto& panel : panelSystem.root->subPanels) {
        if (panel->isVisible && panel->isVirtual && panel->window)
            return panel.get();
    }
    return nullptr;
}

static void ScrollPanel(const VARE_PANEL& panel, POINT middle, LessonInterface& requests)
{
    const RECT window = ClientInMainWindow(panel.window), &whole = panel.rect.current;
    auto scroll = [](int middle, int seen, int all) {
        return std::clamp(middle - seen / 2, 0, std::max(all - seen, 0));
    };
    requests.showPanel = true;
    requests.panelFloats = false;
    requests.panelName = panel.name;
    requests.x = window.left;
    requests.y = window.top;
    requests.width = Width(window);
    requests.height = Height(window);
    requests.scrollX = scroll(middle.x, Width(window), Width(whole));
    requests.scrollY = scroll(middle.y, Height(window), Height(whole));
    requests.scaleX = requests.scaleY = panel.isHalved ? 0.5 : 1;
}

static void ScrollCockpit(POINT middle, LessonInterface& requests)
{
    RECT client {};
    GetClientRect(sharedEngine.simulatorWindow, &client);
    requests.scrollRequest = true;
    requests.scrollToX = middle.x - client.right / 2;
    requests.scrollToY = middle.y - client.bottom / 2;
}

static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    const auto& view = event.As<View>();
    return panelSystem.root && (view.target == View::place || IBISgetVisiblePanel(view.panelName));
}

static bool Request(YLPE_Event& event, LessonInterface& requests)
{
    const auto& view = event.As<View>();
    const VARE_PANEL *scrolled = ScrolledPanel(),
                     *target = view.target == View::panel ? IBISgetVisiblePanel(view.panelName) : nullptr;
    const bool isInScrolled = scrolled && (!target || target->parent == scrolled);
    if (isInScrolled) {
        ScrollPanel(*scrolled, target ? MiddleOf(target->rect.current) : view.point, requests);
    } else if (target) {
        const POINT middle = MiddleOf(ClientInMainWindow(target->window)), from = MainWindowScroll();
        ScrollCockpit({ middle.x + from.x, middle.y + from.y }, requests);
    } else {
        ScrollCockpit(view.point, requests);
    }
    return true;
}

static std::string Line(const YLPE_Event& event)
{
    const auto& view = event.As<View>();
    return LineWith(event,
        view.target == View::panel ? view.panelName
                                   : std::to_string(view.point.x) + ", " + std::to_string(view.point.y));
}

const EventKind viewKind = {
    .code = YLPE_EventKind::view,
    .name = "View",
    .element = "EVENT.VIEW",
    .record = recordOf<View>,
    .dialog = { "LPE_InsertViewDlg", LessonDialog::Procedure<ViewDialog> },
    .line = Line,
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = AskedOnce<Request>,
    .isRemovable = false,
};
