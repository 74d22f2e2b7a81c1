// A training flight from the toolbar: start, take-off, freezes, repositions, and the ways back.
#include "kest/components/nav/greatcircle.h"
#include "kest/navdb/lookups.h"
#include "tests/kest/ios/station.h"

#include <openfile.h>

class Flight : public Station {
protected:
    static std::string Tip() { return IBISfindHotspot(panelSystem.root, "TIMTLB", "TBSTEN")->tooltip; }
    double MilesFrom(const NdbPlace* place) const
    {
        return GreatCircleDistance(env.latitude, env.longitude, place->latitude, place->longitude);
    }
};

TEST_F(Flight, OneKeyLeadsFromTheEngineStartToTheLandingRunway)
{
    Start();
    Picture("start");
    EXPECT_EQ(Tip(), "Start Engine");
    Click("TBSTEN");
    EXPECT_EQ(Tip(), "Taxi Runway");
    Click("TBSTEN");
    EXPECT_EQ(Label("TIRRWY", "RRWY"), "Select a runway for KLVK");
    Click("TBRRWY_CANCEL");
    EXPECT_EQ(Tip(), "Taxi Runway");
    EXPECT_EQ(aero.cas, 0);

    Click("TBFLFZ");
    Click("TBSTEN");
    ClickRow("TIRRWY", "RRWY", "RW07L");
    Picture("runways");
    Key(VK_RETURN);
    EXPECT_FALSE(IsShown("TIRRWY"));
    EXPECT_EQ(Tip(), "Ready for Takeoff");
    EXPECT_LT(MilesFrom(NDBfindRunway("RW07L", "KLVK")), 0.01);
    EXPECT_EQ(aero.cas, 0);

    Click("TBFLFZ");
    Frames(20);
    EXPECT_EQ(Tip(), "Take Off");
    EXPECT_GT(aero.cas, 1);
    EXPECT_TRUE(std::filesystem::exists(folder + "/tmp/rrwy.snp"));

    PutInTheAir();
    EXPECT_EQ(Tip(), "Landing Runway");
    Click("TBSTEN");
    Type("nosuch");
    Key(VK_RETURN);
    EXPECT_EQ(Messages(), "Ident either empty or not in Database");
    Enter("KEYBD_ENTRY_FIELD01", "koak");
    ASSERT_TRUE(IsShown("TIRRWY")) << "the Enter that opens the list doesn't answer it";
    ClickRow("TIRRWY", "RRWY", "RW30");
    Click("TBRRWY_OK");
    EXPECT_EQ(published.airportIdent + " " + published.runwayIdent, "KOAK RW30");
    EXPECT_NEAR(env.altitude, 4000, 1);
    EXPECT_FALSE(IBISisModalOpen());
}

TEST_F(Flight, AHeldEnterActsOnce)
{
    Start();
    TakeOff();
    Click("TBSTEN");
    Type("KOAK");
    for (int repeat = 0; repeat < 5; repeat++) {
        Layer::PressKey(VK_RETURN, true);
        Frames(1);
    }
    Layer::PressKey(VK_RETURN, false);
    EXPECT_TRUE(IsShown("TIRRWY"));
    Key(VK_ESCAPE);
    EXPECT_FALSE(IsShown("TIRRWY"));
}

TEST_F(Flight, AnApproachBeginsFrozenOnTheCentreLine)
{
    Start();
    Click("TBREPOS");
    ASSERT_TRUE(IsShown("TISIMC02"));
    EXPECT_FALSE(IsUsable("TISIMC02", "TBAPPR")) << "there is no runway yet";
    ClickField("TBDESARPRT_EDIT");
    ClickKeys("KOAK");
    Picture("airport-keyboard");
    Click("TBKEY44");
    ClickRow("TIRRWY", "RRWY", "RW30");
    Click("TBRRWY_OK");
    ClickField("TBDISTANCE_EDIT");
    Type("2");
    Type("5");
    EXPECT_EQ(Messages(), "") << "the Enter to come would close it unread";
    for (bool isEnter : { true, false }) {
        isEnter ? Key(VK_RETURN) : Click("TBAPPR");
        EXPECT_EQ(Messages(),
            "Out of range for Aircraft Distance from threshold\nEnter the value between 1.0 and 20.0");
        EXPECT_EQ(published.approachDistance, 5);
    }
    Key(VK_ESCAPE);
    Picture("position-page");
    IBISsetEditText("TISIMC02", "TBAPRUNWAY_EDIT", "RW31"); // as a snapshot from other navigation data has it
    Click("TBAPPR");
    EXPECT_EQ(Messages(), "The navigation data has no runway RW31 at KOAK. Choose another.");
    IBISsetEditText("TISIMC02", "TBAPRUNWAY_EDIT", "30"); // RW30
    Click("TBAPPR");
    Click("TBSMOK");
    EXPECT_EQ(Tip(), "Landing Runway") << "nobody starts an engine in the air";

    const NdbRunway* runway = NDBfindRunway("RW30", "KOAK");
    EXPECT_TRUE(published.flightFreeze);
    EXPECT_NEAR(MilesFrom(runway), 5, 0.02);
    EXPECT_NEAR(env.altitude, runway->elevation + 1590, 1);
    EXPECT_NEAR(
        InitialCourse(env.latitude, env.longitude, runway->latitude, runway->longitude), aero.trueHeading, 1);
    EXPECT_EQ(aero.cas, 100);

    Click("TBFLFZ");
    Step(300);
    EXPECT_NEAR(MilesFrom(runway), 4.1, 0.1);
}

TEST_F(Flight, APositionInTheAirIsTakenWithOkOnly)
{
    Start();
    OpenTab(2);
    EXPECT_FALSE(IsUsable("TISIMC02", "TBRNAV"));
    PutInTheAir();
    Click("TBRNAV");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD01"), "4000");
    ios.RequestReposition({ .altitude = 4500 });
    Frames(5);
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD01"), "4500") << "it follows the flight";
    const double latitude = env.latitude;
    Type("s");
    Type("jc");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD00"), "SJC") << "the place needs no click";
    Key(VK_ESCAPE);
    Click("TBRNAV");
    ClickKeys("OAK");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD00"), "OAK") << "nor does it on the screen";
    ClickField("KEYBD_ENTRY_FIELD01");
    ClickKeys("50");
    Step(1);
    ClickKeys("0");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD01"), "500") << "in place of the altitude that it showed";

    Enter("KEYBD_ENTRY_FIELD00", "xyzzy");
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "Invalid ident");
    Layer::TypeText("sac");
    EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD00"), "SAC") << "what was there is replaced";
    Enter("KEYBD_ENTRY_FIELD01", "90000");
    Click("TBKEY44");
    EXPECT_EQ(Messages(), "Out of range for Aircraft Altitude\nEnter the value between 0.0 and 25000.0");
    ClickField("KEYBD_ENTRY_FIELD01");
    Type("80000");
    ClickField("KEYBD_ENTRY_FIELD00");
    Step(5);
    EXPECT_EQ(Messages(), "Out of range for Aircraft Altitude\nEnter the value between 0.0 and 25000.0")
        << "once";
    Enter("KEYBD_ENTRY_FIELD01", "5000");
    Enter("KEYBD_ENTRY_FIELD02", "130");
    Enter("KEYBD_ENTRY_FIELD03", "360");
    EXPECT_EQ(env.latitude, latitude);
    Picture("position-keyboard");
    Key(VK_RETURN);

    EXPECT_FALSE(IsShown("TIKBD00"));
    EXPECT_TRUE(IsShown("TISIMC02"));
    EXPECT_LT(MilesFrom(NDBfindVhf("SAC")), 0.01);
    EXPECT_EQ(env.altitude, 5000);
    EXPECT_EQ(aero.cas, 130);
}

TEST_F(Flight, TheRunwayAndTheStartCanBeHadBack)
{
    Start();
    const double home = env.longitude;
    TakeOff();
    OpenTab(2);
    Layer::AnswerBoxes(IDYES);
    Click("TBRRWY");
    EXPECT_EQ(Messages(), "Reposition to runway. Do you want to proceed?");
    EXPECT_TRUE(env.onGround);
    EXPECT_LT(aero.cas, 5);
    EXPECT_TRUE(published.flightFreeze);
    EXPECT_FALSE(IsShown("TITABS"));
    EXPECT_EQ(Tip(), "Take Off");

    PutInTheAir();
    ios.RequestSave(folder, "same.snp");
    Frames(5);
    OpenTab(2);
    EXPECT_TRUE(IsUsable("TISIMC02", "TBRRWY"));
    Click("TBSMCA");
    // Of another candidate's flight there is no take-off.
    std::filesystem::copy_file(folder + "/same.snp", folder + "/other.snp");
    for (const char* file : { "other.snp", "same.snp", "missing.snp" }) {
        ios.RequestLoad(folder, file);
        Frames(5);
        OpenTab(2);
        EXPECT_EQ(IsUsable("TISIMC02", "TBRRWY"), *file != 'o') << file;
        Click("TBSMCA");
    }
    EXPECT_TRUE(Messages().starts_with("Unable to open")) << "the flight goes on";

    Click("TBFLFZ");
    Frames(50);
    Click("TBGNRS");
    Frames(5);
    EXPECT_EQ(env.longitude, home);
    EXPECT_EQ(aero.cas, 0);
    EXPECT_FALSE(published.flightFreeze);
    EXPECT_EQ(Tip(), "Taxi Runway") << "the engine runs on";
}

TEST_F(Flight, ASnapshotBringsTheStageIntoAnotherRunAndClosesWhatWasOpen)
{
    Start();
    TakeOff();
    OpenTab(4);
    Enter("WIND_GND_SPD", "12");
    Click("TBSMOK");
    ios.RequestSave(folder, "flying.snp");
    Frames(3);

    Restart();
    EXPECT_EQ(published.windSpeed[0], 0);
    ClickField("NewWaypoint");
    Type("SA");
    OpenTab(2);
    Click("TBRAPT");
    ios.RequestLoad(folder, "flying.snp");
    Frames(5);
    EXPECT_EQ(Tip(), "Landing Runway");
    EXPECT_EQ(published.windSpeed[0], 12);
    EXPECT_EQ(Field("CONTROL", "NewWaypoint"), "");
    EXPECT_TRUE(published.flightFreeze);
    Click("TBFLFZ");
    EXPECT_FALSE(published.flightFreeze) << "the toolbar takes clicks again";
}

TEST_F(Flight, AnAircraftThatStoodStandsAgainAfterATakeOff)
{
    Start();
    ios.RequestSave(folder, "stand.snp");
    Frames(3);
    TakeOff();
    ios.RequestLoad(folder, "stand.snp"); // as a lesson does at its end
    Frames(5);
    Click("TBFLFZ");
    Frames(50);
    EXPECT_EQ(Tip(), "Taxi Runway");
    EXPECT_EQ(aero.cas, 0);
}

TEST_F(Flight, ARouteThatASnapshotBringsIsShownFromItsBeginning)
{
    Start();
    for (int i = 0; i < 20; i++)
        Enter("NewWaypoint", "SAC");
    ios.RequestSave(folder, "route.snp");
    Frames(3);
    Enter("NewWaypoint", "OAK");
    auto sendToList = [](UINT message, WPARAM row) {
        return SendMessageA(IBISfindList("CONTROL", "Waypoints")->window, message, row, 0);
    };
    sendToList(LB_SETTOPINDEX, 5);
    EXPECT_EQ(sendToList(LB_GETTOPINDEX, 0), 5);
    ios.RequestLoad(folder, "route.snp");
    Frames(5);
    EXPECT_EQ(sendToList(LB_GETCOUNT, 0), 20);
    EXPECT_EQ(sendToList(LB_GETTOPINDEX, 0), 0);
}

TEST_F(Flight, PagesThatASnapshotOpensShowItsValues)
{
    Start();
    OpenTab(4);
    Enter("PRESSURE_inHg", "30.5");
    ios.RequestSave(folder, "pages.snp");
    Frames(3);

    Restart();
    ios.RequestLoad(folder, "pages.snp");
    Frames(5);
    EXPECT_EQ(Field("TISIMC04", "PRESSURE_inHg"), "30.50");
    Click("TBSMOK");
    EXPECT_FALSE(IsShown("TITABS"));
    EXPECT_EQ(published.pressureInHg, 30.5);
}

TEST_F(Flight, ASitesOwnStartIsFrozenUnlessALessonBeginsThere)
{
    Start();
    ios.RequestSave(folder + "/snapshots", "default_startup.snp");
    Frames(3);
    for (const char* lesson : { "", "missing.lpn" }) {
        SimSettings.FILE_STARTUP_LSN = lesson;
        Restart();
        Frames(10);
        EXPECT_EQ(published.flightFreeze, *lesson == 0);
        EXPECT_EQ(Messages() != "", *lesson != 0) << "it begins after that";
    }
}

TEST_F(Flight, ADialogThatASnapshotBringsBackLocksNobodyOut)
{
    Start();
    for (const char* isLessonTrainer : { "0", "1" }) {
        OptionsDat.Set("ENABLE/DISABLE", "VPT", isLessonTrainer);
        Restart();
        OpenTab(0);
        if (*isLessonTrainer == '0')
            Click("KEYBOARD");
        ClickField("ZFW");
        ASSERT_TRUE(IsShown("TIKBD01"));
        ios.RequestSave(folder, "dialog.snp");
        Frames(5);
        ios.RequestLoad(folder, "dialog.snp"); // once with the same dialog open, once without
        Frames(5);
        EXPECT_FALSE(IsShown("TIKBD01"));
        ios.RequestLoad(folder, "dialog.snp");
        Frames(5);
        EXPECT_FALSE(IsShown("TIKBD01"));
        Type("7"); // for nobody
        EXPECT_EQ(Field("TIKBD01", "KEYBD_ENTRY_FIELD00"), "");
        OpenTab(2);
        EXPECT_TRUE(IsShown("TISIMC02"));
        Key(VK_ESCAPE);
        EXPECT_FALSE(IsShown("TITABS"));
    }
}

TEST_F(Flight, ADamagedBlockIsTamed)
{
    Start();
    SnapFields saved;
    ios.Snap(saved);
    ASSERT_EQ(saved.Written().size(), 5096u);

    const std::string damaged(5096, '\x7E');
    SnapFields fields(damaged);
    ios.Snap(fields);
    Frames(5);
    EXPECT_LE(ios.quickSetup.stage, stageInFlight);
    EXPECT_EQ(published.accelerationFactor, 0);
    EXPECT_EQ(published.doorCount, 3);
}

TEST_F(Flight, TheDefaultAirportIsWhereTheNextRunStarts)
{
    Start();
    OpenTab(2);
    Click("TBRAPT");
    Click("DefaultAirport");
    ClickKeys("KOAK");
    Picture("default-airport");
    Click("TBKEY44");
    EXPECT_LT(MilesFrom(NDBfindAirport("KOAK")), 0.01);

    for (const char* isChangeable : { "1", "0" }) {
        OptionsDat.Set("IOS_DEFAULTAIRPORT", "ENABLE", isChangeable);
        OptionsDat.Set("IOS_DEFAULTAIRPORT", "VISIBLE", isChangeable);
        Restart();
        EXPECT_LT(MilesFrom(NDBfindAirport("KOAK")), 0.01);
        OpenTab(2);
        Click("TBRAPT");
        EXPECT_EQ(Field("TIKBD00", "KEYBD_ENTRY_FIELD00"), "KOAK");
        Enter("KEYBD_ENTRY_FIELD01", "KXYZ");
        EXPECT_EQ(Messages(), "Ident either empty or not in Database");
        Type("KSFO"); // in its place, for this flight only
        Key(VK_RETURN);
        EXPECT_LT(MilesFrom(NDBfindAirport("KSFO")), 0.01);
        Click("TBRAPT");
        Enter("KEYBD_ENTRY_FIELD01", "KOAK"); // and back
    }
    OptionsDat.Set("IOS_DEFAULTAIRPORT", "ENABLE", "1");
    OptionsDat.Set("IOS_DEFAULTAIRPORT", "VISIBLE", "1");
    Restart();
    OpenTab(2);
    Click("TBRAPT");
    ClickKeys("KOAK");
    Click("DefaultAirport"); // it was ticked
    Click("TBKEY44");
    Restart();
    EXPECT_LT(MilesFrom(NDBfindAirport("KLVK")), 1);
}

TEST_F(Flight, TheAirportsDialogCanBePreparedWithoutOpening)
{
    Start();
    const std::pair<AirportMode, bool> steps[]
        = { { airportPrepare, false }, { airportOpen, true }, { airportCancel, false } };
    for (auto [mode, isShown] : steps) {
        EXPECT_TRUE(ios.dialogs.DefaultAirportDialog(mode));
        EXPECT_EQ(IsShown("TIKBD00"), isShown) << mode;
    }
}

TEST_F(Flight, NextWaypointJumpsAlongTheRoute)
{
    Start();
    PutInTheAir();
    EXPECT_FALSE(IsUsable("TIMTLB", "TBNWPT"));
    ClickField("NewWaypoint");
    Type("SAC");
    Click("AddWaypoint");
    ClickRow("CONTROL", "Waypoints", "    SAC");
    Click("SetActive");
    ClickField("NewWaypoint");
    Type("LIN");
    Click("AddWaypoint");
    for (const char* next : { "SAC", "LIN", "LIN" }) {
        Click("TBNWPT");
        EXPECT_NEAR(MilesFrom(NDBfindVhf(next)), 1.5, 0.1);
    }
}

TEST_F(Flight, FreezesAndAccelerations)
{
    Start();
    Click("TBFZMENU");
    Picture("freeze-menu");
    Click("TBTOFZ");
    EXPECT_FALSE(IsShown("TIFREEZEMENU"));
    EXPECT_TRUE(published.totalFreeze && published.flightFreeze && published.altitudeFreeze
        && published.positionFreeze && published.fuelFreeze);
    Click("TBFLFZ");
    EXPECT_FALSE(published.totalFreeze);
    EXPECT_TRUE(published.altitudeFreeze);
    Click("TBFLFZ");
    EXPECT_TRUE(published.totalFreeze);
    Click("TBFZMENU");
    Click("TBTOFZ");
    EXPECT_FALSE(published.flightFreeze || published.altitudeFreeze || published.positionFreeze);

    Click("TBFZMENU");
    Layer::MoveMouse(900, 60);
    Frames(40);
    EXPECT_TRUE(IsShown("TIFREEZEMENU"));
    Layer::MoveMouse(100, 500);
    Frames(22);
    EXPECT_FALSE(IsShown("TIFREEZEMENU"));

    Click("TBACCL");
    EXPECT_EQ(published.accelerationFactor, 10);
    Click("TBACCL3");
    EXPECT_EQ(published.accelerationFactor, 3);
    Click("TBACCL3");
    EXPECT_FALSE(published.accelerating);
}

TEST_F(Flight, PushBackComesBeforeOrAfterTheEngineStart)
{
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        { "1", { "Start Engine", "Push Back", "Taxi Runway" } },
        { "2", { "Push Back", "Start Engine", "Taxi Runway" } },
    };
    Start();
    for (const auto& [option, tips] : cases) {
        OptionsDat.Set("IOS_DEFAULT", "ACPUSHBACK", option);
        Restart();
        for (const std::string& tip : tips) {
            EXPECT_EQ(Tip(), tip) << option;
            Click("TBSTEN");
        }
    }
}

TEST_F(Flight, TheStartInFlightReadsItsAirportAndRollsWithOneClick)
{
    ReplaceWholeFile(
        folder + "/snapshots/airport.dat", "[DEFAULT_AIRPORT]\nIDENT=KOAK\nLAT=37.72\nLON=-122.22\n");
    Start({ { "CONFIGURATION", "CONFIGURATION", "1" }, { "FILE", "FILE_IBS", "cockpit_runway.ibs" } });
    EXPECT_EQ(env.latitude, 37.72);
    ios.RequestSave(folder, "stand.snp");
    Frames(3);
    Click("TBSTEN");
    ClickRow("TIRRWY", "RRWY", "RW30");
    Click("TBRRWY_OK");
    Frames(20);
    EXPECT_GT(aero.cas, 1);
    ios.RequestSave(folder, "roll.snp");
    Frames(3);
    for (const auto& [file, rolls] : { std::pair("stand.snp", false), { "roll.snp", true } }) {
        ios.RequestLoad(folder, file);
        Frames(5);
        const double speed = aero.cas;
        Click("TBFLFZ");
        Frames(20);
        EXPECT_EQ(aero.cas > speed, rolls) << file;
    }
    PutInTheAir();
    EXPECT_FALSE(IsUsable("TIMTLB", "TBSTEN"));
}

TEST_F(Flight, TheNextFlightBeginsWithAPushBackAgain)
{
    Start({ { "CONFIGURATION", "CONFIGURATION", "1" }, { "IOS_DEFAULT", "ACPUSHBACK", "2" },
        { "FILE", "FILE_IBS", "cockpit_runway.ibs" } });
    ios.RequestSave(folder, "gate.snp");
    Frames(3);
    Click("TBSTEN");
    Click("TBSTEN");
    Click("TBRRWY_OK");
    PutInTheAir();
    EXPECT_FALSE(IsUsable("TIMTLB", "TBSTEN"));
    ios.RequestLoad(folder, "gate.snp");
    Frames(5);
    Click("TBFLFZ");
    Click("TBSTEN");
    Click("TBSTEN");
    ClickRow("TIRRWY", "RRWY", "RW25R");
    Click("TBRRWY_OK");
    Frames(20);
    EXPECT_GT(aero.cas, 1);

    OpenTab(2);
    Click("TBRAPT");
    ClickKeys("KOAK");
    Click("TBKEY44");
    EXPECT_EQ(Tip(), "Push Back");
}
