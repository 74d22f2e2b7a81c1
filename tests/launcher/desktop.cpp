// The start-up program itself, on a desktop with a window manager.
#include "tests/platform/desk/xserver.h"

#include <processes.h>

static std::string Output(const std::string& command)
{
    std::string text;
    FILE* pipe = popen((command + " 2>/dev/null").c_str(), "r");
    for (int next; (next = fgetc(pipe)) != EOF;)
        text += char(next);
    pclose(pipe);
    return text.substr(0, text.find_last_not_of('\n') + 1);
}

class OnDesktop : public InFolder {
protected:
    OnDesktop()
    {
        GetDesktopWindow(); // the test itself stays off the desktop
        setenv("LAYER_DESKTOP", "sdl", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        setenv("XDG_CACHE_HOME", folder.c_str(), 1);
        windowManager = StartProgram(
            { "sh", "-c", "exec setpriv --pdeathsig KILL openbox --sm-disable >/dev/null 2>&1" });
        EXPECT_TRUE(Becomes([] { return Has(Output("xprop -root _NET_WORKAREA"), "1280"); }));
        fs::copy_file(TEST_SIMULATION, "TestSimulation.dll");
        fs::copy_file("/bin/sleep", companion);
    }

    ~OnDesktop() override
    {
        if (trainer)
            kill(trainer, SIGTERM), Ended();
    }

    void Launch(SIZE size = { 600, 400 })
    {
        Write("application.cfg",
            "[APPLICATION_WINDOW]\nXOFFSET=0\nTITLE=Trainer\nWIDTH=" + std::to_string(size.cx) + "\nHEIGHT="
                + std::to_string(size.cy) + "\n[LAUNCH_EXTERNAL_APPLICATIONS]\nNUMBEROFAPPLICATIONS=1\n"
                + "[APPLICATION1]\nARGUMENTS=100\nLAUNCH=1\nNAME=" + companion + "\n");
        trainer = StartProgram({ program, "-dll", folder / "TestSimulation.dll" });
    }

    void Start(SIZE size = { 600, 400 })
    {
        Launch(size);
        ASSERT_TRUE(Becomes([&] { return !(host = Visible("Trainer")).empty() && CompanionRuns(); }));
    }

    // Its status, as waitpid gives it.
    int Ended()
    {
        int status = -1;
        waitpid(std::exchange(trainer, 0), &status, 0);
        return status;
    }

    bool CompanionRuns() const
    {
        return std::ranges::count(RunningPrograms(), companion, &RunningProgram::name) > 0;
    }

    void AskToClose()
    {
        Do({ "mousemove", "--window", host, "587", "13", "click", "1" });
        ASSERT_TRUE(Becomes([&] { return !(box = Visible("Warning")).empty(); }));
    }

    static int End(const std::string& name)
    {
        static const HMODULE library = LoadLibraryA(PROGRAM_FOLDER "/reaper.dll");
        return reinterpret_cast<int (*)(const char*)>(GetProcAddress(library, "Reaper"))(name.c_str());
    }

    // Another program of the station, with a window "Station" and one for its tools.
    pid_t StartStation(const std::string& name, const char* savingTime = "2500") // longer than anybody waits
    {
        fs::create_symlink(TEST_STATION, name);
        const pid_t station = StartProgram({ folder / name, savingTime });
        EXPECT_TRUE(Becomes([&] { return !Visible("Station").empty() && !Visible("Tools").empty(); }));
        return station;
    }

    static bool Has(const std::string& text, const char* part) { return text.find(part) != text.npos; }
    static std::string Visible(const std::string& title)
    {
        return Output("xdotool search --onlyvisible --name '^" + title + "$'");
    }

    XServer server;
    const std::string companion = "mate" + std::to_string(getpid());
    std::string program = PROGRAM_FOLDER "/launcher", host, box;
    pid_t trainer = 0, windowManager;
};

// Here the trainer plays another program of the station, in which somebody may have unsaved work.
TEST_F(OnDesktop, AProgramThatIsToEndMayAskItsUserFirst)
{
    const std::string name = "asks" + std::to_string(getpid());
    fs::create_symlink(program, name);
    program = folder / name;
    Start();
    for (int times = 0; times < 2; times++) {
        EXPECT_EQ(End(name), 0);
        EXPECT_FALSE(Visible("Warning").empty());
        EXPECT_EQ(waitpid(trainer, nullptr, WNOHANG), 0);
    }
}

// Also on a station without a window manager, and beside a window that has no close button.
TEST_F(OnDesktop, AProgramThatIsToEndMayGoOnSavingWithoutItsWindow)
{
    kill(windowManager, SIGTERM);
    waitpid(windowManager, nullptr, 0);
    const std::string name = "saves" + std::to_string(getpid());
    const pid_t saves = StartStation(name);
    for (const std::string property : { "WM_TRANSIENT_FOR", "WM_PROTOCOLS" })
        Output("xprop -id " + Visible("Tools") + " -remove " + property);
    for (int times = 0; times < 2; times++)
        EXPECT_EQ(End(name), 0);
    EXPECT_TRUE(Visible("Station").empty());
    int status = -1;
    waitpid(saves, &status, 0);
    EXPECT_EQ(status, 0) << "it and its helper were left alone";
}

TEST_F(OnDesktop, AProgramThatIsOnlyADialogIsAskedToClose)
{
    const std::string name = "dialog" + std::to_string(getpid());
    const pid_t dialog = StartStation(name);
    Output("xprop -id " + Visible("Station") + " -f WM_TRANSIENT_FOR 32x -set WM_TRANSIENT_FOR 0x123");
    End(name);
    EXPECT_TRUE(Visible("Station").empty());
    kill(dialog, SIGKILL);
    waitpid(dialog, nullptr, 0);
}

// Not every window tells whose it is, and another desktop's can't be seen.
TEST_F(OnDesktop, WhatTheUserHasOpenedStaysWhereItCannotBeAsked)
{
    const std::string name = "notes" + std::to_string(getpid());
    const pid_t notes = StartStation(name);
    for (const char* title : { "Station", "Tools" })
        Output("xprop -id " + Visible(title) + " -remove _NET_WM_PID");
    EXPECT_EQ(End(name), 0);
    EXPECT_EQ(waitpid(notes, nullptr, WNOHANG), 0);
    kill(notes, SIGKILL);
    waitpid(notes, nullptr, 0);
}

TEST_F(OnDesktop, WhatATrainerHasLeftEndsAtTheNextStartWhenItHasSaved)
{
    const std::string saving = "saves" + std::to_string(getpid()),
                      hanging = "hangs" + std::to_string(getpid());
    setenv("TRAINER_STARTED_BY", "99999999", true);
    const pid_t saves = StartStation(saving, "1000");
    Do({ "windowactivate", "--sync", Visible("Station"), "key", "alt+F4" });
    EXPECT_TRUE(Becomes([] { return Visible("Station").empty(); }));
    EXPECT_EQ(End(saving), 1);
    int status = -1;
    waitpid(saves, &status, 0);
    EXPECT_EQ(status, 0);

    const pid_t hangs = StartStation(hanging);
    unsetenv("TRAINER_STARTED_BY");
    kill(hangs, SIGSTOP);
    EXPECT_EQ(End(hanging), 1);
    waitpid(hangs, &status, 0);
    EXPECT_EQ(WTERMSIG(status), SIGKILL);
}

TEST_F(OnDesktop, AMinimizedTrainerComesBack)
{
    Start();
    EXPECT_TRUE(Has(Output("xprop -id " + host + " _NET_WM_ICON"), "Icon ("));
    EXPECT_TRUE(Has(Output("xprop -id " + host + " WM_CLASS"), "Trainer"));
    ASSERT_TRUE(Becomes([&] { return server.PixelAt(300, 10) != 0; }));
    Do({ "mousemove", "--window", host, "553", "13", "click", "1" });
    EXPECT_TRUE(Becomes([&] { return Has(Output("xprop -id " + host + " WM_STATE"), "Iconic"); }));
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(300, 10) == 0; }));
    Do({ "windowactivate", host });
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(300, 10) != 0; }));
    AskToClose(); // it takes clicks again
}

TEST_F(OnDesktop, TheQuestionStaysInFrontAndASignalEndsAllInOrder)
{
    Start();
    AskToClose();
    Do({ "mousemove", "--window", host, "20", "380", "click", "1" });
    char boxNumber[20];
    snprintf(boxNumber, sizeof boxNumber, "0x%lx", std::stoul(box));
    EXPECT_TRUE(Has(Output("xprop -id " + box + " WM_TRANSIENT_FOR"), "window id"));
    EXPECT_TRUE(Becomes([&] {
        return Output("xprop -root _NET_CLIENT_LIST_STACKING").ends_with(boxNumber)
            && Output("xdotool getactivewindow") == box;
    }));
    kill(trainer, SIGINT);
    EXPECT_EQ(Ended(), 0);
    EXPECT_FALSE(CompanionRuns());
}

TEST_F(OnDesktop, LosingTheDisplayEndsAllInOrder)
{
    Start();
    kill(trainer, SIGPIPE); // as a picture does that is drawn in that moment
    server.End();
    EXPECT_EQ(Ended(), 0);
    EXPECT_FALSE(CompanionRuns());

    Launch();
    EXPECT_EQ(WEXITSTATUS(Ended()), 1) << "without a display it doesn't run on unseen";
}

TEST_F(OnDesktop, ATallWindowShowsWholeAboveTheTaskBar)
{
    Output("xprop -root -f _NET_WORKAREA 32c -set _NET_WORKAREA 0,30,1280,994");
    Start({ 600, 2000 });
    const std::string place = Output("xwininfo -id " + host);
    EXPECT_TRUE(Has(place, "299x994") && Has(place, "Corners:  +0+30")) << place;
}
