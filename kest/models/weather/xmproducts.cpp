#include "kest/models/weather/xmproducts.h"

#include <array>
#include <chrono>
#include <cstdio>
#include <windows.h>

XmTime XmTime::Now(int secondsAgo)
{
    namespace chrono = std::chrono;
    SYSTEMTIME now;
    GetSystemTime(&now);
    const chrono::sys_seconds moment = chrono::sys_days(chrono::year(now.wYear) / now.wMonth / now.wDay)
        + chrono::seconds(now.wHour * 3600 + now.wMinute * 60 + now.wSecond - secondsAgo);
    const uint32_t seconds = uint32_t(moment.time_since_epoch().count());
    const chrono::year_month_day date(chrono::floor<chrono::days>(moment));
    return { seconds, int(unsigned(date.day())), int(seconds / 3600 % 24), int(seconds / 60 % 60) };
}

template <typename Word>
static constexpr std::array<Word, 256> TableOf(Word (*first)(int), Word (*shifted)(Word))
{
    std::array<Word, 256> table;
    for (int byte = 0; byte < 256; byte++) {
        table[byte] = first(byte);
        for (int bit = 0; bit < 8; bit++)
            table[byte] = shifted(table[byte]);
    }
    return table;
}

uint16_t Crc16(std::string_view bytes, uint16_t initial, uint16_t finalXor)
{
    static constexpr auto table = TableOf<uint16_t>([](int byte) { return uint16_t(byte << 8); },
        [](uint16_t crc) { return uint16_t(crc << 1 ^ (crc & 0x8000 ? 0x1021 : 0)); });
    uint16_t crc = initial;
    for (uint8_t byte : bytes)
        crc = uint16_t(crc << 8) ^ table[crc >> 8 ^ byte];
    return crc ^ finalXor;
}

uint32_t Crc32(std::string_view bytes)
{
    static constexpr auto table = TableOf<uint32_t>([](int byte) { return uint32_t(byte); },
        [](uint32_t crc) { return crc >> 1 ^ (crc & 1 ? 0xEDB88320 : 0); });
    uint32_t crc = ~0u;
    for (uint8_t byte : bytes)
        crc = crc >> 8 ^ table[uint8_t(crc ^ byte)];
    return ~crc;
}

// Little-endian. 64 bits, so that sums of a file's own numbers can't overflow.
static uint64_t NumberAt(std::string_view file, size_t at, size_t width)
{
    uint64_t number = 0;
    for (size_t i = 0; i < width; i++)
        number |= uint64_t(uint8_t(file[at + i])) << 8 * i;
    return number;
}

static uint64_t BodyLength(std::string_view file) { return NumberAt(file, 2, 4); }

static bool Begins(std::string_view file, int id, int highestVersion)
{
    return uint8_t(file[0]) == id && uint8_t(file[1]) <= highestVersion;
}

// A file that ends with its data has no CRC.
static bool HasCrc(std::string_view file, uint64_t dataLength) { return file.size() >= dataLength + 2; }

static bool FailsCrc(std::string_view file, uint64_t dataLength)
{
    const size_t end = file.size() - 2;
    return HasCrc(file, dataLength)
        && Crc16(file.substr(0, end)) != (uint8_t(file[end]) << 8 | uint8_t(file[end + 1]));
}

static XmRefreshResult Stamp(std::string& file, size_t timeAt, uint64_t dataLength)
{
    if (FailsCrc(file, dataLength))
        return xmWrongCrc16;
    const uint32_t now = XmTime::Now().seconds;
    for (size_t i = 0; i < 4; i++)
        file[timeAt + i] = char(now >> 8 * i);
    if (HasCrc(file, dataLength)) {
        const size_t end = file.size() - 2;
        const uint16_t crc = Crc16(std::string_view(file).substr(0, end));
        file[end] = char(crc >> 8);
        file[end + 1] = char(crc);
    }
    return xmRefreshed;
}

XmRefreshResult RefreshGeneric(std::string& file)
{
    constexpr size_t header = 14, timeAt = 10;
    if (file.size() < header)
        return xmTooShort;
    if (NumberAt(file, 6, 4) < 2)
        return xmWrongSize;
    return Stamp(file, timeAt, BodyLength(file) + header);
}

XmRefreshResult RefreshGridded(std::string& file, int id, int highestVersion)
{
    constexpr size_t header = 29, timeAt = 15;
    if (file.size() < header)
        return xmTooShort;
    if (!Begins(file, id, highestVersion))
        return xmWrongHeader;
    if (file.size() < BodyLength(file) + header)
        return xmGridCut;
    if (BodyLength(file) <= 8)
        return xmGridEmpty;
    if (NumberAt(file, 25, 2) > 6000 || NumberAt(file, 23, 2) > 7000)
        return xmGridTooLarge;
    return Stamp(file, timeAt, BodyLength(file) + header);
}

XmRefreshResult RefreshStormTracking(std::string& file)
{
    constexpr size_t header = 18, timeAt = 6;
    if (file.size() < header)
        return xmTooShort;
    if (!Begins(file, xmStormTracking, 1) || file.size() < BodyLength(file) + header)
        return xmWrongHeader;
    return Stamp(file, timeAt, BodyLength(file) + header);
}

XmRefreshResult RefreshCoverage(std::string& file)
{
    if (file.size() < 25)
        return xmTooShort;
    if (!Begins(file, xmCoverage, 0))
        return xmWrongHeader;
    const size_t length = 6 * NumberAt(file, 6, 1) + 25;
    if (file.size() < length)
        return xmWrongSize;
    if (FailsCrc(file, length))
        return xmWrongCrc16;
    if (file.size() >= length + 6
        && Crc32(std::string_view(file).substr(7, length - 7)) != NumberAt(file, file.size() - 6, 4))
        return xmWrongCrc32;
    return Stamp(file, 2, length);
}

XmRefreshResult RefreshLevels(std::string& file, int id, int highestVersion)
{
    constexpr size_t header = 16, timeAt = 10;
    if (file.size() < header)
        return xmTooShort;
    if (!Begins(file, id, highestVersion) || file.size() < BodyLength(file) + header)
        return xmWrongHeader;
    if (const uint64_t size = NumberAt(file, 6, 4); size < 2 || size % 2)
        return xmWrongSize;
    return Stamp(file, timeAt, BodyLength(file) + header);
}

// "FT KLVK 261720Z 260000": the time of issue, and for a forecast the beginning of its day.
static void Restamp(std::string& text, std::initializer_list<std::string_view> beginnings, bool isForecast)
{
    constexpr size_t timeAt = 8, dayAt = 16, width = 6, shortestRest = 25;
    const XmTime now = XmTime::Now();
    char time[40], day[20];
    snprintf(time, sizeof time, "%02d%02d%02d", now.day, now.hour, now.minute);
    snprintf(day, sizeof day, "%02d0000", now.day);
    for (size_t start = 0, end; start + shortestRest <= text.size(); start = end + 1) {
        end = std::min(text.find('\n', start), text.size());
        const std::string_view line = std::string_view(text).substr(start, end - start);
        for (std::string_view beginning : beginnings) {
            if (line.starts_with(beginning) && line.size() >= timeAt + width)
                text.replace(start + timeAt, width, time, width);
            if (line.starts_with(beginning) && isForecast && line.size() >= dayAt + width)
                text.replace(start + dayAt, width, day, width);
        }
    }
}

void RestampMetars(std::string& text) { Restamp(text, { "SA ", "SP " }, false); }

void RestampTafs(std::string& text) { Restamp(text, { "FT " }, true); }

void RefreshProduct(std::string& file, int id)
{
    if (id == xmMetar)
        RestampMetars(file);
    else if (id == xmTaf)
        RestampTafs(file);
    else if (id == xmRadar || id == xmStrikes || id == xmPrecipitationType)
        RefreshGridded(file, id);
    else if (id == xmStormTracking)
        RefreshStormTracking(file);
    else if (id == xmCoverage)
        RefreshCoverage(file);
    else if (id == xmFreezingLevel || id == xmWinds)
        RefreshLevels(file, id);
    else
        RefreshGeneric(file);
}
