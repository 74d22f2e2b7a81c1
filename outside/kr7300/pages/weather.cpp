// The weather page: reports, forecasts and warnings in words.
#include "outside/kr7300/pages/pages.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

namespace Mfd {

using Weather::Product;

constexpr double listLeft = 82, listTop = 38, lineHeight = 17;
constexpr int linesShown = 21;
constexpr size_t lineLength = 58;

// Counts all lines, and draws those that the scroll position shows.
class List {
public:
    List(Canvas* canvas, int first)
        : canvas(canvas)
        , first(first)
    {
    }

    // Further lines of a long text are indented.
    void Add(std::string_view text, Color color)
    {
        for (size_t indent = 0; !text.empty(); indent = 5) {
            const size_t room = lineLength - indent;
            const size_t length = text.size() <= room ? text.size() : std::min(text.rfind(' ', room), room);
            if (canvas && count >= first && count < first + linesShown)
                canvas->Text({ listLeft + 8.0 * indent, listTop + 12 + (count - first) * lineHeight },
                    text.substr(0, length), { color, 13, Style::left, Style::fixed });
            count++;
            text.remove_prefix(length + (length < text.size() && text[length] == ' '));
        }
    }

    int count = 0;

private:
    Canvas* canvas;
    int first;
};

static std::optional<int> MinutesOld(const Product* product)
{
    namespace chrono = std::chrono;
    if (!product)
        return {};
    SYSTEMTIME now;
    GetSystemTime(&now);
    const int64_t days
        = chrono::sys_days(chrono::year(now.wYear) / now.wMonth / now.wDay).time_since_epoch().count();
    const int64_t seconds = ((days * 24 + now.wHour) * 60 + now.wMinute) * 60 + now.wSecond;
    return int(std::max<int64_t>(seconds - product->time, 0) / 60);
}

// The route's stations come first.
static void ListReports(List& list, const std::map<std::string, std::string, std::less<>>& reports,
    std::span<const Waypoint> route)
{
    auto placeOf = [&](std::string_view station) {
        return std::ranges::find_if(
            route, [&](const Waypoint& waypoint) { return waypoint.name == station; });
    };
    for (const Waypoint& waypoint : route) {
        const auto report = reports.find(std::string_view(waypoint.name));
        if (report != reports.end() && &*placeOf(waypoint.name) == &waypoint)
            list.Add(report->second, magenta);
    }
    for (const auto& [station, report] : reports) {
        if (placeOf(station) == route.end())
            list.Add(report, white);
    }
}

static void ListMetars(List& list, const Situation& now)
{
    ListReports(list, now.weather.metars, now.Gps().Route());
}

static void ListTafs(List& list, const Situation& now)
{
    ListReports(list, now.weather.tafs, now.Gps().Route());
}

static void ListWarnings(List& list, const Situation& now)
{
    for (Weather::ProductId id : { Weather::sigmet, Weather::airmet, Weather::restriction }) {
        const Product* product = now.weather.Find(id);
        for (size_t i = 0; product && i < product->areas.size(); i++) {
            list.Add(product->areas[i].text, amber);
            list.Add(" ", white);
        }
    }
}

static void ListFreezingLevels(List& list, const Situation& now)
{
    const Product* product = now.weather.Find(Weather::freezingLevel);
    const std::optional<Position> place = now.Gps().Place();
    if (product)
        list.Add("Level      Place                 From here", cyan);
    for (size_t i = 0; product && i < product->samples.size(); i++) {
        const Position at = product->samples[i].position;
        const Leg leg = LegBetween(place.value_or(at), at);
        char line[128];
        snprintf(line, sizeof line, "%5d ft   %5.2f°%c %6.2f°%c   %4s %4s nm", product->samples[i].altitude,
            std::abs(at.latitude), at.latitude < 0 ? 'S' : 'N', std::abs(at.longitude),
            at.longitude < 0 ? 'W' : 'E', Figure::Direction(leg.course, now.Gps()).text,
            Figure(place ? Value(leg.distance) : Value(), "%.0f").text);
        list.Add(line, white);
    }
}

static void ListAges(List& list, const Situation& now)
{
    static constexpr struct {
        Weather::ProductId id;
        const char* name;
    } products[] = { { Weather::metar, "Reports" }, { Weather::taf, "Forecasts" },
        { Weather::sigmet, "SIGMETs" }, { Weather::airmet, "AIRMETs" },
        { Weather::restriction, "Flight restrictions" }, { Weather::radar, "Radar" },
        { Weather::coverage, "Radar coverage" }, { Weather::precipitationType, "Precipitation type" },
        { Weather::stormTracking, "Storm cells" }, { Weather::strikes, "Lightning" },
        { Weather::freezingLevel, "Freezing level" }, { Weather::winds, "Winds aloft" } };
    for (const auto& [id, name] : products) {
        const std::optional<int> minutes = MinutesOld(now.weather.Find(id));
        char line[64];
        snprintf(line, sizeof line, "%-24s %8s", name, Figure(minutes, "%.0f min").text);
        list.Add(line, minutes ? white : grey);
    }
}

struct Subject {
    const char* title;
    void (*list)(List&, const Situation&);
    std::optional<Weather::ProductId> aged; // whose age the title shows
};

constexpr const char* choices[] = { "METAR", "TAF", "Warnings", "Freezing", "Ages" };
constexpr Subject subjects[std::size(choices)] = {
    { "Reports", ListMetars, Weather::metar },
    { "Forecasts", ListTafs, Weather::taf },
    { "Warnings", ListWarnings, Weather::sigmet },
    { "Freezing level", ListFreezingLevels, Weather::freezingLevel },
    { "Age of each product", ListAges },
};

static void DrawHeading(Canvas& canvas, const Subject& subject, const Datalink& weather)
{
    constexpr const char* signals[] = { "---", "very weak", "weak", "good" };
    canvas.Text({ listLeft, 23 }, subject.title, { white, 16, Style::left, Style::bold });
    if (subject.aged) {
        canvas.Text({ 290, 23 }, "Age", { cyan, 13 });
        canvas.Text({ 322, 23 }, Figure(MinutesOld(weather.Find(*subject.aged)), "%.0f min"),
            { white, 14, Style::left, Style::bold });
    }
    canvas.Text({ 418, 23 }, "Signal", { cyan, 13 });
    canvas.Text({ 466, 23 }, signals[weather.Signal()],
        { weather.Signal() == 3 ? white : amber, 14, Style::left, Style::bold });
    canvas.Fill({ listLeft, 31, 544 - listLeft, 1 }, grey);
}

static void DrawWeatherPage(Canvas& canvas, Situation& now)
{
    const Subject& subject = subjects[now.settings.weatherList];
    DrawHeading(canvas, subject, now.weather);
    List all(nullptr, 0);
    subject.list(all, now);
    now.scroll = std::clamp(now.scroll, 0, std::max(all.count - linesShown, 0));
    List shown(&canvas, now.scroll);
    subject.list(shown, now);
    DrawScrollBar(canvas, { 552, listTop, 4, linesShown * lineHeight }, now.scroll, linesShown, all.count);
    const bool isFine = subject.aged && now.weather.Find(*subject.aged);
    if (all.count == 0)
        DrawNotice(canvas, { 313, 200 }, isFine ? "NONE" : "NOTHING RECEIVED", grey);
}

constexpr Key keys[] = { { 0, "Show", &Settings::weatherList, choices } };

const Page weatherPage = { "Weather", DrawWeatherPage, keys };

}
