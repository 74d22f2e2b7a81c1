#include "outside/weather/products.h"

#include <algorithm>
#include <cmath>

namespace Weather {

enum class Body { areas, grid, samples, outline, lines };

struct Family {
    ProductId id;
    Body body;
    size_t timeAt, bodyAt;
    bool repeatsLength; // once more, at byte 6
};

constexpr Family families[] = {
    { sigmet, Body::areas, 10, 14, true },
    { airmet, Body::areas, 10, 14, true },
    { restriction, Body::areas, 10, 14, true },
    { radar, Body::grid, 15, 29, false },
    { strikes, Body::grid, 15, 29, false },
    { precipitationType, Body::grid, 15, 29, false },
    { stormTracking, Body::samples, 6, 18, false },
    { freezingLevel, Body::samples, 10, 16, true },
    { winds, Body::samples, 10, 16, true },
    { coverage, Body::outline, 2, 25, false },
    { metar, Body::lines, 10, 22, false },
    { taf, Body::lines, 10, 22, false },
};

constexpr size_t lengthAt = 2, cornerCountAt = 6, columnsAt = 23, rowsAt = 25;
constexpr size_t mostCells = 1 << 20;
constexpr double stepsPerDegree = 40'000; // in three bytes
constexpr int longRun = 31; // run-length coding: 3 bits of level, 5 of length; 31 means two bytes of length

static const Family* FamilyOf(uint8_t id)
{
    const Family* found = std::ranges::find(families, id, &Family::id);
    return found == std::end(families) ? nullptr : found;
}

Position Grid::Middle(int column, int row) const
{
    return { std::lerp(southWest.latitude, northEast.latitude, (row + 0.5) / rows),
        std::lerp(southWest.longitude, northEast.longitude, (column + 0.5) / columns) };
}

uint16_t CheckOf(std::string_view bytes)
{
    uint16_t check = 0xFFFF;
    for (uint8_t byte : bytes) {
        check ^= byte << 8;
        for (int bit = 0; bit < 8; bit++)
            check = uint16_t(check << 1 ^ (check & 0x8000 ? 0x1021 : 0));
    }
    return uint16_t(~check);
}

// CRC-32.
static uint32_t LongCheckOf(std::string_view bytes)
{
    uint32_t check = ~0u;
    for (uint8_t byte : bytes) {
        check ^= byte;
        for (int bit = 0; bit < 8; bit++)
            check = check >> 1 ^ (check & 1 ? 0xEDB88320 : 0);
    }
    return ~check;
}

// Numbers are little-endian.
static void Put(std::string& bytes, size_t at, int64_t number, size_t width)
{
    bytes.resize(std::max(bytes.size(), at + width));
    for (size_t i = 0; i < width; i++)
        bytes[at + i] = char(number >> 8 * i);
}

static void Add(std::string& bytes, int64_t number, size_t width) { Put(bytes, bytes.size(), number, width); }

static void Add(std::string& bytes, Position position)
{
    Add(bytes, std::lround(position.latitude * stepsPerDegree), 3);
    Add(bytes, std::lround(position.longitude * stepsPerDegree), 3);
}

static void WriteGrid(std::string& bytes, const Grid& grid)
{
    Put(bytes, columnsAt, grid.columns, 2);
    Put(bytes, rowsAt, grid.rows, 2);
    Add(bytes, grid.southWest);
    Add(bytes, grid.northEast);
    for (size_t at = 0, run; at < grid.cells.size(); at += run) {
        for (run = 1; run < 0xFFFF && at + run < grid.cells.size() && grid.cells[at + run] == grid.cells[at];)
            run++;
        Add(bytes, grid.cells[at] << 5 | std::min<size_t>(run, longRun), 1);
        if (run >= longRun)
            Add(bytes, run, 2);
    }
}

static void WriteArea(std::string& bytes, const Area& area)
{
    bytes += area.text + '\0';
    Add(bytes, area.corners.size(), 1);
    for (Position corner : area.corners)
        Add(bytes, corner);
}

// A storm cell has no temperature: its top's high byte stands there, for tops above 51,000 ft.
static void WriteSample(std::string& bytes, const Sample& sample, bool isCell)
{
    Add(bytes, sample.position);
    const int steps = sample.altitude / 200;
    Add(bytes, isCell ? steps : std::min(steps, 0xFF), 1);
    Add(bytes, sample.direction / 2, 1);
    Add(bytes, std::min(sample.speed, 0xFF), 1);
    Add(bytes, isCell ? steps >> 8 : std::clamp(sample.temperature, -128, 127), 1);
}

static void WriteOutline(std::string& bytes, const Area& area)
{
    Put(bytes, cornerCountAt, area.corners.size(), 1);
    for (Position corner : area.corners)
        Add(bytes, corner);
    Add(bytes, LongCheckOf(std::string_view(bytes).substr(cornerCountAt + 1)), 4);
}

std::string WriteProduct(const Product& product)
{
    const Family& family = *FamilyOf(product.id);
    std::string bytes(family.bodyAt, '\0');
    bytes[0] = char(product.id);
    Put(bytes, family.timeAt, product.time, 4);
    if (family.body == Body::outline) {
        WriteOutline(bytes, product.areas.at(0));
    } else {
        if (family.body == Body::grid)
            WriteGrid(bytes, product.grid);
        for (const Area& area : product.areas)
            WriteArea(bytes, area);
        if (family.body == Body::areas && product.areas.empty())
            WriteArea(bytes, {}); // the receiver gives no time to a product without a body
        for (const Sample& sample : product.samples)
            WriteSample(bytes, sample, product.id == stormTracking);
        bytes[1] = 1; // the version
        Put(bytes, lengthAt, bytes.size() - family.bodyAt, 4);
        if (family.repeatsLength)
            Put(bytes, lengthAt + 4, bytes.size() - family.bodyAt, 4);
    }
    const uint16_t check = CheckOf(bytes);
    return bytes + char(check >> 8) + char(check);
}

// Takes from the front of the bytes. Missing ones read as 0 and mark the product as damaged.
struct Reader {
    std::string_view rest;
    bool isDamaged = false;

    uint32_t Number(size_t width)
    {
        uint32_t number = 0;
        isDamaged |= rest.size() < width;
        for (size_t i = 0; i < width && !rest.empty(); i++, rest.remove_prefix(1))
            number |= uint32_t(uint8_t(rest[0])) << 8 * i;
        return number;
    }

    Position Place()
    {
        auto degrees = [&] { return (int32_t(Number(3) << 8) >> 8) / stepsPerDegree; };
        const Position position = { degrees(), degrees() };
        isDamaged |= std::abs(position.latitude) > 90 || std::abs(position.longitude) > 180;
        return position;
    }

    std::vector<Position> Places(size_t count)
    {
        std::vector<Position> places(count);
        std::ranges::generate(places, [&] { return Place(); });
        return places;
    }

    std::string Text()
    {
        std::string text;
        while (char next = char(Number(1)))
            text += next;
        return text;
    }
};

static uint32_t NumberAt(std::string_view bytes, size_t at, size_t width)
{
    return Reader { bytes.substr(at) }.Number(width);
}

static Grid ReadGrid(std::string_view header, Reader& body)
{
    Grid grid = { body.Place(), body.Place(), int(NumberAt(header, columnsAt, 2)),
        int(NumberAt(header, rowsAt, 2)) };
    const size_t count = size_t(grid.columns) * grid.rows;
    while (!body.rest.empty() && grid.cells.size() < mostCells) {
        const uint32_t run = body.Number(1), length = run & longRun;
        grid.cells.insert(grid.cells.end(), length == longRun ? body.Number(2) : length, uint8_t(run >> 5));
    }
    body.isDamaged |= count == 0 || grid.cells.size() != count
        || grid.northEast.latitude <= grid.southWest.latitude
        || grid.northEast.longitude <= grid.southWest.longitude;
    return grid;
}

static Sample ReadSample(Reader& body, bool isCell)
{
    Sample sample { body.Place(), int(body.Number(1) * 200), int(body.Number(1) * 2), int(body.Number(1)) };
    const uint32_t last = body.Number(1);
    if (isCell)
        sample.altitude += int(last << 8) * 200;
    else
        sample.temperature = int8_t(last);
    return sample;
}

static void ReadBody(Product& product, Body kind, std::string_view header, Reader& body)
{
    if (kind == Body::grid)
        product.grid = ReadGrid(header, body);
    if (kind == Body::outline)
        product.areas = { { "", body.Places(NumberAt(header, cornerCountAt, 1)) } };
    while (kind == Body::areas && !body.rest.empty())
        product.areas.push_back({ body.Text(), body.Places(body.Number(1)) });
    if (kind == Body::areas)
        std::erase_if(product.areas, [](const Area& area) { return area.corners.empty(); });
    while (kind == Body::samples && !body.rest.empty())
        product.samples.push_back(ReadSample(body, product.id == stormTracking));
    while (kind == Body::lines && !body.rest.empty() && body.rest[0])
        product.lines.push_back(body.Text());
}

std::optional<Product> ReadProduct(std::string_view bytes)
{
    const Family* family = bytes.empty() ? nullptr : FamilyOf(bytes[0]);
    if (!family || bytes.size() < family->bodyAt + 2)
        return {};
    if (family->body != Body::lines) { // the receiver puts these together, without a check of their own
        const std::string_view check = bytes.substr(bytes.size() - 2);
        bytes.remove_suffix(2);
        if (CheckOf(bytes) != (uint8_t(check[0]) << 8 | uint8_t(check[1])))
            return {};
    }
    Product product = { family->id, NumberAt(bytes, family->timeAt, 4) };
    Reader body = { bytes.substr(family->bodyAt) };
    ReadBody(product, family->body, bytes, body);
    return body.isDamaged ? std::nullopt : std::optional(std::move(product));
}

// Minutes since the month began.
static std::optional<int> TimeOf(std::string_view report)
{
    if (report.size() < 6 || report.substr(0, 6).find_first_not_of("0123456789") != report.npos)
        return {};
    auto number = [&](size_t at) { return (report[at] - '0') * 10 + report[at + 1] - '0'; };
    return (number(0) * 24 + number(2)) * 60 + number(4);
}

bool IsOlderReport(std::string_view report, std::string_view than)
{
    constexpr int halfMonth = 15 * 24 * 60; // the 31st is older than the 1st
    const std::optional<int> time = TimeOf(report), other = TimeOf(than);
    if (!time || !other)
        return false;
    return std::abs(*time - *other) < halfMonth ? *time < *other : *time > *other;
}

}
