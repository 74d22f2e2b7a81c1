#include "kest/lessons/events/ask/hotspot.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/keys/tries.h"
#include "kest/lessons/events/show/shapes.h"
#include "kest/main/windows/vare/windows/mousequeue.h"

#include <utility>

using Hotspot = YLPE_HotspotEvData;

static void ListFields(LessonFields& fields, Hotspot& hotspot)
{
    fields.About("the Hotspot event structure");
    fields.Rect("", hotspot.rect);
    fields.Nested(hotspot.picture, YLPE_EventKind::graphics);
    ListFields(fields, hotspot.attempts);
}

static RECT Edges(const LessonRect& rect)
{
    return { rect.x, rect.y, rect.x + rect.width, rect.y + rect.height };
}

// Lays the window over the whole cockpit but the toolbar, which keeps its clicks.
static void CoverCockpit(HWND window)
{
    const HWND cockpit = sharedEngine.simulatorWindow;
    RECT all {}, toolbar = ToolbarOnScreen();
    GetClientRect(cockpit, &all);
    MapWindowPoints(nullptr, cockpit, reinterpret_cast<POINT*>(&toolbar), 2);
    SetWindowPos(window, nullptr, 0, 0, all.right, all.bottom, SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW);
    const HRGN region = CreateRectRgn(0, 0, all.right, all.bottom),
               spared = CreateRectRgn(toolbar.left, toolbar.top, toolbar.right, toolbar.bottom);
    CombineRgn(region, region, spared, RGN_DIFF);
    DeleteObject(spared);
    SetWindowRgn(window, region, FALSE);
}

namespace {

struct Waiting {
    std::optional<POINT> click;
    ShownPart picture;
    Tries tries;
};

// A transparent window that takes the clicks on the cockpit, so that displays and a lesson's pictures can be
// targets too. Windows that open later lie above it and keep theirs.
class ClickCatcher : public DisplayWindow {
public:
    using DisplayWindow::DisplayWindow;

private:
    LessonRect& Rect() override { return event->As<Hotspot>().rect; }

    void Place() override
    {
        SetWindowLongA(window, GWL_EXSTYLE, WS_EX_TRANSPARENT);
        CoverCockpit(window);
        BringWindowToTop(window);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM, LPARAM lParam) override
    {
        if (message == WM_LBUTTONUP)
            event->state.Own<Waiting>().click = LessonPointOf(window, lParam);
        return {};
    }
};

class HotspotDialog : public EventDialogOf<Hotspot> {
public:
    HotspotDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        BindRect(record.rect);
        BindButton(pictureButton,
            [this] { EditNestedEvent(record.picture, YLPE_EventKind::graphics, working, dialog); });
        BindButton(noPictureButton, [this] { record.picture.reset(); });
        BindButton(attemptsButton, [this] {
            if (MayClose())
                EditAttempts(record.attempts, working, dialog);
        });
    }
    ~HotspotDialog() override { CloseEventWindow(sketch); }

private:
    enum Id { pictureButton = 102, noPictureButton, attemptsButton };

    bool IsEditing() const { return sketch.state.window; }

    void Update() override
    {
        Enable({ noPictureButton }, record.picture.has_value());
        SetText(editButton, IsEditing() ? "Stop" : "Edit");
    }

    void ShowOutline() { YLPE_AreaDrawOutline(sketch, { .points = YLPE_RectToPoints(record.rect) }, true); }

    // While the rectangle is edited the dialog holds the mouse; a press beside the rectangle ends that.
    void EditPosition() override
    {
        if (IsEditing()) {
            CloseEventWindow(sketch);
            ReleaseCapture();
        } else {
            ShowOutline();
            SetCapture(dialog);
        }
        Refresh();
    }

    void OnCommand(int id, int) override
    {
        if (id == testButton && engine.runningEvent)
            BringCockpitBeforeEditor();
    }

    bool MayClose() override
    {
        if (IsEditing())
            EditPosition();
        return EventDialog::MayClose();
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        RECT edges = Edges(record.rect);
        if (IsEditing() && message == WM_LBUTTONDOWN) {
            last = LessonPointOf(dialog, lParam);
            zone = YLPE_RectHitZone(edges, last);
        } else if (IsEditing() && message == WM_MOUSEMOVE
            && YLPE_RectDragEdit(zone, LessonPointOf(dialog, lParam), last, edges)) {
            record.rect = AsLessonRect(edges);
            ShowOutline();
            Refresh();
        } else if (IsEditing() && message == WM_LBUTTONUP && std::exchange(zone, zoneNone) == zoneNone) {
            EditPosition();
        }
        return EventDialog::Handle(message, wParam, lParam);
    }

    YLPE_Event sketch;
    HitZone zone = zoneNone;
    POINT last {};
};

}

static void TakeAway(YLPE_Event& event)
{
    CloseEventWindow(event);
    event.state.DropOwn();
}

static bool Start(YLPE_Event& event)
{
    TakeAway(event); // an attempt's jump may lead back to it while it waits
    if (const auto& picture = event.As<Hotspot>().picture) {
        ShownPart& shown = event.state.Own<Waiting>().picture;
        shown.Show(*picture);
        EnableWindow(shown.Window(), TRUE); // or a click would press the toolbar's keys below it
    }
    if (HasOpened(OpenDisplayWindow(event, plainWindow, DisplayWindow::Procedure<ClickCatcher>)))
        return true;
    TakeAway(event);
    return false;
}

static void Hold(YLPE_Event& event, bool isHeld)
{
    event.state.Own<Waiting>().click.reset();
    ShowWindow(event.state.window, isHeld ? SW_HIDE : SW_SHOWNA);
}

static bool IsDone(YLPE_Event& event)
{
    const Hotspot& hotspot = event.As<Hotspot>();
    Waiting& waiting = event.state.Own<Waiting>();
    CoverCockpit(event.state.window);
    const std::optional<POINT> click = std::exchange(waiting.click, {});
    if (!click)
        return false;
    if (const RECT edges = Edges(hotspot.rect); !PtInRect(&edges, *click)) {
        waiting.tries.Wrong(hotspot.attempts, hotspot.rect);
        return false;
    }
    CloseEventWindow(event);
    waiting.tries.TakeAway();
    EnableWindow(waiting.picture.Window(), FALSE);
    waiting.picture.FadeOut(); // the lesson doesn't wait for that: a freeze would hold it for good
    return event.state.isAnsweredCorrectly = true;
}

const EventKind hotspotKind = {
    .code = YLPE_EventKind::hotspot,
    .name = "Hotspot",
    .element = "EVENT.HOTSPOT",
    .record = recordOf<Hotspot>,
    .dialog = { "LPE_InsertHotspotDlg", LessonDialog::Procedure<HotspotDialog> },
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = IsDone,
    .hold = Hold,
    .remove = TakeAway,
    .isQuestion = Always,
};
