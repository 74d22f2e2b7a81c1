// Weather texts made from the simulated air, worse the nearer a storm is. The receiver offers them, but sends
// the products from its files.
#pragma once

#include "kest/blocks/flightplan.h"

#include <array>
#include <random>
#include <string>
#include <vector>

struct XmTexts {
    struct Storm {
        double latitude, longitude;
        int32_t intensity;
    };
    struct Airport {
        std::string identifier;
        double latitude, longitude;
    };

    double altimeterInHg = 0, windSpeedKt = 0, windDirectionDeg = 0, temperatureC = 0;
    std::array<std::vector<Storm>, 4> storms;
    std::array<FlightPlanList, 2> plans;
    std::array<std::vector<Airport>, 2> planAirports; // 32 at most

    bool HasStorms() const;
    void NearestStorm(double latitude, double longitude, double* distance, int32_t* intensity) const; // nm
    void CollectFlightPlanAirports(int plan);

    // These add to the text.
    void MetarLine(const std::string& airport, double latitude, double longitude, std::string& text);
    void TafLine(const std::string& airport, double latitude, double longitude, std::string& text);
    void WeatherBody(double latitude, double longitude, std::string& text) const;
    static void AirportPositionLine(const std::string& airport, std::string& text);

    // These replace it.
    static void ConvectiveSigmet(double latitude, double longitude, std::string& text);
    static void AirmetTurbulence(double latitude, double longitude, std::string& text);

private:
    int AddTimeGroup(std::string& text); // answers with its day

    std::minstd_rand ages;
};
