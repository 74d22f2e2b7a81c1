#include "outside/kr7300/unit.h"

#include <algorithm>

namespace Mfd {

constexpr int lastRange = std::size(ranges) - 1, brightest = 7;
constexpr double darkest = 0.44;

enum KeyCode { // as the trainer posts them
    firstLineKey = '1',
    leftKnobLeft = 'X',
    leftKnobRight = 'D',
    leftKnobPush = 'C',
    rightKnobLeft = VK_DOWN,
    rightKnobRight = VK_UP,
    rightKnobPush = VK_RIGHT,
    brighter = VK_OEM_4,
    dimmer = VK_OEM_6,
};

void Unit::ServePorts()
{
    char buffer[2048]; // the trainer's messages have up to 1 KB; longer ones would be lost
    auto drain = [&](PortNumber port, auto take) {
        for (std::string_view message; !(message = ports.Take(port, Ports::toDisplay, buffer)).empty();)
            take(message);
    };
    drain(gps1, [&](std::string_view bytes) { now.receivers[0].Take(bytes); });
    drain(gps2, [&](std::string_view bytes) { now.receivers[1].Take(bytes); });
    drain(airData, [&](std::string_view bytes) { now.air.Take(bytes); });
    drain(engineMonitor, [&](std::string_view bytes) { now.engine.Take(bytes); });
    drain(datalink, [&](std::string_view bytes) { now.weather.Take(bytes); });
    ports.Put(datalink, Ports::toHost, now.weather.NextFrame());
}

// Settings out of their range, which a snapshot may bring, get their defaults.
void Unit::CheckSettings()
{
    auto limit = [&](uint8_t Settings::*setting, size_t choices) {
        if (now.settings.*setting >= choices)
            now.settings.*setting = Settings().*setting;
    };
    limit(&Settings::page, std::size(pages));
    limit(&Settings::range, lastRange + 1);
    limit(&Settings::brightness, brightest + 1);
    for (const Page* page : pages) {
        for (const Key& key : page->keys)
            limit(key.setting, key.choices.size());
    }
}

void Unit::Press(WPARAM code)
{
    Settings& settings = now.settings;
    switch (code) {
    case leftKnobLeft:
    case leftKnobRight:
        return TurnLeftKnob(code == leftKnobLeft ? -1 : 1);
    case leftKnobPush:
        return PushLeftKnob();
    case rightKnobLeft:
    case rightKnobRight:
        return TurnToPage(settings.page + (code == rightKnobLeft ? -1 : 1));
    case rightKnobPush:
        return TurnToPage(0);
    case brighter:
    case dimmer:
        settings.brightness
            = uint8_t(std::clamp(settings.brightness + (code == dimmer ? -1 : 1), 0, brightest));
        return;
    }
    for (const Key& key : pages[settings.page]->keys) {
        if (code == WPARAM(firstLineKey + key.number)) {
            settings.*key.setting = uint8_t((settings.*key.setting + 1) % key.choices.size());
            now.scroll = 0;
        }
    }
}

void Unit::TurnLeftKnob(int step)
{
    constexpr int rowsPerStep = 3;
    if (pages[now.settings.page] == &mapPage)
        now.settings.range = uint8_t(std::clamp(now.settings.range + step, 0, lastRange));
    else
        now.scroll += step * rowsPerStep;
}

void Unit::PushLeftKnob()
{
    now.scroll = 0;
    const Value distance = now.Gps().distance.Get();
    if (pages[now.settings.page] == &mapPage && distance)
        now.settings.range = uint8_t(std::lower_bound(ranges, ranges + lastRange, *distance) - ranges);
}

void Unit::TurnToPage(int page)
{
    now.settings.page = uint8_t((page + std::size(pages)) % std::size(pages));
    now.scroll = 0;
}

void Unit::Draw(HWND window)
{
    if (!glass.Fit(window))
        return;
    const double brightness = darkest + (1 - darkest) * now.settings.brightness / brightest;
    auto drawOn = [&](cairo_surface_t* pixels) {
        Canvas canvas(pixels, brightness);
        DrawPage(canvas, now);
        return canvas.Fingerprint();
    };
    if (glass.Shows(drawOn(nullptr))) // only for the fingerprint
        return;
    glass.Show(drawOn(glass.Pixels()));
    pictures++;
}

}
