// Magnetic variation in degrees, east positive, from a world grid with a value every 2 degrees.
#pragma once

struct NdbFacility;

// A missing or outdated grid is reported, and never stands in the way of the rest. The file's yearly change
// is added for ten years, or up to a date: to today's, unless one from 1900 to 2020 is given.
void NDBloadMagVar(const char* fileName);
void NDBloadMagVarDated(const char* fileName, int year, int month, int day);
void NDBfreeMagVar();

float NDBmagVar(float latitude, float longitude); // 0 without a grid
float NDBrecordMagVar(const NdbFacility* record); // its own value, or else the grid's at its place
