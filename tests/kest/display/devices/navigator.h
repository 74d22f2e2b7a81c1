// The words in which a GPS navigator sends its flight plan.
#pragma once

#include "tests/kest/display/devices/arincwords.h"

#include <string>

struct PlanRecord {
    std::string ident;
    double latitude = 0, longitude = 0;
    uint32_t headerBits = 0;
    Words more;
};

constexpr uint32_t obsRecord = At(16, 1), endsInGap = At(26, 1);

inline Words ArcWords(double course, double radius, double angle, bool right)
{
    return { Word(0330, 3, At(14, uint32_t(course * 32768 / 180)) | At(11, right)),
        Bnr(0331, radius, 1 / 128.0, 14), Bnr(0332, angle, 180.0 / 32768, 14) };
}

inline Words RecordWords(const PlanRecord& record, int number, bool plainSum = false)
{
    std::string ident = record.ident + "      ";
    auto three = [&](int first) {
        return At(9, ident[first]) | At(16, ident[first + 1]) | At(23, ident[first + 2]);
    };
    Words words { Word(0303, 3, At(17, number) | record.headerBits),
        Bnr(0306, record.latitude, 180.0 / 1048576, 9), Bnr(0307, record.longitude, 180.0 / 1048576, 9),
        Word(0304, 3, three(0)), Word(0305, 3, three(3)), Word(0301, 3, At(9, 12345)) };
    words.insert(words.end(), record.more.begin(), record.more.end());

    uint32_t sum = 0;
    for (uint32_t word : words)
        sum += word >> 8 & 0x1FFFFF;
    words.push_back(Word(0113, 3, At(9, plainSum ? sum : 0 - sum)));
    return words;
}

// The waypoints are numbered from 1.
inline Words PlanWords(const std::vector<PlanRecord>& records, bool plainSum = false)
{
    Words words { Word(0074, 3, At(9, uint32_t(records.size()))) };
    for (size_t i = 0; i < records.size(); i++) {
        Words record = RecordWords(records[i], int(i + 1), plainSum);
        words.insert(words.end(), record.begin(), record.end());
    }
    return words;
}

inline uint32_t LegWord(int from, int active, uint32_t ssm = 3)
{
    return Word(0075, ssm, At(13, active / 10) | At(21, active % 10) | At(17, from / 10) | At(25, from % 10));
}
