// The area's dialog. While its shape is edited or drawn anew, it holds the mouse and draws on the screen.
#include "kest/lessons/engine/displaywindow.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/show/area.h"

#include <algorithm>

namespace {

using Area = YLPE_AreaEvData;

class AreaDialog : public EventDialogOf<Area> {
public:
    AreaDialog(HWND window, YLPE_Event& event)
        : EventDialogOf(window, event)
    {
        YLPE_CheckRectInView(record.bounds);
        BindNumber(lineWidthField, record.lineWidth, { 0, 255 });
        BindSpin(lineWidthSpin, lineWidthField, { 1, 100 });
        BindColor(colorButton, swatch, record.color);
        BindButton(rectangleChoice, [this] { ChooseType(Area::rectangle); });
        BindButton(polygonChoice, [this] { ChooseType(Area::polygon); });
        BindButton(ellipseChoice, [this] { ChooseType(Area::ellipse); });
        BindButton(insertButton, [this] { InsertPoint(); });
        BindButton(removeButton, [this] { RemovePoint(); });
        BindButton(newButton, [this] { Toggle(Mode::drawing); });
    }
    ~AreaDialog() override { CloseEventWindow(sketch); }

private:
    enum Id {
        lineWidthField = 103,
        colorButton,
        insertButton,
        removeButton,
        newButton,
        lineWidthSpin = 114,
        swatch,
        rectangleChoice = 1044,
        polygonChoice,
        pointSpin,
        ellipseChoice = 1051,
        pointField = 11102,
    };
    enum class Mode { none, editing, drawing };

    bool IsPolygon() const { return record.type == Area::polygon; }
    int Count() const { return int(record.points.size()); }

    void Update() override
    {
        Check(rectangleChoice, record.type == Area::rectangle);
        Check(polygonChoice, IsPolygon());
        Check(ellipseChoice, record.type == Area::ellipse);
        Enable({ widthField, heightField }, !IsPolygon());
        Enable({ pointField, pointSpin, insertButton, removeButton }, IsPolygon());
        Enable({ newButton }, IsPolygon() && mode != Mode::editing);
        Enable({ editButton }, mode != Mode::drawing);
        SetText(editButton, mode == Mode::editing ? "Stop" : "Edit");
        SetText(newButton, mode == Mode::drawing ? "Stop" : "New");

        current = std::clamp(current, 0, std::max(Count() - 1, 0));
        BindSpin(pointSpin, pointField, { 1, std::max(Count(), 1) });
        SetNumber(pointField, current + 1);
        if (Count() > 0) {
            SetNumber(xField, record.points[current].x);
            SetNumber(yField, record.points[current].y);
        }
        if (!IsPolygon()) {
            SetNumber(widthField, record.points[1].x - record.points[0].x);
            SetNumber(heightField, record.points[2].y - record.points[0].y);
        }
    }

    void OnCommand(int id, int code) override
    {
        if (code != EN_CHANGE || Count() == 0)
            return;
        const LessonRect typed = RectInFields(dialog);
        if (id == pointField && IsPolygon() && Number(id) >= 1 && Number(id) <= Count()) {
            current = Number(id) - 1;
            Refresh();
        } else if (id >= xField && id <= heightField && IsPolygon()) {
            record.points[current] = { typed.x, typed.y };
        } else if (id >= xField && id <= heightField) {
            YLPE_AreaSetRectPoints(record, typed);
        }
    }

    void ChooseType(Area::Type type)
    {
        SetMode(Mode::none);
        if (type != record.type && type != Area::polygon) {
            YLPE_AreaSetRectPoints(record, { 10, 10, 50, 50 });
            current = 0;
        }
        record.type = type;
    }

    void InsertPoint()
    {
        if (record.points.empty()) {
            record.points.push_back({});
        } else if (record.points.size() < Area::mostPoints) {
            const POINT copy = record.points[current++];
            record.points.insert(record.points.begin() + current, copy);
        }
    }

    void RemovePoint()
    {
        if (Count() > 0)
            record.points.erase(record.points.begin() + current);
    }

    void YLPE_AreaDlgReadFields() { record.bounds = AsLessonRect(YLPE_AreaEvBounds(record)); }
    void Complete() override { YLPE_AreaDlgReadFields(); }
    void EditPosition() override { Toggle(Mode::editing); }

    bool MayClose() override
    {
        SetMode(Mode::none);
        return EventDialog::MayClose();
    }

    void Toggle(Mode which)
    {
        if (!IsBusy())
            SetMode(mode == which ? Mode::none : which);
    }

    void SetMode(Mode next)
    {
        if (next == mode)
            return;
        CloseEventWindow(sketch);
        mode = next;
        if (mode == Mode::drawing)
            record.points.clear();
        if (mode == Mode::none)
            ReleaseCapture();
        else
            YLPE_AreaEditBegin();
        Refresh();
    }

    void YLPE_AreaEditBegin()
    {
        vertex = -1;
        zone = zoneNone;
        SetActiveWindow(dialog);
        SetCapture(dialog);
        Show();
    }

    // A polygon that is being drawn reaches on to the mouse.
    void Show()
    {
        Area shown = record;
        if (mode == Mode::drawing && Count() > 0)
            shown.points.push_back(last);
        YLPE_AreaDrawOutline(sketch, shown, mode == Mode::editing);
    }

    void YLPE_AreaMouseDown(POINT point)
    {
        last = point;
        if (!IsPolygon()) {
            zone = YLPE_RectHitZone(YLPE_AreaRectFromPoints(record), point);
        } else if (mode == Mode::editing) {
            vertex = YLPE_AreaHitVertex(record, point);
            zone = vertex < 0 && YLPE_AreaPtInPolygon(record, point) ? zoneInside : zoneNone;
            current = vertex < 0 ? current : vertex;
            Refresh();
        }
    }

    void YLPE_AreaMouseMove(POINT point)
    {
        if (!IsPolygon()) {
            RECT rect = YLPE_AreaRectFromPoints(record);
            if (!YLPE_RectDragEdit(zone, point, last, rect))
                return;
            YLPE_AreaSetRectPoints(record, AsLessonRect(rect));
            zone = YLPE_RectHitZone(rect, point);
        } else if (mode == Mode::editing && vertex < 0 && zone == zoneNone) {
            return;
        } else if (vertex >= 0) {
            record.points[vertex] = point;
        } else {
            YLPE_PointsDrag(zone, point, last, record.points);
        }
        last = point;
        Show();
        Refresh();
    }

    void YLPE_AreaMouseUp(POINT point)
    {
        last = point;
        vertex = -1;
        zone = zoneNone;
        if (mode == Mode::drawing && record.points.size() < Area::mostPoints) {
            record.points.push_back(point);
            Show();
        }
        // While the dialog holds the mouse, its buttons get no click of their own.
        RECT stop {};
        GetWindowRect(Item(mode == Mode::drawing ? int(newButton) : editButton), &stop);
        const RECT at = ScreenRectOf({ point.x, point.y });
        if (PtInRect(&stop, { at.left, at.top }))
            SetMode(Mode::none);
    }

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (mode == Mode::none)
            return EventDialog::Handle(message, wParam, lParam);
        if (message == WM_LBUTTONDOWN)
            YLPE_AreaMouseDown(LessonPointOf(dialog, lParam));
        else if (message == WM_MOUSEMOVE)
            YLPE_AreaMouseMove(LessonPointOf(dialog, lParam));
        else if (message == WM_LBUTTONUP)
            YLPE_AreaMouseUp(LessonPointOf(dialog, lParam));
        else if (message == WM_LBUTTONDBLCLK && mode == Mode::drawing)
            SetMode(Mode::editing);
        else if (message == WM_COMMAND && LOWORD(wParam) != editButton && LOWORD(wParam) != newButton
            && HIWORD(wParam) == BN_CLICKED)
            SetMode(Mode::none); // the keyboard has pressed another button
        return {};
    }

    Mode mode = Mode::none;
    YLPE_Event sketch;
    int current = 0; // the point in the fields
    int vertex = -1; // that is being dragged
    HitZone zone = zoneNone;
    POINT last {};
};

}

const DLGPROC YLPE_AreaEvDlgProc = LessonDialog::Procedure<AreaDialog>;
