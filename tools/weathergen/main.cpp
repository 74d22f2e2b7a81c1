// weathergen DAY FOLDER: turns the description of a day's weather, and the reports beside it, into the files
// that the receiver plays. Radar, precipitation type, cells and strikes all come from the same showers, so
// they agree. data/weather/day.txt tells how it is written.
#include "kest/generic/include/text.h"
#include "outside/weather/products.h"
#include "tools/tables/table.h"

#include <algorithm>
#include <cmath>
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

constexpr Range directions { 0, 360 }, speeds { 0, 250 }, altitudes { 0, 51000 }, tops { 0, 99000 };
constexpr size_t mostWinds = 14; // files that the receiver looks for

static Position ReadPlace(Table& line)
{
    const auto [latitude, longitude] = line.Place();
    return { latitude, longitude };
}

// The corners, and behind a colon the text.
static Area ReadArea(Table& line)
{
    Area area;
    const std::string all = line.Rest();
    const size_t colon = all.find(':');
    if (colon == all.npos)
        line.Fail("the ':' before the text is missing");
    std::vector<double> numbers;
    std::istringstream corners(all.substr(0, colon));
    for (std::string word; corners >> word;) {
        const bool isLatitude = numbers.size() % 2 == 0;
        const double most = isLatitude ? 90 : 180;
        numbers.push_back(line.ToNumber(word, isLatitude ? "a latitude" : "a longitude", { -most, most }));
    }
    if (numbers.size() % 2 == 1)
        line.Fail("a longitude is missing before the ':'");
    for (size_t i = 0; i < numbers.size(); i += 2)
        area.corners.push_back({ numbers[i], numbers[i + 1] });
    if (area.corners.size() < 3 || area.corners.size() > mostCorners)
        line.Fail("an area has 3 to " + std::to_string(mostCorners) + " corners, and not "
            + std::to_string(area.corners.size()));
    area.text = all.substr(std::min(all.find_first_not_of(' ', colon + 1), all.size()));
    return area;
}

static void ReadRegion(Table& line, Grid& region)
{
    region.southWest = ReadPlace(line);
    region.northEast = ReadPlace(line);
    if (region.southWest.latitude >= region.northEast.latitude
        || region.southWest.longitude >= region.northEast.longitude)
        line.Fail("the region's south-west corner comes first, then the north-east one");
    region.columns = line.Integer("the number of columns", { 1, 1000 });
    region.rows = line.Integer("the number of rows", { 1, 1000 });
}

static void ReadLine(Day& day, Table& line)
{
    const std::string word = line.Word();
    if (word == "region") {
        ReadRegion(line, day.region);
    } else if (word == "drift") {
        day.stormDirection = line.Integer("a direction", directions);
        day.stormSpeed = line.Integer("a speed", speeds);
    } else if (word == "snow") {
        day.snowEastOf = line.Number("a longitude", { -180, 180 });
    } else if (word == "shower") {
        Shower& shower = day.showers.emplace_back();
        shower.middle = ReadPlace(line);
        shower.length = line.Number("a length", { 0.1, 1000 });
        shower.width = line.Number("a width", { 0.1, 1000 });
        shower.direction = line.Number("a direction", directions);
        shower.strength = line.Number("a strength", { 1, 7 });
        shower.top = line.Integer("a top", tops);
    } else if (word == "wind") {
        const int altitude = line.Integer("an altitude", altitudes);
        if (altitude % feetPerWind != 0 || altitude < feetPerWind || altitude > highestWind)
            line.Fail("the display shows the winds at 3000, 6000, 9000 ... 42000 ft, and not at "
                + std::to_string(altitude));
        Sample& level = day.levels.emplace_back();
        level.altitude = altitude;
        level.direction = line.Integer("a direction", directions);
        level.speed = line.Integer("a speed", speeds);
        level.temperature = line.Integer("a temperature", { -100, 60 });
        if (day.levels.size() > mostWinds)
            line.Fail("a day has at most " + std::to_string(mostWinds) + " winds");
    } else if (word == "station") {
        Sample& station = day.stations.emplace_back();
        station.position = ReadPlace(line);
        station.direction = line.Integer("a change of direction", { -360, 360 });
        station.speed = line.Integer("a change of speed", { -400, 400 });
        station.temperature = line.Integer("a change of temperature", { -100, 100 });
        day.freezing.push_back({ station.position, line.Integer("a freezing level", altitudes) });
    } else if (word == "sigmet" || word == "airmet" || word == "tfr" || word == "coverage") {
        day.areas[word].push_back(ReadArea(line));
    } else {
        line.Fail("there is no '" + word + "' in a day's weather");
    }
}

static Day ReadDay(const char* path)
{
    Day day;
    Table line(path, Table::Comments::WholeLines);
    line.ReadLines([&] { ReadLine(day, line); });
    if (day.region.columns <= 0 || day.areas["coverage"].empty())
        throw WrongLine(std::string(path) + ": a day needs its region and its coverage");
    return day;
}

// Smooth noise between -1 and 1, the same in every run.
static double Raggedness(Position at)
{
    const double north = at.latitude * 60, east = at.longitude * 47;
    return (sin(north * 0.61 + 2 * sin(east * 0.37)) + sin(east * 0.83 + 1.7 * sin(north * 0.29))
               + 0.6 * sin(north * 1.7 + east * 1.3))
        / 2.6;
}

// The strength of a shower's echo, below 0 outside it.
static double EchoOf(const Shower& shower, Position at, double ragged, double heavier)
{
    constexpr double radian = std::numbers::pi / 180;
    const double north = (at.latitude - shower.middle.latitude) * 60;
    if (std::abs(north) > std::max(shower.length, shower.width) * heavier)
        return -1; // outside, even where the edge is most ragged
    const double east = (at.longitude - shower.middle.longitude) * 60 * cos(at.latitude * radian);
    const double sine = sin(shower.direction * radian), cosine = cos(shower.direction * radian);
    const double away = 2
        * std::hypot(
            (north * cosine + east * sine) / shower.length, (east * cosine - north * sine) / shower.width);
    return (shower.strength + 0.9) * heavier * (1 - away * ragged / heavier);
}

// The strongest echo in each cell of the region, from 0 to 7.
static std::vector<double> EchoesOf(const Day& day, double heavier)
{
    std::vector<double> echoes;
    for (int row = 0; row < day.region.rows; row++) {
        for (int column = 0; column < day.region.columns; column++) {
            const Position at = day.region.Middle(column, row);
            const double ragged = 1 + 0.22 * Raggedness(at);
            double strongest = 0;
            for (const Shower& shower : day.showers)
                strongest = std::max(strongest, EchoOf(shower, at, ragged, heavier));
            echoes.push_back(std::min(strongest, 7.0));
        }
    }
    return echoes;
}

template <typename Level>
static Product Gridded(ProductId id, const Day& day, const std::vector<double>& echoes, const Level& level)
{
    Product product = { .id = id, .grid = day.region };
    for (size_t i = 0; i < echoes.size(); i++) {
        const int row = int(i) / day.region.columns, column = int(i) % day.region.columns;
        product.grid.cells.push_back(uint8_t(level(echoes[i], row, column)));
    }
    return product;
}

static void AddRadar(std::map<std::string, Product>& files, const Day& day, const std::string& ending,
    const std::vector<double>& echoes)
{
    files["radar" + ending] = Gridded(radar, day, echoes, [](double echo, int, int) { return echo; });
    files["preciptype" + ending]
        = Gridded(precipitationType, day, echoes, [&](double echo, int row, int column) {
              const double east = day.region.Middle(column, row).longitude - day.snowEastOf;
              return echo < 1 ? 0 : east > 0 ? snow : east > -0.1 ? mixed : rain;
          });
    files["coverage" + ending] = { .id = coverage, .areas = day.areas.at("coverage") };
}

// By the names that options.dat has for them.
static std::map<std::string, Product> ProductsOf(Day day)
{
    constexpr double thunder = 5;
    std::map<std::string, Product> files;
    const std::vector<double> echoes = EchoesOf(day, 1);
    AddRadar(files, day, "", echoes);
    AddRadar(files, day, "-storms", EchoesOf(day, 1.3));
    files["strikes"] = Gridded(strikes, day, echoes, [](double echo, int row, int column) {
        return echo >= thunder - 1 && (row * 7 + column * 3) % 8 == 0;
    });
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

// Reports as they were written, in any form. Empty lines are left out: the receiver would stop there.
static std::string ReportsIn(const std::string& path)
{
    const std::string text = TableText(ReadWholeFile(path).value_or(""));
    std::string reports;
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view line = TakeLine(rest), words = WithoutBlanks(line);
        if (!words.empty() && words[0] != '#')
            (reports += line) += '\n';
    }
    return reports;
}

static void Write(const std::string& path, const std::string& bytes)
{
    if (bytes.size() > longestProduct)
        throw std::runtime_error(path + " would have " + std::to_string(bytes.size())
            + " bytes, and the receiver sends at most " + std::to_string(longestProduct)
            + ": give the day fewer of these, or its region fewer columns and rows");
    if (!ReplaceWholeFile(path, bytes))
        throw std::runtime_error("cannot write " + path);
}

int main(int count, char** arguments)
try {
    if (count != 3)
        throw std::runtime_error("usage: weathergen DAY FOLDER");
    const std::string day = arguments[1], folder = arguments[2] + std::string("/");
    std::map<std::string, std::string> files;
    for (size_t wind = 1; wind <= mostWinds; wind++)
        files["winds" + std::to_string(wind) + ".wx"]; // empty, where another day had one
    for (const auto& [name, product] : ProductsOf(ReadDay(day.c_str())))
        files[name + ".wx"] = WriteProduct(product);
    for (const char* name : { "metar1.txt", "metar2.txt", "taf1.txt", "taf2.txt" })
        files[name] = ReportsIn(day.substr(0, day.rfind('/') + 1) + name);
    for (const auto& [name, bytes] : files)
        Write(folder + name, bytes);
    return 0;
} catch (const std::exception& failure) {
    fprintf(stderr, "%s\n", failure.what());
    return 1;
}
