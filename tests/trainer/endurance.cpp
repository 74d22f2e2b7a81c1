// Too long for every day:
//   build/tests/trainer/test_trainer --gtest_also_run_disabled_tests --gtest_filter='*Lasts*'
#include "tests/trainer/student.h"

#include <fstream>

class Endurance : public Student {
protected:
    struct Holdings {
        long kilobytes, threads, files;
        std::string counts; // of windows, handles and drawing objects
    };

    long Status(const std::string& name) const
    {
        std::ifstream status("/proc/" + std::to_string(process) + "/status");
        std::string word;
        while (status >> word && word != name) { }
        long value = 0;
        status >> value;
        return value;
    }

    Holdings Count(const std::string& when)
    {
        const std::filesystem::directory_iterator files("/proc/" + std::to_string(process) + "/fd");
        const Holdings now
            = { Status("VmRSS:"), Status("Threads:"), std::distance(files, {}), Ask("counts") };
        printf("%-20s %4ld MB, %ld threads, %ld files, %s", when.c_str(), now.kilobytes / 1024, now.threads,
            now.files, now.counts.c_str());
        fflush(stdout);
        return now;
    }

    // The first fifth fills the caches; from there on nothing may grow.
    void ExpectLevel(int times, const char* what, const std::function<void(int)>& step)
    {
        Holdings warm, last;
        for (int done = 1; done <= times && !HasFatalFailure(); done++) {
            step(done);
            if (done % (times / 5) == 0)
                last = Count(std::to_string(done) + " " + what);
            if (done == times / 5)
                warm = last;
        }
        EXPECT_LT(last.kilobytes, warm.kilobytes + 8 * 1024) << what;
        EXPECT_EQ(last.threads, warm.threads) << what;
        EXPECT_EQ(last.files, warm.files) << what;
        EXPECT_EQ(last.counts, warm.counts) << what;
    }
};

TEST_F(Endurance, DISABLED_ItLastsThroughTwoHoursFiftyLessonsAndFiftyRestores)
{
    TakeOff();
    FlyRoute({ "ALTAM", "TRACY", "ECA", "MOD", "SJC", "OAK", "SAC", "LIN", "PYE" });
    Click(Toolbar::tenTimes);
    Advance(30000);
    Click(Toolbar::tenTimes);
    ExpectLevel(120, "minutes", [&](int) { Advance(60000); });
    ExpectDisplaysLit();
    Picture("two-hours");
    UseSnapshot(Dialogs::saveSnapshot, "enroute.snp");

    Click(Toolbar::lessons);
    ExpectLevel(50, "lessons", [&](int done) { Take(starterLessons[done % std::size(starterLessons)]); });
    Choose(freeFlight);

    ExpectLevel(50, "restores", [&](int) {
        UseSnapshot(Dialogs::loadSnapshot, "enroute.snp");
        Advance(3000);
    });
    ExpectDisplaysLit();
    Picture("restored");
}
