#include "kest/main/core/lmsbridge.h"
#include "platform/user/input.h"
#include "tests/kest/main/shell/host.h"

#include <ownfolder.h>

TEST_F(Host, RunsAFrameEvery100MsUntilItIsStopped)
{
    Start();
    ASSERT_TRUE(IsRunning());
    double fraction = 0;
    char name[255];
    EXPECT_TRUE((Call<bool(double*, char*)>("RtxGetInitProgress", &fraction, name)));
    EXPECT_EQ(fraction, 1);
    const std::string lastInitialised = name;
    EXPECT_STREQ(Call<const char*()>("GetApplicationTitle"), "Trainer");

    RECT client;
    GetClientRect(MainWindow(), &client);
    EXPECT_EQ(client.right, 1024);
    EXPECT_EQ(client.bottom, 768);

    Layer::Advance(60000);
    double period, last, average, longest;
    Call<void(double*, double*, double*, double*)>(
        "RtxGetApplicationTiming", &period, &last, &average, &longest);
    EXPECT_NEAR(period, 100, 0.5); // the first frame has no period

    int modules = 0;
    double peak;
    while (Call<bool(int, char*, double*, double*)>("RtxGetModuleTiming", modules + 1, name, &average, &peak))
        modules++;
    EXPECT_GE(modules, 21);
    EXPECT_EQ(name, lastInitialised);
}

// The fields of the control head, from the left.
static std::vector<HWND> Entries(HWND mainWindow)
{
    std::vector<HWND> entries;
    auto add = [](HWND found, LPARAM list) -> BOOL {
        char name[20] = {};
        GetClassNameA(found, name, sizeof name);
        if (!strcasecmp(name, "EDIT"))
            reinterpret_cast<std::vector<HWND>*>(list)->push_back(found);
        return TRUE;
    };
    EnumChildWindows(mainWindow, add, reinterpret_cast<LPARAM>(&entries));
    return entries;
}

static void ClickInto(HWND entry)
{
    RECT place;
    GetWindowRect(entry, &place);
    Layer::Click(place.left + 5, place.top + 5);
}

static std::string TextOf(HWND entry)
{
    char text[20] = "";
    GetWindowTextA(entry, text, sizeof text);
    return text;
}

// Other keys are the panels', wherever the keyboard is.
TEST_F(Host, LeavesAnEntryItsKeys)
{
    Start();
    Layer::Advance(1000);
    const std::vector<HWND> entries = Entries(MainWindow());
    ASSERT_GT(entries.size(), 1u);
    ClickInto(entries[0]);
    EXPECT_EQ(GetFocus(), entries[0]);
    Layer::Advance(100);
    Layer::TypeKey(VK_TAB);
    EXPECT_EQ(GetFocus(), entries[1]);
}

TEST_F(Host, AnswersAQuickHandInItsOrder)
{
    Start();
    Layer::Advance(1000);
    const std::vector<HWND> entries = Entries(MainWindow());
    ASSERT_GT(entries.size(), 1u);
    ClickInto(entries[0]);
    Layer::TypeText("110.50");
    Layer::TypeKey(VK_TAB);
    Layer::TypeText("KOAK");
    ClickInto(entries[0]);
    Layer::TypeText("9");
    Layer::Advance(1500);
    EXPECT_EQ(TextOf(entries[0]), "9");
    EXPECT_EQ(TextOf(entries[1]), "KOAK");
}

// Also when the machine has hung: the click, the keys and the other program then come all at once.
TEST_F(Host, KeepsWhatWasTypedBeforeAVisitToAnotherProgram)
{
    Start();
    Layer::Advance(1000);
    const HWND frequency = Entries(MainWindow()).at(0);
    ClickInto(frequency);
    Layer::TypeText("9");
    Layer::ApplicationDeactivated();
    Layer::Advance(1000);
    EXPECT_NE(TextOf(frequency), "9");
    Layer::ApplicationActivated(window);
    Layer::Advance(300);
    EXPECT_EQ(TextOf(frequency), "9");
}

TEST_F(Host, TakesKeysAlsoWhileNoFrameAnswers)
{
    Start();
    Layer::Advance(1000);
    const std::vector<HWND> entries = Entries(MainWindow());
    ASSERT_GT(entries.size(), 1u);
    Call<void()>("ApplicationPause");
    ClickInto(entries[1]);
    Layer::TypeText("KO");
    Layer::Advance(500);
    EXPECT_EQ(TextOf(entries[1]), "");
    Layer::Advance(1000);
    EXPECT_EQ(TextOf(entries[1]), "KO");
    Layer::TypeText("AK");
    EXPECT_EQ(TextOf(entries[1]), "KOAK");
}

TEST_F(Host, MayEndWithoutStoppingIt)
{
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    auto run = [this] {
        Start();
        Layer::Advance(500);
        std::filesystem::remove_all(folder); // nothing else of the test ends here
        exit(IsRunning() ? 0 : 1);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

// From the first moment on, whatever it is doing.
TEST_F(Host, StopsWhileItStarts)
{
    Call<int(HWND, int)>("ApplicationRun", window, SW_SHOW);
    Stop();
    Start(); // nothing of the first start is in the way
    EXPECT_TRUE(IsRunning());
    EXPECT_TRUE(Layer::TakeShownBoxes().empty());
}

TEST_F(Host, StopsWhileAMessageIsShown)
{
    std::filesystem::remove(folder + "/data/options.dat");
    Layer::AnswerBoxes(0);
    Start();
    EXPECT_TRUE(IsRunning());
    Stop();
}

// The host's window is a learning system that takes longer than a frame to keep what it is told.
class LearningSystem : public Host {
protected:
    LearningSystem()
    {
        std::filesystem::create_symlink(PROGRAM_FOLDER "/vxmldll.dll", folder + "/vxmldll.dll");
        DestroyWindow(window);
        window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 1280, 1024 }, nullptr,
            [this](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
                if (message != lmsMessage)
                    return {};
                heard += reinterpret_cast<LmsCall*>(lParam)->name + std::string(" ");
                if (heard.ends_with("LMSCommit "))
                    Sleep(150);
                return 0;
            });
        Write("waits.xlp",
            "<LESSON><SEGMENT NAME='s'><EVENT><EVENT.PAUSE VALUE='-1'/></EVENT></SEGMENT></LESSON>");
        Start();
        Layer::Advance(5000); // lessons wait for the ground reset
    }
    ~LearningSystem() override { Stop(); }

    void RunLesson()
    {
        std::string file = folder + "/waits.xlp", argument;
        Call<int(char*, char*)>("RunLesson", file.data(), argument.data());
    }

    std::string heard;
};

TEST_F(LearningSystem, HearsOfALessonsEndBeforeTheNextBegins)
{
    std::string expected;
    for (int lesson = 0; lesson < 5; lesson++) {
        RunLesson();
        Layer::Advance(1000);
        expected += "LMSInitialize LMSCommit LMSFinish ";
    }
    EXPECT_EQ(heard + "LMSCommit LMSFinish ", expected);
}

TEST_F(LearningSystem, GetsItsLessonWithoutTheInstructorStationToo)
{
    Stop();
    Call<void(const char*, bool)>("RtxEnableModule", "CIOS@cIOS", false);
    Start();
    RunLesson();
    Layer::Advance(500);
    Call<void(const char*, bool)>("RtxEnableModule", "CIOS@cIOS", true);
    EXPECT_EQ(heard, "LMSInitialize ");
}

TEST_F(LearningSystem, StaysUsableWhileALessonTellsOfAnError)
{
    Write("waits.xlp", "damaged");
    Layer::AnswerBoxes(0);
    for (const bool isConfirmed : { true, false }) {
        RunLesson();
        Layer::Advance(500);
        const HWND box = FindWindowA("#32770", "Error");
        ASSERT_TRUE(box);
        EXPECT_TRUE(IsWindowEnabled(window)) << "it has the keys that leave the course";
        EXPECT_FALSE(IsWindowEnabled(MainWindow()));
        if (isConfirmed)
            PostMessageA(box, WM_COMMAND, IDOK, 0);
        else
            Stop();
        Layer::Advance(500);
        EXPECT_EQ(IsRunning() && IsWindowEnabled(MainWindow()), isConfirmed);
    }
}

TEST_F(LearningSystem, EndsTheTrainerByAskingWhetherItRuns)
{
    RunLesson();
    Layer::Advance(500);
    Call<int()>("ApplicationStop");
    for (int asked = 0; asked < 100 && IsRunning(); asked++)
        Sleep(10);
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(heard, "LMSInitialize LMSCommit ");
}

TEST_F(Host, StopsWhileAHostWaitsForASnapshot)
{
    Start();
    Call<void()>("ApplicationPause");
    Caller caller(
        [&] { return Call<int(const char*, const char*)>("SaveSnapshot", "a.snp", folder.c_str()); });
    Layer::Advance(1000);
    EXPECT_EQ(caller.result, -1);
    Stop();
    EXPECT_EQ(caller.Result(), 0);
    EXPECT_FALSE(std::filesystem::exists(folder + "/a.snp"));
}

// No frame comes any more once the main window has gone with the host's.
TEST_F(Host, AnswersThatNoSnapshotCanBeHad)
{
    Start();
    Call<void()>("ApplicationPause");
    Caller waiting(
        [&] { return Call<int(const char*, const char*)>("SaveSnapshot", "a.snp", folder.c_str()); });
    Layer::WaitUntilIdle();
    DestroyWindow(window);
    Layer::Advance(300);
    EXPECT_EQ(waiting.result, 0);
    Caller late(
        [&] { return Call<int(const char*, const char*)>("RestoreSnapshot", "a.snp", folder.c_str()); });
    Layer::Advance(300);
    EXPECT_EQ(late.result, 0);
    Stop();
    waiting.Result();
    late.Result();
}

// What nobody waits for any more isn't done in the next life either.
TEST_F(Host, ForgetsSnapshotsThatWereGivenUp)
{
    Start();
    Call<void()>("ApplicationPause");
    Caller caller(
        [&] { return Call<int(const char*, const char*)>("SaveSnapshot", "a.snp", folder.c_str()); });
    Layer::WaitUntilIdle();
    Stop();
    EXPECT_EQ(caller.Result(), 0);
    Start();
    Layer::Advance(300);
    EXPECT_TRUE(IsRunning());
    EXPECT_FALSE(std::filesystem::exists(folder + "/a.snp"));
    Caller next([&] { return Call<int(const char*, const char*)>("SaveSnapshot", "b.snp", folder.c_str()); });
    Layer::Advance(1000);
    EXPECT_EQ(next.result, 1) << "the pause has ended with the run that it held";
}

TEST_F(Host, SaysWhyItCannotStart)
{
    struct {
        const char *what, *missing, *text;
    } cases[] = {
        { "no options", "data/options.dat", "options.dat was not found.\nVerify the PATH_DATA in " },
        { "no folders", "user.cfg", "user.cfg was not found.\n" },
    };
    for (auto& test : cases) {
        std::filesystem::remove(folder + "/" + test.missing);
        Start();
        EXPECT_FALSE(IsRunning()) << test.what;
        EXPECT_FALSE(MainWindow()) << test.what;
        auto boxes = Layer::TakeShownBoxes();
        ASSERT_EQ(boxes.size(), 1) << test.what;
        EXPECT_EQ(boxes[0].caption, "Error");
        EXPECT_NE(boxes[0].text.find(test.text), std::string::npos) << boxes[0].text;
    }
}

TEST_F(Host, RunsOnceOnAMachine)
{
    HANDLE other = CreateMutexA(nullptr, FALSE, "Template");
    Start();
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(Layer::TakeShownBoxes().at(0).text, "Application is already running.");
    CloseHandle(other);
    Start();
    EXPECT_TRUE(IsRunning());
}

TEST_F(Host, ASecondStartLeavesTheFirstAlone)
{
    Start();
    const HWND first = MainWindow();
    for (const char* start : { "ApplicationInit", "ApplicationRun" }) {
        if (start == std::string("ApplicationInit"))
            Call<int(HMODULE, int)>(start, library, SW_SHOW);
        else
            Start();
        Layer::Advance(300);
        const auto boxes = Layer::TakeShownBoxes();
        ASSERT_EQ(boxes.size(), 1) << start;
        EXPECT_EQ(boxes[0].text, "Application is already running.");
        EXPECT_TRUE(IsRunning()) << start;
        EXPECT_TRUE(first && MainWindow() == first) << start;
    }
}

TEST_F(Host, SavesAndRestoresForTheHost)
{
    Start();
    auto ask = [&](const char* operation, const char* file) {
        Caller caller([&] { return Call<int(const char*, const char*)>(operation, file, folder.c_str()); });
        Layer::Advance(300);
        return caller.Result();
    };
    EXPECT_EQ(ask("SaveSnapshot", "a.snp"), 1);
    EXPECT_EQ(ask("SaveSnapshot", "b.snp"), 1); // right after another one
    EXPECT_TRUE(std::filesystem::exists(folder + "/a.snp"));
    EXPECT_TRUE(std::filesystem::exists(folder + "/b.snp"));
    EXPECT_EQ(ask("RestoreSnapshot", "missing.snp"), 0);
    EXPECT_FALSE(Call<bool()>("isFreezing")) << "the flight goes on as it was";
    EXPECT_EQ(ask("RestoreSnapshot", "a.snp"), 1);
    EXPECT_TRUE(Call<bool()>("isFreezing"));
    EXPECT_TRUE(IsRunning());
}

TEST_F(Host, TakesItsSettingsFromTheCommandLineFirst)
{
    std::filesystem::create_directories(folder + "/the other");
    Write("the other/options.dat", "[LOADING]\nAPP_TITLE=Other\n" + options);
    std::string line = "-x \"PATH_DATA=" + folder + "/the other\" FILE_IBS=a.ibs";
    Call<void(const char*)>("SetApplicationCommandLine", line.c_str());
    Start();
    EXPECT_STREQ(Call<const char*()>("GetApplicationTitle"), "Other");
}

// Whatever folder the user names for temporary files, and whoever else works in it.
TEST_F(Host, EmptiesOnlyItsOwnFolder)
{
    const std::string own = folder + "/tmp/trainer-1/";
    Write("tmp/homework", "x");
    Start();
    for (const char* name : { "old", "$temp$.lpn", "studentsnap1.snp" })
        ReplaceWholeFile(own + name, "x");
    const OwnFolder others = TakeFolder(folder + "/tmp");
    ReplaceWholeFile(others.path + "/gndrst.snp", "x");
    Stop();
    Start();
    EXPECT_FALSE(std::filesystem::exists(own + "old"));
    EXPECT_TRUE(std::filesystem::exists(own + "$temp$.lpn")) << "a lesson that wasn't saved";
    EXPECT_TRUE(std::filesystem::exists(own + "studentsnap1.snp")) << "what the instructor has prepared";
    EXPECT_TRUE(std::filesystem::exists(NativePath(others.path + "/gndrst.snp")));
    EXPECT_TRUE(std::filesystem::exists(folder + "/tmp/homework"));
    EXPECT_TRUE(std::filesystem::is_directory(folder + "/snap/saved"));
}
