// One loader for each file of a database folder. What a file refers to must be loaded before it.
#pragma once

#include "kest/navdb/load/file.h"

NdbLoaded NDBloadAirports(const char* fileName);
NdbLoaded NDBloadAirportNames(const char* fileName);
NdbLoaded NDBloadGates(const char* fileName);
NdbLoaded NDBloadRunways(const char* fileName);
NdbLoaded NDBloadIls(const char* fileName);
NdbLoaded NDBloadVhf(const char* fileName);
NdbLoaded NDBloadVhfNames(const char* fileName);
NdbLoaded NDBloadAdf(const char* fileName);
NdbLoaded NDBloadAdfNames(const char* fileName);
NdbLoaded NDBloadWaypoints(const char* fileName);
NdbLoaded NDBloadAirways(const char* fileName);
NdbLoaded NDBloadProcedures(const char* fileName, const char* kindWord); // "SID", "STR" or "APP"
NdbLoaded NDBloadHolds(const char* fileName);
NdbLoaded NDBloadCompanyRoutes(const char* fileName);
NdbLoaded NDBloadMarkers(const char* fileName);
