// Coarse geometry for searches through the whole database, where most records are looked at for nothing.
#pragma once

// The limits, in degrees, that are reached from a place by going north, south, east and west.
struct NdbBox {
    NdbBox() = default;
    NdbBox(double latitude, double longitude, float radius); // nm
    bool Holds(float latitude, float longitude) const;

    float north = 0, south = 0, east = 0, west = 0;
};

// As if the earth were flat; in nm, and at least 1.
double NDBflatDistance(double fromLatitude, double fromLongitude, float latitude, float longitude);
