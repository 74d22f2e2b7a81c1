// The canned weather products: checked, and given the present time so that they always look current.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

enum XmProductId { // as the files and the display number them
    xmRadar = 1,
    xmStormTracking = 2,
    xmCoverage = 4,
    xmMetar = 5,
    xmStrikes = 6,
    xmPrecipitationType = 8,
    xmWinds = 9,
    xmAirmet = 27,
    xmSigmet = 28,
    xmFreezingLevel = 34,
    xmRestriction = 35,
    xmTaf = 42,
};

constexpr bool IsTextProduct(int id) { return id == xmMetar || id == xmTaf; }

uint16_t Crc16(std::string_view bytes, uint16_t initial = 0xFFFF, uint16_t finalXor = 0xFFFF);
uint32_t Crc32(std::string_view bytes);

// A file that isn't refreshed stays as it is. Modules of other aircraft know these numbers.
enum XmRefreshResult {
    xmRefreshed,
    xmTooShort,
    xmWrongHeader,
    xmWrongSize,
    xmGridCut,
    xmGridEmpty,
    xmGridTooLarge,
    xmWrongCrc16 = 51,
    xmWrongCrc32,
};

XmRefreshResult RefreshGeneric(std::string& file); // SIGMET, AIRMET, restrictions
XmRefreshResult RefreshGridded(std::string& file, int id, int highestVersion = 1);
XmRefreshResult RefreshStormTracking(std::string& file);
XmRefreshResult RefreshCoverage(std::string& file);
XmRefreshResult RefreshLevels(std::string& file, int id, int highestVersion = 1); // freezing level, winds

void RestampMetars(std::string& text);
void RestampTafs(std::string& text);

void RefreshProduct(std::string& file, int id); // by the rule of its family

struct XmTime {
    uint32_t seconds; // since 1970
    int day, hour, minute; // UTC

    static XmTime Now(int secondsAgo = 0);
};
