#include "kest/display/blocks/flightdirector.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/maintenance/calibration/accelcalcontroller.h"
#include "tests/kest/display/maintenance/screentext.h"

struct Calibration : testing::Test {
    void Perform(int key, bool answered = true)
    {
        pfd.peer.answers = answered;
        pfd.Open(CalibrationTab);
        pfd.Press(key);
    }

    // Each press with time for its answer.
    void Calibrate(int key, int times = 1)
    {
        while (times-- > 0) {
            pfd.Press(key);
            pfd.Wait(300);
        }
    }

    static Bytes Payload(const Bytes& command) { return { command.begin() + 8, command.end() }; }

    Technician pfd;
};

TEST_F(Calibration, ASwingOfTwelveAcknowledgedHeadingsStoresTheUnitsIdentifier)
{
    Perform('3');
    Calibrate('A', 13);
    EXPECT_TRUE(Shows(pfd,
        "Align to 330° magnetic, then press Calibrate Heading.|Done|Mag Cal Complete: Return to PFD.|Cycle "
        "Power."));
    EXPECT_FALSE(Shows(pfd, "Redo"));
    EXPECT_EQ(systemSetup.GetMagCalId(), Peer::magCalId);

    std::vector<Bytes> sent = pfd.peer.CommandsOf(49);
    ASSERT_EQ(sent.size(), 12u);
    EXPECT_EQ(Payload(sent[0]), (Bytes { 1, 1, 104, 1, 0, 0 }));
    EXPECT_EQ(Payload(sent[1]), (Bytes { 2, 2, 30, 0, 1, 0 }));
    EXPECT_EQ(Payload(sent[11]), (Bytes { 12, 3, 74, 1, 11, 0 }));
}

TEST_F(Calibration, AHeadingWithoutAnAnswerFailsTheSwingEvenWhenItIsDoneAgain)
{
    Perform('3');
    pfd.Press('B');
    Calibrate('A');
    pfd.peer.ignored = { 49 };
    pfd.Press('A', 2); // the second one while it waits
    pfd.Wait(9000);
    EXPECT_TRUE(Shows(pfd, "|Done|Align to 030° magnetic, then press Calibrate Heading.|Standby...|"));
    pfd.Wait(1000);
    EXPECT_TRUE(Shows(pfd, "|Failed|Align to 060°"));

    pfd.peer.ignored = {};
    pfd.Press('B');
    Calibrate('A', 11);
    EXPECT_EQ(pfd.peer.CommandsOf(49).size(), 13u);
    EXPECT_TRUE(Shows(pfd, "Mag Cal FAILED. Return to PFD."));
    EXPECT_EQ(systemSetup.GetMagCalId(), 0);
}

TEST_F(Calibration, SyncHdgAddsWhatRemainsUpToTwentyDegrees)
{
    const struct {
        float stored;
        int bug;
        double heading;
        std::optional<float> bias;
    } cases[] = {
        { 0, 90, 85, 5 },
        { 10, 350, 5, -5 },
        { 0, 20, 0, 20 },
        { 0, 340, 0, -20 },
        { 0.5f, 20, 0, {} },
        { 3, 177, 0, {} },
    };
    Perform('B');
    for (const auto& one : cases) {
        systemSetup.SetHeadingOffset(one.stored);
        headingBugModel.SetHeading(one.bug);
        pfd.attitude.heading = one.heading;
        pfd.Wait(300);
        pfd.Press('4');
        EXPECT_NEAR(systemSetup.GetHeadingOffset(), one.bias.value_or(one.stored), 0.05) << one.bug;
        EXPECT_EQ(bool(Shows(pfd, "Heading Bias outside allowable range.")), !one.bias) << one.bug;
    }
}

TEST_F(Calibration, SyncHdgNullsTheDirectorAlsoWhenItRefusesTheBias)
{
    Perform('B', false);
    pfd.eachTick = [&] { // an autopilot's discretes and commands
        pfd.rig.SendData(BusCode::discreteInput, { 0, 0, 0, 0x08 });
        pfd.rig.SendData(BusCode::analogInput, { 0, 0, 0x20, 0, 0x10, 0, 0x20, 0, 0x10, 0 });
    };
    pfd.Wait(3000);
    auto director = ReadBlock<FlightDirectorData>("PFD_FlightDirectorData");
    ASSERT_TRUE(director.pitchCommandStatus == StatusValid && director.pitchCommand != director.rollCommand);
    pfd.Press('4');
    EXPECT_EQ(systemSetup.GetHeadingOffset(), 0);
    EXPECT_NEAR(systemSetup.GetFdPitchOffset(), -director.pitchCommand, 0.01);
    EXPECT_NEAR(systemSetup.GetFdRollOffset(), -director.rollCommand, 0.01);
}

struct OnTheBench : Calibration {
    OnTheBench()
    {
        pfd.attitude.validity = 1 << 1; // no magnetometer
        pfd.WarmUp();
        Perform('4');
        pfd.Wait(1500);
    }

    std::string Written()
    {
        std::string names;
        for (const Bytes& block : pfd.peer.CommandsOf(TelegramConfigBlock))
            names += std::string(reinterpret_cast<const char*>(&block[18])) + "|";
        return names;
    }
};

TEST_F(OnTheBench, TheAccelerometersGetTheirOffsetsAndTheUnitItsMatrixBack)
{
    pfd.Press('A');
    pfd.Wait(25000);
    EXPECT_TRUE(Shows(pfd, "IRU calibration underway.|Standby...|"));
    EXPECT_EQ(pfd.peer.matrix, (Peer::Matrix { 1, 0, 0, 0, 1, 0, 0, 0, 1 }));

    pfd.Press('A'); // once more from the beginning, while the unit has the identity
    pfd.Wait(64000);
    EXPECT_TRUE(Shows(pfd, "Done|Calibration was successful.|"));
    EXPECT_EQ(pfd.peer.matrix, Peer::mounting);
    EXPECT_EQ(Written(),
        "DefaultfromPFD |Accel PFD Nulld|DefaultfromPFD |Accel PFD Nulld|Accel Rebias   |RestoredfromPFD|");
    Bytes offsets = pfd.peer.CommandsOf(TelegramConfigBlock).at(4);
    EXPECT_EQ(NumberIn<float>(offsets, 44), 0.25f);
    EXPECT_EQ(NumberIn<float>(offsets, 48), -0.125f);
    EXPECT_NEAR(NumberIn<float>(offsets, 52), -0.2, 1e-6);
    EXPECT_EQ(pfd.peer.CommandsOf(51).size(), 3u);
}

TEST_F(OnTheBench, ItFailsWithoutTheMatrixWithoutAnAnswerAndWhenTheUnitIsNotLevel)
{
    auto failsAfter = [&](int milliseconds) {
        pfd.peer.commands.clear();
        pfd.Press('A');
        pfd.Wait(milliseconds - 1500);
        EXPECT_FALSE(accelCalController.IsFailed());
        pfd.Wait(3000);
        return Shows(pfd, "IRU calibration underway.|Failed|");
    };
    pfd.peer.ignored = { 42 };
    EXPECT_TRUE(failsAfter(20000));
    EXPECT_EQ(Written(), "");

    pfd.peer.ignored = { TelegramConfigBlock };
    EXPECT_TRUE(failsAfter(25000));
    EXPECT_EQ(Written(), "DefaultfromPFD |");

    pfd.peer.ignored = {};
    pfd.peer.acceleration[0] = 97;
    EXPECT_TRUE(failsAfter(40500));
    EXPECT_EQ(Written(), "DefaultfromPFD |Accel PFD Nulld|");
}

// What the display has kept since before may be of a run that was broken off.
TEST_F(OnTheBench, OnlyWhatHasComeSinceTheCommandAnswersIt)
{
    const std::string ours = "DefaultfromPFD ";
    std::ranges::copy(ours, pfd.peer.label.begin());
    pfd.Press('A');
    pfd.Wait(25000);
    EXPECT_TRUE(accelCalController.IsFailed()) << "the identity is not the unit's own";
    EXPECT_EQ(Written(), "");

    pfd.peer.label = Bytes(26);
    pfd.Press('A');
    pfd.Wait(30000);
    pfd.peer.ignored = { TelegramConfigBlock };
    pfd.Wait(25000);
    EXPECT_TRUE(accelCalController.IsFailed()) << "the offsets were never acknowledged";
    EXPECT_EQ(Written(), "DefaultfromPFD |Accel PFD Nulld|Accel Rebias   |");
}

TEST_F(Calibration, TheAccelerometersWaitForTheWarmUpAndNeedABench)
{
    Perform('4');
    pfd.Wait(1500);
    pfd.Press('A');
    EXPECT_TRUE(Shows(pfd, " 0:00|Calibration must be performed on a bench.|Failed|"));
    pfd.attitude.validity = 1 << 1;
    pfd.Wait(300);
    pfd.Press('A');
    EXPECT_TRUE(Shows(pfd, "COMPLETE.| 9:4"));
}

TEST_F(Calibration, AnInertialUnitOfTheWrongSoftwareIsRefusedForTenSeconds)
{
    pfd.peer.iruVersion = 0xB277;
    Perform('4', false);
    EXPECT_TRUE(Shows(pfd, "Checking software compatibility"));
    pfd.peer.answers = true;
    for (int waited = 0; waited < 80 && Shows(pfd, "Checking"); waited++)
        pfd.Wait(50);
    pfd.Wait(9500);
    EXPECT_TRUE(Shows(pfd, "Incompatible software for Accel Cal."));
    pfd.Wait(1000);
    EXPECT_TRUE(Shows(pfd, "IRU Mx|Perform|ADU Cal|Perform|A/P Cal|Calibration Page|"));
}

TEST_F(Calibration, TheAirDataUnitIsTakenThroughBothPasses)
{
    Perform('2');
    pfd.Press('A');
    Calibrate('D');
    pfd.Wait(500);
    Calibrate('D', 2);
    Calibrate('C');
    Calibrate('D', 37);
    EXPECT_TRUE(Shows(pfd, "Calibration|Change altitude to 12000 FT"));
    EXPECT_TRUE(
        Shows(pfd, "-3000 FT, then press Calibrate.|Done|ADU Altitude Cal Complete: Press Next Cal Button."));
    pfd.Press('A');
    EXPECT_TRUE(Shows(pfd, "ADU Pitot Calibration|Change pressure to 0.00 mB"));
    Calibrate('D', 12);
    pfd.Wait(500);
    pfd.Press('A');
    EXPECT_TRUE(Shows(pfd, "300.00 mB, then press Calibrate.|Done|ADU Cal Complete: Return to PFD."));
    pfd.Leave();

    std::string points;
    for (const Bytes& point : pfd.peer.CommandsOf(56))
        points += std::to_string(NumberIn<int32_t>(point, 8)) + "/" + std::to_string(int8_t(point[12])) + " ";
    EXPECT_TRUE(points.starts_with("50000/1 35000/1 34000/1 34000/-1 34000/1 33000/1 ")) << points;
    EXPECT_TRUE(
        points.ends_with(" 0/1 -1000/1 -3000/1 0/2 50/2 100/2 300/2 500/2 2000/2 6000/2 10000/2 15000/2 "
                         "20000/2 25000/2 30000/2 "))
        << points;
    EXPECT_EQ(Payload(pfd.peer.CommandsOf(55).at(0)), (Bytes { 2, 2 }));
    std::vector<Bytes> finishes = pfd.peer.CommandsOf(57);
    ASSERT_EQ(finishes.size(), 2u) << "what is complete is not aborted by Back";
    EXPECT_EQ(Payload(finishes[0]), (Bytes { 2, 1 }));
    EXPECT_EQ(Payload(finishes[1]), (Bytes { 1, 56 }));
}

TEST_F(Calibration, AnAirDataUnitThatFallsSilentEndsTheProcedure)
{
    Perform('2', false);
    pfd.Press('D');
    pfd.Wait(14000);
    EXPECT_TRUE(Shows(pfd, "Initing..."));
    pfd.Wait(1500);
    EXPECT_TRUE(Shows(pfd, "50000 FT, then press Calibrate.|Init Failed|"));

    Perform('2');
    Calibrate('D');
    pfd.Wait(500);
    pfd.peer.ignored = { 56 };
    pfd.Press('D');
    pfd.Wait(15500);
    EXPECT_TRUE(Shows(pfd, "|Ack Failed|Change altitude to 34000 FT, then press Calibrate.|ADU Cal Failed"));
    Calibrate('D');
    Calibrate('C');
    EXPECT_EQ(pfd.peer.CommandsOf(56).size(), 2u);

    pfd.peer.ignored = {};
    Perform('2');
    Calibrate('D');
    pfd.Wait(500);
    EXPECT_TRUE(Shows(pfd, "50000 FT, then press Calibrate.|Done|"))
        << "the Redo of the last run is forgotten";
}
