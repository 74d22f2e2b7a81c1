// The weather products as the service sends them and the multi-function display reads them. The receiver
// between the two knows only their headers: byte 0 names the product, and each family has its place for
// length and time.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Weather {

enum ProductId : uint8_t {
    radar = 1,
    stormTracking = 2,
    coverage = 4,
    metar = 5,
    strikes = 6,
    precipitationType = 8,
    winds = 9,
    airmet = 27,
    sigmet = 28,
    freezingLevel = 34,
    restriction = 35,
    taf = 42,
};

struct Position {
    double latitude = 0, longitude = 0;
};

struct Area {
    std::string text;
    std::vector<Position> corners;
};

enum Precipitation : uint8_t { rain = 1, mixed, snow };

// Rows from the south, each from the west. A cell is 0 for nothing, else up to 7: the strength of an echo, a
// Precipitation, or strikes.
struct Grid {
    Position southWest, northEast;
    int columns = 0, rows = 0;
    std::vector<uint8_t> cells;

    uint8_t At(int column, int row) const { return cells[size_t(row) * columns + column]; }
    Position Middle(int column, int row) const;
};

// A storm cell with its top and its way, a wind with its height and temperature, or a freezing level.
struct Sample {
    Position position;
    int altitude = 0; // ft, in steps of 200
    int direction = 0, speed = 0; // true, kt: whither a cell moves, whence a wind blows
    int temperature = 0; // Celsius
};

// Each product fills the one member that suits it.
struct Product {
    ProductId id = radar;
    uint32_t time = 0; // seconds since 1970
    std::vector<std::string> lines; // METAR and TAF
    std::vector<Area> areas; // the three warnings; of coverage, one
    Grid grid; // radar, precipitation type, strikes
    std::vector<Sample> samples; // storm tracking, winds, freezing level
};

constexpr size_t mostCorners = 0xFF; // of an area
constexpr int feetPerWind = 3000, highestWind = 42000; // the display shows the winds in these steps
constexpr size_t longestProduct = 0xFFFF; // bytes that the receiver sends

std::string WriteProduct(const Product& product); // the file of any but the two text products
std::optional<Product> ReadProduct(std::string_view bytes); // nothing for what is damaged or unknown

uint16_t CheckOf(std::string_view bytes); // the CRC-16 of products and packets

// Compares reports that begin with their times, "152153Z ..."; false when one has none.
bool IsOlderReport(std::string_view report, std::string_view than);

}
