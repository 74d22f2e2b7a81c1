#include "tools/weathergen/reports.h"

#include "outside/weather/products.h"
#include "tools/tables/table.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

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

static size_t CountDigits(std::string_view word)
{
    return std::min(word.find_first_not_of("0123456789"), word.size());
}

// "152153Z": day, hour and minute.
static bool IsTime(std::string_view word)
{
    return word.size() == 7 && word.ends_with('Z') && CountDigits(word) == 6 && word.substr(0, 2) < "32"
        && word.substr(2, 2) < "24" && word.substr(4, 2) < "60";
}

// Behind a station, what can only be meant for one: "15215Z", "152153" and "1521S3Z".
static bool IsMistypedTime(std::string_view word)
{
    const size_t digits = CountDigits(word);
    const bool isBare = digits == 6 && digits == word.size();
    return !IsTime(word) && digits > 0 && (isBare || word.ends_with('Z') || word.ends_with('z'));
}

static bool IsStation(std::string_view word)
{
    return word.size() == 4 && std::ranges::all_of(word, [](unsigned char c) { return isalpha(c); });
}

// Some services write one above each report,
static bool IsDate(std::string_view word) { return word.size() == 10 && word[4] == '/' && word[7] == '/'; }

// others a long time before it: "202612152153".
static bool IsLongTime(std::string_view word) { return word.size() == 12 && CountDigits(word) == 12; }

static bool IsPeriod(std::string_view word) { return word.find('/') == 4; } // "1518/1624"

// Behind the heading. Nothing where it stands in the next line.
static std::string AirportOf(Table& line)
{
    while (line.MoreWords()) {
        const std::string word = line.Word();
        if (word != "COR" && word != "AMD" && !HeadingOf(word))
            return word;
    }
    return "";
}

// "METAR COR KSFO 152153Z" as "SA KSFO 152153Z": the receiver looks for the time in its place. Of a
// forecast's period "1518/1624" it knows only the day: "150000". A forecast without a heading has that, too.
static std::string ReadBeginning(Table& line, const Heading* heading, const std::string& begun)
{
    const bool isForecast = heading && heading->sent == "FT";
    const std::string next = isForecast || line.MoreWords() ? line.Word("a period") : "";
    if (isForecast || (!heading && IsPeriod(next)))
        return "FT " + begun + ' ' + (IsPeriod(next) ? next.substr(0, 2) + "0000" : next);
    return std::string(heading ? heading->sent : "SA") + ' ' + begun + (next.empty() ? "" : ' ' + next);
}

// Services list a station's last hours. Only the newest report goes out: each would be given today's time.
static std::string WithoutOlder(const std::vector<std::string>& reports)
{
    constexpr size_t stationAt = 3, timeAt = 8;
    std::map<std::string, const std::string*> newest;
    for (const std::string& report : reports) {
        const std::string*& known = newest[report.substr(stationAt, 4)];
        if (!known || !Weather::IsOlderReport(report.substr(timeAt), known->substr(timeAt)))
            known = &report;
    }
    std::string all;
    for (const std::string& report : reports) {
        if (newest[report.substr(stationAt, 4)] == &report)
            all += report;
    }
    return all;
}

std::string ReadReports(const std::string& path)
{
    std::vector<std::string> reports;
    std::string report;
    const Heading* heading = nullptr; // of the report that begins
    Table line(path, Table::Comments::WholeLines);
    line.ReadLines([&] {
        line.EndBehind('='); // the next report may stand in the same line
        std::string first = line.Word();
        if (IsLongTime(first))
            first = line.Word("a report");
        if (IsDate(first)) {
            line.Rest();
            return;
        }
        if (const Heading* found = HeadingOf(first)) {
            heading = found;
            first = AirportOf(line);
            if (first.empty())
                return;
        }
        const std::string time = line.MoreWords() ? line.Word() : "";
        const std::string begun = first + (time.empty() ? "" : ' ' + time);
        const bool isBeginning = first.size() == 4 && IsTime(time);
        const Heading* own = std::exchange(heading, nullptr);
        if (IsStation(first) && IsMistypedTime(time))
            line.Fail("a report's time is its day, hour and minute, as 152153Z, and not '" + time + "'");
        if (!isBeginning && (own || report.empty()))
            line.Fail("a report begins like METAR KSFO 152153Z, and not with '" + begun + "'");
        if (isBeginning) {
            if (!report.empty())
                reports.push_back(report);
            report = ReadBeginning(line, own, begun) + '\n';
        } else {
            report.insert(report.size() - 1, ' ' + begun); // goes on in the next line
        }
        if (const std::string rest = line.Rest(); !rest.empty())
            report.insert(report.size() - 1, ' ' + rest);
        if (report.ends_with("=\n"))
            report.erase(report.size() - 2, 1);
        if (report.size() > Weather::longestReport)
            line.Fail("a report has at most " + std::to_string(Weather::longestReport) + " letters");
    });
    if (!report.empty())
        reports.push_back(report);
    return WithoutOlder(reports);
}
