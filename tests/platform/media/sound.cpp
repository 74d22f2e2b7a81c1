#include <gtest/gtest.h>

#include <layersound.h>
#include <layertest.h>
#include <mmsystem.h>
#include <random>
#include <windows.h>

#include "tests/platform/media/loudspeaker.h"
#include "tests/platform/media/tone.h"
#include "tests/temporaryfolder.h"

using namespace Layer;
using Names = std::vector<std::string>;

struct Sounds : testing::Test {
    std::string Save(const char* name, const std::string& contents)
    {
        ReplaceWholeFile(folder + "/" + name, contents);
        return folder + "/" + name;
    }

    static MCIERROR Open(const std::string& path, MCIDEVICEID& device, const char* type = "WaveAudio")
    {
        MCI_OPEN_PARMSA open { .lpstrDeviceType = type, .lpstrElementName = path.c_str() };
        MCIERROR error = mciSendCommandA(0, MCI_OPEN, MCI_OPEN_TYPE | MCI_OPEN_ELEMENT, DWORD_PTR(&open));
        device = open.wDeviceID;
        return error;
    }

    TemporaryFolder folder;
};

TEST_F(Sounds, LastAsLongAsTheirFilesByTheLayersClock)
{
    StopClock();
    const std::string first = Save("first.wav", ToneFile(500)),
                      second = Save("second.wav", ToneFile(300, 440, 22050, 24, 2));
    MCIDEVICEID device;
    ASSERT_EQ(Open(second, device), 0u);
    EXPECT_TRUE(PlaySoundA(second.c_str(), nullptr, SND_ASYNC | SND_LOOP));
    EXPECT_TRUE(PlaySoundA(first.c_str(), nullptr, SND_ASYNC)) << "in the place of the loop";
    EXPECT_EQ(mciSendCommandA(device, MCI_PLAY, 0, 0), 0u);
    MessageBeep(0);
    EXPECT_EQ(SoundsPlaying(), (Names { first, second, "beep" }));
    Advance(299);
    EXPECT_EQ(SoundsPlaying(), (Names { first, second }));
    Advance(1);
    EXPECT_EQ(SoundsPlaying(), Names { first });

    DWORD before = GetTickCount();
    EXPECT_TRUE(PlaySoundA(second.c_str(), nullptr, SND_SYNC));
    EXPECT_EQ(GetTickCount() - before, 300u);
    EXPECT_EQ(SoundsPlaying(), Names {});
    EXPECT_EQ(mciSendCommandA(device, MCI_CLOSE, 0, 0), 0u);
    EXPECT_EQ(mciSendCommandA(device, MCI_PLAY, 0, 0), DWORD(MCIERR_INVALID_DEVICE_ID));
}

TEST_F(Sounds, BadFilesAreRefusedWithAReason)
{
    StopClock();
    MCIDEVICEID device;
    EXPECT_EQ(Open(folder + "/none.wav", device), DWORD(MCIERR_FILE_NOT_FOUND));
    EXPECT_EQ(Open(Save("text.wav", "RIFF....WAVE"), device), DWORD(MCIERR_INVALID_FILE));
    EXPECT_EQ(Open(Save("good.wav", ToneFile(10)), device, "sequencer"), DWORD(MCIERR_INVALID_DEVICE_NAME));
    char text[100];
    EXPECT_TRUE(mciGetErrorStringA(MCIERR_FILE_NOT_FOUND, text, sizeof text));
    EXPECT_STREQ(text, "The file was not found.");
    EXPECT_FALSE(PlaySoundA("none.wav", nullptr, SND_ASYNC | SND_NODEFAULT));
    EXPECT_EQ(SoundsPlaying(), Names {});

    std::mt19937 random(1);
    int played = 0;
    for (int round = 0; round < 300; round++) {
        std::string file = ToneFile(5).substr(0, 30 + random() % 120);
        file[12 + random() % (std::min<size_t>(file.size(), 54) - 12)] = char(random());
        played += PlaySoundA(Save("damaged.wav", file).c_str(), nullptr, SND_ASYNC | SND_NODEFAULT);
    }
    EXPECT_TRUE(played > 0 && played < 300) << played;
}

TEST_F(Sounds, ADeviceTellsItsPositionAndKeepsItOverAPause)
{
    StopClock();
    for (const std::string& file : { Save("plain.wav", ToneFile(3000)), std::string(CLIPS "/sound.wav") }) {
        MCIDEVICEID device;
        ASSERT_EQ(Open(file, device), 0u) << file;
        auto status = [&](DWORD item) {
            MCI_STATUS_PARMS parameters = { .dwItem = item };
            EXPECT_EQ(mciSendCommandA(device, MCI_STATUS, MCI_STATUS_ITEM, DWORD_PTR(&parameters)), 0u);
            return int(parameters.dwReturn);
        };
        auto after = [&](UINT command, int milliseconds) {
            EXPECT_EQ(mciSendCommandA(device, command, 0, 0), 0u);
            Advance(milliseconds);
            return std::pair(status(MCI_STATUS_POSITION), SoundsPlaying());
        };
        const int length = status(MCI_STATUS_LENGTH);
        EXPECT_NEAR(length, 3000, 50);
        EXPECT_EQ(after(MCI_RESUME, 100), std::pair(0, Names {})) << "it was never paused";
        EXPECT_EQ(after(MCI_PLAY, 700), std::pair(700, Names { file }));
        EXPECT_EQ(after(MCI_PAUSE, 5000), std::pair(700, Names {}));
        EXPECT_EQ(after(MCI_RESUME, 2000), std::pair(2700, Names { file }));
        EXPECT_EQ(after(MCI_RESUME, 400), std::pair(length, Names {}));
        after(MCI_PAUSE, 0);
        EXPECT_EQ(after(MCI_RESUME, 100), std::pair(length, Names {})) << "what is over doesn't begin again";
        mciSendCommandA(device, MCI_CLOSE, 0, 0);
    }
}

TEST_F(Sounds, ReachTheOutputMixedAndAtTheirPitch)
{
    const Loudspeaker heard(folder + "/heard");
    MCIDEVICEID device;
    ASSERT_EQ(Open(Save("high.wav", ToneFile(50, 1000, 48000, 8, 2)), device), 0u);
    mciSendCommandA(device, MCI_PLAY, MCI_DGV_PLAY_REPEAT, 0);
    PlaySoundA(Save("low.wav", ToneFile(50, 440)).c_str(), nullptr, SND_ASYNC | SND_LOOP);

    ASSERT_TRUE(heard.ComesTo(440, 0.5) && heard.ComesTo(1000, 0.5));
    PlaySoundA(nullptr, nullptr, 0);
    EXPECT_TRUE(heard.ComesTo(440, 0) && heard.ComesTo(1000, 0.5));
    mciSendCommandA(device, MCI_CLOSE, 0, 0);
}
