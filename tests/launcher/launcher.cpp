#include "launcher/launcher.h"

#include "tests/launcher/loaded/simulation.h"
#include "tests/platform/files/folder.h"

#include <layertest.h>

// The whole start-up program on a thread of its own, with a simulation that does what the test says.
class Launcher : public InFolder {
protected:
    Launcher()
    {
        Layer::StopClock();
        Layer::AnswerBoxes(IDYES);
        fs::copy_file(TEST_SIMULATION, "TestSimulation.dll");
        for (const char* library : { "bootscreen.dll", "hotaid.dll" })
            fs::copy_file(fs::path(PROGRAM_FOLDER) / library, library);
        Write("application.cfg", "[APPLICATION_WINDOW]\nWIDTH=400\nHEIGHT=300\nXOFFSET=20\nTITLE=Trainer\n");
        simulation = LoadLibraryA(".\\TestSimulation.dll");
        control = reinterpret_cast<GetTestSimulation*>(GetProcAddress(simulation, "Control"))();
    }
    ~Launcher() override { FreeLibrary(simulation); }

    HANDLE Start(const std::string& commandLine)
    {
        struct Job {
            std::string commandLine;
            static DWORD Do(LPVOID self)
            {
                std::unique_ptr<Job> job(static_cast<Job*>(self));
                return DWORD(CLauncher(GetModuleHandleA(nullptr)).Run(job->commandLine));
            }
        };
        HANDLE thread = CreateThread(nullptr, 0, Job::Do, new Job { commandLine }, 0, nullptr);
        Layer::Advance(100);
        return thread;
    }

    HANDLE Start() { return Start("-dll \"" + Shown() + "\\TestSimulation.dll\" PATH_NDB=.\\nav"); }

    // Its exit code; -1 while it runs.
    static int End(HANDLE thread)
    {
        Layer::Advance(100);
        DWORD exitCode = 0;
        GetExitCodeThread(thread, &exitCode);
        return exitCode == STILL_ACTIVE ? -1 : int(exitCode);
    }

    static std::string TakeBox()
    {
        std::vector<Layer::ShownBox> boxes = Layer::TakeShownBoxes();
        return boxes.size() == 1 ? boxes[0].text : std::to_string(boxes.size()) + " boxes";
    }

    static HWND Host() { return FindWindowA("WinExeWrapper", nullptr); }

    HMODULE simulation;
    TestSimulation* control;
};

TEST_F(Launcher, ItRunsUntilTheUserAgreesToEnd)
{
    HANDLE launcher = Start();
    ASSERT_TRUE(Host());
    EXPECT_TRUE(IsWindowVisible(Host())) << "there is no splash";
    RECT place;
    GetWindowRect(Host(), &place);
    EXPECT_EQ(place.left, 20);
    EXPECT_EQ(place.right - place.left, 400);
    EXPECT_EQ(control->size.cy, 300);
    EXPECT_NE(control->commandLine.find("PATH_NDB=.\\nav"), std::string::npos);
    EXPECT_EQ(GetParent(control->window), Host());
    SetFocus(Host());
    Layer::TypeKey('A');
    EXPECT_EQ(control->keys, 1) << "keys go on to the simulation";

    Layer::AnswerBoxes(IDNO);
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), -1);
    EXPECT_EQ(TakeBox(), "Are you sure you want to exit?");
    Layer::AnswerBoxes(IDYES);
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
    EXPECT_EQ(control->stops, 1);
    EXPECT_FALSE(Host());
}

TEST_F(Launcher, TheSimulationMayStayWithWhatIsUnsaved)
{
    HANDLE launcher = Start();
    control->isUnsaved = true;
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), -1);
    EXPECT_EQ(control->stops, 0);
    control->isUnsaved = false;
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
}

TEST_F(Launcher, ItEndsWithTheSimulationsWindow)
{
    HANDLE launcher = Start();
    PostMessageA(control->window, WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 0u);
}

TEST_F(Launcher, ASecondStartIsRefused)
{
    HANDLE first = Start();
    EXPECT_EQ(End(Start("-dll " + Shown() + "\\TESTSIMULATION.DLL -v")), 0);
    EXPECT_EQ(TakeBox(), "Application is already running.");
    EXPECT_EQ(End(first), -1) << "the first one goes on";
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(first), 0);
}

TEST_F(Launcher, AFailedStartSaysSo)
{
    EXPECT_EQ(End(Start("-dll " + Shown() + "\\missing.dll")), 1);
    std::string path = Shown() + "\\missing.dll";
    std::transform(path.begin(), path.end(), path.begin(), tolower);
    EXPECT_EQ(TakeBox(), "File " + path + " was not found!");

    EXPECT_EQ(End(Start("")), 1);
    EXPECT_EQ(Layer::TakeShownBoxes().back().text, "File kest.dll was not found!") << "none is configured";

    HANDLE launcher = Start();
    DWORD thread = GetWindowThreadProcessId(control->window, nullptr);
    control->window = nullptr; // the end is not seen as that of its window
    PostThreadMessageA(thread, WM_QUIT, 0, 0);
    Layer::Advance(1000);
    EXPECT_EQ(End(launcher), 1);
    EXPECT_TRUE(TakeBox().starts_with("The trainer has stopped because of an error."));
}

TEST_F(Launcher, WithoutItsFileItHasTheWholeScreen)
{
    fs::remove("application.cfg");
    HANDLE launcher = Start();
    EXPECT_EQ(TakeBox(), "The option file " + Shown() + "\\application.cfg was not found.\n");
    RECT place;
    GetWindowRect(Host(), &place);
    EXPECT_EQ(place.right, GetSystemMetrics(SM_CXSCREEN));
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
}

TEST_F(Launcher, ItsFileMayLieInTheRootOfADrive)
{
    fs::create_directories("drives/c");
    fs::rename("TestSimulation.dll", "drives/c/TestSimulation.dll");
    Write("drives/c/application.cfg", "[APPLICATION_WINDOW]\nWIDTH=320\n");
    HANDLE launcher = Start("-dll C:\\TestSimulation.dll");
    ASSERT_TRUE(Host());
    RECT place;
    GetWindowRect(Host(), &place);
    EXPECT_EQ(place.right - place.left, 320);
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
}

TEST_F(Launcher, F4OpensTheSimulationsTimes)
{
    HANDLE launcher = Start();
    SetForegroundWindow(Host());
    Layer::TypeKey(VK_F4);
    Layer::Advance(100);
    HWND times = FindWindowA("Hotaid", nullptr);
    ASSERT_TRUE(times);
    RECT inside;
    GetClientRect(times, &inside);
    POINT edge = { inside.right - 1, 0 };
    ClientToScreen(times, &edge);
    for (int y = 0; y < inside.bottom; y++)
        ASSERT_EQ(Layer::PixelAt(edge.x, edge.y + y), RGB(255, 255, 255)) << "no column is cut off";
    PostMessageA(Host(), WM_CLOSE, 0, 0);
    EXPECT_EQ(End(launcher), 0);
    EXPECT_FALSE(FindWindowA("Hotaid", nullptr));
}
