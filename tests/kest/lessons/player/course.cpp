// What a lesson changes in the trainer, and the ways through its segments.
#include "kest/blocks/shwcontrol.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/simsettings.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/windows/show.h"
#include "kest/navdb/settings.h"
#include "tests/kest/lessons/classroom.h"

namespace fs = std::filesystem;

using Course = Classroom;

static double Frequency() { return SharedData.GSHWCONTROL->navFrequency; }

TEST_F(Course, ASnapshotComesBackBelowTheLessonsWindows)
{
    Start();
    Press("CONTROL", "NavFreq_Plus");
    ASSERT_EQ(SnapWriteFile("tuned.snp", lessons.c_str()), 0);
    Press("CONTROL", "NavFreq_Plus");
    Write("damaged.snp", "XXXX");
    Play(Say("stands", false, 300) + Event("<EVENT.SNAPSHOT FILENAME='damaged.snp'/>")
        + Event("<EVENT.SNAPSHOT FILENAME='tuned.snp'/>") + Say("restored"));
    for (int frame = 0; frame < 10 && Said().size() < 2; frame++)
        Frames();
    EXPECT_NEAR(Frequency(), 108.05, 1e-6);
    EXPECT_EQ(Said(), (Texts { "stands", "restored" }));
    EXPECT_TRUE(Boxes().at(0).starts_with("Can't restore the snapshot"));
    Frames(3);
    for (const HWND window : Windows()) {
        RECT place {};
        GetWindowRect(window, &place);
        EXPECT_EQ(WindowFromPoint({ place.left + 5, place.top + 5 }), window);
    }
    ClickOk();
    EXPECT_FALSE(Published().running);
    EXPECT_TRUE(fs::exists(lessons + "/tuned.snp"));
}

TEST_F(Course, ASnapshotMayKeepThePanelLayout)
{
    Start();
    ASSERT_EQ(SnapWriteFile("closed.snp", lessons.c_str()), 0);
    IBIScenterPanel("TIFOS", 0, 0, 1280, 960);
    auto shownPanels = [] {
        int count = 0;
        for (HWND child = GetTopWindow(sharedEngine.simulatorWindow); child;
             child = GetWindow(child, GW_HWNDNEXT))
            count += IsWindowVisible(child);
        return count;
    };
    Frames(2);
    const int withPanel = shownPanels();
    for (const int keeps : { 1, 0 }) {
        Play(Event("<EVENT.SNAPSHOT FILENAME='closed.snp' IS_KEEPLAYOUT='" + std::to_string(keeps) + "'/>"));
        Frames(6);
        EXPECT_EQ(shownPanels(), keeps ? withPanel : withPanel - 1);
    }
}

TEST_F(Course, TheBackgroundPlaysFirstWhereverItStandsAndStaysToTheEnd)
{
    Play(Segment("first", Say("one")) + Segment(std::string(backgroundSegmentName), Say("behind", false, 300))
        + Segment("last", Say("two")));
    Frames(3);
    EXPECT_EQ(Said(), (Texts { "behind", "one" }));
    Press("TIMTLB", "TBREPT");
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), (Texts { "behind", "two" }));
    ClickOk();
    EXPECT_FALSE(Published().running);
    EXPECT_EQ(Said(), Texts {});
}

TEST_F(Course, ASegmentThatWaitsForAReturnBeginsAfreshWhenPlayComesRoundToIt)
{
    Play(Segment("before", Say("one")) + Segment("asking", Say("two") + Say("three"))
        + Segment("aside", Event("<EVENT.JUMP SEGMENTID='before'/>")));
    ClickOk();
    Frames(2);
    engine.player->Jump({ .segmentId = "aside", .isReturn = true });
    Frames(4);
    ClickOk();
    Frames(2);
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "three" });
}

TEST_F(Course, ALessonsDatabaseCountsWhileItPlaysAlsoBehindAJump)
{
    fs::copy(fs::canonical(folder + "/data/navdb"), lessons + "/abroad", fs::copy_options::recursive);
    auto write = [&](const char* name, const char* database, const std::string& events) {
        Write(name, std::string("<LESSON DATABASE='") + database + "'>" + Segment("s", events) + "</LESSON>");
    };
    write("abroad.xlp", "abroad", Say("there"));
    write("home.xlp", "",
        Event("<EVENT.JUMP FILENAME='abroad.xlp' SEGMENTID='s' IS_RETURN='1'/>") + Say("back"));
    write("lost.xlp", "nowhere", Say("lost"));
    for (const char* name : { "abroad.xlp", "home.xlp" }) {
        PlayFile(name);
        Frames(2);
        EXPECT_EQ(NameOf(ndbSettings.folder), "abroad") << name;
        ClickOk();
        Frames(2);
        EXPECT_EQ(NameOf(ndbSettings.folder), "navdb") << name;
    }
    EXPECT_EQ(Boxes(), Texts {});

    PlayFile("lost.xlp");
    EXPECT_EQ(NameOf(ndbSettings.folder), "navdb");
    EXPECT_EQ(Said(), Texts { "lost" });
    EXPECT_NE(Boxes(), Texts {});
}

TEST_F(Course, AnEndDuringFreePlayLeavesNothingBehind)
{
    Play(Say("wait"));
    Press("TIMTLB", "TBFRPY");
    ASSERT_TRUE(fs::exists(folder + "/tmp/trainer-1/1.snp"));
    Play(Say("next"));
    Frames(3);
    EXPECT_EQ(Said(), Texts { "next" });
    EXPECT_FALSE(Published().freePlay);
    EXPECT_FALSE(fs::exists(folder + "/tmp/trainer-1/1.snp"));
}
