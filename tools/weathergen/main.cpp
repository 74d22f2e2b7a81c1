// weathergen DAY FOLDER: turns the description of a day's weather into the files that the receiver plays.
// Radar, precipitation type, cells and strikes all come from the same showers, so they agree.
// data/weather/day.txt tells how it is written.
#include "outside/weather/products.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <map>
#include <numbers>
#include <openfile.h>
#include <sstream>

using namespace Weather;

struct Shower {
    Position middle;
    double length, width, direction; // nm, of its long axis
    double strength; // 1 to 7 at its core
    int top; // ft
};

struct Day {
    Grid region;
    int stormDirection = 0, stormSpeed = 0;
    double snowEastOf = 180;
    std::vector<Shower> showers;
    std::vector<Sample> levels, stations; // a station's numbers are added to each level's
    std::vector<Sample> freezing;
    std::map<std::string, std::vector<Area>> areas;
};

static std::istream& operator>>(std::istream& line, Position& position)
{
    return line >> position.latitude >> position.longitude;
}

// The corners, and behind a colon the text.
static Area ReadArea(std::istream& line)
{
    Area area;
    for (Position corner; (line >> std::ws).peek() != ':' && line >> corner;)
        area.corners.push_back(corner);
    getline(line.ignore() >> std::ws, area.text);
    return area;
}

static void ReadLine(Day& day, const std::string& word, std::istream& line)
{
    if (word == "region") {
        line >> day.region.southWest >> day.region.northEast >> day.region.columns >> day.region.rows;
    } else if (word == "drift") {
        line >> day.stormDirection >> day.stormSpeed;
    } else if (word == "snow") {
        line >> day.snowEastOf;
    } else if (word == "shower") {
        Shower& shower = day.showers.emplace_back();
        line >> shower.middle >> shower.length >> shower.width >> shower.direction >> shower.strength
            >> shower.top;
    } else if (word == "wind") {
        Sample& level = day.levels.emplace_back();
        line >> level.altitude >> level.direction >> level.speed >> level.temperature;
    } else if (word == "station") {
        Sample& station = day.stations.emplace_back();
        Sample& freezing = day.freezing.emplace_back();
        line >> station.position >> station.direction >> station.speed >> station.temperature
            >> freezing.altitude;
        freezing.position = station.position;
    } else if (word == "sigmet" || word == "airmet" || word == "tfr" || word == "coverage") {
        day.areas[word].push_back(ReadArea(line));
    } else {
        line.setstate(std::ios::failbit);
    }
}

static Day ReadDay(const char* path)
{
    Day day;
    std::ifstream file(path);
    for (std::string text; getline(file, text);) {
        std::istringstream line(text);
        std::string word;
        if (!(line >> word) || word[0] == '#')
            continue;
        ReadLine(day, word, line);
        if (line.fail())
            throw std::runtime_error("this line can't be read: " + text);
    }
    if (day.region.columns <= 0 || day.region.rows <= 0 || day.areas["coverage"].empty())
        throw std::runtime_error("a day needs its region and its coverage");
    return day;
}

// Between -1 and 1, smooth, and the same in every run.
static double Raggedness(Position at)
{
    const double north = at.latitude * 60, east = at.longitude * 47;
    return (sin(north * 0.61 + 2 * sin(east * 0.37)) + sin(east * 0.83 + 1.7 * sin(north * 0.29))
               + 0.6 * sin(north * 1.7 + east * 1.3))
        / 2.6;
}

static double EchoAt(const Day& day, Position at, double heavier)
{
    constexpr double radian = std::numbers::pi / 180;
    double strongest = 0;
    for (const Shower& shower : day.showers) {
        const double north = (at.latitude - shower.middle.latitude) * 60;
        const double east = (at.longitude - shower.middle.longitude) * 60 * cos(at.latitude * radian);
        const double sine = sin(shower.direction * radian), cosine = cos(shower.direction * radian);
        const double away = 2
            * std::hypot((north * cosine + east * sine) / shower.length,
                (east * cosine - north * sine) / shower.width);
        strongest = std::max(strongest,
            (shower.strength + 0.9) * heavier * (1 - away * (1 + 0.22 * Raggedness(at)) / heavier));
    }
    return std::min(strongest, 7.0);
}

template <typename Level> static Product Gridded(ProductId id, const Day& day, const Level& level)
{
    Product product = { .id = id, .grid = day.region };
    for (int row = 0; row < day.region.rows; row++) {
        for (int column = 0; column < day.region.columns; column++)
            product.grid.cells.push_back(
                uint8_t(level(day.region.Middle(column, row), row * 7 + column * 3)));
    }
    return product;
}

static void AddRadar(
    std::map<std::string, Product>& files, const Day& day, const std::string& ending, double heavier)
{
    files["radar" + ending] = Gridded(radar, day, [&](Position at, int) { return EchoAt(day, at, heavier); });
    files["preciptype" + ending] = Gridded(precipitationType, day, [&](Position at, int) {
        const double east = at.longitude - day.snowEastOf;
        return EchoAt(day, at, heavier) < 1 ? 0 : east > 0 ? snow : east > -0.1 ? mixed : rain;
    });
    files["coverage" + ending] = { .id = coverage, .areas = day.areas.at("coverage") };
}

static std::map<std::string, Product> ProductsOf(Day day)
{
    constexpr double thunder = 5;
    std::map<std::string, Product> files;
    AddRadar(files, day, "", 1);
    AddRadar(files, day, "-storms", 1.3);
    files["strikes"] = Gridded(strikes, day,
        [&](Position at, int scatter) { return EchoAt(day, at, 1) >= thunder - 1 && scatter % 8 == 0; });
    Product& cells = files["stormtracking"] = { .id = stormTracking };
    for (const Shower& shower : day.showers) {
        if (shower.strength >= thunder)
            cells.samples.push_back({ shower.middle, shower.top, day.stormDirection, day.stormSpeed });
    }
    files["sigmet"] = { .id = sigmet, .areas = day.areas["sigmet"] };
    files["airmet"] = { .id = airmet, .areas = day.areas["airmet"] };
    files["tfr"] = { .id = restriction, .areas = day.areas["tfr"] };
    files["freezelevel"] = { .id = freezingLevel, .samples = day.freezing };
    for (int number = 0; const Sample& level : day.levels) {
        Product& wind = files["winds" + std::to_string(++number)] = { .id = winds };
        for (const Sample& station : day.stations)
            wind.samples.push_back(
                { station.position, level.altitude, (level.direction + station.direction + 360) % 360,
                    std::max(level.speed + station.speed, 0), level.temperature + station.temperature });
    }
    return files;
}

int main(int count, char** arguments)
try {
    if (count != 3)
        throw std::runtime_error("usage: weathergen DAY FOLDER");
    for (const auto& [name, product] : ProductsOf(ReadDay(arguments[1]))) {
        const std::string path = std::string(arguments[2]) + "/" + name + ".wx";
        if (!ReplaceWholeFile(path, WriteProduct(product)))
            throw std::runtime_error("cannot write " + path);
    }
    return 0;
} catch (const std::exception& failure) {
    fprintf(stderr, "weathergen: %s\n", failure.what());
    return 1;
}
