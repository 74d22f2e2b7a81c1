#include "kest/models/weather/xmtexts.h"
#include "kest/navdb/loadall.h"

#include <algorithm>
#include <gtest/gtest.h>

TEST(WeatherTexts, GetWorseAsAStormComesNearer)
{
    XmTexts texts;
    texts.altimeterInHg = 101325 * 0.0002953;
    texts.windSpeedKt = 7.5;
    texts.windDirectionDeg = 80;
    texts.temperatureC = -0.4;
    struct {
        double miles;
        int intensity;
        const char* body;
    } cases[] = {
        { 12, 5, "08008KT 10SM CLR A2992" },
        { 8, 5, "08008KT 6SM SCT100 BKN200 A2992" },
        { 6, 5, "08008KT 4SM BKN100 OVC150 A2992" },
        { 4.5, 5, "08008KT 2SM SHRA BKN050 OVC100 A2992" },
        { 3.5, 5, "08008G18KT 1SM TSRA OVC050 A2992" },
        { 2.5, 5, "08008G23KT 3/4SM +TSRA OVC050 A2992" },
        { 0, 3, "08008G28KT 1/2SM +TSGS OVC020 A2992" },
        { 0, 4, "08008G38KT 1/4SM +TSGRFC OVC010 A2992 WS010/18040KT" },
    };
    for (const auto& [miles, intensity, body] : cases) {
        texts.storms[0] = { { 0, 0, 9 } };
        texts.storms[3] = { { 37.7 + miles / 60, -121.8, intensity } };
        std::string metar, taf;
        texts.MetarLine("KLVK", 37.7, -121.8, metar);
        texts.TafLine("KLVK", 37.7, -121.8, taf);
        printf("%s\n%s\n", metar.c_str(), taf.c_str());
        EXPECT_EQ(metar.erase(8, 6), "SA KLVK Z M00/M02 " + std::string(body) + " RMK A02");
        EXPECT_EQ(taf.substr(14), "Z " + taf.substr(8, 2) + "0000 " + body);
    }
}

TEST(WeatherTexts, PlacesHaveWholeMinutes)
{
    ASSERT_TRUE(NDBloadAll(PROGRAM_FOLDER "/data/navdb"));
    std::string text;
    XmTexts::AirportPositionLine("KLVK", text);
    XmTexts::AirportPositionLine("NONE", text);
    EXPECT_EQ(text, "37:41:36 N x 121:49:13 W\n\n");

    XmTexts::ConvectiveSigmet(-10 - 50.0 / 60 + 0.0001, 20.5, text);
    puts(text.c_str());
    EXPECT_TRUE(text.starts_with(".plotinfoCONVECTIVE SIGMET {\n 10:00:00 S x 20:30:00 E\n"));
    XmTexts::AirmetTurbulence(37.7, -121.8, text);
    puts(text.c_str());
    EXPECT_EQ(std::ranges::count(text, '\n'), 10);
}

TEST(WeatherTexts, APlanListsItsFirstAirports)
{
    XmTexts texts;
    FlightPlanList& plan = texts.plans[1];
    plan.SetAppend();
    plan.AppendRoute({});
    for (int i = 0; i < 80; i++)
        plan.AppendWaypoint(
            { .flags = i % 2 ? flightPlanWeather : flightPlanFix, .identifier = std::to_string(i) });
    texts.CollectFlightPlanAirports(1);
    texts.CollectFlightPlanAirports(1);
    ASSERT_EQ(texts.planAirports[1].size(), 32u);
    EXPECT_EQ(texts.planAirports[1].back().identifier, "63");
}
