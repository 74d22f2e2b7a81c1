#include "tests/platform/files/folder.h"

class Deliver : public InFolder {
protected:
    // What the build says after it has made this file anew.
    std::string Build(const std::string& name, const std::string& content)
    {
        Write("made/" + name, content);
        fs::last_write_time(
            "made/" + name, fs::file_time_type::clock::now() + std::chrono::seconds(++builds));
        setenv("DELIVER", DELIVER, 1);
        EXPECT_EQ(system("\"$DELIVER\" made program >said"), 0);
        return Read("said");
    }

    int builds = 0;
};

TEST_F(Deliver, NeverReplacesWhatTheUserWrote)
{
    EXPECT_EQ(Build("data/options.dat", "first"), "");
    EXPECT_EQ(Build("data/options.dat", "second"), "");
    EXPECT_EQ(Read("program/data/options.dat"), "second");

    Write("program/data/options.dat", "mine");
    EXPECT_EQ(Build("data/options.dat", "second"), "") << "nothing new was held back";
    EXPECT_EQ(Build("data/options.dat", "third"),
        "Kept your program/data/options.dat; delete it to get the new one.\n");
    EXPECT_EQ(Read("program/data/options.dat"), "mine");

    Write("program/data/my layout.cfg", "saved");
    EXPECT_NE(Build("data/my layout.cfg", "shipped later"), "");
    EXPECT_EQ(Read("program/data/my layout.cfg"), "saved");

    fs::remove("program/data/options.dat");
    EXPECT_EQ(Build("user.cfg", "other"), "");
    EXPECT_EQ(Read("program/data/options.dat"), "third");
}

// The user's own pictures and settings stand in a folder of their own, which the build names first.
TEST_F(Deliver, TakesTheFileOfTheFirstFolderThatHasOne)
{
    Build("data/splash.bmp", "made");
    Write("ready/data/splash.bmp", "own");
    ASSERT_EQ(system("\"$DELIVER\" ready made program"), 0);
    EXPECT_EQ(Read("program/data/splash.bmp"), "own");
    fs::remove("ready/data/splash.bmp");
    ASSERT_EQ(system("\"$DELIVER\" ready made program"), 0);
    EXPECT_EQ(Read("program/data/splash.bmp"), "made");
}
