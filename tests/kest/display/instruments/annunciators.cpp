#include "kest/display/blocks/kfc.h"
#include "kest/display/blocks/ra.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/models/minimums.h"
#include "tests/kest/display/gallery/flight.h"
#include "tests/kest/display/gallery/twodisplays.h"

#include <gtest/gtest.h>

constexpr Edges strip { 155, 800, 583, 598 };

static bool Shows(Instruments& pfd, Color colour, const Edges& area)
{
    pfd.Show();
    return pfd.Count(colour, area) > 0;
}

// Whether that many frames, from the next one on, show the colour, and the one after does not.
static bool ShowsFor(int frames, Instruments& pfd, Color colour, const Edges& area)
{
    if (!Shows(pfd, colour, area))
        return false;
    pfd.Run(frames - 2);
    return Shows(pfd, colour, area) && !Shows(pfd, colour, area);
}

TEST(Lamps, EachBitLightsItsPlace)
{
    Instruments pfd;
    const std::pair<int, float> places[]
        = { { 14, 278 }, { 7, 334 }, { 13, 334 }, { 3, 390 }, { 16, 395 }, { 0, 390 }, { 15, 455 },
              { 2, 513 }, { 12, 579 }, { 6, 638 }, { 9, 682 }, { 4, 682 }, { 10, 784 }, { 20, 784 } };
    for (auto [bit, x] : places) {
        pfd.autopilot.annunciators = 1 << bit;
        EXPECT_TRUE(Shows(pfd, Color::Green, strip)) << bit;
        EXPECT_EQ(pfd.Count(Color::Green, { x - 25, x + 15 + (x < 700) * 10, strip.bottom, strip.top }),
            pfd.Count(Color::Green, strip))
            << bit;
    }

    pfd.autopilot.annunciators = 1 << 16;
    cdiNavSelection.SelectByIndex(SourceVhf2);
    EXPECT_TRUE(Shows(pfd, Color::Yellow, strip));

    pfd.autopilot.annunciators = 1 << 11 | 1 << 15 | 1 << 2;
    systemSetup.SetApAnnunciation(optionOff);
    EXPECT_FALSE(Shows(pfd, Color::Green, strip) || Shows(pfd, Color::Yellow, strip));
}

TEST(Lamps, AreDashesWhenTheAutopilotHasFailedAndNothingWhenItIsSilent)
{
    Instruments pfd;
    pfd.autopilot.annunciatorStatus = StatusFailed;
    EXPECT_TRUE(Shows(pfd, Color::Yellow, strip));
    pfd.Silence("PFD_FlightDirectorData");
    pfd.Run(21);
    EXPECT_FALSE(Shows(pfd, Color::Yellow, strip));
}

struct TextAnnunciations : testing::Test {
    Instruments pfd { { "Raytheon", Model::h90 } };
};

TEST_F(TextAnnunciations, ADisengagedAutopilotIsRedForTwoSeconds)
{
    constexpr Edges name { 45, 78, 582, 598 };
    KfcData& kfc = pfd.Block<KfcData>("PFD_KFC_DATA$");
    kfc.rollDiscretes = { 0, StatusValid };
    EXPECT_FALSE(Shows(pfd, Color::Red, name));
    kfc.rollDiscretes.value = 512;
    EXPECT_TRUE(Shows(pfd, Color::Green, name));
    kfc.rollDiscretes.value = 0;
    EXPECT_TRUE(ShowsFor(40, pfd, Color::Red, name));
}

TEST_F(TextAnnunciations, TheRadioAltitudeIsRoundedBlinksAboveTheMinimumsAndIsBoxedBelow)
{
    constexpr Edges value { 556, 612, 580, 599 };
    RaData& altimeter = pfd.Block<RaData>("PFD_RA_DATA$");
    minimums.SetValue(400);
    auto at = [&](double feet) {
        altimeter.height = { feet, StatusValid };
        pfd.Show();
        return pfd.Pixels(value);
    };
    EXPECT_TRUE(at(1225) == at(1274) && at(1224) != at(1225));
    EXPECT_TRUE(at(455) == at(464) && at(464) != at(465));
    EXPECT_TRUE(at(2501) == at(-1) && at(2500) != at(2501));

    auto darkFrames = [&](double feet) {
        int dark = 0;
        for (int frame = 0; frame < 26; frame++)
            dark += std::ranges::count(at(feet), 0u) == int(value.Width() * value.Height());
        return dark;
    };
    EXPECT_EQ(darkFrames(450), 0);
    at(449);
    EXPECT_EQ(darkFrames(449), 7);
    EXPECT_EQ(darkFrames(399), 0);
    EXPECT_GT(pfd.Count(Color::Yellow, value), 500);
}

TEST_F(TextAnnunciations, AnotherSourceLeavesOfTheGpsOnlyItsMessageAndBringsItsOwnMarker)
{
    constexpr Edges frame { 519, 522, 30, 60 }, marker { 283, 330, 292, 312 };
    Flight first(pfd), second(pfd, "2");
    first.leg.label275 = 1 << 5;
    second.receiver.markerBits = 2;
    first.leg.label275Status = first.receiver.markerStatus = second.receiver.markerStatus = StatusValid;
    EXPECT_TRUE(Shows(pfd, Color::White, frame));
    EXPECT_FALSE(Shows(pfd, Color::Amber, marker));

    cdiNavSelection.SelectByIndex(SourceVhf2);
    EXPECT_FALSE(Shows(pfd, Color::White, frame));
    EXPECT_TRUE(Shows(pfd, Color::Amber, marker));
    first.leg.label275 |= 1 << 16;
    EXPECT_TRUE(Shows(pfd, Color::White, frame));
}

constexpr Edges crosscheckBox { 195, 320, 232, 275 }, statusBox { 545, 670, 92, 135 };
constexpr Edges attitudeBox { 360, 440, 387, 414 }, headingBox { 455, 540, 250, 278 };
constexpr Edges airspeedBox { 145, 230, 475, 500 }, altitudeBox { 576, 660, 475, 500 };

TEST(Crosscheck, OneDoubtOfTheSensorStandsForTenSecondsUnlessItsAttitudeFails)
{
    Instruments pfd;
    Ahrs1Data& attitude = TwoDisplays(pfd).units.ownAttitude;
    auto doubt = [&] {
        attitude.validityBit6 = 1;
        pfd.Run();
        attitude.validityBit6 = 0;
    };
    doubt();
    EXPECT_TRUE(ShowsFor(200, pfd, Color::Yellow, crosscheckBox));
    doubt();
    attitude.pitchStatus = StatusFailed;
    EXPECT_FALSE(Shows(pfd, Color::Yellow, crosscheckBox));
}

TEST(Crosscheck, EitherDisplaysMiscompareIsShownAtItsInstrumentWhileEachHasItsOwnUnit)
{
    Instruments pfd(withTwoDisplays);
    TwoDisplays both(pfd);
    const Edges places[] = { attitudeBox, attitudeBox, headingBox, airspeedBox, altitudeBox };
    for (int bit = 0; bit < 5; bit++) {
        both.companion.linkStatus = bit % 2 ? 0 : 1 << bit;
        both.companion.otherLinkStatus = bit % 2 ? 1 << bit : 0;
        both.units.modeWord = 0;
        pfd.Show();
        for (const Edges& place : places)
            EXPECT_EQ(pfd.Count(Color::Yellow, place) > 0, place.left == places[bit].left) << bit;
        both.units.modeWord = 1;
        EXPECT_FALSE(Shows(pfd, Color::Yellow, places[bit])) << bit;
    }
}

TEST(Crosscheck, TellsOfTheHiddenUnitOfTheLinkAndOfTheChassis)
{
    constexpr Edges sourceBox { 245, 320, 564, 578 };
    Instruments pfd(withTwoDisplays);
    TwoDisplays both(pfd);
    auto warns = [&] { return Shows(pfd, Color::Yellow, statusBox); };
    both.units.ownAirData.validity = 1;
    EXPECT_FALSE(warns() || Shows(pfd, Color::Yellow, sourceBox));
    both.units.selectedUnit = OtherUnit;
    both.units.modeWord = 2;
    EXPECT_TRUE(warns() && Shows(pfd, Color::Yellow, sourceBox));
    both.units.ownAirData.validity = 0;
    both.units.ownAttitude.fastErect = 1;
    EXPECT_TRUE(warns());
    both.units.ownAttitude.fastErect = 0;

    both.companion.linkLost = true;
    pfd.Run();
    both.companion.linkLost = false;
    EXPECT_TRUE(ShowsFor(100, pfd, Color::Yellow, statusBox));

    both.companion.linkLost = true;
    const std::tuple<int, int, bool> cases[] = { { optionOff, 0, false }, { optionOff, -1, false },
        { optionOff, 1, true }, { 7, 0, false }, { 7, 2, true } };
    for (auto [copilot, chassis, warning] : cases) {
        systemSetup.SetCopilotPfd(copilot);
        DatabusDriver::Instance().SetChassisId(chassis);
        EXPECT_EQ(warns(), warning) << copilot << ", " << chassis;
    }
}

struct TwoReceivers : testing::Test {
    TwoReceivers()
    {
        cdiNavSelection.SelectByIndex(SourceVhf1);
        pfd.Run(200);
    }

    // After two seconds of it, and from a clean start.
    bool Warns(
        const Edges& place, const std::function<void()>& eachFrame = [] {})
    {
        float knots = pfd.adc.indicatedAirspeed;
        pfd.adc.indicatedAirspeed = 0;
        pfd.Run();
        pfd.adc.indicatedAirspeed = knots;
        for (int frame = 0; frame < 38; frame++)
            eachFrame(), pfd.Run();
        EXPECT_FALSE(Shows(pfd, Color::Yellow, place));
        return Shows(pfd, Color::Yellow, place);
    }

    Instruments pfd;
    VHFNavData &first = Flight(pfd).receiver, &second = Flight(pfd, "2").receiver;
};

TEST_F(TwoReceivers, DisagreeOnAVorOnlyInFlightAwayFromItAndLongAfterTuning)
{
    constexpr Edges box { 358, 442, 142, 170 };
    first.bearing = 359;
    second.bearing = 3;
    EXPECT_FALSE(Warns(box));
    second.bearing = 3.5;
    EXPECT_TRUE(Warns(box));
    EXPECT_FALSE(Warns(box, [&] { first.bearing -= 0.2, second.bearing += 0.2; }));

    pfd.adc.indicatedAirspeed = 60;
    EXPECT_FALSE(Warns(box));
    pfd.adc.indicatedAirspeed = 120;

    first.frequency = second.frequency = 114.1;
    pfd.Run(238);
    EXPECT_FALSE(Shows(pfd, Color::Yellow, box));
    EXPECT_TRUE(Shows(pfd, Color::Yellow, box));

    cdiNavSelection.SelectByIndex(SourceGps1);
    EXPECT_FALSE(Warns(box));
}

TEST_F(TwoReceivers, DisagreeOnAnIlsByHalfTheScale)
{
    constexpr Edges localizerBox { 247, 330, 320, 347 }, glideslopeBox { 478, 530, 319, 344 };
    for (VHFNavData* receiver : { &first, &second }) {
        receiver->flags.localizer = 1;
        receiver->verticalDeviationStatus = StatusValid;
    }
    const std::tuple<double, double, bool> cases[] = { { 0.5, 0, false }, { 0.6, 0, true },
        { 1.9, 1.2, false }, { 1.5, -1.2, true }, { 1.6, 0.9, true } };
    for (auto [one, other, warning] : cases) {
        first.horizontalDeviation = first.verticalDeviation = one;
        second.horizontalDeviation = second.verticalDeviation = other;
        EXPECT_EQ(Warns(localizerBox), warning) << one;
        EXPECT_EQ(pfd.Count(Color::Yellow, glideslopeBox) > 0, warning) << one;
    }
    pfd.ahrs.heading = 270;
    EXPECT_FALSE(Warns(glideslopeBox)) << "on the back course";
}
