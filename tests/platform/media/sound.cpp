#include <gtest/gtest.h>

#include <layersound.h>
#include <layertest.h>
#include <mmsystem.h>
#include <random>
#include <windows.h>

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

// The output's driver "disk" writes what a loudspeaker would get, in real time.
TEST_F(Sounds, ReachTheOutputMixedAndAtTheirPitch)
{
    const std::string heardFile = folder + "/heard";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heardFile.c_str(), 1);
    MCIDEVICEID device;
    ASSERT_EQ(Open(Save("high.wav", ToneFile(50, 1000, 48000, 8, 2)), device), 0u);
    mciSendCommandA(device, MCI_PLAY, MCI_DGV_PLAY_REPEAT, 0);
    PlaySoundA(Save("low.wav", ToneFile(50, 440)).c_str(), nullptr, SND_ASYNC | SND_LOOP);

    constexpr int rate = 44100, frames = rate / 10;
    auto strength = [&](int pitch) { // in the last tenth of a second, as a share of the greatest loudness
        std::string heard = ReadWholeFile(heardFile).value_or("");
        if (heard.size() < 4 * frames)
            return 0.0;
        const auto* samples
            = reinterpret_cast<const int16_t*>(heard.data()) + (heard.size() / 4 - frames) * 2;
        double sine = 0, cosine = 0;
        for (int i = 0; i < frames; i++) {
            sine += samples[2 * i] * std::sin(2 * M_PI * pitch * i / rate);
            cosine += samples[2 * i] * std::cos(2 * M_PI * pitch * i / rate);
        }
        return std::hypot(sine, cosine) * 2 / frames / 32768;
    };
    auto comesTo = [&](int pitch, double wanted) {
        for (int tries = 0; tries < 3000; tries++, Sleep(20)) {
            if (std::abs(strength(pitch) - wanted) < 0.02)
                return true;
        }
        return false;
    };
    ASSERT_TRUE(comesTo(440, 0.5) && comesTo(1000, 0.5));
    PlaySoundA(nullptr, nullptr, 0);
    EXPECT_TRUE(comesTo(440, 0) && comesTo(1000, 0.5));
    mciSendCommandA(device, MCI_CLOSE, 0, 0);
}
