// The application with its modules in this program, so that a test can play one of them.
#include "kest/blocks/ios.h"
#include "kest/blocks/lpn.h"
#include "kest/main/application.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/cursormode.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/snapfile.h"
#include "kest/main/windows/vare/windows/show.h"
#include "tests/kest/main/shell/host.h"

#include <random>

struct Witness : CRtx {
    using CRtx::CRtx;
    bool Run(RtxMode mode, double dt) override
    {
        if (mode == RtxMode::Step)
            steps.push_back(dt);
        return starts || mode != RtxMode::Initialise;
    }
    std::vector<double> steps;
    bool starts = true;
};

class Frame : public Host {
protected:
    Frame() { application.SetDirectory(folder.c_str()); }
    ~Frame()
    {
        *SharedData.GIOS = {};
        CRtx::EnableModule("CIOS@cIOS", true);
        application.Close();
    }

    void Start()
    {
        application.Start(window, SW_SHOW);
        Layer::WaitUntilIdle();
    }

    // The test writes the instructor's block in place of the station.
    void StartAsInstructor()
    {
        Start();
        CRtx::EnableModule("CIOS@cIOS", false);
    }

    Witness witness { "WITNESS@witness" };
};

TEST_F(Frame, TimeAcceleratesInTenths)
{
    StartAsInstructor();
    SharedData.GIOS->accelerating = true;
    SharedData.GIOS->accelerationFactor = 4;
    Layer::Advance(500);
    SharedData.GIOS->accelerationFactor = 2;
    Layer::Advance(300);
    SharedData.GIOS->accelerating = false;
    Layer::Advance(100);
    EXPECT_EQ(witness.steps, (std::vector { 0.2, 0.3, 0.4, 0.4, 0.4, 0.3, 0.2, 0.2, 0.1 }));
}

TEST_F(Frame, ModuleThatCannotStartEndsTheStart)
{
    witness.starts = false;
    Start();
    EXPECT_FALSE(application.IsRunning());
    EXPECT_EQ(Layer::TakeShownBoxes().at(0).text, "unable to initialize... ABORTED.");
    EXPECT_FALSE(application.published.mainWindow);
    Layer::Advance(500);
    EXPECT_TRUE(witness.steps.empty());

    witness.starts = true;
    Start();
    EXPECT_TRUE(application.IsRunning());
}

TEST_F(Frame, LessonCanCloseTheHost)
{
    Start();
    CRtx::EnableModule("CLPN@cLPN", false); // the test plays its part
    SharedData.GLPN->exitRequest = true;
    Layer::Advance(100);
    EXPECT_FALSE(IsWindow(window));
}

// The host may ask at any moment of a frame, also behind the lesson module's turn.
TEST_F(Frame, LeavesTheLessonToItsModule)
{
    Start();
    CRtx::EnableModule("CLPN@cLPN", false); // the test plays its part
    application.published.runLessonRequest = true;
    Layer::Advance(100);
    EXPECT_TRUE(application.published.runLessonRequest);
}

TEST_F(Frame, LessonChoosesTheCursor)
{
    Start();
    HWND main = application.published.mainWindow;
    auto cursor = [main](CursorMode mode) {
        IBIScursorMode = mode;
        SendMessageA(main, WM_SETCURSOR, WPARAM(main), MAKELPARAM(HTCLIENT, WM_MOUSEMOVE));
        return SetCursor(nullptr); // the one until now
    };
    const HCURSOR lesson = cursor(cursorLesson), arrow = cursor(cursorArrow);
    EXPECT_TRUE(lesson && arrow);
    EXPECT_NE(lesson, arrow);
}

TEST_F(Frame, OnlyTheLayoutEditorsOwnSnapshotIsUsedUp)
{
    StartAsInstructor();
    for (auto call : { &CApplication::SaveSnapshot, &CApplication::RestoreSnapshot }) {
        Caller host([&] { return (application.*call)("$layout$.snp", folder.c_str()); });
        Layer::WaitUntilIdle();
        Layer::Advance(300);
        EXPECT_EQ(host.Result(), 1);
    }
    EXPECT_TRUE(std::filesystem::exists(folder + "/$layout$.snp"));
}

// Two ask in the same frame: the instructor's pulse isn't lost behind the host's request.
TEST_F(Frame, EveryoneGetsTheirSnapshot)
{
    StartAsInstructor();
    Caller host([&] { return application.SaveSnapshot("host.snp", folder.c_str()); });
    Layer::WaitUntilIdle();
    SharedData.GIOS->snapshotFolder = folder;
    SharedData.GIOS->snapshotFile = "instructor.snp";
    SharedData.GIOS->snapshotSave = true;
    Layer::Advance(100);
    SharedData.GIOS->snapshotSave = false;
    Layer::Advance(200);
    EXPECT_EQ(host.Result(), 1);
    EXPECT_TRUE(std::filesystem::exists(folder + "/host.snp"));
    EXPECT_TRUE(std::filesystem::exists(folder + "/instructor.snp"));

    SharedData.GLPN->snapshotFolder = folder;
    SharedData.GLPN->restoreRequest = 1; // without a file nothing is asked for
    Layer::Advance(200);
    EXPECT_TRUE(Layer::TakeShownBoxes().empty());
    SharedData.GIOS->snapshotLoad = SharedData.GIOS->snapshotSave = true;
    SharedData.GIOS->snapshotFile = "both.snp";
    Layer::Advance(200);
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 1); // the restore goes first and finds nothing
    EXPECT_TRUE(std::filesystem::exists(folder + "/both.snp"));
}

// Modules and panels take what such a file says or refuse it; a good one brings everything back.
TEST_F(Frame, SurvivesDamagedSnapshots)
{
    StartAsInstructor();
    Layer::Advance(2000);
    ASSERT_EQ(SnapWriteFile("saved.snp", folder.c_str()), 0);
    const std::string saved = ReadWholeFile(folder + "/saved.snp").value();
    ASSERT_TRUE(Layer::SavePicture(folder + "/before.png"));
    const size_t directory = 1200; // without it there is nothing to take
    std::mt19937 random(1);
    auto restore = [&](const char* file) {
        IOSInterface& ios = *SharedData.GIOS;
        ios.snapshotFolder = folder;
        ios.snapshotFile = file;
        ios.snapshotLoad = true;
        Layer::Advance(200);
        ios.snapshotLoad = false;
        Layer::Advance(200);
    };
    for (int attempt = 0; attempt < 100; attempt++) {
        std::string damaged = saved;
        const char byte = "\xFF\x7F\x80\x01"[attempt % 4];
        for (int i = 0; i < 40; i++)
            damaged.replace(directory + random() % (saved.size() - directory - 8), 8, 8, byte);
        ReplaceWholeFile(folder + "/damaged.snp", damaged);
        restore("damaged.snp");
    }
    EXPECT_TRUE(IBISclosePanelByName("PFD"));
    ASSERT_TRUE(Layer::SavePicture(folder + "/changed.png"));
    EXPECT_FALSE(ReadWholeFile(folder + "/changed.png") == ReadWholeFile(folder + "/before.png"));
    restore("saved.snp");
    ASSERT_TRUE(Layer::SavePicture(folder + "/after.png"));
    EXPECT_TRUE(ReadWholeFile(folder + "/after.png") == ReadWholeFile(folder + "/before.png"));
}
