#include "outside/kr7300/pages/pages.h"

#include <cmath>
#include <cstdio>
#include <numbers>

namespace Mfd {

static void DrawKey(Canvas& canvas, const Key& key, const Settings& settings)
{
    constexpr double width = 70, height = 36;
    const Box box = { key.number < 5 ? 2 : glassWidth - 2 - width,
        glassHeight / 6 * (key.number % 5 + 1) - height / 2, width, height };
    canvas.Fill(box, slate, 4);
    canvas.Frame(box, grey, 4);
    canvas.Text({ box.x + width / 2, box.y + 14 }, key.caption, { cyan, 12, Style::middle });
    canvas.Text({ box.x + width / 2, box.y + 30 }, key.choices[settings.*key.setting],
        { white, 13, Style::middle, Style::bold });
}

void DrawPage(Canvas& canvas, Situation& now)
{
    const Page* chosen = pages[now.settings.page];
    chosen->draw(canvas, now);
    for (const Key& key : chosen->keys)
        DrawKey(canvas, key, now.settings);

    constexpr double width = 84;
    canvas.Fill({ 0, barTop, glassWidth, glassHeight - barTop }, slate);
    for (double left = (glassWidth - width * std::size(pages)) / 2; const Page* page : pages) {
        if (page == chosen)
            canvas.Fill({ left + 2, barTop + 3, width - 4, 17 }, cyan, 3);
        canvas.Text({ left + width / 2, barTop + 16 }, page->name,
            { page == chosen ? black : grey, 13, Style::middle, Style::bold });
        left += width;
    }
}

Leg LegBetween(Position from, Position to)
{
    constexpr double radian = std::numbers::pi / 180;
    const double start = from.latitude * radian, end = to.latitude * radian,
                 span = (to.longitude - from.longitude) * radian;
    const double east = cos(end) * sin(span),
                 north = cos(start) * sin(end) - sin(start) * cos(end) * cos(span);
    const double ahead = sin(start) * sin(end) + cos(start) * cos(end) * cos(span);
    return { atan2(east, north) / radian, atan2(std::hypot(east, north), ahead) / radian * 60 };
}

Figure::Figure(Value value, const char* format)
{
    if (value)
        snprintf(text, sizeof text, format, *value);
}

Figure Figure::Direction(Value trueDirection, const Navigator& gps)
{
    const Value variation = gps.variation.Get();
    if (!trueDirection || !variation)
        return { {}, "" };
    return { fmod(std::round(*trueDirection - *variation) + 719, 360) + 1, "%03.0f°" };
}

Figure Figure::Distance(Value miles) { return { miles, miles < 100 ? "%.1f" : "%.0f" }; }

Figure Figure::Time(Value miles, Value knots)
{
    constexpr double slowest = 30; // below it the aircraft is taxiing
    Figure figure({}, "");
    if (!miles || !(knots >= slowest))
        return figure;
    const long seconds = std::lround(std::abs(*miles) / *knots * 3600);
    if (seconds < 3600)
        snprintf(figure.text, sizeof figure.text, "%d:%02d", int(seconds / 60), int(seconds % 60));
    else
        snprintf(figure.text, sizeof figure.text, "%dh%02d", int(seconds / 3600), int(seconds / 60 % 60));
    return figure;
}

void DrawScrollBar(Canvas& canvas, Box track, int first, int shown, int count)
{
    if (count <= shown)
        return;
    canvas.Fill(track, faint);
    canvas.Fill(
        { track.x, track.y + track.height * first / count, track.width, track.height * shown / count }, grey);
}

void DrawNotice(Canvas& canvas, Point middle, std::string_view text, Color color)
{
    const double width = 24 + 10.0 * text.size();
    const Box box = { middle.x - width / 2, middle.y - 14, width, 28 };
    canvas.Fill(box, black, 4);
    canvas.Frame(box, color, 4);
    canvas.Text({ middle.x, middle.y + 5.5 }, text, { color, 15, Style::middle, Style::bold });
}

}
