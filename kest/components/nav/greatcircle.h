// Positions on a spherical Earth: latitude and longitude in degrees (north and east positive), true courses
// in degrees, distances in nautical miles, heights in feet. What is missing, or can't be found, is noValue.
#pragma once

#include "kest/components/nav/novalue.h"

constexpr double milesPerRadian = 3437.746771; // of a great circle

float GreatCircleDistance(double lat1, double lon1, double lat2, double lon2);
float SlantRange(double lat1, double lon1, float alt1, double lat2, double lon2, float alt2);

// The course at point 1 towards point 2; 90 when the points coincide.
float InitialCourse(double lat1, double lon1, double lat2, double lon2);

// Returns the distance. The final course is the direction of travel on arrival; either output may be null.
float DistanceAndCourses(
    double lat1, double lon1, double lat2, double lon2, float* initialCourse, float* finalCourse);
double DistanceAndCoursesD(
    double lat1, double lon1, double lat2, double lon2, double* initialCourse, double* finalCourse);

void MovePosition(float course, float distance, float* lat, float* lon);
void MovePositionD(float course, float distance, double* lat, double* lon);

// One step of flight: speeds in knots, dt in seconds. The velocities are those of the air.
void DeadReckonStep(double heading, double speed, double* lat, double* lon, double northVelocity,
    double eastVelocity, double dt);

// The great circle through two points: its highest latitude, and where it meets a parallel or a meridian.
double GreatCircleVertexLatitude(double lat1, double lon1, double lat2, double lon2);
void GreatCircleLongitudesAtLatitude(
    double lat1, double lon1, double lat2, double lon2, double lat3, double* lonA, double* lonB);
double GreatCircleLatitudeAtLongitude(double lat1, double lon1, double lat2, double lon2, double lon3);

// Completes a point of the great circle of which one coordinate is given and the other is noValue. Of the two
// points on a parallel it takes the first one eastwards from the western end.
bool GreatCircleCrossing(double lat1, double lon1, double lat2, double lon2, float* lat, float* lon);

// The angle between course a and the reciprocal of course b.
float CourseDifference(float a, float b);
bool IsValidCourse(double course);
bool CourseWithinArc(double course, double from, double to, bool clockwise);
// Whether the fix at point 2 lies behind point 1 on the given course.
bool PassedFix(double lat1, double lon1, double lat2, double lon2, double course);

double Log2(double x);
