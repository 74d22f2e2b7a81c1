#include "tests/platform/files/folder.h"

#include <csignal>
#include <windows.h>

class Crashnet : public InFolder { };

[[gnu::noinline]] static void FaultyFunction()
{
    raise(SIGABRT);
    asm volatile(""); // keeps the call a call
}

TEST_F(Crashnet, ACrashLeavesAReadableReport)
{
    testing::FLAGS_gtest_death_test_style = "fast";
    EXPECT_EXIT(
        {
            LoadLibraryA(PROGRAM_FOLDER "/crashnet.dll");
            FaultyFunction();
        },
        testing::KilledBySignal(SIGABRT), "");
    std::string report = Read("drives/c/trainer/crash.log");
    EXPECT_NE(report.find("Aborted"), report.npos) << report;
    EXPECT_NE(report.find("FaultyFunction"), report.npos) << report;
    EXPECT_NE(report.find("crashnet.cpp:"), report.npos) << report;
}
