// The four pages, and what they are drawn from.
#pragma once

#include "outside/kr7300/canvas.h"
#include "outside/kr7300/decoders/datalink.h"
#include "outside/kr7300/decoders/engine.h"
#include "outside/kr7300/decoders/navigation.h"

namespace Mfd {

// What the pilot has chosen, by the choice's number. Snapshots keep these bytes.
struct Settings {
    uint8_t page = 0, range = 3, brightness = 7;
    uint8_t northUp = 0, radar = 1, storms = 1, areas = 1, windLevel = 0;
    uint8_t weatherList = 0;
};

constexpr double ranges[] = { 2, 5, 10, 20, 40, 80, 160 }; // nm to the ring; map.cpp has a mesh for each

struct Situation {
    Settings settings;
    int scroll = 0; // rows; a list limits it to what it has
    Navigator receivers[2];
    AirData air;
    EngineMonitor engine;
    Datalink weather;

    Image echoes; // the radar in its colours
    uint32_t echoesOf = 0; // the weather's `arrivals` when it was drawn

    const Navigator& Gps() const { return receivers[!receivers[0].Place() && receivers[1].Place()]; }
};

// A line key steps one of the settings through its choices.
struct Key {
    int number; // 0 to 4 on the left from above, 5 to 9 on the right
    const char* caption;
    uint8_t Settings::*setting;
    std::span<const char* const> choices;
};

struct Page {
    const char* name;
    void (*draw)(Canvas&, Situation&);
    std::span<const Key> keys;
};

extern const Page mapPage, tripPage, weatherPage, enginePage;
inline const Page* const pages[] = { &mapPage, &tripPage, &weatherPage, &enginePage };

void DrawPage(Canvas& canvas, Situation& now); // the chosen one, with its keys and the bar of pages

// What the pages share.

constexpr double barTop = 398;

struct Leg {
    double course, distance; // true; nm
};
Leg LegBetween(Position from, Position to);

// A value as text, or dashes for a missing one.
struct Figure {
    char text[24] = "---";

    Figure(Value value, const char* format);
    static Figure Direction(Value trueDirection, const Navigator& gps); // magnetic
    static Figure Distance(Value miles);
    static Figure Time(Value miles, Value knots);
    operator std::string_view() const { return text; }
};

void DrawScrollBar(Canvas& canvas, Box track, int first, int shown, int count);
void DrawNotice(Canvas& canvas, Point middle, std::string_view text, Color color);

}
