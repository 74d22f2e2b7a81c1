// A database of any size for measurements: the real shares of each record type, spread over the Earth.
#include "tools/navdbgen/world.h"

#include <random>

static std::mt19937 numbers(1); // the same world every time

static double Between(double low, double high) { return std::uniform_real_distribution(low, high)(numbers); }

static Place Anywhere() { return { Between(-60, 70), Between(-180, 180) }; }

// A to Z in each place: 0 is AAAAA.
static std::string Name(unsigned number, int letters)
{
    std::string name(letters, 'A');
    for (int i = letters - 1; i >= 0; i--, number /= 26)
        name[i] = 'A' + number % 26;
    return name;
}

static Airport MakeAirport(unsigned number)
{
    Airport airport { { Name(number * 31, 4), Anywhere() }, "Airport " + std::to_string(number), 100 };
    for (const char* name : { "RW09", "RW27" })
        airport.runways.push_back({ { name, airport.place }, name[3] == '9' ? 90.0 : 270.0, 8000, 150 });
    if (number % 4 > 0)
        return airport;
    airport.ils.push_back({ { "I" + Name(number, 3), airport.place }, "RW27", airport.place, 110.3, 270 });
    airport.fixes = { { "CF27", airport.place }, { "FF27", airport.place } };
    airport.approaches = { { "I27", { { "_", { { "CF27", "" }, { "FF27", "" }, { "RW27", "" } } } } } };
    return airport;
}

World MakeLargeWorld(int records)
{
    World world { "K2" };
    for (int i = 0; i < records / 6; i++)
        world.airports.Add(MakeAirport(i));
    for (int i = 0; i < records / 15; i++)
        world.vors.Add({ { Name(i * 3, 3), Anywhere() }, "VOR", "VTHW", 112 + i % 118 * 0.05, 100, 0 });
    for (int i = 0; i < records / 15; i++)
        world.beacons.Add({ { Name(i * 5, 3), Anywhere() }, "NDB", double(200 + i % 300) });
    int waypoints = records * 6 / 10;
    for (int i = 0; i < waypoints; i++)
        world.fixes.Add({ Name(i * 307, 5), Anywhere() });
    for (int i = 0; i < records / 10; i++) {
        Airway airway { "V" + std::to_string(i), {} };
        for (int fix = 0; fix < 8; fix++)
            airway.fixes.push_back(world.fixes[(i * 8 + fix) % waypoints].ident);
        world.airways.Add(airway);
    }
    return world;
}
