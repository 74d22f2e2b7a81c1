// From latitude and longitude to the HSI's frame: the aircraft at the origin, its heading upwards.
#pragma once

#include "kest/display/blocks/gpsposition.h"
#include "kest/display/blocks/gpsroute.h"
#include "kest/display/devices/receivers/geodesy.h"

struct MapPoint {
    double x = 0, y = 0;
};

// The navigator whose position and route the map shows.
struct MapSide {
    const GPSPositionClient& position;
    const GPSRouteClient& route;
};
const MapSide* FindMapSide(); // null while the course pointer follows no GPS or VHF receiver; never in an H90

// Its operations throw as the clients do.
class MapProjection {
public:
    void Update(); // once a frame
    bool Project(double latitude, double longitude, double& x, double& y) const; // false without a side

    // These need a side.
    MapPoint Project(GeoPoint place) const;
    MapPoint Offset(double east, double north) const; // what these radians of arc are on the screen
    double GetMagVariation() const;

    double GetScale() const { return scale; } // for a radian of arc

private:
    const GPSPositionClient* source = nullptr;
    double cosHeading = 1, sinHeading = 0; // true
    double cosLatitude = 1;
    double scale = 0;
};

extern MapProjection mapProjection;
