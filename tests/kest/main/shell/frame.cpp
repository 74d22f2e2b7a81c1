// The application with its modules in this program, so that a test can play one of them.
#include "kest/blocks/ios.h"
#include "kest/blocks/lpn.h"
#include "kest/main/application.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/shareddata.h"
#include "tests/kest/main/shell/host.h"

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
        application.Close();
    }

    void Start()
    {
        application.Start(window, SW_SHOW);
        Layer::WaitUntilIdle();
    }

    Witness witness { "WITNESS@witness" };
};

TEST_F(Frame, TimeAcceleratesInTenths)
{
    Start();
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
    SharedData.GLPN->exitRequest = true;
    Layer::Advance(100);
    EXPECT_FALSE(IsWindow(window));
}

// Two ask in the same frame: the instructor's pulse isn't lost behind the host's request.
TEST_F(Frame, EveryoneGetsTheirSnapshot)
{
    Start();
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
}
