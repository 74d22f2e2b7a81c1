#include "kest/display/setup/systemsetup.h"

#include "kest/main/core/lastpress.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstring>
#include <layertest.h>
#include <openfile.h>

namespace {

struct Machine final : Win32PlatformApi {
    IdentityText make { "Cirrus" };
    bool knowsItsNumber = true, busy = false;

    bool GetDefaultMake(IdentityText& text) override { return text = make, true; }
    bool GetHardwareId(IdentityText& text) override
    {
        return knowsItsNumber && Win32PlatformApi::GetHardwareId(text);
    }
    bool IsSetupFileBusy() override { return busy; }
};

struct OneDisplay : testing::Test {
    TemporaryFolder folder;
    std::string file = folder + "/PfdSystemSetup.bin";
    Machine machine;
    SystemSetup setup;

    void SetUp() override
    {
        displayDataFolder = folder;
        setup.SetPlatform(machine);
    }

    void Store(const OptionBlock& block, size_t length = sizeof(OptionBlock))
    {
        ASSERT_TRUE(ReplaceWholeFile(file, { reinterpret_cast<const char*>(block.data()), length }));
    }

    void Save()
    {
        setup.RequestSave(true);
        ASSERT_FALSE(setup.SaveStep());
        ASSERT_TRUE(setup.SaveStep());
    }

    std::vector<int> Words(int first, int count)
    {
        OptionBlock block = setup.GetOptionBlock();
        return { block.begin() + first, block.begin() + first + count };
    }
};

using SetupFile = OneDisplay;
using Presets = OneDisplay;
using SensorVersions = OneDisplay;

}

TEST_F(SetupFile, ANewDisplayStartsWithoutOne)
{
    ASSERT_TRUE(setup.Load());
    EXPECT_EQ(setup.GetOptionBlock(),
        (OptionBlock { 0, 0, 0, 0, 9, 11, 10, 12, 0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1, 1, 0, 0, 0, 1, 1,
            1, 1, 2, 2, 1, 1, 1, 0, 0, 1, 1, 1, 1 }));
    EXPECT_STREQ(setup.GetSerialNumber().data(), "D1000");
    EXPECT_STREQ(setup.GetBnrw386Version().data(), "----------");
}

TEST_F(SetupFile, TheDeliveredOneFliesModelFive)
{
    displayDataFolder = PROGRAM_FOLDER "/../made/data/display"; // the program folder's may be the user's
    ASSERT_TRUE(setup.Load());
    EXPECT_EQ(Words(16, 6), (std::vector { 5, 2, 2, 2, 2, 2 }));
    for (int word : { 26, 32, 37, 38 })
        EXPECT_EQ(Words(word, 1)[0], optionOn) << word;
}

TEST_F(SetupFile, AShortOrErasedOneDoesNoHarm)
{
    OptionBlock erased;
    erased.fill(-1);
    erased[24] = std::bit_cast<int32_t>(INFINITY);
    Store(erased, 100);
    setup.SetFdPitchOffset(1.5f);
    ASSERT_TRUE(setup.Load());

    EXPECT_STREQ(setup.GetModelShortName(setup.GetModel()), "----");
    EXPECT_EQ(setup.GetHeadingOffset(), 0);
    EXPECT_EQ(setup.GetFdRollOffset(), 0);
    EXPECT_EQ(Words(23, 2), (std::vector { 0, 0 }));
    EXPECT_EQ(setup.GetFdPitchOffset(), 1.5f) << "beyond the file's end";
}

TEST_F(SetupFile, IsNotReadByAMachineThatDoesNotKnowItself)
{
    Store({ 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, Model::sr22 });
    machine.knowsItsNumber = false;
    EXPECT_FALSE(setup.Load());
    EXPECT_EQ(setup.GetModel(), Model::none);
    EXPECT_STREQ(setup.GetMakeName().data(), "Failed");
}

TEST_F(SetupFile, KeepsItsOldContentUntilTheNewIsWritten)
{
    ReplaceWholeFile(file, "old");
    setup.Load();
    setup.SetPitchOffset(-2.5f);
    machine.busy = true;
    setup.RequestSave(true);
    for (int step = 0; step < 3; step++)
        EXPECT_FALSE(setup.SaveStep());
    EXPECT_EQ(ReadWholeFile(file), "old");

    machine.busy = false;
    EXPECT_TRUE(setup.SaveStep());
    SystemSetup nextStart;
    nextStart.Load();
    EXPECT_EQ(nextStart.GetPitchOffset(), -2.5f);

    ReplaceWholeFile(file, "untouched");
    Save();
    EXPECT_EQ(ReadWholeFile(file), "untouched") << "nothing had changed";
}

TEST_F(SetupFile, AFailedSaveIsToldEndsAndIsMadeUpFor)
{
    std::string told;
    Layer::HearDebugOutput([&](const std::string& line) { told += line; });
    setup.Load();
    setup.SetPitchOffset(-2.5f);
    displayDataFolder = folder + "/missing";
    Save();
    Layer::HearDebugOutput({});
    EXPECT_NE(told.find("PfdSystemSetup.bin"), told.npos);
    setup.SetPitchOffset(4);
    setup.Load(); // who leaves the pages takes back only what he hasn't saved
    EXPECT_EQ(setup.GetPitchOffset(), -2.5f);

    displayDataFolder = folder;
    Save();
    EXPECT_EQ(ReadWholeFile(file).value_or("").size(), 164u);
}

TEST_F(SetupFile, WhatALessonFromTheWebHasSetIsNotSavedByThePersonWhoLeavesThePages)
{
    setup.Load();
    setup.SetPitchOffset(2);
    Save();
    NotePlayedPress(true);
    setup.SetPitchOffset(4);
    NotePersonsInput(WM_LBUTTONDOWN);
    auto saved = [this] {
        Save();
        SystemSetup nextStart;
        nextStart.Load();
        return std::pair(nextStart.GetPitchOffset(), nextStart.GetBaroUnit());
    };
    EXPECT_EQ(saved(), std::pair(2.f, optionOff));
    EXPECT_EQ(setup.GetPitchOffset(), 4);
    setup.Load(); // as at the lesson's end
    EXPECT_EQ(setup.GetPitchOffset(), 2);
    setup.SetBaroUnit(optionOn);
    EXPECT_EQ(saved(), std::pair(2.f, optionOn));
}

TEST_F(Presets, FollowMakeAndModel)
{
    const struct {
        IdentityText make;
        int model;
        std::vector<int> inputs, navigatorsAndAutopilot;
        int code, copilot, dau, tapes, engines;
    } cases[] = {
        { { "CIRRUS SRV" }, 6, { 9, 11, 10, 12, 1, 1, 1, 1, 1, 1, 1, 1 }, { 2, 1, 2, 1, 3 }, 3, 1, 3, 1, 1 },
        { { "Raytheon" }, 11, { 9, 11, 10, 12, 1, 1, 2, 4, 5, 6, 3, 7 }, { 2, 2, 2, 2, 2 }, 7, 1, 3, 2, 2 },
        { { "Piper PA46" }, 22, { 9, 11, 10, 12, 1, 8, 1, 1, 1, 1, 1, 1 }, { 2, 2, 2, 2, 6 }, 9, 2, 2, 2, 1 },
        { { "Adam" }, 23, { 9, 11, 10, 12, 1, 1, 1, 1, 1, 1, 1, 1 }, { 2, 2, 2, 2, 2 }, 6, 1, 1, 1, 2 },
        { { "cirrus" }, 20, { 9, 11, 10, 12, 1, 1, 1, 1, 1, 1, 1, 1 }, { 2, 2, 2, 2, 2 }, 6, 1, 3, 2, 2 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.make.data());
        machine.make = c.make;
        setup.Load();
        setup.SetVSpeedsShown(optionOn);
        setup.SetModel(c.model);
        EXPECT_EQ(Words(4, 12), c.inputs);
        EXPECT_EQ(Words(17, 5), c.navigatorsAndAutopilot);
        EXPECT_EQ(setup.GetMake(), c.code);
        EXPECT_EQ(setup.GetCopilotPfd(), c.copilot);
        EXPECT_EQ(setup.GetEngineDau(), c.dau);
        EXPECT_EQ(setup.GetTapeScale(), c.tapes);
        EXPECT_EQ(setup.GetTwinEngine(), c.engines);
        EXPECT_EQ(setup.GetVSpeedsShown(), optionOff);
    }
}

TEST_F(Presets, WhatIsChosenOutlivesTheNextStart)
{
    const struct {
        IdentityText make;
        int model;
    } cases[] = { { { "Piper PA46" }, Model::mirage }, { { "Piper PA46" }, Model::meridian },
        { { "Raytheon" }, Model::h90 }, { { "Piper" }, Model::seneca } };
    for (const auto& c : cases) {
        machine.make = c.make;
        setup.Load();
        setup.SetModel(c.model);
        Save();
        setup.Load();
        setup.SetNav2Unit(NavUnit::gpsAlone);
        setup.SetNav2Type(optionOff);
        setup.SetAdfType(AdfType::kr87);
        setup.SetInputDevice(0, 4, InputDevice::adf);
        if (c.model != Model::meridian)
            setup.SetAutopilotType(AutopilotType::none);
        const OptionBlock chosen = setup.GetOptionBlock();
        Save();
        setup.Load();
        EXPECT_EQ(setup.GetOptionBlock(), chosen) << c.model;
    }
}

TEST_F(Presets, TheSecondSensorUnitComesWithTheNextLoad)
{
    setup.Load();
    setup.SetModel(Model::mirage);
    EXPECT_EQ(setup.GetDualAdahrs(), DualAdahrs::one);
    setup.Load();
    EXPECT_EQ(setup.GetDualAdahrs(), DualAdahrs::two);
}

TEST_F(SensorVersions, EachUnitIsAskedTwiceInItsTurn)
{
    static std::vector<std::pair<int, int>> requests;
    static UnitContacts::VersionAnswer answer;
    setup.contacts.sendVersionRequest = [](uint8_t& sequence, uint8_t unit) {
        requests.push_back({ unit, ++sequence });
    };
    setup.contacts.lastVersionAnswer = [] { return answer; };
    auto run = [&](int cycles) {
        while (cycles-- > 0) {
            setup.PollUnitVersions();
            setup.StepAduVersion();
            setup.StepMpuVersion();
        }
    };
    setup.Load();

    run(101);
    answer = { 4, 1, 0x1234 }; // to the first request, too late
    run(99);
    EXPECT_EQ(requests, (decltype(requests) { { 4, 1 }, { 4, 2 } }));
    EXPECT_STREQ(setup.StepAduVersion().data(), "Failed");

    EXPECT_STREQ(setup.StepMpuVersion().data(), "Pending...");
    answer = { 1, 1, 0x0A2F };
    run(1);
    EXPECT_STREQ(setup.StepMpuVersion().data(), "0X0A2F");
    EXPECT_EQ(requests.size(), 3u);
}
