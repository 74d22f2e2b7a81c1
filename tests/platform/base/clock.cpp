#include <gtest/gtest.h>

#include <ctime>
#include <mmsystem.h>
#include <windows.h>

TEST(Clock, DatesAreTheMachines)
{
    time_t before = time(nullptr);
    SYSTEMTIME utc;
    GetSystemTime(&utc);
    tm parts {};
    parts.tm_year = utc.wYear - 1900;
    parts.tm_mon = utc.wMonth - 1;
    parts.tm_mday = utc.wDay;
    parts.tm_hour = utc.wHour;
    parts.tm_min = utc.wMinute;
    parts.tm_sec = utc.wSecond;
    time_t read = timegm(&parts);
    EXPECT_GE(read, before);
    EXPECT_LE(read, time(nullptr));
    EXPECT_EQ(parts.tm_wday, utc.wDayOfWeek);
}
