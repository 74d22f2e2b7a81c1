// Colours of photographs prepared for printing (CMYK): they hold inks in place of lights.
#pragma once

#include <cstdint>

struct InkPixel {
    uint8_t cyan, magenta, yellow, black;
};

struct LightPixel {
    uint8_t blue, green, red;
};

// Nearly every program stores how much of the paper an ink leaves free, and says so by a marker of its own.
inline LightPixel LightOf(InkPixel inks, bool storesFreePaper)
{
    auto light = [&](uint8_t ink) {
        const int free = storesFreePaper ? ink : 255 - ink,
                  black = storesFreePaper ? inks.black : 255 - inks.black;
        return uint8_t((free * black + 127) / 255);
    };
    return { light(inks.yellow), light(inks.magenta), light(inks.cyan) };
}
