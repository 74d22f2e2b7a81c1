#include <gtest/gtest.h>

#include <chrono>
#include <ctime>
#include <layertest.h>
#include <mmsystem.h>
#include <windows.h>

TEST(Clock, DatesAreTheMachines)
{
    time_t before = time(nullptr);
    SYSTEMTIME local;
    GetLocalTime(&local);
    tm parts {};
    parts.tm_isdst = -1; // not known
    parts.tm_year = local.wYear - 1900;
    parts.tm_mon = local.wMonth - 1;
    parts.tm_mday = local.wDay;
    parts.tm_hour = local.wHour;
    parts.tm_min = local.wMinute;
    parts.tm_sec = local.wSecond;
    time_t read = mktime(&parts);
    EXPECT_GE(read, before);
    using Precise = std::chrono::system_clock; // time() lags by up to a tick
    EXPECT_LE(read, Precise::to_time_t(Precise::now()));
    EXPECT_EQ(parts.tm_wday, local.wDayOfWeek);
}

TEST(Clock, SystemTimeKnowsNoZone)
{
    setenv("TZ", "EAST-9", 1);
    tzset();
    Layer::StopClock();
    SYSTEMTIME local, universal;
    GetLocalTime(&local);
    GetSystemTime(&universal);
    EXPECT_EQ((universal.wHour + 9) % 24, local.wHour);
    EXPECT_EQ(universal.wMinute, local.wMinute);
    unsetenv("TZ");
    tzset();
}
