#include <gtest/gtest.h>

#include "kest/display/maintenance/storage/flashmanager.h"
#include "kest/display/maintenance/storage/flashwriterequester.h"
#include "tests/kest/display/rig.h"

#include <map>

struct Flash : testing::Test {
    Flash()
    {
        writers.output = [&] {
            for (auto& [block, request] : requests) {
                request.sequence++;
                WriteBlock(block, request);
            }
            time.sequence++;
            WriteBlock("PFD_TIME_DATA", time);
        };
    }

    FlashManagerData After(int milliseconds = 100)
    {
        rig.Advance(milliseconds);
        return ReadBlock<FlashManagerData>(flashManagerBlock);
    }

    std::map<const char*, FlashWriteRequest> requests;
    TimeData time;
    StepTask writers, server;
    SomeTasks tasks { { Group50Hz, flashManager }, { Group50Hz, writers }, { Group10Hz, server } };
    DisplayRig rig { tasks };
};

TEST_F(Flash, WritersOwnItInTheOrderInWhichTheyAsked)
{
    EXPECT_EQ(After().owner, FlashNobody);
    requests[recorderFlashRequestBlock].writeRequest = 1;
    requests[setupFlashRequestBlock].writeRequest = 2;
    EXPECT_EQ(After().owner, FlashRecorder);
    requests[recorderFlashRequestBlock].writeRequest = 2;
    requests[bezelFlashRequestBlock].writeRequest = 1;
    time.writeRequest = 1;
    EXPECT_EQ(After().owner, FlashRecorder) << "2 neither adds nor removes";

    requests[healthServerFlashRequestBlock].writeRequest = 1;
    requests[recorderFlashRequestBlock].writeRequest = 0;
    EXPECT_EQ(After().owner, FlashHobbsTime);
    time.writeRequest = 0;
    EXPECT_EQ(After().owner, FlashBezel);

    requests.erase(bezelFlashRequestBlock); // falls silent
    EXPECT_EQ(After(900).owner, FlashBezel);
    EXPECT_EQ(After(300).owner, FlashHealthServer);
}

TEST_F(Flash, AHoldBeginsWhenNobodyOwnsItAndIsAskedForByTheSchedulesOwnTask)
{
    requests[setupFlashRequestBlock].holdRequest = 1;
    EXPECT_FALSE(After().held);
    time.writeRequest = 1;
    After();
    requests[bezelFlashRequestBlock].holdRequest = 1;
    EXPECT_FALSE(After().held);
    time.writeRequest = 0;
    EXPECT_TRUE(After().held);
    time.writeRequest = 1;
    EXPECT_EQ(After().owner, FlashNobody);

    requests[setupFlashRequestBlock].holdRequest = 0;
    tasks.SelectSchedule(MaintenanceSchedule);
    EXPECT_EQ(After(1000).owner, FlashHobbsTime);
}

TEST_F(Flash, AServersGrantRunsOutIsTakenUpAgainAndEndsWithTheCancelKey)
{
    ShellData shell;
    auto press = [&](int key) {
        shell.Store(key, true, 0);
        WriteBlock(shellBlock, shell);
    };
    press('1'); // before its time
    FlashWriteRequester requester(FlashArincFileServer, 100);
    ASSERT_TRUE(requester.Open(arincFileServerFlashRequestBlock));
    requester.Restart();
    std::string cycles;
    server.input = [&] { requester.Input(); };
    server.output = [&] { requester.Output(); };
    server.run = [&] {
        requester.Update();
        cycles += requester.IsCancelled() ? 'x' : requester.IsGranted() ? 'G' : '-';
    };

    press('2');
    EXPECT_EQ(After(1300).owner, FlashArincFileServer);
    EXPECT_EQ(cycles, "--GGGG-GGGG-G");
    press('1');
    EXPECT_EQ(After(400).owner, FlashNobody);
    EXPECT_TRUE(cycles.ends_with("Gxxxx")) << cycles;
    requester.Restart();
    EXPECT_EQ(After(400).owner, FlashArincFileServer);
}
