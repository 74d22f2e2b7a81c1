// The delta panel with knobs: up to three pointers around one axis. Each tenth of a turn is a step.
#include "kest/VIWIN/helpers.h"
#include "kest/generic/include/toint32.h"
#include "kest/ios/windows/deltapanels.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/vlx2/draw/pens.h"
#include "kest/vlx2/draw/primitives.h"
#include "kest/vlx2/views.h"

#include <cmath>
#include <utility>

constexpr auto viewName = "DELTA1";

DeltaKnobPanel::DeltaKnobPanel(const StationMembers& station)
    : DeltaWindow(station, "DELTA1", "DELTA")
{
}

void DeltaKnobPanel::HandleDeltaKnobPanel(
    int action, bool, int shownKnobs, DeltaBinding* newBinding, Text reference)
{
    const VARE_PANEL* found = panel.Find();
    if (!found)
        return;
    if (action == deltaOpen && !found->isVisible) {
        Open(newBinding, reference, 0);
        Measure();
        VLXcreateView(found->window, viewName, 0, 0, Width(region), Height(region), 0);
    } else if (action == deltaUpdate) {
        Update(shownKnobs);
    } else if (action == commandDeltaClose) {
        Close();
    }
}

// Each pointer is a bar with a tip, from the next smaller circle to its own.
void DeltaKnobPanel::Measure()
{
    struct Shape {
        double gap, halfWidth, tip;
    };
    constexpr Shape shapes[] = { { 1, 23, 8 }, { 2, 24, 5 }, { 2, 27, 5 } };

    const VARE_DRAWREGION* drawn = FindByName(panel.Find()->drawRegions, "DrawRegion1");
    region = drawn ? drawn->rect.design : RECT {};
    centre = { double(Width(region) / 2), double(Height(region) / 2) };
    double inner = 0;
    for (int i = 0; i < int(knobs.size()); i++) {
        KnobState& knob = knobs[i];
        const auto [gap, half, tip] = shapes[i];
        knob.radius = { centre.x / 3 * (i + 1), centre.y / 3 * (i + 1) };
        const double outer = knob.radius.x;
        knob.base = { { { inner + gap, -half }, { inner + gap, half }, { outer - tip, half }, { outer, 0 },
            { outer - tip, -half } } };
        knob.rotated = knob.base;
        inner = outer;
    }
}

void DeltaKnobPanel::Update(int shownKnobs)
{
    POINT offset {};
    float scaleX = 1, scaleY = 1;
    HWND window = IBISgetPanelPlacement(panel.Name(), &offset.x, &offset.y, &scaleX, &scaleY, nullptr);
    if (!window)
        return;
    VLXmodifyView(viewName, window, ToInt32(float(region.left) + float(offset.x) / scaleX),
        ToInt32(float(region.top) + float(offset.y) / scaleY), scaleX, scaleY);

    const VLXpoint scale { scaleX, scaleY };
    const POINT pointer { inputs.mouse.x - offset.x, inputs.mouse.y - offset.y };
    if (IsButtonDownOver(window))
        Grab(window, pointer, scale);
    if (IsButtonUp()) {
        Drop();
        for (KnobState& knob : knobs) {
            knob.grabbed = false;
            knob.angle = 0;
        }
    }
    if (!VLXsetView(viewName, scaleX, scaleY))
        return;
    if (inputs.mouseWindow == window) // else the mouse is measured from another window's corner
        Turn(pointer, scale);
    Draw(shownKnobs);
    for (int number = 0; number < int(knobs.size()); number++)
        Step(number);
    if (Value(1) && *Value(1) != lastPosition)
        DebugPrintf("Position:%d\n", lastPosition = *Value(1));
    VLXdrawView();
}

// Pointers that aren't drawn can be taken too.
void DeltaKnobPanel::Grab(HWND window, POINT pointer, VLXpoint scale)
{
    const VLXpoint point { double(pointer.x), double(pointer.y) };
    for (KnobState& knob : knobs) {
        if (PointInConvexPolygon(
                point, knob.rotated.data(), centre.x, centre.y, int(knob.rotated.size()), scale.x, scale.y)) {
            knob.grabbed = true;
            knob.lastGrab = point;
            return;
        }
    }
    BeginDrag(window, pointer);
}

static double Wrapped(double degrees)
{
    return degrees < 0 ? degrees + 360 : degrees >= 360 ? degrees - 360 : degrees;
}

void DeltaKnobPanel::Turn(POINT pointer, VLXpoint scale)
{
    const auto width = float(Width(region) * scale.x), height = float(Height(region) * scale.y);
    const float right = std::clamp(float(pointer.x), 0.0f, width) - width / 2;
    const float up = -(std::clamp(float(pointer.y), 0.0f, height) - (height / 2 - 1));
    const VLXpoint point { double(pointer.x), double(pointer.y) };
    for (KnobState& knob : knobs) {
        if (!knob.grabbed || std::exchange(knob.lastGrab, point) == point || right == 0)
            continue;
        double degrees = std::atan(double(up / right)) * 57.29577951 + (right < 0 ? 180 : 0);
        knob.angle = Wrapped(std::clamp(Wrapped(degrees - 90), 0.0, 359.0) + 90);
    }
}

void DeltaKnobPanel::Draw(int shownKnobs)
{
    constexpr int background = 0, circles = 15, pointers = 14;
    VLXpenColor(background);
    VLXclearView();
    VLXpenColor(circles);
    for (int i = 0; i < (shownKnobs == 3 ? 3 : 2); i++)
        VLXdrawEllipse(centre, knobs[i].radius);

    for (KnobState& knob : knobs) {
        knob.rotated = knob.base;
        for (VLXpoint& corner : knob.rotated)
            VLXrotatePoint(&corner, knob.angle);
    }
    VLXpenColor(pointers);
    for (int i = 0; i < (shownKnobs == 1 || shownKnobs == 3 ? shownKnobs : 2); i++)
        VLXpolyFillOffset(centre, knobs[i].rotated.data(), int(knobs[i].rotated.size()));
}

// Clockwise is more. At rest the number is 0.
void DeltaKnobPanel::Step(int number)
{
    constexpr double degreesPerStep = 36;
    int32_t* value = Value(number);
    KnobState& knob = knobs[number];
    const double angle = knob.angle, before = knob.lastStepAngle;
    if (!value || std::abs(before - angle) < degreesPerStep)
        return;
    if (angle == 0)
        *value = 0;
    else if (before == 0)
        *value += angle > 270 ? 1 : angle < 90 ? -1 : 0;
    else
        *value += before > angle ? 1 : -1;
    if (number == 0)
        DebugPrintf("Angle:%.2f\n", angle);
    knob.lastStepAngle = angle;
}

bool PointInConvexPolygon(VLXpoint point, const VLXpoint* corners, double centreX, double centreY, int count,
    double scaleX, double scaleY)
{
    const auto x = float(point.x - scaleX * centreX), y = float(point.y - scaleY * centreY);
    auto side = [&](int edge) {
        const VLXpoint &from = corners[edge], &to = corners[(edge + 1) % count];
        const auto fromX = float(scaleX * from.x), fromY = float(scaleY * from.y);
        return (float(scaleX * to.x) - fromX) * (y - fromY) - (float(scaleY * to.y) - fromY) * (x - fromX);
    };
    for (int edge = 1; edge < count; edge++) {
        if ((side(0) < 0 && side(edge) > 0) || (side(0) > 0 && side(edge) < 0))
            return false;
    }
    return true;
}
