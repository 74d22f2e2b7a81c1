// Two pop-ups that step up to three numbers of whoever opens them: one with rockers, one with knobs. They do
// nothing by themselves: the opener asks for an update in every frame.
#pragma once

#include "kest/generic/include/vlxpoint.h"
#include "kest/ios/core/stationpart.h"

// The opener's numbers; null where nothing is to be stepped.
struct DeltaBinding {
    std::array<int32_t*, 3> values {};
};

// Beside these, the commands from commandDeltaClose to commandLastRocker.
enum DeltaAction : int { deltaOpen, deltaUpdate };

// What both have in common: they take each other's place, and are dragged by their background.
class DeltaWindow : protected StationPart<> {
protected:
    DeltaWindow(const StationMembers& station, std::string_view name, std::string_view otherName);

    void Open(DeltaBinding* binding, Text reference, int usableRockers);
    void Close();
    int32_t* Value(int number) const { return binding ? binding->values[number] : nullptr; }

    bool IsButtonDownOver(HWND window) const;
    bool IsButtonUp() const;
    void BeginDrag(HWND window, POINT pointer);
    void Drop();

    const PanelItems panel, other;

private:
    void ShowAt(int x, int y) const;

    DeltaBinding* binding = nullptr; // stays when the panel closes
    bool isDragging = false;
    POINT dragOffset {};
};

class DeltaPanel : DeltaWindow {
public:
    explicit DeltaPanel(const StationMembers& station);

    // Mode 1 and 2 offer that many rockers, any other all three.
    void HandleDeltaPanel(
        int action, bool held, int mode = 0, DeltaBinding* binding = nullptr, Text reference = "");

private:
    void Rock(int key, bool held);

    bool isRockerHeld = false;
};

struct KnobState {
    using Pointer = std::array<VLXpoint, 5>;

    double lastStepAngle;
    double angle = 0; // degrees, anticlockwise from the right
    bool grabbed = false;
    VLXpoint lastGrab;
    VLXpoint radius;
    Pointer base {}, rotated {}; // around the centre
};

class DeltaKnobPanel : DeltaWindow {
public:
    explicit DeltaKnobPanel(const StationMembers& station);

    void HandleDeltaKnobPanel(
        int action, bool held, int knobs = 0, DeltaBinding* binding = nullptr, Text reference = "");

private:
    void Measure();
    void Update(int shownKnobs);
    void Grab(HWND window, POINT pointer, VLXpoint scale);
    void Turn(POINT pointer, VLXpoint scale);
    void Draw(int shownKnobs);
    void Step(int number);

    RECT region {};
    VLXpoint centre;
    std::array<KnobState, 3> knobs { { { .lastStepAngle = -999 }, { .lastStepAngle = -1 },
        { .lastStepAngle = -1 } } };
    int lastPosition = -1; // as written to the log
};

// The point is in pixels. The corners are relative to the centre and not yet scaled. Edges count as inside.
bool PointInConvexPolygon(VLXpoint point, const VLXpoint* corners, double centreX, double centreY, int count,
    double scaleX, double scaleY);
