// Coarse but quick geometry, for searches that look at every record of the database.
#pragma once

// The bounding box of a radius round a place, in degrees.
struct NdbBox {
    NdbBox() = default;
    NdbBox(double latitude, double longitude, float radius); // nm
    bool Holds(float latitude, float longitude) const;

    float north = 0, south = 0, east = 0, west = 0;
};

// The distance as if the earth were flat; in nm, and at least 1.
double NDBflatDistance(double fromLatitude, double fromLongitude, float latitude, float longitude);
