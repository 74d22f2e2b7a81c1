// The geometry of tracks and turns over some tens of miles, in the units of greatcircle.h; speeds in kt. A
// turn's direction is 'R', 'L', or 'E' for the shorter way. Outputs may be null unless they are references.
#pragma once

// How far point 1 lies to the right of the line through point 2. CrossTrackOnRadial is false, and gives
// nothing, when point 1 lies behind point 2.
void CrossTrackDistance(double lat1, double lon1, double lat2, double lon2, float course, float* crossTrack);
bool CrossTrackOnRadial(double lat1, double lon1, double lat2, double lon2, float course, float* crossTrack);

// How far ahead of each point the two lines meet. Where both are the same line, they meet at point 1.
bool RadialIntersection(
    double lat1, double lon1, float course1, double lat2, double lon2, float course2, float* d1, float* d2);
bool RadialIntersectionD(
    double lat1, double lon1, double course1, double lat2, double lon2, double course2, float* d1, float* d2);

// The point of the track from point 1 that lies abeam of point 2. Distances are radians without a sign.
bool AbeamPoint(double lat1, double lon1, float course, double lat2, double lon2, float& crossTrack,
    float& courseToTrack, float& alongTrack);
// The same in miles. False, with -1 and noValue, when that point lies behind point 1.
bool AlongTrackPosition(double lat1, double lon1, float course, double lat2, double lon2, float* alongTrack,
    float* courseToTrack, float* crossTrack);
bool AlongTrackPositionD(double lat1, double lon1, float course, double lat2, double lon2, float* alongTrack,
    float* courseToTrack, float* crossTrack, double* footLat, double* footLon);

// Where the track from point 1 crosses the circle around point 2: first the farther crossing, then the nearer
// one. The distance of a missing one is -1.
bool CourseArcIntersection(double lat1, double lon1, float course, double lat2, double lon2, float radius,
    float* d1, float* d2, float* radial1, float* radial2);
// The first point ahead at which the track reaches the arc between two radials of a station.
bool ArcInterceptPoint(float stationLat, float stationLon, float radius, float fromRadial, float toRadial,
    float lat, float lon, float course, char direction, float* latOut, float* lonOut);

// Negative for a bank to the left; -1 without bank or without speed.
double TurnRadius(double bank, double speed);

// The length of a turn, which moves the position to its end. Turns below 5 degrees are none.
float TurnArc(float courseIn, float courseOut, float radius, char direction, float* lat, float* lon);
float ArcLength(float a, float b, float radius);
double ArcLengthDirected(double to, double from, double radius, char direction);
void MoveAlongArc(float course, float length, float radius, char direction, float* lat, float* lon);

// The one turn that leads from course 1 at point 1 onto the line through point 2: its radius and its end.
bool InterceptTurn(float lat1, float lon1, float course1, float lat2, float lon2, float course2,
    float* radius, float* lat, float* lon);

// Where a path that leaves altitude 1 meets one that arrives at altitude 2 after the distance: how high (ft),
// and how far before that end. Where they don't meet, noAltitude and -1.
void VerticalPathIntersection(float altitude1, float angle1, float altitude2, float angle2, float distance,
    float& altitude, float& distanceBeforeEnd);
