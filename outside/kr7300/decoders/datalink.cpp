#include "outside/kr7300/decoders/datalink.h"

#include <algorithm>

namespace Mfd {

using namespace std::literals;

struct Command {
    std::string_view frame;
    Weather::RecordType answer;
};

// By Datalink::Step. A frame is a start mark, the length, the command and an end mark.
constexpr Command commands[] = {
    { "\x5A\xA5\0\1\x00\xED\xED"sv, Weather::identity },
    { "\x5A\xA5\0\4\x10\0\0\1\xED\xED"sv, Weather::serviceSet },
    { "\x5A\xA5\0\3\x4A\x10\xEB\xED\xED"sv, Weather::channelSet }, // channel 235
    { "\x5A\xA5\0\1\x40\xED\xED"sv, Weather::status },
};

Datalink::Datalink()
{
    reader.onRecord
        = [this](Weather::RecordType type, std::string_view payload) { TakeRecord(type, payload); };
    reader.onProduct = [this](Weather::Product product) { TakeProduct(std::move(product)); };
}

void Datalink::Take(std::string_view frame)
{
    if (frame.size() > 6 && frame.starts_with("\x5A\xA5") && frame.ends_with("\xED\xED")
        && size_t(uint8_t(frame[2]) << 8 | uint8_t(frame[3])) == frame.size() - 6)
        reader.Take(frame.substr(4, frame.size() - 6));
}

// A silent receiver is switched on again: a restored snapshot may have turned it off.
std::string_view Datalink::NextFrame()
{
    const bool isSilent
        = awaitsAnswer ? !asked.IsWithin(answerTime) : step == askStatus && !packetHeard.IsWithin(packetTime);
    if (isSilent)
        step = switchOn;
    else if (awaitsAnswer || (step == askStatus && asked.IsWithin(statusPeriod - 1)))
        return {};
    awaitsAnswer = true;
    asked.Note();
    return commands[step].frame;
}

void Datalink::TakeRecord(Weather::RecordType type, std::string_view payload)
{
    if (type == Weather::packet || type == Weather::channelSet)
        packetHeard.Note();
    if (type == Weather::status) {
        signal = std::clamp<int>(payload[2], 0, 3);
        statusHeard.Note();
    }
    if (type == Weather::switchedOff) {
        step = switchOn;
        awaitsAnswer = false;
    } else if (awaitsAnswer && type == commands[step].answer) {
        step = step == askStatus ? askStatus : Step(step + 1);
        awaitsAnswer = false;
    }
}

// The report from its station on, the first word of four letters: "SA KLVK 261305Z ..." as the service
// sends it, but also "METAR COR KLVK 261305Z ...". Nothing of a line with only a date.
static std::string ReportIn(std::string_view line)
{
    constexpr size_t stationLength = 4;
    while (!line.empty() && line.find(' ') != stationLength)
        line.remove_prefix(std::min(line.find(' '), line.size() - 1) + 1);
    return std::string(line);
}

void Datalink::TakeReports(const std::vector<std::string>& lines, Reports& reports)
{
    constexpr size_t mostStations = 2000, shortest = 5;
    Reports arrived;
    std::string older, *last = nullptr;
    for (const std::string& line : lines) {
        if (last && line.starts_with(' ')) { // an indented line continues the report
            *last += line.substr(std::min(line.find_first_not_of(' '), line.size()) - 1);
            continue;
        }
        const std::string report = ReportIn(line), station = report.substr(0, 4);
        if (report.size() < shortest)
            continue;
        std::string& newest = arrived[station];
        // A station's newest report comes first: it stays when the receiver gives the older ones its time.
        const bool isNewer = newest.empty() || Weather::IsOlderReport(newest.substr(5), report.substr(5));
        *(last = isNewer ? &newest : &older) = report;
    }
    for (auto& [station, report] : arrived) {
        if (reports.size() < mostStations || reports.contains(station))
            reports[station] = std::move(report);
    }
}

void Datalink::TakeProduct(Weather::Product product)
{
    TakeReports(product.lines, product.id == Weather::metar ? metars : tafs);
    if (product.id == Weather::winds && !product.samples.empty())
        winds[product.samples[0].altitude] = product.samples;
    arrivals += product.id == Weather::radar || product.id == Weather::precipitationType;
    products[product.id] = std::move(product);
}

const Weather::Product* Datalink::Find(Weather::ProductId id) const
{
    const auto found = products.find(id);
    return found == products.end() ? nullptr : &found->second;
}

}
