#include "kest/display/devices/receivers/vhftasks.h"
#include "tests/kest/display/devices/devicerig.h"

static uint32_t Frequency(uint32_t digits, bool localizer = false)
{
    return Word(0034, 0, At(15, digits & 0x1FFF) | At(14, localizer)); // 0x1600 is 116.00
}

struct Receivers : DeviceRig {
    explicit Receivers(int32_t model = Model::sr22)
        : DeviceRig({ { Group25Hz, vhf1Task }, { Group25Hz, vhf2Task } }, model)
    {
        Feed("PFD_HSI_DATA", hsi);
        Settle();
    }

    VHFNavData After(const Words& words, int receiver = 1)
    {
        SendWords(receiver == 1 ? 784 : 800, words);
        Settle();
        return ReadBlock<VHFNavData>(receiver == 1 ? "PFD_VHF1NavData" : "PFD_VHF2NavData");
    }

    HsiData hsi {
        .vhf1Course = 90, .vhf2Course = 5, .vhf1CourseStatus = StatusValid, .vhf2CourseStatus = StatusValid
    };
};

TEST(VhfTasks, AVorsDeviationComesFromItsBearingAndTheSelectedCourse)
{
    Receivers rig;
    const struct {
        double bearing, deviation;
        ToFrom toFrom;
    } cases[] = {
        { 90, 0, FlagTo },
        { 95, 0.5, FlagTo },
        { 270, 0, FlagFrom },
        { 275, -0.5, FlagFrom },
        { 360, -1.2, NeitherToNorFrom },
        { 180, 1.2, NeitherToNorFrom },
    };
    for (auto [bearing, deviation, toFrom] : cases) {
        VHFNavData nav = rig.After({ Frequency(0x1600), Angle(0222, bearing) });
        EXPECT_NEAR(nav.bearing, bearing, 0.03);
        EXPECT_NEAR(nav.horizontalDeviation, deviation, 0.005) << bearing;
        EXPECT_EQ(nav.horizontalDeviationStatus, StatusValid);
        EXPECT_EQ(+nav.flags.toFrom, toFrom) << bearing;
    }
    EXPECT_NEAR(rig.After({ Angle(0222, 175) }, 2).horizontalDeviation, 1, 0.005); // across north
}

TEST(VhfTasks, WithoutABearingOrTheHsiThereIsNoDeviation)
{
    Receivers rig;
    VHFNavData nav = rig.After({ Frequency(0x1600), Damaged(Angle(0222, 90)) });
    EXPECT_EQ(nav.bearingStatus, StatusFailed);
    EXPECT_EQ(nav.horizontalDeviationStatus, StatusFailed);

    rig.feeds.clear();
    EXPECT_EQ(rig.After({ Angle(0222, 90) }).horizontalDeviationStatus, StatusValid);
    rig.Advance(800);
    nav = rig.After({ Angle(0222, 90) });
    EXPECT_EQ(nav.courseStatus, StatusFailed);
    EXPECT_EQ(nav.horizontalDeviationStatus, StatusFailed);
}

TEST(VhfTasks, OnlyFrequenciesOfTheBandAreValid)
{
    Receivers rig;
    for (auto [digits, status] : { std::pair { 0x0795, StatusFailed }, { 0x0800, StatusValid },
             { 0x1800, StatusFailed }, { 0x1795, StatusValid } })
        EXPECT_EQ(rig.After({ Frequency(digits) }).frequencyStatus, status) << std::hex << digits;
    VHFNavData nav = rig.After({ Damaged(Frequency(0x1600)) });
    EXPECT_EQ(nav.flagsStatus, StatusFailed);
    EXPECT_EQ(+nav.frequency, 117.95);
}

TEST(VhfTasks, IlsDeviationsCountOnlyOnALocalizerAndAreSmoothed)
{
    Receivers rig;
    Words ils { Frequency(0x1050), Bnr(0173, 0.155, 0.4 / 4096, 17), Bnr(0174, 0.0875, 0.8 / 4096, 17),
        Word(0222, 3, At(11, 2)) };
    VHFNavData nav = rig.After(ils);
    EXPECT_EQ(nav.verticalDeviationStatus, StatusFailed);
    EXPECT_EQ(+nav.label173Word, 0u);

    ils[0] = Frequency(0x1050, true);
    nav = rig.After(ils);
    EXPECT_NEAR(nav.horizontalDeviation, 0.84, 0.001);
    EXPECT_EQ(nav.markerBits, 2);
    for (int i = 0; i < 12; i++)
        nav = rig.After(ils);
    EXPECT_NEAR(nav.horizontalDeviation, 1, 0.001);
    EXPECT_NEAR(nav.verticalDeviation, -0.5, 0.001);
    EXPECT_EQ(nav.verticalDeviationStatus, StatusValid);

    EXPECT_EQ(+rig.After({ Bnr(0173, -4096, 1, 17) }).horizontalDeviation, -1.2f);
}

TEST(VhfTasks, TheH90sReceiverSendsTheRadial)
{
    Receivers rig(Model::h90);
    EXPECT_NEAR(rig.After({ Angle(0222, 10) }).bearing, 190, 0.03);
    EXPECT_EQ(+rig.After({ Angle(0222, 180) }).bearing, 360);
}
