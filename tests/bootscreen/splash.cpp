#include "launcher/outsidelibraries.h"

#include "tests/launcher/loaded/simulation.h"
#include "tests/platform/files/folder.h"
#include "tests/platform/user/stage.h"

#include <cmath>
#include <commctrl.h>

// The splash library as the start-up program uses it, over a simulation that does what the test says.
class Splash : public InFolder {
protected:
    Splash()
    {
        Layer::StopClock();
        fs::create_directory("My.Options");
        WritePicture("My.Options/White.bmp", 280, 90, 0xFF);
        Write("My.Options/bootscreen.dat",
            "[BOOT_SCREEN]\nBACKGROUND=white\n[MODULEDISPLAY]\nVISIBLE=1\nX=10\nY=20\n"
            "[PROGRESSBAR]\nX=10\nY=5\nW=200\nH=12\n");
        host = Open(WS_POPUP, { 0, 0, 50, 50 }, nullptr,
            [&](HWND, UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
                if (message != WM_CLOSE)
                    return {};
                closeRequests++;
                return 0;
            });
        control = reinterpret_cast<GetTestSimulation*>(GetProcAddress(simulation, "Control"))();
        splash.Load(PROGRAM_FOLDER "/bootscreen.dll");
        control->progress = 0.5;
        control->moduleName = "CSAERO";
    }
    ~Splash() override
    {
        splash.Stop();
        splash.Free();
        FreeLibrary(simulation);
        DestroyWindow(host);
    }

    void WritePicture(const fs::path& path, int width, int height, int gray)
    {
        int rowBytes = (width * 3 + 3) / 4 * 4, size = rowBytes * height;
        BITMAPINFOHEADER info = { 40, width, height, 1, 24, 0, DWORD(size), 0, 0, 0, 0 };
        int head[] = { 54 + size, 0, 54 };
        Write(path,
            "BM" + std::string(reinterpret_cast<char*>(head), sizeof head)
                + std::string(reinterpret_cast<char*>(&info), sizeof info) + std::string(size, char(gray)));
    }

    void Start(const std::string& folders)
    {
        splash.SetApplication(TEST_SIMULATION, nullptr);
        splash.SetApplicationTitle("Trainer");
        splash.SetOptionFolders(folders);
        splash.Start(host, SW_SHOW);
        Layer::Advance(30);
    }

    static HWND Window() { return FindWindowA("BootScreen", nullptr); }
    static LRESULT BarPosition()
    {
        return SendMessageA(FindWindowExA(Window(), nullptr, "msctls_progress32", nullptr), PBM_GETPOS, 0, 0);
    }

    CBootScreenLibrary splash;
    const HMODULE simulation = LoadLibraryA(TEST_SIMULATION);
    TestSimulation* control;
    HWND host;
    int closeRequests = 0;
};

TEST_F(Splash, ItFollowsTheInitialisationAndHandsOver)
{
    Start(Shown() + "\\none," + Shown() + "\\my.options");
    ASSERT_TRUE(Window());
    EXPECT_FALSE(IsWindowVisible(host));
    struct {
        double progress;
        int shown;
    } cases[] = { { 0.999, 99 }, { 1.2, 100 }, { -0.5, 0 }, { NAN, 0 }, { 0.5, 50 } };
    for (auto& [progress, shown] : cases) {
        control->progress = progress;
        Layer::Advance(20);
        EXPECT_EQ(BarPosition(), shown) << progress;
    }
    Layer::SavePicture("splash.png");
    control->ready = true;
    Layer::Advance(20);
    EXPECT_TRUE(IsWindowVisible(host));
    EXPECT_FALSE(Window());
    EXPECT_FALSE(splash.IsRunning());
    EXPECT_EQ(closeRequests, 0);
}

TEST_F(Splash, ALongNameLeavesNothingBehind)
{
    Start("my.options");
    auto darkPixels = [] {
        Layer::Advance(20);
        RECT place;
        GetWindowRect(Window(), &place);
        int count = 0;
        for (int y = place.top + 18; y < place.top + 34; y++) {
            for (int x = place.left + 150; x < place.right - 2; x++)
                count += (Layer::PixelAt(x, y) & 0xFF) < 230;
        }
        return count;
    };
    control->moduleName = "a module with a very long name";
    EXPECT_GT(darkPixels(), 20);
    control->moduleName = "X";
    EXPECT_EQ(darkPixels(), 0);
}

TEST_F(Splash, ItsTextsAreGreyAndItsTitleBlue)
{
    Start("my.options");
    std::map<COLORREF, int> colors;
    RECT place;
    GetWindowRect(Window(), &place);
    for (int y = place.top + 2; y < place.bottom - 2; y++) {
        for (int x = place.left + 2; x < place.right - 2; x++)
            colors[Layer::PixelAt(x, y)]++;
    }
    EXPECT_GT(colors[RGB(152, 152, 152)], 5);
    EXPECT_GT(colors[RGB(0, 0, 255)], 20);
}

TEST_F(Splash, ItsTextsAreReadOnAPictureOfTheirOwnGrey)
{
    WritePicture("My.Options/White.bmp", 280, 90, 152);
    Start("my.options");
    RECT place;
    GetWindowRect(Window(), &place);
    EXPECT_EQ(Layer::PixelAt(place.left + 2, place.top + 2), RGB(152, 152, 152));
    EXPECT_EQ(Layer::PixelAt(place.left + 12, place.top + 22), RGB(255, 255, 255));
}

// Such as the dialog of the option editor.
TEST_F(Splash, WhatOpensNextStandsAboveIt)
{
    splash.SetApplication(TEST_SIMULATION, nullptr);
    splash.SetOptionFolders("my.options");
    splash.Start(host, SW_SHOW);
    EXPECT_TRUE(IsWindowVisible(Window()));
}

TEST_F(Splash, ClosingItEarlyClosesTheTrainer)
{
    Start("my.options\\bootscreen.dat");
    ASSERT_TRUE(Window());
    PostMessageA(Window(), WM_CLOSE, 0, 0);
    Layer::WaitUntilIdle();
    EXPECT_EQ(closeRequests, 1);
    EXPECT_FALSE(splash.IsRunning());
}

TEST_F(Splash, EndedByItsCallerItLeavesTheTrainerOpen)
{
    Start("my.options\\any.txt"); // a file that names the folder
    ASSERT_TRUE(Window());
    splash.Stop();
    Layer::WaitUntilIdle();
    EXPECT_FALSE(Window());
    EXPECT_EQ(closeRequests, 0);

    const HMODULE library = LoadLibraryA(PROGRAM_FOLDER "/bootscreen.dll");
    reinterpret_cast<int (*)(HWND, int)>(GetProcAddress(library, "Run"))(host, SW_SHOW); // no new options
    FreeLibrary(library);
    Layer::Advance(30);
    EXPECT_FALSE(Window());
    EXPECT_TRUE(IsWindowVisible(host));
}

TEST_F(Splash, OneStandsAtATimeAndEachShowsItsTexts)
{
    auto darkPixels = [] {
        RECT place;
        GetWindowRect(Window(), &place);
        int count = 0;
        for (int y = place.top + 2; y < place.bottom - 2; y++) {
            for (int x = place.left + 2; x < place.right - 2; x++)
                count += (Layer::PixelAt(x, y) & 0xFF) < 230;
        }
        return count;
    };
    Start("my.options");
    const int shown = darkPixels();
    splash.Start(host, SW_SHOW);
    Layer::Advance(30);
    splash.Stop();
    Layer::WaitUntilIdle();
    EXPECT_FALSE(Window());

    Start("my.options");
    EXPECT_EQ(darkPixels(), shown);
}

TEST_F(Splash, WithoutAPictureTheMainWindowShowsAtOnce)
{
    struct {
        const char *folders, *options;
    } cases[] = { { "", "" }, { "none", "" }, { "broken", "[BOOT_SCREEN]\nBACKGROUND=missing\n" },
        { "broken", "" } };
    for (auto& [folders, options] : cases) {
        Write("broken/bootscreen.dat", options);
        ShowWindow(host, SW_HIDE);
        Start(folders);
        EXPECT_TRUE(IsWindowVisible(host)) << folders << options;
        EXPECT_FALSE(Window());
    }
}
