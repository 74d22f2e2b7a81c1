// The protocol with the weather receiver, and the weather that has come from it.
#pragma once

#include "outside/kr7300/decoders/reading.h"
#include "outside/weather/records.h"

#include <map>

namespace Mfd {

class Datalink {
public:
    Datalink();
    Datalink(const Datalink&) = delete;

    void Take(std::string_view frame);
    std::string_view NextFrame(); // empty while there is nothing to say

    const Weather::Product* Find(Weather::ProductId id) const; // the latest of its kind
    int Signal() const { return statusHeard.IsWithin(2 * answerTime) ? signal : 0; } // 1 very weak to 3 good

    // Each is gathered from several products.
    using Reports = std::map<std::string, std::string, std::less<>>; // by station
    Reports metars, tafs;
    std::map<int, std::vector<Weather::Sample>> winds; // by altitude
    uint32_t arrivals = 0; // of radar and precipitation type

private:
    enum Step { switchOn, enableService, chooseChannel, askStatus };
    static constexpr DWORD answerTime = 5000, packetTime = 10000, statusPeriod = 2000;

    void TakeRecord(Weather::RecordType type, std::string_view payload);
    void TakeProduct(Weather::Product product);
    static void TakeReports(const std::vector<std::string>& lines, Reports& reports);

    Weather::RecordReader reader;
    std::map<Weather::ProductId, Weather::Product> products;
    Step step = switchOn;
    bool awaitsAnswer = false;
    Moment asked, packetHeard, statusHeard;
    int signal = 0;
};

}
