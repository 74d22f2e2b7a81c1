#include <gtest/gtest.h>

#include <filesystem>
#include <layersound.h>
#include <layertest.h>
#include <random>
#include <vfw.h>
#include <windows.h>

#include "tests/platform/media/loudspeaker.h"
#include "tests/platform/media/tone.h"
#include "tests/temporaryfolder.h"

using namespace Layer;

struct MediaWindow : testing::Test {
    static constexpr int width = 301, height = 200, barMiddle = height - 13;

    MediaWindow()
    {
        StopClock();
        AnswerBoxes(IDOK);
        MoveWindow(player, 0, 0, width, height, TRUE);
    }
    ~MediaWindow() override { DestroyWindow(host); }

    LRESULT Send(UINT message, LPARAM lParam = 0) const { return SendMessageA(player, message, 0, lParam); }
    LRESULT Play(const std::string& file) const
    {
        const LRESULT error = Send(MCIWNDM_OPEN, LPARAM(file.c_str()));
        Send(MCI_PLAY);
        return error;
    }
    int Position() const { return int(Send(MCIWNDM_GETPOSITION)); }

    // Of the film's ground.
    static std::string Hue(int x = width - 3, int y = height - 28)
    {
        WaitUntilIdle();
        const COLORREF pixel = PixelAt(x, y);
        constexpr const char* names[] = { "black", "red", "green", "?", "blue", "?", "?", "white" };
        return names[GetRValue(pixel) / 128 + GetGValue(pixel) / 128 * 2 + GetBValue(pixel) / 128 * 4];
    }

    const TemporaryFolder folder;
    const HWND host = CreateWindowExA(0, "Static", "", WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN | SS_NOTIFY, 0,
        0, 400, 300, nullptr, nullptr, nullptr, nullptr);
    const HWND player = MCIWndCreateA(host, nullptr, 0, nullptr);
};

TEST_F(MediaWindow, PlaysEveryFormatByTheClockToItsVeryEnd)
{
    for (const std::string name :
        { "film.avi", "film.mpg", "film.wmv", "sound.mp2", "sound.mp3", "sound.wma" }) {
        SCOPED_TRACE(name);
        auto expect = [&](const char* hue) { EXPECT_EQ(Hue(), name.starts_with("film") ? hue : "black"); };
        ASSERT_EQ(Play(CLIPS "/" + name), 0);
        const int length = int(Send(MCIWNDM_GETLENGTH));
        EXPECT_NEAR(length, 3000, 100);
        expect("red");
        Advance(950);
        expect("red");
        Advance(150);
        expect("green");
        EXPECT_EQ(SoundsPlaying(), std::vector { CLIPS "/" + name });

        Send(MCI_PAUSE);
        Advance(5000);
        expect("green");
        Send(MCI_RESUME);
        Advance(length - 1101);
        EXPECT_EQ(Position(), length - 1);
        Advance(500);
        EXPECT_EQ(Position(), Send(MCIWNDM_GETEND));
        expect("blue");

        for (auto [time, hue] :
            { std::pair(1500, "green"), { 100, "red" }, { 2900, "blue" }, { 1900, "green" } }) {
            Send(MCI_SEEK, time);
            expect(hue);
        }
    }
    Send(MCI_CLOSE);
    EXPECT_EQ(Send(MCIWNDM_GETLENGTH), 0);
    EXPECT_TRUE(TakeShownBoxes().empty());
}

TEST_F(MediaWindow, AFilmFillsItsWindowAndLeavesAloneWhatLiesOnIt)
{
    const HWND cover = CreateWindowExA(
        0, "Edit", "", WS_CHILD | WS_VISIBLE, 250, 10, 30, 30, host, nullptr, nullptr, nullptr);
    BringWindowToTop(cover);
    Play(CLIPS "/film.avi");
    Advance(1500);
    EXPECT_EQ(Hue(265, 25), "white");
    DestroyWindow(cover);
    Send(MCI_PAUSE);
    EXPECT_EQ(Hue(265, 25), "green");
    EXPECT_EQ(Hue(140, 80), "white");
    MoveWindow(player, 0, 0, 200, 100, TRUE);
    EXPECT_EQ(Hue(140, 20), "green");
    EXPECT_EQ(Hue(90, 20), "white");
}

TEST_F(MediaWindow, ItsBarPausesMovesAndRewinds)
{
    constexpr int playButton = 12, menuButton = 36, sliderStart = 60, sliderEnd = 217;
    Play(CLIPS "/film.avi");
    Advance(500);
    Click(playButton, barMiddle);
    Advance(500);
    EXPECT_EQ(Position(), 500);
    Click(playButton, barMiddle);

    MoveMouse(sliderStart, barMiddle);
    PressButton(VK_LBUTTON, true);
    MoveMouse((sliderStart + sliderEnd) / 2, 20);
    Advance(1000);
    EXPECT_NEAR(Position(), 1500, 60) << "it stands while the thumb is held";
    PressButton(VK_LBUTTON, false);
    Advance(1000);
    EXPECT_NEAR(Position(), 2500, 60);

    MoveMouse(menuButton, barMiddle);
    for (bool isDown : { true, false })
        PressButton(VK_LBUTTON, isDown);
    TypeKey('R');
    Advance(1000);
    EXPECT_EQ(Position(), 0);
    EXPECT_EQ(Hue(), "red");
}

TEST_F(MediaWindow, SaysWhatItCannotPlayAndSurvivesDamage)
{
    ReplaceWholeFile(folder + "/real.avi", ReadWholeFile(CLIPS "/film.avi").value());
    ReplaceWholeFile(folder + "/list.avi", "ffconcat version 1.0\nfile real.avi\n");
    EXPECT_EQ(Play(folder + "/list.avi"), MCIERR_INVALID_FILE) << "a play list opens no other file";
    EXPECT_EQ(Play(folder), MCIERR_FILE_NOT_FOUND);
    const std::vector<ShownBox> boxes = TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[1].text, "Can't play " + folder + "\nThe file was not found.");
    EXPECT_GE(Position(), Send(MCIWNDM_GETEND)) << "nobody waits for it";

    std::mt19937 random(1);
    int played = 0;
    for (const auto& entry : std::filesystem::directory_iterator(CLIPS)) {
        for (int round = 0; round < 8; round++) {
            std::string bytes = ReadWholeFile(entry.path()).value();
            bytes.resize(bytes.size() / 2 + random() % (bytes.size() / 8));
            for (int count = 0; count < 10; count++)
                bytes[random() % (round % 2 ? 600 : bytes.size())] = char(random());
            ReplaceWholeFile(folder + "/damaged", bytes);
            played += Play(folder + "/damaged") == 0;
            const LRESULT length = Send(MCIWNDM_GETLENGTH);
            EXPECT_LT(length, 70'000) << entry;
            Advance(1000);
            Send(MCI_SEEK, length);
            WaitUntilIdle();
        }
    }
    EXPECT_GT(played, 25);
}

TEST_F(MediaWindow, PackedSoundIsHeardFromWhereItStands)
{
    const Loudspeaker heard(folder + "/heard");
    Send(MCIWNDM_OPEN, LPARAM(CLIPS "/film.wmv"));
    Send(MCI_SEEK, 2050);
    Send(MCI_PLAY);
    WaitUntilIdle();
    for (int tries = 0; tries < 3000 && heard.GreatestStrength(1200) < 0.3; tries++)
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_GT(heard.GreatestStrength(1200), 0.3);
    EXPECT_LT(heard.GreatestStrength(800), 0.02);
}

// The test runs once more, on a copy of the layer that has no module beside it.
TEST_F(MediaWindow, WithoutTheCodecsWavesPlayAndTheBoxNamesThePackages)
{
    ReplaceWholeFile(folder + "/plain.wav", ToneFile(100));

    std::filesystem::create_symlink(PROGRAM_FOLDER "/libplatform.so", folder + "/libplatform.so");
    setenv("LD_LIBRARY_PATH", folder.c_str(), true);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto playFilm = [&] {
        Play(CLIPS "/film.avi");
        fputs(TakeShownBoxes().at(0).text.c_str(), stderr);
        const bool playsWave = Play(folder + "/plain.wav") == 0;
        std::filesystem::remove_all(folder.c_str());
        _exit(playsWave ? 0 : 1);
    };
    EXPECT_EXIT(playFilm(), testing::ExitedWithCode(0), "libavformat, libavcodec");
    unsetenv("LD_LIBRARY_PATH");
}
