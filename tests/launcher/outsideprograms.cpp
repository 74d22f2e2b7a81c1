#include "launcher/outsideprograms.h"

#include "tests/platform/files/folder.h"

#include <unistd.h>

class OutsidePrograms : public InFolder { };

TEST_F(OutsidePrograms, TheFileListsThem)
{
    COptionFile file("application.cfg");
    file.Parse("[LAUNCH_EXTERNAL_APPLICATIONS]\nNUMBEROFAPPLICATIONS=2000000000\n"
               "[APPLICATION1]\nNAME=tools\\Map.exe\nARGUMENTS=-a \"b c\"\nLAUNCH=1\n"
               "[APPLICATION3]\nNAME=tools/radio\nLAUNCH=2\n"
               "[APPLICATION4]\nNAME=\"a\" & \"b\"\n");
    CReaperLibrary reaper;
    reaper.ReadApplications(file);
    ASSERT_EQ(reaper.applications.size(), 2u);
    EXPECT_EQ(reaper.applications[0].processName, "Map.exe");
    EXPECT_TRUE(reaper.applications[0].launches);
    EXPECT_EQ(reaper.applications[1].processName, "tools/radio");
    EXPECT_FALSE(reaper.applications[1].launches);
}

// Their names hold this process's number: nobody else's program may be ended.
TEST_F(OutsidePrograms, TheyAreEndedAtStartAndAtShutdownAndRunBetween)
{
    std::string map = "Map" + std::to_string(getpid()), radio = "Radio" + std::to_string(getpid());
    fs::create_directory("tools");
    for (const std::string& name : { map, radio })
        fs::copy_file("/bin/sleep", "tools/" + name + ".exe");
    CReaperLibrary reaper;
    ASSERT_TRUE(reaper.Load(PROGRAM_FOLDER "/reaper.dll"));
    reaper.applications = { { "Tools\\" + map + ".exe", map + ".exe", "60", true },
        { "tools\\" + radio + ".exe", radio, "60", false } };
    reaper.Start(nullptr, 0);
    reaper.Stop(); // the shutdown may come at once
    EXPECT_EQ(reaper.applications[0].killResult, 1) << "it ran";
    EXPECT_EQ(reaper.applications[1].killResult, 0) << "it was not started";
}
