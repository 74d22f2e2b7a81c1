#include "outside/reel/reel.h"

#include <gtest/gtest.h>
#include <random>

static const std::string sample
    = "# A passage\r\nreel 320 240\r\npaper 1 2 3\nvariable course 360\n"
      "text 160 8 18 255 255 0 center Course  $course$ \n\n"
      "frame 500 in side\\far.png\n"
      "frame 0\n\tlabel over the station\nset flag FROM\ntext -1 2 3 4 5 6 right x\nstop";

TEST(ReelReader, TakesEveryStatement)
{
    const Reel reel = ReadReel(sample);
    ASSERT_EQ(reel.frames.size(), 2) << reel.damage;
    EXPECT_EQ(reel.paper, RGB(1, 2, 3));
    EXPECT_EQ(reel.variables, (decltype(reel.variables) { { "course", "360" }, { "flag", "" } }));
    EXPECT_EQ(reel.texts.at(0).text, "Course  $course$");
    EXPECT_EQ(reel.frames[0].picture, "in side\\far.png");
    EXPECT_FALSE(reel.frames[0].stops);
    const ReelFrame& last = reel.frames[1];
    EXPECT_EQ(last.label, "over the station");
    EXPECT_EQ(last.settings.at(0).value, "FROM");
    EXPECT_EQ(last.texts.at(0).alignment, TA_RIGHT);
    EXPECT_TRUE(last.stops);
}

TEST(ReelReader, NamesTheLineThatIsWrong)
{
    for (const char* line :
        { "frame 1 ..\\secret.png", "frame 1 /secret.png", "frame 1 \\secret.png", "frame 1 c:secret.png",
            "frame -1", "frame 1x", "frame 99999999999", "paper 0 0 256", "paper 0 0 0 0", "reel 1 1",
            "label a,b", "set", "text 0 0 0 0 0 0 left x", "text 0 0 9 0 0 0 up x", "play" }) {
        const Reel reel = ReadReel("reel 10 10\nframe 1\n" + std::string(line));
        EXPECT_EQ(reel.damage, "Line 3 of the reel is wrong.") << line;
        EXPECT_TRUE(reel.frames.empty());
    }
    EXPECT_EQ(ReadReel("reel 4097 1\nframe 1").damage, "Line 1 of the reel is wrong.");
    EXPECT_EQ(ReadReel("reel 1 1\nstop").damage, "Line 2 of the reel is wrong.");
    EXPECT_EQ(ReadReel("reel 1 1").damage, "The reel has no frame.");
    EXPECT_EQ(ReadReel("\x01\x02 anything else").damage, "");

    std::string endless = "reel 1 1\n";
    for (int frame = 0; frame <= 10'000; frame++)
        endless += "frame 1\n";
    EXPECT_EQ(ReadReel(endless).damage, "Line 10002 of the reel is wrong.");
}

TEST(ReelReader, GivesNoHalfReelOfADamagedFile)
{
    std::mt19937 random;
    for (int copy = 0; copy < 3000; copy++) {
        std::string damaged = sample.substr(0, copy % 3 ? sample.size() : random() % sample.size() + 1);
        damaged[random() % damaged.size()] = char(random());
        const Reel reel = ReadReel(damaged);
        EXPECT_TRUE(reel.frames.empty() || (reel.width > 0 && reel.height > 0 && reel.damage.empty()))
            << damaged;
    }
}
