// Distances and directions on the Earth, in nautical miles and true degrees.
#pragma once

struct GeoPoint {
    double latitude = 0, longitude = 0; // degrees
};

struct Geodesic {
    double distance = 0;
    double initialAzimuth = 0, finalAzimuth = 0;
};

Geodesic GeodesicInverse(GeoPoint from, GeoPoint to); // on the ellipsoid of WGS-84
GeoPoint DestinationPoint(GeoPoint from, double distance, double bearing); // on the sphere
