#include "kest/lessons/events/show/area.h"

#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/model/fields.h"
#include "kest/main/core/cursormode.h"

using Area = YLPE_AreaEvData;

static void ListFields(LessonFields& fields, Area& area)
{
    fields.About("the Area color");
    fields.Color("LINE/COLOR", area.color);
    fields.About("the Area width");
    fields.Byte("LINE/WIDTH", area.lineWidth);
    fields.About("the Area x");
    fields.X("LOCATION/X", area.bounds.x);
    fields.About("the Area y");
    fields.Y("LOCATION/Y", area.bounds.y);
    fields.About("the Area dx");
    fields.X("SIZE/WIDTH", area.bounds.width);
    fields.About("the Area dy");
    fields.Y("SIZE/HEIGHT", area.bounds.height);
    fields.About("the Area is_displayed");
    fields.Flag("IS_DISPLAYED", area.isDisplayed);
    fields.About("the Area hWnd");
    fields.Unused(fields.version >= 124 ? 4 : 0);
    if (fields.version >= 133) {
        fields.About("the Area type");
        fields.Int("TYPE", area.type, { Area::rectangle, Area::ellipse });
        fields.About("the Area points");
        fields.List(area.points.empty() && !fields.isReading ? nullptr : "POINTS/NUMBER", "POINTS/VERTEX",
            area.points, Area::mostPoints, [&](POINT& point) { fields.Point("", point); });
    }
    if (!fields.isReading || fields.Failed())
        return;

    // Old files, and those written by hand, may have only the rectangle or only the points.
    const bool lacksPoints = area.points.empty() && area.type != Area::polygon;
    if (lacksPoints)
        YLPE_AreaSetRectPoints(area, area.bounds);
    if (fields.form == LessonFields::xlp && (lacksPoints || (!area.points.empty() && !area.bounds.HasSize())))
        area.bounds = AsLessonRect(YLPE_AreaEvBounds(area));
    fields.FailUnless(area.type == Area::polygon || area.points.size() == 4);

    constexpr LONG farthest = 45'000; // beyond it the bounds would be too large to be saved
    for (const POINT& point : area.points)
        fields.FailUnless(std::abs(point.x) <= farthest && std::abs(point.y) <= farthest);
}

static void YLPE_AreaDrawShape(HWND window, HDC dc, const Area& area)
{
    RECT client {};
    GetClientRect(window, &client);
    const HPEN pen = CreatePen(PS_SOLID, area.lineWidth, area.color);
    const HBRUSH brush = CreateSolidBrush(Complement(area.color));
    SaveDC(dc);
    SelectObject(dc, pen);
    SelectObject(dc, brush);
    FillRect(dc, &client, brush);
    SetViewportOrgEx(dc, area.lineWidth / 2 - area.bounds.x, area.lineWidth / 2 - area.bounds.y, nullptr);
    DrawClosedShape(dc, area);
    RestoreDC(dc, -1);
    DeleteObject(pen);
    DeleteObject(brush);
}

// While a key sequence waits for the student's presses.
static bool PassesClicksThrough() { return engine.player && engine.player->Requests().keySequenceInput; }

namespace {

class AreaWindow : public DisplayWindow {
public:
    explicit AreaWindow(const Opening& opening)
        : DisplayWindow(opening)
    {
        closingMessage = WM_LBUTTONDBLCLK;
    }

private:
    LessonRect& Rect() override { return event->As<Area>().bounds; }
    void Paint(HDC dc) override { YLPE_AreaDrawShape(window, dc, event->As<Area>()); }

    void Place() override
    {
        const auto [x, y, width, height] = Rect();
        const int half = event->As<Area>().lineWidth / 2;
        if (Rect().HasSize())
            YLPE_PlaceWindow(
                window, { x - half, y - half, width + 2 * half + 1, height + 2 * half + 1 }, false);
        else
            DisplayWindow::Place();
        CutToOutline();
    }

    void CutToOutline() { CutToShape(Complement(event->As<Area>().color)); }

    // An author's test captures the mouse, so that a double click anywhere ends it.
    void Opened() override
    {
        if (role == WindowRole::lesson)
            return;
        YLPE_RedrawBeneath(sharedEngine.simulatorWindow, ScreenRectOf(Rect()));
        SetCapture(window);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const HWND simulator = sharedEngine.simulatorWindow;
        switch (message) {
        case WM_SIZE:
            if (IsPlaced())
                CutToOutline();
            break;
        case WM_ACTIVATE:
        case WM_MOUSEACTIVATE:
            if (role != WindowRole::lesson)
                SetCapture(window);
            break;
        case WM_CAPTURECHANGED:
            if (role != WindowRole::lesson && !engine.runningEvent && lParam)
                SetCapture(window);
            break;
        case WM_SETCURSOR: // the simulator window has the two cursors of key sequences
            if (IBIScursorMode != cursorUnchanged)
                return SendMessageA(simulator, message, wParam, lParam);
            break;
        case WM_LBUTTONDOWN:
        case WM_LBUTTONUP:
            if (PassesClicksThrough()) {
                const POINT point = YLPE_PointToSimClient(window, lParam);
                return SendMessageA(simulator, message, wParam, MAKELPARAM(point.x, point.y));
            }
            break;
        }
        return {};
    }
};

}

constexpr DLGPROC YLPE_AreaWndProc = DisplayWindow::Procedure<AreaWindow>;

bool YLPE_AreaEvStart(YLPE_Event& event)
{
    return !YLPE_IsWindowShown(event.state.window)
        && HasOpened(OpenDisplayWindow(event, plainWindow, YLPE_AreaWndProc));
}

YLPE_Event Highlight(const LessonRect& around, COLORREF color, int32_t lineWidth)
{
    Area area { .color = color, .lineWidth = lineWidth, .points = YLPE_RectToPoints(around) };
    area.bounds = AsLessonRect(YLPE_AreaEvBounds(area));
    return { .kind = &areaKind, .data = area };
}

const EventKind areaKind = {
    .code = YLPE_EventKind::area,
    .name = "Highlighted Area",
    .element = "EVENT.AREA",
    .record = recordOf<Area>,
    .prepare =
        [](YLPE_Event& event) {
            YLPE_AreaSetRectPoints(event.As<Area>(), InView({ 10, 10, 50, 50 }));
        },
    .dialog = { "LPE_InsertAreaDlg", YLPE_AreaEvDlgProc },
    .start = YLPE_AreaEvStart,
    .stopTest = StopWindowTest,
    .isRebuilt = Always,
};
