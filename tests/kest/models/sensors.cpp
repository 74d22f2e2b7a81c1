#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwpfd.h"
#include "kest/components/nav/airdata.h"
#include "kest/models/sensors/csnvadc.h"
#include "kest/models/sensors/csnvahrs.h"
#include "kest/models/sensors/csnvpitot.h"
#include "tests/kest/modules.h"

#include <cmath>

// The sensors in an aircraft that the test holds in its hand.
class Sensors : public ModuleTest {
protected:
    Sensors()
    {
        malfunctions.resize(6);
        const char* names[] = { "PFD_ADC_FAIL", "PFD_ATT_DATA_RECOVERABLE", "PFD_ATT_DATA_NONRECOVERABLE",
            "PFD_WARM_START", "PFD_HDG_REF_FAIL" };
        for (int i = 0; i < 5; i++) {
            malfunctions[i].identifier = names[i];
            malfunctions[i].index = i;
        }
        ios.malfunctions = malfunctions.data();
        ios.malfunctionCount = malfunctions.size();

        SharedData.GIOS = &ios;
        SharedData.GSAERO = &aero;
        SharedData.GSENV = &env;
        SharedData.GSHWPFD = &display;
        SharedData.GSNVPITOT = &pitot.published;
        SharedData.GSNVADC = &adc.published;
        Climb(0, 0);
        CRtx::Execute(RtxMode::Initialise, 0.1, false);
    }

    // Puts the aircraft somewhere in the standard atmosphere.
    void Climb(double altitude, double cas)
    {
        double delta, sigma;
        AtmosphereRatios(altitude, 0, &env.staticAirTemperature, &env.theta, &delta, &sigma);
        env.altitude = altitude;
        env.onGround = altitude == 0;
        env.staticPressure = delta * 101325;
        aero.mach = MachFromCas(cas, altitude, 0.0);
        aero.tas = aero.mach * 661.475 * sqrt(env.theta);
        aero.cas = cas;
        double speed = aero.tas * 0.51444;
        env.dynamicPressure = 0.5 * env.staticPressure / (287.05 * env.theta * 288.16) * speed * speed;
        env.totalAirTemperature = env.staticAirTemperature;
    }

    void Fail(int malfunction, bool failed = true)
    {
        malfunctions[malfunction].state = failed ? malfunctionSet : malfunctionOff;
    }
    enum { adcFailure, recoverable, nonRecoverable, warmStart, headingFailure };

    std::vector<MalfunctionEntry> malfunctions;
    IOSInterface ios;
    AeroOutput aero;
    EnvOutput env;
    PfdLinkBlock display;
    CSNVPITOT pitot { "CSNVPITOT@test" };
    CSNVADC adc { "CSNVADC@test" };
    CSNVAHRS ahrs { "CSNVAHRS@test" };
};

TEST_F(Sensors, SnapshotsHaveTheirSizes)
{
    SnapFields fields[3];
    pitot.Snap(fields[0]);
    adc.Snap(fields[1]);
    ahrs.Snap(fields[2]);
    EXPECT_EQ(fields[0].Written().size(), 168);
    EXPECT_EQ(fields[1].Written().size(), 486);
    EXPECT_EQ(fields[2].Written().size(), 434);
}

// Whatever another program keeps behind the published blocks.
TEST_F(Sensors, GoOnFromASnapshotOfAnyProgram)
{
    Climb(5000, 100);
    Step(70);
    aero.magneticHeading = 90;
    Step(1);
    ASSERT_TRUE(ahrs.published.valid);
    SnapFields saved[2];
    adc.Snap(saved[0]);
    ahrs.Snap(saved[1]);
    const AdcBlock air = adc.published;

    Climb(9000, 150);
    aero.magneticHeading = 270;
    CRtx::Execute(RtxMode::Initialise, 0.1, false);
    Step(3);
    std::string blocks[] = { saved[0].Written(), saved[1].Written() };
    std::fill(blocks[0].end() - 226, blocks[0].end(), '\x41');
    std::fill(blocks[1].end() - 238, blocks[1].end(), '\x41');
    SnapFields fields[] = { SnapFields(blocks[0]), SnapFields(blocks[1]) };
    adc.Snap(fields[0]);
    ahrs.Snap(fields[1]);
    Climb(5001, 100);
    aero.magneticHeading = 90.3;
    Step(1);
    EXPECT_NEAR(adc.published.verticalSpeedFpm, 600, 10);
    EXPECT_NEAR(adc.published.measuredTotalTemp, air.measuredTotalTemp, 0.03);
    EXPECT_TRUE(ahrs.published.valid);
    EXPECT_EQ(ahrs.published.headingDeg, 90.3);
    EXPECT_NEAR(ahrs.published.turnRateDps, 3, 0.01);
}

TEST_F(Sensors, AirDataMeasureWhatTheModelFlies)
{
    for (auto [altitude, cas] : { std::pair(0, 0), { 3000, 90 }, { 12000, 180 }, { 24000, 220 } }) {
        SCOPED_TRACE(altitude);
        Climb(altitude, cas);
        Step(1);
        EXPECT_NEAR(adc.published.pressureAltitudeFt, altitude, altitude * 0.002 + 1);
        EXPECT_NEAR(adc.published.baroAltitude1Ft, altitude, altitude * 0.002 + 10);
        EXPECT_NEAR(adc.published.casKt, cas, cas * 0.02);
        EXPECT_NEAR(adc.published.tasKt, aero.tas, cas * 0.02);
        EXPECT_NEAR(adc.published.mach, aero.mach, 0.005);
        EXPECT_FALSE(adc.published.overspeed);
    }
    Climb(3000, 275);
    Step(1);
    EXPECT_TRUE(adc.published.overspeed);
    Climb(30000, 250); // there the Mach number is the lower limit
    Step(1);
    EXPECT_LT(adc.published.maxCasKt, 225);
    EXPECT_TRUE(adc.published.overspeed);
}

TEST_F(Sensors, VerticalSpeedStartsAtZeroAndHoldsWhileFrozen)
{
    Climb(5000, 100);
    Step(1);
    EXPECT_EQ(adc.published.verticalSpeedFpm, 0);
    Climb(5002, 100);
    Step(1);
    EXPECT_NEAR(adc.published.verticalSpeedFpm, 1200, 10);
    ios.altitudeFreeze = true;
    Step(5);
    EXPECT_NEAR(adc.published.verticalSpeedFpm, 1200, 10);
    ios.altitudeFreeze = false;
    Step(1);
    EXPECT_EQ(adc.published.verticalSpeedFpm, 0);
}

TEST_F(Sensors, TheProbeCoolsDownSlowly)
{
    Climb(1000, 100);
    env.totalAirTemperature = 30;
    Step(1);
    EXPECT_EQ(adc.published.measuredTotalTemp, 30);
    env.totalAirTemperature = 10;
    Step(10);
    EXPECT_NEAR(adc.published.measuredTotalTemp, 30 - 0.2593, 1e-6);
    env.totalAirTemperature = 29.7;
    Step(2);
    EXPECT_NEAR(adc.published.measuredTotalTemp, 29.7, 1e-6);
}

TEST_F(Sensors, WithoutPressureTheModelsSpeedsServe)
{
    Climb(5000, 120);
    env.staticPressure = 0;
    Step(1);
    EXPECT_EQ(adc.published.pressureAltitudeFt, -99999);
    EXPECT_FALSE(adc.published.xcheckAltitude1Valid);
    EXPECT_EQ(adc.published.casKt, 120);
}

TEST_F(Sensors, AFailedComputerPublishesNoData)
{
    Climb(5000, 120);
    malfunctions[adcFailure].state = malfunctionArmed;
    Step(1);
    EXPECT_NEAR(adc.published.casKt, 120, 3); // armed is not failed
    Fail(adcFailure);
    Step(1);
    EXPECT_EQ(adc.published.casKt, -99999);
    EXPECT_EQ(adc.published.altimeterSetting1Hpa, -99999);
    Fail(adcFailure, false);
    Step(1);
    EXPECT_NEAR(adc.published.casKt, 120, 3);
}

TEST_F(Sensors, AttitudeComesAfterFiveSeconds)
{
    aero.pitch = 3;
    aero.bank = -20;
    aero.magneticHeading = 359.5;
    Step(1);
    EXPECT_NEAR(ahrs.published.powerUpRemaining, 4.9, 1e-9);
    EXPECT_EQ(ahrs.published.alignStatus, 1);
    EXPECT_TRUE(ahrs.published.headingFreeFlag);
    Step(48);
    EXPECT_FALSE(ahrs.published.valid);
    Step(4);
    EXPECT_TRUE(ahrs.published.valid);
    EXPECT_EQ(ahrs.published.alignStatus, 4);
    EXPECT_EQ(ahrs.published.attitudeMode, 2);
    EXPECT_EQ(ahrs.published.pitchDeg, 3);
    EXPECT_EQ(ahrs.published.rollDeg, -20);
    EXPECT_NEAR(ahrs.published.turnRateDps, 0, 1e-6);
    aero.magneticHeading = 0.5;
    Step(1);
    EXPECT_NEAR(ahrs.published.turnRateDps, 10, 0.01); // through north
    EXPECT_FALSE(ahrs.published.headingFreeFlag);
}

TEST_F(Sensors, ARecoverableFaultNeedsAResetInLevelFlight)
{
    Climb(3000, 120);
    Step(60);
    Fail(recoverable);
    aero.bank = 20;
    Step(10);
    EXPECT_FALSE(ahrs.published.valid);
    EXPECT_TRUE(ahrs.published.recoverableFault);
    display.fastErectRequest = true;
    Step(1);
    display.fastErectRequest = false;
    Step(20);
    EXPECT_FALSE(ahrs.published.valid); // not level
    aero.bank = 2;
    Step(2);
    EXPECT_TRUE(ahrs.published.valid);
    EXPECT_FALSE(ahrs.published.recoverableFault);
}

TEST_F(Sensors, TheOtherAttitudeFaults)
{
    Step(60);
    Fail(headingFailure);
    Step(1);
    EXPECT_TRUE(ahrs.published.valid);
    EXPECT_EQ(ahrs.published.headingDeg, -99999);
    Fail(headingFailure, false);

    Fail(nonRecoverable);
    Step(1);
    EXPECT_FALSE(ahrs.published.valid);
    EXPECT_EQ(ahrs.published.pitchDeg, -999);
    Fail(nonRecoverable, false);
    Step(1);
    EXPECT_TRUE(ahrs.published.valid);

    Fail(warmStart);
    Step(10);
    EXPECT_FALSE(ahrs.published.valid);
    Step(15);
    EXPECT_TRUE(ahrs.published.valid);
    EXPECT_EQ(ahrs.published.alignStatus, 5);
}
