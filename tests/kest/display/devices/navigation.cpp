#include "tests/kest/display/devices/navfixture.h"

#include <cmath>

using Navigation = NavFixture;

static std::string Round(NavSelection& selection, int presses)
{
    std::string indexes;
    while (presses--) {
        selection.Next();
        indexes += std::to_string(selection.GetActiveSource().GetIndex());
    }
    return indexes;
}

static int Shown() { return cdiNavSelection.GetActiveSource().GetIndex(); }

static const HsiData& Served()
{
    hsiServer.SetBuffer();
    return hsiServer.GetBuffer();
}

TEST_F(Navigation, TheKeysStepThroughWhatIsInstalled)
{
    EXPECT_EQ(Round(cdiNavSelection, 4), "2130");
    EXPECT_EQ(Round(brg1NavSelection, 5), "02138");

    systemSetup.SetAdfType(2);
    systemSetup.SetNav2Unit(optionOff);
    BuildLists();
    EXPECT_EQ(Round(brg2NavSelection, 5), "02358");

    systemSetup.SetNav1Type(optionOff);
    systemSetup.SetNav2Type(optionOff);
    EXPECT_EQ(Round(cdiNavSelection, 2), "00");
    systemSetup.SetNav1Unit(optionOff);
    EXPECT_EQ(Round(cdiNavSelection, 1), "8");

    Install(Model::h90);
    EXPECT_EQ(Round(cdiNavSelection, 4), "2370");
    EXPECT_EQ(Round(brg1NavSelection, 6), "023758");
    EXPECT_EQ(Round(brg2NavSelection, 8), "02375468");

    cdiNavSelection.SelectByIndex(SourceVhf2);
    cdiNavSelection.SelectByIndex(SourceAdf);
    EXPECT_EQ(Round(cdiNavSelection, 1), "7");
}

TEST_F(Navigation, TheKnobEndsOnWholeDegreesFrom1To360)
{
    const struct {
        float from;
        int turn;
        float to;
    } cases[] = { { 360, 1, 1 }, { 1, -1, 360 }, { 10, -720, 10 }, { 359.6f, 0, 360 }, { NAN, 5, 5 },
        { 0x1p100f, 0, 16 } };
    for (auto [from, turn, to] : cases) {
        navSources.vhf1.SetCrs(from);
        navSources.vhf1.AdjustCrs(turn);
        EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), to) << from;
    }
}

TEST_F(Navigation, TheCourseFollowsTheReceiverAgainAfterTheHold)
{
    cdiNavSelection.FollowNavigator();
    cdiNavSelection.Next();
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 15); // brought along from the GPS

    cdiNavSelection.SyncCrs();
    for (int cycle = 0; cycle < 50; cycle++)
        cdiNavSelection.FollowNavigator();
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 75);
    cdiNavSelection.FollowNavigator();
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 70);

    gps.desiredTrack = 59;
    for (int step = 0; step < 4; step++) // once round the ring, before any hold ends
        cdiNavSelection.Next();
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 59);
    navSources.vhf1.SetCrs(70);

    gps.desiredTrackStatus = vhf.courseStatus = vhf.bearingStatus = StatusNoData;
    vhf.course = 200;
    cdiNavSelection.FollowNavigator();
    EXPECT_THROW(cdiNavSelection.SyncCrs(), Bel::Client::BadNavAid);
    cdiNavSelection.SelectByIndex(SourceGps1);
    cdiNavSelection.Next();
    EXPECT_EQ(navSources.vhf1.GetSelectedCourse(), 70);
}

TEST_F(Navigation, TheNavigatorCanChangeBetweenGpsAndVloc)
{
    auto wait = [] {
        for (int cycle = 0; cycle <= 50; cycle++)
            cdiNavSelection.FollowNavigator();
        return Shown();
    };
    gpsFlags.cdiRequest = RequestVloc;
    EXPECT_EQ(wait(), SourceVhf1);
    gpsFlags.cdiRequest = RequestGps;
    Expire(navClients.gps1Position);
    EXPECT_EQ(wait(), SourceVhf1);
    Freshen(navClients.gps1Position);
    EXPECT_EQ(wait(), SourceGps1);
    cdiNavSelection.SelectByIndex(SourceVhf2);
    EXPECT_EQ(wait(), SourceVhf2);
}

TEST_F(Navigation, TheBlockCarriesWhatTheCoursePointersSourceGives)
{
    systemSetup.SetNav2Unit(optionOff);
    brg1NavSelection.SelectByIndex(SourceVhf1);
    HsiClient hsi;
    ASSERT_TRUE(hsiServer.Open() && hsi.Open());
    auto update = [&] {
        hsiServer.Update();
        hsi.Refresh();
    };
    update();
    EXPECT_EQ(hsi.GetLateralDevSource(), DevGps);
    EXPECT_EQ(hsi.GetLateralDeviation(), -0.4);
    EXPECT_EQ(+hsi.record.activeCourse, 15);
    EXPECT_EQ(+hsi.record.bearing1Source, SourceVhf1);
    EXPECT_THROW(hsi.GetGps2Course(), Bel::Client::Unsupported);

    gps.flightPlanStatus = StatusFailed;
    update();
    EXPECT_THROW(hsi.GetLateralDeviation(), Bel::Client::BadDeviation);
    Expire(navClients.gps1Nav);
    EXPECT_EQ(Served().activeCourseStatus, StatusFailed);
    EXPECT_EQ(+Served().activeBearing, 0);

    cdiNavSelection.Next();
    auto kinds = [] { return std::pair(+Served().lateralKind, +Served().verticalKind); };
    EXPECT_EQ(kinds(), std::pair(0, 0));
    vhf.flags.localizer = 1;
    EXPECT_EQ(kinds(), std::pair(2, 0));
    EXPECT_FALSE(navSources.vhf1.CanSyncCrs());
    vhf.verticalDeviationStatus = StatusValid;
    EXPECT_EQ(kinds(), std::pair(3, 3));
    Expire(navClients.vhf1);
    EXPECT_EQ(kinds(), std::pair(0, 0));
}

TEST_F(Navigation, BackCourseChangesOnlyFiveDegreesPastAbeam)
{
    cdiNavSelection.Next();
    navSources.vhf1.SetCrs(10);
    for (auto [heading, back] :
        { std::pair { 104.f, false }, { 105.f, true }, { 96.f, true }, { 95.f, false }, { 276.f, false },
            { 275.f, true }, { 284.f, true }, { 285.f, false }, { 190.f, true } }) {
        attitude.heading = heading;
        EXPECT_EQ(Served().backCourse, back) << heading;
    }
    attitude.headingStatus = StatusFailed;
    EXPECT_EQ(Served().backCourseStatus, StatusUnsupported);
    attitude = { .heading = 100, .headingStatus = StatusValid };
    EXPECT_FALSE(Served().backCourse);
}

TEST_F(Navigation, TheTacanWorksOutItsOwnDeviation)
{
    TCNNav& source = navSources.tacan;
    tacan.bearing = { -90, StatusValid };
    EXPECT_THROW(source.GetCourse(), Bel::Client::Timeout);
    EXPECT_EQ(source.GetHorizontalDevPercentValid(), StatusNoData);
    EXPECT_FALSE(source.IsTo() || source.IsFrom());

    Freshen(navClients.tacan);
    source.SetCrs(95);
    EXPECT_EQ(source.GetHorizontalDev(), 0.5);
    EXPECT_TRUE(source.IsFrom());
    source.SyncCrs();
    EXPECT_EQ(source.GetHorizontalDev(), 0);
    EXPECT_TRUE(source.IsTo());
}

static std::string Text(NavSource& source, TextBlock::LineMode mode = TextBlock::course)
{
    source.GetTextBlock().SetLineMode(mode);
    std::string text;
    for (const TextLine& line : source.GetTextBlock().Compose())
        text += line.text.data() + std::string("|");
    return text;
}

TEST_F(Navigation, TheTextOfAGps)
{
    EXPECT_EQ(Text(navSources.gps1), "ALTAM|DTK 015°|7.8 nm|0:03:55|");
    gps.bearing = 0.4, gps.distance = 24.96, gps.ete = 35999.9;
    EXPECT_EQ(Text(navSources.gps1, TextBlock::bearing), "ALTAM|BRG 360°|25.0 nm|9:59:59|");
    gps.desiredTrack = 0.5, gps.distance = 25, gps.ete = 36000;
    EXPECT_EQ(Text(navSources.gps1), "ALTAM|DTK 001°|25 nm|9:99:99|");
    EXPECT_EQ(Text(navSources.gps2), "--ID--|DTK ---°|---.- nm|-:--:--|");
}

TEST_F(Navigation, TheTextOfAVhfReceiverAndItsDme)
{
    DmeData& dme = navClients.dmeLeft.record;
    dme = { .frequency = { 16, StatusValid }, .distance = { 12.34, StatusValid }, .mode = { 4 } };
    Freshen(navClients.dmeLeft);
    EXPECT_EQ(Text(navSources.vhf1), "VOR|116.00|CRS 070°|DME 12.3 nm|");
    vhf.flags.localizer = 1;
    EXPECT_EQ(Text(navSources.vhf1, TextBlock::onLocalizer), "LOC|116.00|DME 12.3 nm||");
    vhf.verticalDeviationStatus = StatusValid;
    dme.halfStep.value = 1;
    EXPECT_EQ(Text(navSources.vhf1), "ILS|116.00|CRS 070°||");
    EXPECT_EQ(Text(navSources.dmeLeft), "116.05H|12.3 nm|||");
    EXPECT_EQ(Text(navSources.vhf2, TextBlock::bearing), "-TYPE-|-FREQ-|BRG ---°||");
    EXPECT_EQ(Text(navSources.dmeRight), "-FREQ-|--.- nm|||");
}

TEST_F(Navigation, TheTextsOfAdfAndTacan)
{
    EXPECT_EQ(Text(navSources.adf), "-FREQ-|BRG ---°|||");
    EXPECT_EQ(Text(navSources.tacan), "-CH-|CRS ---°|--.- nm|-:--:--|");
    navClients.adf.record
        = { .frequency = { 374, StatusValid }, .bearing = { 33, StatusValid }, .halfStep = { 1 } };
    tacan = { .channel = { 17, StatusValid },
        .distance = { 8, StatusValid },
        .timeToStation = { 1.5, StatusValid },
        .bearing = { -10, StatusValid },
        .channelMode = { 2 } };
    Freshen(navClients.adf, navClients.tacan);

    EXPECT_EQ(Text(navSources.adf), "374.5|BRG 033°|||");
    navSources.adf.SetDisplayMode(false);
    EXPECT_EQ(Text(navSources.adf), "BRG 033°||||");
    EXPECT_EQ(Text(navSources.tacan, TextBlock::bearing), "017X|BRG 350°|8.0 nm|0:01:30|");
    tacan.mode.value = 3;
    navSources.tacan.AdjustCrs(-5);
    EXPECT_EQ(Text(navSources.tacan), "A/A|CRS 355°|8.0 nm|0:01:30|");
}
