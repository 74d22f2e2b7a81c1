#include <gtest/gtest.h>

#include "kest/display/sound/sound.h"
#include "tests/platform/media/tone.h"
#include "tests/temporaryfolder.h"

#include <layersound.h>
#include <layertest.h>

using Names = std::vector<std::string>;

struct DisplaySound : testing::Test {
    DisplaySound()
    {
        Layer::StopClock();
        for (const char* name : { "/tone.wav", "/chime.wav" })
            ReplaceWholeFile(folder + name, ToneFile(200));
    }
    ~DisplaySound() { UnloadSoundLibrary(); }

    void ExpectLoopPlaysUntilItIsStopped()
    {
        EXPECT_FALSE(PlaySoundFile("missing", false, 0, 0));
        EXPECT_TRUE(PlaySoundFile("tone", true, 0, 0));
        Layer::Advance(60'000);
        EXPECT_EQ(Layer::SoundsPlaying(), Names { folder + "\\tone.wav" });
        EXPECT_TRUE(StopSoundFile("tone"));
        EXPECT_EQ(Layer::SoundsPlaying(), Names {});
    }

    TemporaryFolder folder;
};

TEST_F(DisplaySound, TheLibraryPlaysSeveralAtOnceAndFallsSilentWhenItIsFreed)
{
    LoadSoundLibrary(PROGRAM_FOLDER, nullptr);
    EXPECT_EQ(InitSound(folder.c_str(), 0, 7), 1);
    ExpectLoopPlaysUntilItIsStopped();
    PlaySoundFile("tone", true, 0, 0);
    PlaySoundFile("chime", false, 0, 0);
    EXPECT_EQ(Layer::SoundsPlaying().size(), 2u);
    Layer::Advance(200);
    EXPECT_EQ(Layer::SoundsPlaying().size(), 1u);
    UnloadSoundLibrary();
    EXPECT_EQ(Layer::SoundsPlaying(), Names {});
}

TEST_F(DisplaySound, WithoutTheLibraryTheSystemPlays)
{
    EXPECT_EQ(LoadSoundLibrary(folder.c_str(), nullptr), 1);
    InitSound(folder.c_str(), 0, SoundByWavePlayback);
    ExpectLoopPlaysUntilItIsStopped();

    InitSound(folder.c_str(), 0, SoundByWaveDevice);
    EXPECT_FALSE(PlaySoundFile("tone", false, 0, 0)) << "the device gets the bare name";
    EXPECT_TRUE(PlaySoundFile((folder + "/tone.wav").c_str(), false, 0, 0));
    EXPECT_TRUE(PlaySoundFile((folder + "/chime.wav").c_str(), false, 0, 0));
    EXPECT_TRUE(StopSoundFile("chime"));
    EXPECT_EQ(Layer::SoundsPlaying(), Names { folder + "/chime.wav" });
}
