#include "kest/models/weather/xmtexts.h"

#include "kest/components/nav/airdata.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/components/print.h"
#include "kest/models/weather/xmproducts.h"
#include "kest/navdb/lookups.h"

#include <algorithm>
#include <cmath>

struct Conditions {
    double nearest; // nm from the storm
    int gust; // kt above the wind speed
    const char *visibility, *weather, *sky, *extra;
};

constexpr Conditions byDistance[] = {
    { 10, 0, "10", "", "CLR", "" },
    { 7, 0, "6", "", "SCT100 BKN200", "" },
    { 5, 0, "4", "", "BKN100 OVC150", "" },
    { 4, 0, "2", "SHRA", "BKN050 OVC100", "" },
    { 3, 10, "1", "TSRA", "OVC050", "" },
    { 2, 15, "3/4", "+TSRA", "OVC050", "" },
    { 0, 20, "1/2", "+TSGS", "OVC020", "" },
};
constexpr Conditions belowSevereStorm = { 0, 30, "1/4", "+TSGRFC", "OVC010", "WS010/18040KT" };

bool XmTexts::HasStorms() const { return !std::ranges::all_of(storms, &std::vector<Storm>::empty); }

void XmTexts::NearestStorm(double latitude, double longitude, double* distance, int32_t* intensity) const
{
    *distance = 9999999984.0; // what callers get where there is no storm
    *intensity = 0;
    for (const std::vector<Storm>& group : storms) {
        for (const Storm& storm : group) {
            const double away = GreatCircleDistance(latitude, longitude, storm.latitude, storm.longitude);
            if (away < *distance) {
                *distance = away;
                *intensity = storm.intensity;
            }
        }
    }
}

void XmTexts::CollectFlightPlanAirports(int plan)
{
    constexpr size_t mostAirports = 32;
    const FlightPlanNode* node = plan == 0 || plan == 1 ? plans[plan].Head() : nullptr;
    if (!node || node->GetKind() != flightPlanRoute)
        return;
    std::vector<Airport>& airports = planAirports[plan];
    airports.clear();
    for (; node && airports.size() < mostAirports; node = node->Next()) {
        const FlightPlanWaypoint& waypoint = node->GetWaypoint();
        if (node->GetKind() == flightPlanWaypoint && waypoint.flags & flightPlanWeather)
            airports.push_back({ waypoint.identifier, waypoint.latitude, waypoint.longitude });
    }
}

int XmTexts::AddTimeGroup(std::string& text)
{
    const XmTime issued = XmTime::Now(int(ages() % 1800)); // within the last half hour
    Print(text, " %02d%02d%02dZ ", issued.day, issued.hour, issued.minute);
    return issued.day;
}

static void AddTemperature(std::string& text, double celsius, char end)
{
    Print(text, "%s%02.0f%c", celsius < 0 ? "M" : "", std::round(std::abs(celsius)), end);
}

void XmTexts::MetarLine(const std::string& airport, double latitude, double longitude, std::string& text)
{
    text += "SA " + airport;
    AddTimeGroup(text);
    AddTemperature(text, temperatureC, '/');
    AddTemperature(text, temperatureC - 2, ' ');
    WeatherBody(latitude, longitude, text);
    text += " RMK A02";
}

void XmTexts::TafLine(const std::string& airport, double latitude, double longitude, std::string& text)
{
    text += "FT " + airport;
    Print(text, "%02d0000 ", AddTimeGroup(text));
    WeatherBody(latitude, longitude, text);
}

void XmTexts::WeatherBody(double latitude, double longitude, std::string& text) const
{
    double distance;
    int32_t intensity;
    NearestStorm(latitude, longitude, &distance, &intensity);
    const Conditions& now = distance < 1 && intensity >= 4
        ? belowSevereStorm
        : *std::ranges::find_if(byDistance, [&](const Conditions& row) { return distance >= row.nearest; });

    Print(text, "%03.0f%02.0f", std::round(windDirectionDeg), std::round(windSpeedKt));
    if (now.gust > 0)
        Print(text, "G%2.0f", std::round(windSpeedKt + now.gust));
    Print(text, "KT %sSM ", now.visibility);
    if (*now.weather)
        Print(text, "%s ", now.weather);
    Print(text, "%s A%04.0f", now.sky, std::round(altimeterInHg * 100));
    if (*now.extra)
        Print(text, " %s", now.extra);
}

static void AddAngle(std::string& text, double angle, char positive, char negative)
{
    int degrees;
    double minutes, seconds;
    // To the whole second, and a little more: 59.6 seconds carry into the minutes.
    SplitDegrees((std::round(std::abs(angle) * 3600) + 0.25) / 3600, &degrees, &minutes, &seconds);
    Print(text, "%02d:%02.0f:%02.0f %c", degrees, std::floor(minutes), seconds,
        angle < 0 ? negative : positive);
}

static void AddPoint(std::string& text, double latitude, double longitude)
{
    AddAngle(text, latitude, 'N', 'S');
    text += " x ";
    AddAngle(text, longitude, 'E', 'W');
    text += '\n';
}

struct Circle {
    const char *title, *indent;
    int points;
    float radius, firstBearing;
};

static std::string AreaText(const Circle& circle, double latitude, double longitude)
{
    std::string text = Printed(".plotinfo%s {\n", circle.title);
    for (int i = 0; i < circle.points; i++) {
        double pointLatitude = latitude, pointLongitude = longitude;
        MovePositionD(
            circle.firstBearing + i * 360.0f / circle.points, circle.radius, &pointLatitude, &pointLongitude);
        text += circle.indent;
        AddPoint(text, pointLatitude, pointLongitude);
    }
    return text + "}\n";
}

void XmTexts::ConvectiveSigmet(double latitude, double longitude, std::string& text)
{
    text = AreaText({ "CONVECTIVE SIGMET", " ", 5, 50, 0 }, latitude, longitude);
}

void XmTexts::AirmetTurbulence(double latitude, double longitude, std::string& text)
{
    text = AreaText({ "AIRMET TURB", "", 8, 100, 22.5 }, latitude, longitude);
}

void XmTexts::AirportPositionLine(const std::string& airport, std::string& text)
{
    if (const auto* found = NDBfindAirport(airport.c_str()))
        AddPoint(text, found->latitude, found->longitude);
    else
        text += '\n';
}
