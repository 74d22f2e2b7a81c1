#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/maintenance/pages/acmodelkey.h"
#include "kest/display/maintenance/pages/backkey.h"
#include "kest/display/maintenance/recording/logrecords.h"
#include "tests/kest/display/maintenance/screentext.h"

#include <random>

using BezelCode::leftTurn, BezelCode::rightPush, BezelCode::rightTurn;

// What the key with this caption shows now and after each of so many presses.
static std::string Steps(Technician& pfd, int key, const std::string& caption, int presses)
{
    std::string values;
    for (int press = 0; press <= presses; press++) {
        pfd.Press(key, press > 0);
        std::string screen = ScreenText(pfd);
        size_t at = screen.find(caption + "|");
        if (at == screen.npos)
            return "no such key";
        at += caption.size() + 1;
        values += screen.substr(at, screen.find('|', at) - at) + (press < presses ? " " : "");
    }
    return values;
}

TEST(Maintenance, TheKnobWalksThroughTheTabsAndThePageKeyThroughTheInformation)
{
    Technician pfd;
    pfd.Wait(20000); // the logs' buffers fill, and no file takes them
    pfd.EnterMaintenance();
    pfd.Turn(leftTurn, -2);
    for (const char* page :
        { "System|PFD Serial Number:|D1000|", "Avionics Page|", "Display Format/Units Page|",
            "Calibration Page|", "Event Log Page|", "System Information|", "System Information|" }) {
        EXPECT_TRUE(Shows(pfd, page));
        pfd.Turn(leftTurn, 1);
    }
    for (const char* end :
        { "Voltage Messages Timed-out.|Byteflight Link Status Messages Timed-out.|",
            "BNRW Sensed Voltage Messages Timed-out.|BNRW Discrete Input Messages Timed-out.|",
            "DLNT Messages Timed-out.|", "Air Data Mini Engineering Message Timed-out.|",
            "AHRS Mini Engineering Message Timed-out.|AHRS AP Client Timed-out.|", "HXB 912:|----------|" }) {
        pfd.Press('4');
        EXPECT_TRUE(Shows(pfd, end));
    }
    pfd.Press('4');
    pfd.Open(SystemInfoTab);
    EXPECT_TRUE(Shows(pfd, "PageSel|1| |o|f| |6|System Information|"));
    pfd.Wait(14000);
    EXPECT_TRUE(Shows(pfd, "ADU:|Failed|MPU:|Failed|IRU:|Pending...|"));
}

TEST(Maintenance, OptionsAreSavedByBackAndTheFlyingPictureReturnsAsItWas)
{
    Technician pfd;
    pfd.rig.OpenGlass();
    pfd.Turn(rightTurn, 1);
    pfd.Press('1');
    pfd.Press(BezelCode::leftPush, 2); // the arc
    pfd.Wait(11000);
    auto picture = [&] {
        std::vector<COLORREF> pixels;
        for (int at = 0; at < 800 * 600; at += 7)
            pixels.push_back(Layer::PixelAt(at % 800, at / 800));
        return pixels;
    };
    auto before = picture();
    for (int visit = 0; visit < 2; visit++) {
        pfd.Open(AvionicsTab);
        EXPECT_FALSE(picture() == before);
        pfd.Leave();
        ASSERT_TRUE(pfd.IsFlying());
    }
    pfd.Wait(3000);
    EXPECT_TRUE(picture() == before);

    pfd.Open(DisplayTab);
    pfd.Press('D');
    pfd.Press('A');
    EXPECT_EQ(pfd.SavedOptions()[22], BaroUnit::inHg);
    pfd.Leave();
    EXPECT_TRUE(Shows(pfd, "1012 hPa"));
    EXPECT_EQ(pfd.SavedOptions(), systemSetup.GetOptionBlock());
    EXPECT_EQ(pfd.SavedOptions()[34], ReferenceSymbol::wings);
    EXPECT_EQ(headingBugModel.Get(), 1);
    EXPECT_TRUE(pfd.peer.CommandsOf(TelegramConfigBlock).empty());
}

TEST(Maintenance, EachOptionKeyGoesRoundItsChoices)
{
    const struct {
        Tab tab;
        int key;
        const char* caption;
        int presses;
        const char* shown;
    } keys[] = {
        { AvionicsTab, 'D', "Nav 1", 4, "430/530 420 None 430/530 420" },
        { AvionicsTab, 'C', "Nav 2", 2, "430/530 420 None" },
        { AvionicsTab, 'A', "ADF", 4, "None KR-87 DFS-43A None KR-87" },
        { AvionicsTab, '3', "Engine Dau", 2, "Installed None Installed" },
        { AvionicsTab, 'B', "A/P Type", 3, "STEC55x STEC55SR None STEC55x" },
        { AvionicsTab, '4', "Copilot PFD", 1, "no such key" },
        { DisplayTab, 'C', "Fuel Unit", 1, "no such key" },
        { DisplayTab, 'D', "Baro Unit", 3, "inHg hPa Mb inHg" },
        { DisplayTab, '4', "TRIM Ann", 2, "Show Hide Show" },
        { DisplayTab, 'A', "ARS", 2, "Delta W Delta" },
        { DisplayTab, 'B', "Horiz Marks", 2, "Show Hide Show" },
        { DisplayTab, '3', "A/P Annun", 2, "Show Hide Show" },
        { DisplayTab, '2', "V-Speeds", 2, "Show Hide Show" },
        { LoggingTab, 'D', "Method", 2, "In Aircraft On Bench In Aircraft" },
    };
    Technician pfd;
    for (const auto& key : keys) {
        pfd.Open(key.tab);
        EXPECT_EQ(Steps(pfd, key.key, key.caption, key.presses), key.shown);
    }
    EXPECT_EQ(systemSetup.GetInputDevice(0, 4), InputDevice::adf);
    pfd.Open(SystemTab);
    EXPECT_TRUE(Shows(pfd,
        "GPS1:|GARMIN 420 on ARINC1|GPS2:|Not Installed|VHF1:|Not Installed|VHF2:|Not "
        "Installed|Autopilot:|STEC "
        "55x|Engine DAU:|Installed|ADF:|KR 87|"));
}

TEST(Maintenance, TheKeysOfAPa46FollowItsModel)
{
    Technician pfd({ { "Piper PA46" }, { { Technician::modelWord, Model::mirage } } });
    pfd.Open(AvionicsTab);
    EXPECT_EQ(Steps(pfd, '4', "Copilot PFD", 2), "None Installed None");
    EXPECT_EQ(Steps(pfd, 'B', "A/P Type", 2), "STEC55x None STEC55x");
    pfd.Press('3');
    EXPECT_EQ(systemSetup.GetEngineDau(), EngineDau::piston);

    pfd.Open(SystemTab);
    EXPECT_EQ(Steps(pfd, 'A', "A/C Model", 3), "46-350P 46-500TP 46-350P 46-500TP");
    pfd.Open(AvionicsTab);
    pfd.Press('B');
    EXPECT_FALSE(Shows(pfd, "A/P Type"));
    EXPECT_TRUE(Shows(pfd, "Autopilot:|STEC 1500|"));
    pfd.Open(DisplayTab);
    EXPECT_EQ(Steps(pfd, 'C', "Fuel Unit", 2), "English Metric English");
}

TEST(Maintenance, NumbersThatNoKeyKnowsShowTheOtherText)
{
    Installation odd;
    for (int word = Technician::modelWord; word < 41; word++)
        odd.words[word] = INT32_MAX - 0x800000; // as an offset, the largest number
    Technician pfd(odd);
    pfd.Open(AvionicsTab);
    EXPECT_TRUE(Shows(pfd, "Model:|----|Sensor Suite|GPS1:|GPS2:|VHF1:|Not Installed|"));
    EXPECT_EQ(Steps(pfd, 'A', "ADF", 1), "None DFS-43A");
    pfd.Open(DisplayTab);
    EXPECT_EQ(Steps(pfd, '4', "TRIM Ann", 1), "Hide Hide");
    EXPECT_EQ(Steps(pfd, '2', "V-Speeds", 1), "Hide Show");
    pfd.Open(CalibrationTab);
    pfd.Press('B');
    pfd.Press('4');
    pfd.Leave();
    EXPECT_TRUE(pfd.IsFlying());
}

TEST(Maintenance, BackIsRefusedForAvionicsThatNoAircraftHas)
{
    Technician pfd;
    OptionBlock delivered = pfd.SavedOptions();
    pfd.Open(AvionicsTab);
    pfd.Press('D');
    pfd.Leave();
    EXPECT_TRUE(Shows(pfd, "Invalid Configuration - \nCheck Avionics Selections"));
    pfd.Wait(8000);
    EXPECT_FALSE(Shows(pfd, "Invalid Configuration"));
    EXPECT_FALSE(pfd.IsFlying());
    EXPECT_EQ(pfd.SavedOptions(), delivered);

    auto validOnes = [](int32_t model) {
        std::string found;
        systemSetup.SetModel(model);
        for (int digits = 0; digits < 27; digits++) {
            int nav1 = digits / 9 + 1, nav2 = digits / 3 % 3 + 1, autopilot = digits % 3 + 1;
            systemSetup.SetNav1Unit(nav1);
            systemSetup.SetNav2Unit(nav2);
            systemSetup.SetAutopilotType(autopilot);
            if (BackKey::IsConfigurationValid())
                found += std::to_string(100 * nav1 + 10 * nav2 + autopilot) + " ";
        }
        return found;
    };
    EXPECT_EQ(validOnes(Model::sr20Plus), "211 213 222 232 233 ");
    EXPECT_EQ(validOnes(Model::srvPlus), "213 311 ");
    EXPECT_EQ(validOnes(Model::lc40).size(), 27u * 4);
}

TEST(Maintenance, AnotherAirframeGetsItsMountingAndANeutralMagnetometer)
{
    Technician pfd;
    pfd.Open(SystemTab);
    EXPECT_EQ(Steps(pfd, 'A', "A/C Model", 1), "SR22 SR22+");
    EXPECT_FALSE(Shows(pfd, "Mag Cal Required"));
    EXPECT_EQ(Steps(pfd, 'A', "A/C Model", 5), "SR22+ SR20 SR20+ SR22 SR22+ SR20");
    EXPECT_TRUE(Shows(pfd, "Selected Model Changed \nMag Cal Required"));
    pfd.Leave();
    EXPECT_FALSE(acModelKey.NeedsMagCal());

    std::vector<Bytes> blocks = pfd.peer.CommandsOf(TelegramConfigBlock);
    ASSERT_EQ(blocks.size(), 2u);
    const Bytes &mounting = blocks[0], &alignment = blocks[1];
    EXPECT_EQ(Bytes(&mounting[1], &mounting[5]) + Bytes(&mounting[8], &mounting[16]),
        (Bytes { 2, 5, 40, 80, 0, 255, 0, 1, 0, 0, 64, 0 }));
    EXPECT_EQ(std::string(&mounting[18], &mounting[44]), "SR20/VTypeCal   Not Avail ");
    const Peer::Matrix expected
        = { 0.99255f, 0, -0.12187f, 0.00021f, 1, 0.00173f, 0.12187f, -0.00175f, 0.99254f };
    for (int i = 0; i < 9; i++)
        EXPECT_NEAR(NumberIn<float>(mounting, 44 + 4 * i), expected[i], 1e-5);
    EXPECT_EQ(alignment[1], Magnetometer);
    EXPECT_EQ(std::string(&alignment[18], &alignment[44]), "DEFAULT!     ok?mm/dd/yyyy");
    EXPECT_EQ(NumberIn<Peer::Matrix>(alignment, 56), (Peer::Matrix { 1, 0, 0, 0, 1, 0, 0, 0, 1 }));
    for (const Bytes& block : blocks)
        EXPECT_EQ(TelegramPayloadChecksum(&block[16], int(block.size()) - 16), 0);
    EXPECT_EQ(pfd.peer.commands.back()[3], 51) << "the restart comes last";
}

TEST(Maintenance, APipersFirstModelAsksForACalibration)
{
    Technician pfd({ { "Piper" }, { { Technician::modelWord, Model::none } } });
    pfd.Open(SystemTab);
    EXPECT_EQ(Steps(pfd, 'A', "A/C Model", 10),
        "---- 44-180 34-220T 32-301FT 32-301XTC 32R-301T 32R-301 28-161 28-181 28R-201 44-180");
    EXPECT_TRUE(acModelKey.NeedsMagCal());
    pfd.Leave();
    pfd.Open(SystemTab);
    pfd.Press('A');
    EXPECT_FALSE(acModelKey.NeedsMagCal());
}

TEST(Maintenance, AStartAsAnSrvHidesTheSecondNavigatorsKey)
{
    Technician pfd({ { "Cirrus SRV" }, { { Technician::modelWord, Model::srv } } });
    pfd.Open(SystemTab);
    pfd.Press('A');
    pfd.Open(AvionicsTab);
    EXPECT_FALSE(Shows(pfd, "Nav 2"));
    EXPECT_EQ(Steps(pfd, 'B', "A/P Type", 2), "STEC55SR None STEC55SR");
}

TEST(Maintenance, ThePitchOffsetTurnsOnlyWhileTheKnobIsHeld)
{
    Technician pfd;
    pfd.Open(SystemTab);
    pfd.Hold(rightPush, true);
    pfd.Turn(rightTurn, -3);
    EXPECT_TRUE(Shows(pfd, "Pitch Offset:|7.0|"));
    pfd.Turn(rightTurn, 20);
    pfd.Hold(rightPush, false);
    pfd.Turn(rightTurn, -1);
    EXPECT_EQ(systemSetup.GetPitchOffset(), 5);
    pfd.Press(rightPush);
    EXPECT_EQ(systemSetup.GetPitchOffset(), 0);
}

TEST(Maintenance, ASetupFileThatCantBeReplacedStaysWholeAndTheDisplayFliesOn)
{
    Technician pfd;
    OptionBlock delivered = pfd.SavedOptions();
    pfd.Open(DisplayTab);
    pfd.Press('D');
    displayDataFolder = pfd.SetupPath(); // no folder at all
    HeardLog log;
    pfd.Leave();
    EXPECT_TRUE(pfd.IsFlying());
    EXPECT_EQ(log.Count("could not be written"), 1);
    EXPECT_EQ(pfd.SavedOptions(), delivered);
}

TEST(Maintenance, UnitsThatAnswerFillTheInformationPages)
{
    Technician pfd;
    pfd.peer.answers = true;
    pfd.Open(SystemInfoTab);
    pfd.Wait(2000);
    for (const char* values : {
             "ADU:|0XA104|MPU:|0XA101|IRU:|0X1234|Mag:|0XA103|HXB 912:|0x20040611|DLNT 912:|0x20031120|"
             "BNRW 912:|0x20040302|BNRW 386:|0x0317|BNRW 386 Boot:|0x0317|",
             "Board Temperature: |31.31 (deg C)|28V Source: |27.0 (V)|12V Source: |12.0 (V)|5V Source: |5.0 "
             "(V)|"
             "3.3V Source: |3.3 (V)|2.5V Source: |2.5 (V)|BF Link Status: |0x41|",
             "28V Source: |28.0 (V)|15V Source: |15.0 (V)|-15V Source: |-15.0 (V)|5V Source: |5.0 (V)|"
             "3.3V Source: |3.3 (V)|1.8V Source: |1.8 (V)|Discrete Word: |0x80000001|Discretes: |32|---| "
             "1|31|---| 0|",
             "LCD Illumination: |12 (index position)|Dimming Bus: |14.00 (V)|Repeator Status: |0x1f|",
             "Differential Pres.: |1.500000 (mbars)|Static Pres.: |1013.250000 (mbars)|",
             "Mag Field Y: |-4310 (nT)|",
         }) {
        EXPECT_TRUE(Shows(pfd, values));
        EXPECT_FALSE(Shows(pfd, "Timed-out"));
        pfd.Press('4');
        pfd.Wait(1500);
    }

    pfd.Press('4');
    pfd.Wait(500);
    pfd.peer.answers = false;
    pfd.peer.SendFromBoard(Board::hxbChannel, Board::sensedValue, { 6, 0, 1, 1 }); // past its table
    pfd.peer.SendFromBoard(Board::dlntChannel, Board::sensedValue, { 5, 0, 1, 1 });
    pfd.Wait(2000);
    EXPECT_TRUE(Shows(pfd, "31.31 (deg C)"));
    EXPECT_TRUE(Shows(pfd, "BF Link Status: |0x41|"));
    EXPECT_TRUE(Shows(pfd, "HXB Sensed Voltage Messages Timed-out.|Byteflight"));
}

TEST(Maintenance, TheEventListScrollsAndIsCleared)
{
    MemoryLogs logs;
    for (uint8_t code = 100; code < 112; code++) {
        EventRecord event { 123456, 0, { 2004, uint8_t(code == 101 ? 13 : 1), 5 }, { 7, 8, 9 }, code };
        logs.Append(eventsLog, &event);
    }
    Technician pfd;
    pfd.Open(LoggingTab);
    pfd.Wait(1000);
    int total = int(logs.RecordsOf<EventRecord>(eventsLog).size());
    auto topRowIs = [&](int code) { return Shows(pfd, "System Time(sec)|" + std::to_string(code) + "|"); };
    ASSERT_GT(total, 12);
    ASSERT_LT(total, 20);
    EXPECT_TRUE(topRowIs(100 + total - 8));

    pfd.Turn(rightTurn, -100);
    EXPECT_TRUE(Shows(pfd, "(sec)|100|05 Jan 04 07:08:09|    123.46|101|Not Available|"));
    pfd.Turn(rightTurn, 6);
    EXPECT_TRUE(topRowIs(100)) << "the cursor moves first";
    pfd.Turn(rightTurn + 1, 3);
    EXPECT_TRUE(topRowIs(102));

    pfd.Press('4');
    pfd.Wait(1000);
    EXPECT_EQ(logs.RecordsOf<EventRecord>(eventsLog).back().code, EventRecord::logCleared);
    pfd.Turn(rightTurn, -8);
    EXPECT_TRUE(Shows(pfd, "System Time(sec)|Press Download-2hr"));

    pfd.attitude.validity = 1 << 3;
    pfd.Press(rightPush);
    pfd.Wait(1000);
    EXPECT_TRUE(topRowIs(22));
}

// Chiefly for the checkers.
TEST(Maintenance, AnyKeysAndRepliesLeaveAWayBackToFlight)
{
    MemoryLogs logs;
    const Bytes rubbish(90, 0xFF);
    for (const LogKind& log : { eventsLog, fdrLog, sysInfoLog, hobbsLog })
        logs.Append(log, rubbish.data(), log.recordSize != fdrLog.recordSize);
    Technician pfd({ { "Piper" }, { { Technician::modelWord, Model::archer } } });
    pfd.EnterMaintenance();

    std::mt19937 random(23);
    auto oneOf
        = [&](std::initializer_list<int> choices) { return choices.begin()[random() % choices.size()]; };
    int cycles = 0, cyclesWithTabs = 0;
    for (; cycles < 600; cycles++) {
        pfd.peer.answers = cycles % 200 < 150;
        for (int key = 0; key < 3; key++)
            pfd.Send(
                oneOf({ '2', '3', '4', 'A', 'B', 'C', 'D', 'D', 16, ' ', int(random() % 48) }), random() % 3);
        pfd.rig.SendData(BusCode::bezelKnob, { rightTurn, uint8_t(random()) });
        if (cycles % 12 == 0)
            pfd.rig.SendData(BusCode::bezelKnob, { leftTurn, uint8_t(random() % 7 - 3) });

        Bytes data(10);
        std::ranges::generate(data, [&] { return uint8_t(random() % 2 ? random() : random() % 9); });
        pfd.peer.SendFromBoard(
            random() % 9, oneOf({ 6, 7, 8, 9, 258, 259, 510, 511, 912, 961, 968, 16382 }), data);
        pfd.Wait(50);
        cyclesWithTabs += bool(Shows(pfd, "SystemInfo|"));
    }
    EXPECT_EQ(cyclesWithTabs, cycles) << "a task that throws is left out for a second";

    pfd.Open(SystemInfoTab);
    int32_t model = systemSetup.GetModel();
    pfd.Send('1', true);
    pfd.Turn(leftTurn, -5);
    pfd.Press('A', 5);
    EXPECT_TRUE(pfd.IsFlying());
    EXPECT_EQ(systemSetup.GetModel(), model) << "nothing counts behind Back";
}
