// Rate groups and schedules, driven by the real host.
#include <gtest/gtest.h>

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rategroup.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "tests/kest/display/rig.h"

// Writes a letter for each step, and throws from the one that it is told.
struct Recorder : Task {
    bool Init() override { return true; }
    void Restart() override { Note('S'); }
    void Output() override { Note('o'); }
    void Input() override { Note('i'); }
    void Run() override
    {
        Note('R');
        if (int time = std::exchange(nextRunTakes, 0))
            Sleep(time);
    }

    void Note(char step)
    {
        steps += step;
        if (step == throwsIn)
            throw std::exchange(throwsIn, 0);
    }
    std::string Take() { return std::exchange(steps, {}); }

    std::string steps;
    char throwsIn = 0;
    int nextRunTakes = 0;
};

TEST(Executive, EachGroupRunsAtItsRateAfterItsOutputAndInput)
{
    Recorder recorders[6];
    SomeTasks tasks { { Group200Hz, recorders[0] }, { Group100Hz, recorders[1] }, { Group50Hz, recorders[2] },
        { Group25Hz, recorders[3] }, { Group20Hz, recorders[4] }, { Group10Hz, recorders[5] } };
    DisplayRig rig(tasks);
    rig.Advance(1995);
    for (int group = 0; int period : { 10, 10, 20, 40, 50, 100 }) {
        std::string expected = "S";
        for (int time = 0; time < 2000; time += period)
            expected += "oiR";
        EXPECT_EQ(recorders[group].steps, expected);
        EXPECT_EQ(recorders[group].GetPeriod(), period);
        EXPECT_EQ(int(recorders[group++].GetCycle()), 2000 / period);
    }
}

TEST(Executive, CyclesThatCanWaitAreMadeUpForInOrderBeforeOneThatCannot)
{
    std::string steps;
    StepTask quick, slow, picture;
    quick.need = slow.need = CycleNeed::Late;
    picture.need = CycleNeed::OnTime;
    quick.output = [&] { steps += 'q'; };
    quick.run = [&] { steps += 'Q'; };
    slow.output = [&] { steps += 's'; };
    slow.run = [&] { steps += 'S'; };
    picture.run = [&] { steps += 'P'; };
    SomeTasks tasks { { Group50Hz, quick }, { Group25Hz, slow }, { Group20Hz, picture } };
    DisplayRig rig(tasks);
    rig.Advance(50);
    steps.clear();
    rig.Advance(45);
    EXPECT_EQ(steps, "") << "the display sleeps between its pictures";
    rig.Advance(5);
    EXPECT_EQ(steps, "qQqsQSqQP");
}

TEST(Executive, ATaskThatThrowsIsLeftOutForASecond)
{
    Recorder faulty, sound;
    SomeTasks tasks { { Group20Hz, faulty }, { Group20Hz, sound } };
    DisplayRig rig(tasks);
    faulty.Take();
    faulty.throwsIn = 'R';
    rig.Advance(50 + 19 * 50);
    EXPECT_EQ(faulty.Take(), "oiR");
    rig.Advance(50);
    EXPECT_EQ(faulty.Take(), "S");

    faulty.throwsIn = 'o';
    rig.Advance(50);
    faulty.throwsIn = 'S';
    rig.Advance(1900);
    EXPECT_EQ(faulty.Take(), "oS") << "a restart that throws costs another second";
    rig.Advance(100);
    EXPECT_EQ(faulty.Take(), "SoiR");
    EXPECT_EQ(std::ranges::count(sound.steps, 'R'), sound.GetCycle());
}

TEST(Executive, AGroupThatStillRunsIsPassedOverAndKeepsANewScheduleWaiting)
{
    Recorder slow, quick, setup;
    SomeTasks tasks { { Group20Hz, slow, NormalSchedule }, { Group10Hz, quick },
        { Group20Hz, setup, MaintenanceSchedule } };
    DisplayRig rig(tasks);
    slow.Take();
    quick.Take();
    slow.nextRunTakes = 120;
    rig.Advance(200);
    EXPECT_EQ(slow.Take(), "oiRoiR");
    EXPECT_EQ(quick.Take(), "oiRoiR");

    ASSERT_TRUE(tasks.SelectSchedule(MaintenanceSchedule));
    rig.Advance(700);
    slow.nextRunTakes = 302; // from 950 ms on
    rig.Advance(350);
    EXPECT_TRUE(RmaExecutive::Instance().IsNormalSchedule());
    quick.Take();
    rig.Advance(5);
    EXPECT_EQ(RmaExecutive::Instance().GetActiveSchedule()->id, MaintenanceSchedule);
    EXPECT_EQ(setup.Take(), "SoiR");
    EXPECT_EQ(quick.Take(), "SoiR");

    EXPECT_FALSE(tasks.SelectSchedule(3));
    rig.Advance(1000);
    quick.Take();
    rig.Advance(1000);
    EXPECT_EQ(quick.Take(), "") << "without a schedule nothing runs";
}

TEST(Executive, ALockoutEndsAlsoWhenThePeriodHasChanged)
{
    Recorder task;
    task.LockOut();
    task.SetPeriod(20);
    task.CountDownLockout();
    task.SetPeriod(40);
    for (int cycle = 0; cycle < 25; cycle++)
        task.CountDownLockout();
    EXPECT_TRUE(task.IsEnabled());
    EXPECT_EQ(task.steps, "S");
}

TEST(Executive, SchedulesRefuseWhatTheyHaveNoPlaceFor)
{
    SomeTasks running, tasks;
    DisplayRig rig(running); // for the groups
    Recorder task;
    EXPECT_FALSE(tasks.AddRateGroup(Group20Hz));
    EXPECT_TRUE(tasks.AddSchedule(1) && tasks.AddRateGroup(Group20Hz) && tasks.AddSchedule(2));
    EXPECT_FALSE(tasks.AddSchedule(1));
    EXPECT_EQ(tasks.GetSchedule()->id, 1);
    EXPECT_FALSE(tasks.AddTask(Group10Hz, task));
    for (int count = 1; count <= 11; count++)
        EXPECT_EQ(tasks.AddTask(Group20Hz, task), count <= 10);
    for (int id = 3; id <= 7; id++)
        EXPECT_EQ(tasks.AddSchedule(id), id <= 6);
}

TEST(Executive, SensorBytesReachTheirRingSixtyFourAtATime)
{
    Recorder punctual; // else the display makes up for its ticks later
    SomeTasks tasks { { Group200Hz, punctual } };
    DisplayRig rig(tasks);
    auto arrived = [] {
        uint8_t bytes[2000];
        int count = 0;
        serialInputRing.Read(bytes, sizeof bytes, count);
        return count;
    };
    rig.SendSerial(0, Bytes(100));
    rig.Advance(40);
    EXPECT_EQ(arrived(), 64);
    rig.Advance(10);
    EXPECT_EQ(arrived(), 36);
    rig.eachTick = [&] { rig.SendSerial(0, Bytes(500)); };
    rig.Advance(1000);
    EXPECT_EQ(arrived(), 1023) << "a full ring refuses the rest";
}
