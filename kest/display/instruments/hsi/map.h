#pragma once

#include "kest/display/instruments/hsi/mapprojection.h"
#include "kest/display/instruments/shapes.h"

// The moving map under the card: a ring at half the range, and the navigator's flight plan.
class Map : public Widget {
public:
    void Layout() override;
    void Draw() override;

    // Metres and true degrees, on an Earth that is flat for the length of the step.
    static GeoPoint StepAlongCourse(double latitude, double longitude, double distance, double course);

private:
    void DrawRangeRing() const;
    void DrawRangeLabels() const;
    static void DrawWaypoints(const GPSRouteClient& route);
    static void DrawWaypoint(const RouteWaypoint& waypoint);
    static void DrawLegs(const GPSRouteClient& route);
    static void DrawCourseLine();

    std::array<SectorPlace, 6> ring {};
    Corner halfRangeLabel {}, fullRangeLabel {};
    float labelSize = 0;
};
