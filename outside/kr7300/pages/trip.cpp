// The trip page: a row for each waypoint ahead.
#include "outside/kr7300/pages/pages.h"

#include <algorithm>

namespace Mfd {

constexpr double rowsTop = 36, rowHeight = 27;
constexpr int rowsShown = 13;

struct Row {
    std::string_view name, course, leg, total, time;
};

static void DrawRow(Canvas& canvas, double baseline, const Row& row, Style style)
{
    canvas.Text({ 20, baseline }, row.name, style);
    style.anchor = Style::right;
    for (auto [right, text] :
        { std::pair(230, row.course), { 330, row.leg }, { 430, row.total }, { 530, row.time } })
        canvas.Text({ double(right), baseline }, text, style);
}

static void DrawTrip(Canvas& canvas, Situation& now)
{
    DrawRow(canvas, 23, { "Waypoint", "Course", "Leg nm", "Total nm", "Time" }, { cyan, 14 });
    canvas.Fill({ 10, 31, 534, 1 }, grey);

    const Navigator& gps = now.Gps();
    const std::span<const Waypoint> ahead
        = gps.Route().subspan(std::min(std::max<size_t>(gps.Active(), 1), gps.Route().size()));
    const int count = int(ahead.size());
    now.scroll = std::clamp(now.scroll, 0, std::max(count - rowsShown, 0));
    if (ahead.empty())
        return DrawNotice(canvas, { glassWidth / 2, 200 }, "NO ROUTE", grey);

    std::optional<Position> from = gps.Place();
    Value total = 0;
    for (int i = 0; i < std::min(count, now.scroll + rowsShown); i++) {
        Value course, distance;
        if (from) {
            const Leg leg = LegBetween(*from, ahead[i].position);
            course = leg.distance > 0.01 ? Value(leg.course) : std::nullopt;
            distance = leg.distance;
        }
        total = total && distance ? Value(*total + *distance) : std::nullopt;
        from = ahead[i].position;
        if (i < now.scroll)
            continue;
        const double top = rowsTop + (i - now.scroll) * rowHeight;
        if (i % 2)
            canvas.Fill({ 10, top, 534, rowHeight }, slate);
        DrawRow(canvas, top + 19,
            { ahead[i].name, Figure::Direction(course, gps), Figure::Distance(distance),
                Figure::Distance(total), Figure::Time(total, gps.groundSpeed.Get()) },
            { i == 0 && gps.Active() > 0 ? magenta : white, 16, Style::left, Style::bold });
    }
    DrawScrollBar(canvas, { 550, rowsTop, 4, rowsShown * rowHeight }, now.scroll, rowsShown, count);
}

const Page tripPage = { "Trip", DrawTrip };

}
