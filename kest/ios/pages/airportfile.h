// "airport.dat" in a folder: where the aircraft starts.
#pragma once

#include <string>

struct DefaultAirport {
    std::string ident; // empty for none
    double latitude = 0, longitude = 0;
};

void MakeAirportFile(const std::string& folder); // an empty one, where there is none
DefaultAirport ReadAirportFile(const std::string& folder);
bool WriteAirportFile(const std::string& folder, const DefaultAirport& airport);
std::string AirportNotSaved(const std::string& folder); // the message
