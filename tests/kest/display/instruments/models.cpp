#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/vsi.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/barosetting.h"
#include "kest/display/instruments/models/headingbugmodel.h"
#include "kest/display/instruments/models/hsiviewmode.h"
#include "kest/display/instruments/models/minimums.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/display/instruments/models/vspeedtable.h"
#include "tests/kest/display/gallery/instruments.h"

#include <gtest/gtest.h>

#include <cmath>

constexpr uint32_t altitudeMode = 1 << 6, rateMode = 1 << 9;

TEST(BaroSetting, ChangesItsUnitAndKeepsItsLimits)
{
    BaroSetting baro;
    baro.SetUnits(BaroUnit::hPa);
    EXPECT_EQ(int(baro.GetValue(BaroUnit::hPa)), 1012);
    baro.SetStandard();
    baro.SetUnits(BaroUnit::mb);
    EXPECT_EQ(baro.GetValue(BaroUnit::mb), 1013);
    baro.Adjust(60);
    EXPECT_EQ(baro.GetValue(BaroUnit::mb), 1067);
    EXPECT_EQ(baro.GetInches(), 31.5f);

    baro.SetInches(30);
    baro.SetInches(NAN);
    baro.SetUnits(7);
    baro.Adjust(-3);
    EXPECT_NEAR(baro.GetInches(), 29.97, 1e-4);
}

// A snapshot keeps inches.
TEST(BaroSetting, EveryReadingInHectopascalsSurvivesTheWayThroughInches)
{
    BaroSetting baro;
    auto shown = [&] { return int(baro.GetValue(BaroUnit::hPa)); };
    for (int before : { BaroUnit::hPa, BaroUnit::inHg }) {
        for (int set = 931; set <= 1067; set++) {
            baro.SetUnits(before);
            baro.SetStandard();
            baro.SetUnits(BaroUnit::hPa);
            if (set != shown())
                baro.Adjust(float(set - shown()));
            float kept = baro.GetInches();
            baro.SetStandard();
            baro.SetInches(kept);
            EXPECT_EQ(shown(), set) << before;
        }
    }
}

TEST(AltitudeBug, TheKnobLandsOnTheGridOfItsStep)
{
    const struct {
        int from, finerSteps, clicks, to;
        bool free;
    } cases[] = { { 4550, 0, 1, 5000, true }, { 4550, 0, -1, 4000, true }, { 4000, 0, -1, 3000, true },
        { 4550, 1, 2, 4700, true }, { -455, 2, -1, -460, true }, { -450, 3, 1, 0, true },
        { 35000, 0, 1, 35000, false }, { -500, 0, -2, -1000, false } };
    for (const auto& c : cases) {
        AltimeterBug bug;
        bug.SetValue(c.from);
        for (int i = 0; i < c.finerSteps; i++)
            bug.NextStep();
        EXPECT_EQ(bug.Adjust(c.clicks), c.free) << c.from;
        EXPECT_EQ(bug.GetValue(), c.to) << c.from;
    }
}

TEST(Bugs, SynchroniseEachByItsOwnRounding)
{
    Instruments pfd;
    const struct {
        float altitude, rate, heading;
        int tens, hundreds, fifties, degrees;
    } cases[] = { { 1235.9f, 524.9f, 0.4f, 1230, 1200, 500, 360 }, { 1250, 525, 0.5f, 1250, 1200, 550, 1 },
        { 1256, -525, 359.6f, 1260, 1300, -550, 360 }, { -287, 1700, 181.5f, -280, -200, 1600, 182 },
        { NAN, 0, NAN, -200, -200, 1600, 182 } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.altitude);
        pfd.adc.baroCorrectedAltitude = c.altitude;
        pfd.adc.altitudeRate = c.rate;
        pfd.ahrs.heading = c.heading;
        pfd.Run();
        altimeterBug.SetToNearest10ft();
        EXPECT_EQ(altimeterBug.GetValue(), c.tens);
        EXPECT_EQ(altimeterBug.SetToNearest100ft(), !std::isnan(c.altitude));
        EXPECT_EQ(altimeterBug.GetValue(), c.hundreds);
        headingBugModel.Set();
        EXPECT_EQ(headingBugModel.Get(), c.degrees);
        vsiBug.Set();
        EXPECT_EQ(vsiBug.GetValue(), std::isnan(c.altitude) ? 0 : c.fifties) << "it goes with the air data";
    }
}

TEST(AltitudeBug, LeadsAloneWhereNoKeySetsTheRate)
{
    Instruments pfd;
    for (int32_t type : { AutopilotType::none, AutopilotType::stec55sr, AutopilotType::stec1500 }) {
        SCOPED_TRACE(type);
        systemSetup.SetAutopilotType(type);
        auto rateAt = [&](float feet, int frames = 1) {
            pfd.adc.baroCorrectedAltitude = feet;
            pfd.Run(frames);
            return vsiBug.GetValue();
        };
        altimeterBug.SetValue(400);
        vsiBug.Clear();
        altimeterBug.SetVerticalState(AltimeterBug::restored);
        EXPECT_EQ(rateAt(400), 0);
        altimeterBug.SetValue(3000);
        EXPECT_EQ(rateAt(400), 500);
        EXPECT_EQ(rateAt(2500), 500);
        EXPECT_EQ(rateAt(2992), 0);
        EXPECT_EQ(altimeterBug.GetVerticalState(), AltimeterBug::arrived);

        altimeterBug.SetValue(2000); // the autopilot hears of it once it has settled
        EXPECT_EQ(rateAt(3000, 40), 0);
        EXPECT_EQ(rateAt(3000, 20), -500);
        EXPECT_EQ(rateAt(1980), 0) << "by passing it";
        EXPECT_EQ(rateAt(1500, 60), 0) << "it follows no other move of the aircraft";

        for (int before : { AltimeterBug::restored, AltimeterBug::holdingRate }) { // by another autopilot
            rateAt(2500);
            vsiBug.SetTo(500);
            altimeterBug.SetVerticalState(before);
            EXPECT_EQ(rateAt(1700, 3), 500) << "from the bug's other side";
            EXPECT_EQ(rateAt(1995), 0);
        }
    }
}

TEST(Bugs, ARestoredRateOutlivesTheMomentInWhichTheAirDataComeBack)
{
    Instruments pfd;
    auto flyAt = [&](float feet, int frames = 1) {
        pfd.adc.baroCorrectedAltitude = feet;
        pfd.Run(frames);
        return vsiBug.GetValue();
    };
    flyAt(1000);
    vsiBug.Restore(200);
    EXPECT_EQ(flyAt(1000), 200);
    EXPECT_EQ(flyAt(NAN), 200);
    EXPECT_EQ(flyAt(1000, 20), 200);
    EXPECT_EQ(flyAt(NAN), 0);
}

TEST(AltitudeBug, LeadsTheAutopilotThroughACapture)
{
    Instruments pfd;
    auto flyAt = [&](float feet, uint32_t modes, int frames = 1) {
        pfd.adc.baroCorrectedAltitude = feet;
        pfd.autopilot.annunciators = modes;
        pfd.Run(frames);
        return altimeterBug.GetVerticalState();
    };
    altimeterBug.SetValue(6000);
    vsiBug.SetTo(-700);
    EXPECT_EQ(flyAt(4500, rateMode), AltimeterBug::holdingRate);
    EXPECT_EQ(flyAt(4500, rateMode | altitudeMode), AltimeterBug::capturing);
    EXPECT_EQ(vsiBug.GetValue(), 500) << "turned toward the altitude";

    vsiBug.SetTo(3000);
    EXPECT_EQ(vsiBug.GetValue(), 1600);
    flyAt(5700, rateMode | altitudeMode);
    EXPECT_EQ(vsiBug.GetValue(), 500) << "flattened";
    vsiBug.SetTo(-300);
    EXPECT_EQ(vsiBug.GetValue(), 0) << "it would lead away";
    vsiBug.SetTo(-2000);
    EXPECT_EQ(vsiBug.GetValue(), 500);

    EXPECT_EQ(flyAt(6020, rateMode | altitudeMode), AltimeterBug::arrived) << "by passing it";
    EXPECT_EQ(flyAt(6020, altitudeMode, 20), AltimeterBug::arrived);
    EXPECT_EQ(flyAt(6020, altitudeMode), AltimeterBug::holdingAltitude);
    EXPECT_EQ(altimeterBug.GetValue(), 6000);
    EXPECT_EQ(vsiBug.GetValue(), 0);

    EXPECT_EQ(flyAt(6200, altitudeMode), AltimeterBug::strayed);
    EXPECT_EQ(flyAt(6200, 0), AltimeterBug::idle);
    EXPECT_EQ(flyAt(6207, altitudeMode), AltimeterBug::holdingAltitude);
    EXPECT_EQ(altimeterBug.GetValue(), 6210) << "it holds where it is";

    flyAt(6207, rateMode | altitudeMode, 2);
    altimeterBug.SetValue(8000);
    EXPECT_EQ(flyAt(6207, altitudeMode, 30), AltimeterBug::holdingAltitude) << "turned on before it held";

    pfd.autopilot.annunciatorStatus = StatusFailed;
    EXPECT_EQ(flyAt(6207, altitudeMode), AltimeterBug::idle);
}

TEST(Bugs, LeadOnAfterAnAirDataFailure)
{
    Instruments pfd;
    auto failIn = [&](uint32_t modes) {
        pfd.autopilot.annunciators = modes;
        pfd.adc.baroCorrectedAltitude = 5000;
        pfd.Run(30);
        altimeterBug.SetValue(8000);
        for (uint8_t status : { StatusFailed, StatusValid }) {
            pfd.adc.baroCorrectedAltitudeStatus = pfd.adc.altitudeRateStatus = status;
            pfd.Run(30);
        }
        return std::pair(int(altimeterBug.GetValue()), vsiBug.GetValue());
    };
    EXPECT_EQ(failIn(altitudeMode), std::pair(8000, 0)) << "selected ahead";
    EXPECT_EQ(failIn(rateMode | altitudeMode), std::pair(8000, 500));
}

TEST(AltitudeBug, ARestoredOneIsNotMovedByTheAutopilot)
{
    Instruments pfd;
    altimeterBug.SetValue(8000);
    altimeterBug.SetVerticalState(AltimeterBug::restored);
    altimeterBug.SetHoldOff(10);
    pfd.Run(10);
    pfd.autopilot.annunciators = altitudeMode;
    pfd.Run(2);
    EXPECT_EQ(altimeterBug.GetVerticalState(), AltimeterBug::strayed) << "selected ahead";
    EXPECT_EQ(altimeterBug.GetValue(), 8000);
}

TEST(Bugs, ARestoredRateEndsWithTheCaptureInWhichItWasSaved)
{
    Instruments pfd;
    pfd.autopilot.annunciators = altitudeMode;
    const struct {
        float altitude;
        int rate;
    } cases[] = { { 7992, 0 }, { 7000, 300 } }; // the second has been set for the next climb
    for (const auto& c : cases) {
        pfd.adc.baroCorrectedAltitude = c.altitude;
        altimeterBug.SetValue(8000);
        altimeterBug.SetVerticalState(AltimeterBug::restored);
        vsiBug.Restore(300);
        pfd.Run(30);
        EXPECT_EQ(vsiBug.GetValue(), c.rate) << c.altitude;
        EXPECT_EQ(altimeterBug.GetValue(), 8000);
    }
}

TEST(ViewAndHeading, TakeAnyNumber)
{
    for (auto [given, kept] : { std::pair { 0, 360 }, { 725, 5 }, { -4, 356 }, { INT32_MIN, 232 } }) {
        headingBugModel.SetHeading(given);
        EXPECT_EQ(headingBugModel.Get(), kept);
    }
    HsiViewMode view;
    view.SetMode(7);
    view.AdjustRange(2);
    EXPECT_EQ(view.GetMapRange(), 10) << "the map is off";
    view.Next();
    view.AdjustRange(INT32_MAX);
    EXPECT_EQ(view.GetMapRange(), 200);
    view.SetRangeIndex(-1);
    EXPECT_EQ(view.GetRangeIndex(), 6);
}

TEST(VSpeeds, BelongToMakeAndModelTogether)
{
    Instruments pfd({ "Cirrus", Model::h90 });
    EXPECT_EQ(VSpeedTable::Get(VSpeedTable::neverExceed), 0);
    systemSetup.SetModel(Model::sr22Plus);
    VSpeedTable::Fill();
    EXPECT_EQ(VSpeedTable::Get(19), 201);
    EXPECT_EQ(VSpeedTable::Get(32), 0.0006f);
}

TEST(References, AreTakenFromTheOtherDisplayOnceAndEchoed)
{
    Instruments pfd;
    AltimeterClient altimeter;
    VsiClient vsi;
    ASSERT_TRUE(altimeter.Open() && vsi.Open());
    pfd.Block<HsiStateData>("PFD_COMPANIONPFD_DATA") = { .altitudeBug = 99000,
        .altitudeBugSequence = 7,
        .vsiBug = -450,
        .vsiBugSequence = 8,
        .minimums = 220,
        .minimumsSequence = 9,
        .baroSetting = 30.5f,
        .baroSettingSequence = 10,
        .baroSettingStatus = StatusFailed };
    pfd.Run();
    minimums.Adjust(1);
    pfd.Run(2);

    ASSERT_TRUE(altimeter.Read() && vsi.Read());
    EXPECT_EQ(+altimeter.record.altitudeBug, 35000);
    EXPECT_EQ(+altimeter.record.minimums, 300);
    EXPECT_EQ(+altimeter.record.baroSetting, 29.92f) << "theirs was not valid";
    EXPECT_EQ(+vsi.record.vsiBug, -450);
    const HsiStateData& echo = altimeter.record.companion;
    EXPECT_EQ((std::vector<int> { echo.altitudeBugSequence, vsi.record.companion.vsiBugSequence,
                  echo.minimumsSequence, echo.baroSettingSequence }),
        (std::vector { 7, 8, 9, 10 }));
}
