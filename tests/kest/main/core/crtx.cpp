#include "kest/main/core/crtx.h"

#include <gtest/gtest.h>
#include <layertest.h>

class Module : public CRtx {
public:
    using CRtx::CRtx;

    void PreRun() override { hooked++; }

    bool Run(RtxMode mode, double dt) override
    {
        runs[int(mode)]++;
        lastDt = dt;
        if (mode == RtxMode::Step)
            frames.push_back(frame);
        return mode != failIn;
    }

    static inline int frame, hooked;
    int runs[3] {};
    double lastDt = -1;
    std::vector<int> frames;
    RtxMode failIn = RtxMode(-1);
};

class Executive : public testing::Test {
protected:
    Executive() { Module::hooked = 0; }

    void Step(int count)
    {
        for (int i = 0; i < count; i++) {
            Module::frame = i;
            CRtx::Execute(RtxMode::Step, 0.1, false);
        }
    }

    CRtx executive;
};

// The time step grows with the rate, and all modules of a rate together run in every frame.
TEST_F(Executive, RunsModulesAtTheirRates)
{
    Module every("A@a", 1), second("B@b", 2), otherSecond("C@c", 2, 1), sixteenth("D@d", 5), never("E@e", 0),
        unknown("F@f", 11);
    Step(32);
    EXPECT_EQ(every.runs[2], 32);
    EXPECT_EQ(second.runs[2], 16);
    EXPECT_EQ(otherSecond.runs[2], 16);
    EXPECT_NE(second.frames[0] % 2, otherSecond.frames[0] % 2);
    EXPECT_EQ(sixteenth.frames, (std::vector { sixteenth.frames[0], sixteenth.frames[0] + 16 }));
    EXPECT_DOUBLE_EQ(sixteenth.lastDt, 1.6);
    EXPECT_EQ(never.runs[2] + unknown.runs[2], 0);

    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    EXPECT_EQ(never.runs[1], 1);
    EXPECT_EQ(never.lastDt, 0);
}

TEST_F(Executive, InitialisesInOrderAndTellsProgress)
{
    Module first("A@a", 1), second("B@b", 1), third("C@c", 1);
    second.failIn = RtxMode::Initialise;
    double fraction;
    char name[255];
    EXPECT_FALSE(CRtx::GetInitProgress(&fraction, name));
    EXPECT_FALSE(CRtx::Execute(RtxMode::Initialise, 0.1, false));
    EXPECT_TRUE(CRtx::GetInitProgress(&fraction, name));
    EXPECT_DOUBLE_EQ(fraction, 2 / 3.0);
    EXPECT_STREQ(name, "B@b");
    EXPECT_EQ(third.runs[1], 0);
    EXPECT_EQ(Module::hooked, 2);
    EXPECT_FALSE(CRtx::initRunning);

    EXPECT_TRUE(CRtx::Execute(RtxMode::Shutdown, 0.1, false));
    EXPECT_EQ(first.runs[0], 1);
    EXPECT_EQ(third.runs[0], 0); // it never started
    EXPECT_FALSE(CRtx::GetInitProgress(&fraction, name));
    EXPECT_EQ(fraction, 0);
}

TEST_F(Executive, ObserverHearsOfEachModuleAndMayAskForTheProgress)
{
    using Reports = std::vector<std::pair<double, std::string>>;
    static Reports heard;
    heard.clear();
    Module first("A@a", 1), second("B@b", 1);
    CRtx::SetProgressCallback([](double fraction, const char* name) {
        heard.emplace_back(fraction, name);
        double polled;
        char polledName[255];
        CRtx::GetInitProgress(&polled, polledName);
        EXPECT_EQ(polled, fraction);
    });
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    CRtx::Execute(RtxMode::Shutdown, 0.1, false);
    CRtx::SetProgressCallback(nullptr);
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    EXPECT_EQ(heard, (Reports { { 0.5, "A@a" }, { 1.0, "B@b" } }));
}

TEST_F(Executive, FailedModuleEndsTheFrameForThoseBehindIt)
{
    Module first("A@a", 1), second("B@b", 1);
    first.failIn = RtxMode::Step;
    EXPECT_FALSE(CRtx::Execute(RtxMode::Step, 0.1, false));
    EXPECT_EQ(second.runs[2], 0);
    first.failIn = RtxMode(-1);
    EXPECT_TRUE(CRtx::Execute(RtxMode::Step, 0.1, false));
    EXPECT_EQ(second.runs[2], 1);
}

TEST_F(Executive, EveryModuleThatWasStartedIsShutDown)
{
    Module first("A@a", 1), second("B@b", 1);
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    first.failIn = RtxMode::Shutdown;
    EXPECT_FALSE(CRtx::Execute(RtxMode::Shutdown, 0.1, false));
    EXPECT_EQ(second.runs[0], 1);
}

TEST_F(Executive, DisabledModuleCountsCallsButDoesNothing)
{
    Module module("CIOS@cIOS", 1);
    EXPECT_EQ(CRtx::FindModule("cios@CIOS"), &module);
    EXPECT_EQ(CRtx::FindModule("CIOS"), nullptr);
    CRtx::EnableModule("cios@cios", false);
    EXPECT_FALSE(CRtx::IsModuleEnabled("CIOS@cIOS"));
    Step(5);
    EXPECT_EQ(module.runs[2] + Module::hooked, 0);
    EXPECT_EQ(CRtx::GetModuleCalls("CIOS@cIOS"), 5);
    CRtx::ResetTiming();
    EXPECT_EQ(CRtx::GetModuleCalls("CIOS@cIOS"), 0);
    EXPECT_EQ(CRtx::GetAverageFramePeriod(), 0);
    EXPECT_EQ(CRtx::GetModulePeakTime("nobody"), -1);
}

TEST_F(Executive, ListFollowsTheLifeOfItsModules)
{
    Module first("A@a", 1);
    {
        Module second("B@b", 1);
        EXPECT_STREQ(CRtx::GetModuleName(2), "B@b");
    }
    EXPECT_EQ(CRtx::GetModuleName(2), nullptr);
    EXPECT_EQ(CRtx::GetModuleName(0), nullptr);
    EXPECT_EQ(CRtx::GetModuleCount(), 1);
}
