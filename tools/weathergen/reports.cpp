#include "tools/weathergen/reports.h"

#include "outside/weather/products.h"
#include "tools/tables/table.h"

#include <algorithm>

struct Heading {
    std::string_view usual, sent;
};

constexpr Heading headings[] = { { "METAR", "SA" }, { "SPECI", "SP" }, { "TAF", "FT" }, { "SA", "SA" },
    { "SP", "SP" }, { "FT", "FT" } };

static const Heading* HeadingOf(std::string_view word)
{
    const Heading* found = std::ranges::find(headings, word, &Heading::usual);
    return found == std::end(headings) ? nullptr : found;
}

// "152153Z"
static bool IsTime(std::string_view word)
{
    return word.size() == 7 && word.ends_with('Z')
        && std::ranges::all_of(word.substr(0, 6), [](char c) { return c >= '0' && c <= '9'; });
}

// "METAR COR KSFO 152153Z" as "SA KSFO 152153Z": the receiver looks for the time in its place. Of a
// forecast's period "1518/1624" it knows only the day: "150000".
static std::string ReadBeginning(Table& line, const Heading& heading)
{
    std::string airport = line.Word("an airport");
    while (airport == "COR" || airport == "AMD")
        airport = line.Word("an airport");
    const std::string time = line.Word("a time");
    if (airport.size() != 4 || !IsTime(time))
        line.Fail("a report begins like METAR KSFO 152153Z, and not with '" + airport + " " + time + "'");
    std::string text = std::string(heading.sent) + ' ' + airport + ' ' + time;
    if (heading.sent != "FT")
        return text;
    const std::string period = line.Word("a period");
    return text + ' ' + (period.find('/') == 4 ? period.substr(0, 2) + "0000" : period);
}

std::string ReadReports(const std::string& path)
{
    std::string all, report;
    Table line(path, Table::Comments::WholeLines);
    line.ReadLines([&] {
        const std::string first = line.Word();
        const Heading* heading = HeadingOf(first);
        if (!heading && report.empty())
            line.Fail("a report begins with METAR, SPECI or TAF, and not with '" + first + "'");
        if (heading) {
            all += report;
            report = ReadBeginning(line, *heading) + '\n';
        } else {
            report.insert(report.size() - 1, ' ' + first); // goes on in the next line
        }
        if (const std::string rest = line.Rest(); !rest.empty())
            report.insert(report.size() - 1, ' ' + rest);
        if (report.ends_with("=\n"))
            report.erase(report.size() - 2, 1);
        if (report.size() > Weather::longestReport)
            line.Fail("a report has at most " + std::to_string(Weather::longestReport) + " letters");
    });
    return all + report;
}
