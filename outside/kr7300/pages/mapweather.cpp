// The weather on the map.
#include "outside/kr7300/pages/projection.h"

#include <cmath>
#include <utility>

namespace Mfd {

using Weather::Grid;
using Weather::Product;

// By the radar echo's strength, from 1.
constexpr uint32_t rainColors[] = { 0x0E7A2B, 0x17A83B, 0xC9C416, 0xE89412, 0xE2261B, 0xA5120E, 0xC63AC9 };
constexpr uint32_t mixedColor = 0xD889B8, snowColor = 0x6FB1F0;

static uint32_t ColorOf(int strength, int precipitation)
{
    if (strength == 0)
        return 0;
    return 0xFF000000
        | (precipitation == Weather::snow         ? snowColor
                : precipitation == Weather::mixed ? mixedColor
                                                  : rainColors[strength - 1]);
}

static Image ColorEchoes(const Grid& radar, const Product* types)
{
    const bool hasTypes = types && types->grid.columns == radar.columns && types->grid.rows == radar.rows;
    Image image(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, radar.columns, radar.rows));
    auto* pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(image.get()));
    if (!pixels)
        return nullptr;
    for (size_t i = 0; i < radar.cells.size(); i++)
        pixels[i] = ColorOf(radar.cells[i], hasTypes ? types->grid.cells[i] : 0);
    cairo_surface_mark_dirty(image.get());
    return image;
}

static void DrawOutline(
    Canvas& canvas, const Projection& map, const Weather::Area& area, Color color, double width)
{
    if (area.corners.empty())
        return;
    canvas.MoveTo(map.Of(area.corners.back()));
    for (Position corner : area.corners)
        canvas.LineTo(map.Of(corner));
    canvas.Stroke(color, width);
}

static void DrawRadar(Canvas& canvas, Situation& now, const Projection& map)
{
    if (const Product* radar = now.weather.Find(Weather::radar)) {
        const Grid& grid = radar->grid;
        if (std::exchange(now.echoesOf, now.weather.arrivals) != now.weather.arrivals)
            now.echoes = ColorEchoes(grid, now.weather.Find(Weather::precipitationType));
        const double south = grid.southWest.latitude - map.aircraft.latitude,
                     north = grid.northEast.latitude - map.aircraft.latitude;
        const double west = std::remainder(grid.southWest.longitude - map.aircraft.longitude, 360);
        const double east = west + grid.northEast.longitude - grid.southWest.longitude;
        if (now.echoes)
            canvas.Place(now.echoes.get(), now.echoesOf, map.OfOffset(south, west), map.OfOffset(south, east),
                map.OfOffset(north, west));
    }
    if (const Product* coverage = now.weather.Find(Weather::coverage))
        DrawOutline(canvas, map, coverage->areas[0], blue, 1.5);
}

static void DrawAreas(Canvas& canvas, const Datalink& weather, const Projection& map)
{
    static constexpr struct {
        Weather::ProductId id;
        const char* name;
        Color color;
    } kinds[] = { { Weather::airmet, "AIRMET", cyan }, { Weather::sigmet, "SIGMET", amber },
        { Weather::restriction, "TFR", red } };
    for (const auto& [id, name, color] : kinds) {
        const Product* product = weather.Find(id);
        for (const Weather::Area& area :
            product ? std::span(product->areas) : std::span<const Weather::Area>()) {
            DrawOutline(canvas, map, area, color, 1.5);
            if (!area.corners.empty() && Projection::IsOnGlass(map.Of(area.corners[0])))
                canvas.Text(map.Of(area.corners[0]) + Point { 0, -5 }, name,
                    { color, 12, Style::middle, Style::bold });
        }
    }
}

static void DrawStrikes(Canvas& canvas, const Grid& grid, const Projection& map)
{
    for (size_t i = 0; i < grid.cells.size(); i++) {
        const Point at = grid.cells[i] ? map.Of(grid.Middle(int(i % grid.columns), int(i / grid.columns)))
                                       : Point { -1, -1 };
        if (!Projection::IsOnGlass(at))
            continue;
        canvas.MoveTo(at + Point { 2, -5 });
        for (Point next : { Point { -2, 0.5 }, { 2, -0.5 }, { -2, 5 } })
            canvas.LineTo(at + next);
    }
    canvas.Stroke(white, 1.4);
}

static void DrawArrow(Canvas& canvas, Point from, double direction, double length, Color color)
{
    const Point tip = from.Towards(direction, length);
    canvas.Line(from, tip, color, 1.6);
    canvas.Shape(
        { tip.Towards(direction, 3), tip.Towards(direction + 145, 7), tip.Towards(direction - 145, 7) },
        color);
}

static void DrawStorms(Canvas& canvas, const Datalink& weather, const Projection& map)
{
    if (const Product* strikes = weather.Find(Weather::strikes))
        DrawStrikes(canvas, strikes->grid, map);
    const Product* cells = weather.Find(Weather::stormTracking);
    for (const Weather::Sample& cell :
        cells ? std::span(cells->samples) : std::span<const Weather::Sample>()) {
        const Point at = map.Of(cell.position);
        if (!Projection::IsOnGlass(at))
            continue;
        DrawArrow(canvas, at, cell.direction - map.up, 30, white);
        if (map.range > 40) // the tops would hide the echoes, and each other
            continue;
        canvas.Fill({ at.x - 15, at.y - 8, 30, 16 }, black, 3);
        canvas.Print(
            at + Point { 0, 4.5 }, { amber, 12, Style::middle, Style::bold }, "%03d", cell.altitude / 100);
    }
}

static void DrawWinds(Canvas& canvas, const Datalink& weather, int altitude, const Projection& map)
{
    const auto level = weather.winds.find(altitude);
    if (level == weather.winds.end())
        return;
    for (const Weather::Sample& wind : level->second) {
        const Point at = map.Of(wind.position);
        if (!Projection::IsOnGlass(at))
            continue;
        const double whither = wind.direction + 180 - map.up;
        DrawArrow(canvas, at, whither, 22, cyan);
        canvas.Print(at.Towards(whither + 180, 11) + Point { 0, 4.5 },
            { cyan, 13, Style::middle, Style::bold }, "%d", wind.speed);
    }
}

void DrawWeather(Canvas& canvas, Situation& now, const Projection& map)
{
    if (now.settings.radar)
        DrawRadar(canvas, now, map);
    if (now.settings.areas)
        DrawAreas(canvas, now.weather, map);
    if (now.settings.storms)
        DrawStorms(canvas, now.weather, map);
    if (now.settings.windLevel)
        DrawWinds(canvas, now.weather, now.settings.windLevel * Weather::feetPerWind, map);
}

void DrawRadarLegend(Canvas& canvas, const Situation& now)
{
    if (!now.settings.radar)
        return;
    constexpr double left = 448, top = barTop - 40, swatch = 15;
    canvas.Fill({ left - 6, top - 4, glassWidth - left + 6, 44 }, black);
    if (!now.weather.Find(Weather::radar))
        return canvas.Text({ glassWidth - 6, top + 33 }, "No radar yet", { amber, 12, Style::right });
    for (size_t i = 0; i < std::size(rainColors); i++)
        canvas.Fill({ left + swatch * i, top + 2, swatch, 10 }, Color(rainColors[i]));
    canvas.Text({ left, top + 30 }, "Rain", { Color(rainColors[1]), 12 });
    canvas.Text({ left + 39, top + 30 }, "Mix", { Color(mixedColor), 12 });
    canvas.Text({ left + 73, top + 30 }, "Snow", { Color(snowColor), 12 });
}

}
