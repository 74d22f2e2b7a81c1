// The first flight of the help file, with the mouse, in the whole trainer with both displays lit.
#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/snvvhf.h"
#include "kest/components/nav/angles.h"
#include "kest/components/nav/greatcircle.h"
#include "kest/display/devices/navigation/navselection.h"
#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/vsibug.h"
#include "kest/main/application.h"
#include "kest/main/core/shareddata.h"
#include "kest/navdb/lookups.h"
#include "kest/navdb/settings.h"
#include "tests/kest/main/shell/host.h"
#include "tests/kest/panelclicks.h"

constexpr char navKey[] = "LSK_1L_HS", mapKey[] = "LSK_4L_HS", altitudeKey[] = "LSK_2R_HS",
               rateKey[] = "LSK_3R_HS";

class FirstFlight : public Host {
protected:
    FirstFlight()
    {
        std::filesystem::copy(PROGRAM_FOLDER "/data/display/PfdSystemSetup.bin", folder);
        Write("data/options.dat",
            "[KRD7300]\nDISABLE=0\nDATA_PATH=" + folder + "\nGRAPHICS_PATH=" + folder
                + "/data/display\n[KR7300]\nDISABLE=0\n" + options);
        for (const char* library : { "reaper.dll", "tonegen.dll" })
            std::filesystem::create_symlink(
                PROGRAM_FOLDER "/" + std::string(library), folder + "/" + library);
        ndbSettings = {}; // of an earlier test
        application.SetDirectory(folder.c_str());
        application.SetWindowSize(1280, 960);
        application.Start(window, SW_SHOW);
        Layer::Advance(8000);
    }
    ~FirstFlight()
    {
        EXPECT_TRUE(Layer::TakeShownBoxes().empty());
        application.Close();
    }

    static void Click(const char* hotspot, int times = 1, const char* panel = nullptr)
    {
        for (int i = 0; i < times; i++) {
            ClickHotspot(hotspot, panel);
            Layer::Advance(500);
        }
    }
    static void Press(const char* hotspot, int times = 1) { Click(hotspot, times, "PFD"); }

    static void Enter(const char* field, const char* text)
    {
        ClickEdit(field);
        Layer::Advance(400);
        SendMessageA(GetFocus(), EM_SETSEL, 0, -1);
        Layer::TypeText(text);
        Layer::TypeKey(VK_RETURN);
        Layer::Advance(500);
    }

    static void SetSpeed(double knots)
    {
        for (int i = 0; i < 100 && SharedData.GSHWCONTROL->speedTarget != knots; i++)
            Click(SharedData.GSHWCONTROL->speedTarget < knots ? "Speed_Plus" : "Speed_Minus");
    }

    static void SetCourse(double degrees)
    {
        for (int i = 0; i < 200; i++) {
            const double turn = WrapTurn(degrees - cdiNavSelection.GetActiveSource().GetCourse());
            if (std::abs(turn) < 0.5)
                return;
            Press(turn > 0 ? "Left_Knob_R_HS" : "Left_Knob_L_HS");
            Layer::Advance(500); // until the receiver has reported it
        }
        FAIL() << "the course doesn't follow the knob";
    }

    static bool FlyUntil(const std::function<bool()>& isSo, int seconds)
    {
        for (int half = 0; half < 2 * seconds && !isSo(); half++)
            Layer::Advance(500);
        return isSo();
    }

    static double MilesTo(const NdbPlace& place)
    {
        return GreatCircleDistance(
            place.latitude, place.longitude, SharedData.GSENV->latitude, SharedData.GSENV->longitude);
    }

    // Up to 1500 ft on the way to 3000, ten times as fast from there on.
    void TakeOff()
    {
        Press("Right_Knob_HS");
        Press(altitudeKey);
        Press("Right_Knob_R_HS", 3);
        Press(rateKey);
        Press("Right_Knob_R_HS", 16);
        Click("TBSTEN", 2);
        ClickListRow("TIRRWY", "RRWY", "RW25R");
        Layer::Advance(400);
        Click("TBRRWY_OK");
        ASSERT_TRUE(FlyUntil([&] { return !env.onGround; }, 25));
        Click("TBACCL");
        ASSERT_TRUE(FlyUntil([&] { return env.altitude > 1500; }, 15));
    }

    static void Picture(const std::string& name)
    {
        if (const char* pictures = getenv("PICTURES"))
            Layer::SavePicture(pictures + ("/" + name) + ".png");
    }

    const AeroOutput& aero = *SharedData.GSAERO;
    const EnvOutput& env = *SharedData.GSENV;
    const ControlHeadBlock& head = *SharedData.GSHWCONTROL;
    const VhfBlock& radio = *SharedData.GSNVVHF;
};

TEST_F(FirstFlight, LeadsFromTheRunwayOverARouteBackDownTheIls)
{
    TakeOff();
    EXPECT_NEAR(aero.verticalSpeed, 800, 20);
    EXPECT_NEAR(aero.cas, 100, 3);
    EXPECT_NEAR(env.magneticHeading, 256, 1.5);
    ASSERT_TRUE(FlyUntil([&] { return vsiBug.GetValue() == 0 && aero.verticalSpeed < 20; }, 40));
    EXPECT_NEAR(env.altitude, 3000, 20);
    Click("TBACCL");

    Enter("NewWaypoint", "ALTAM");
    Click("AddWaypoint");
    Enter("NewWaypoint", "TRACY");
    Click("AddWaypoint");
    ClickListRow("CONTROL", "Waypoints", "    ALTAM");
    Layer::Advance(400);
    Click("SetActive");
    Click("FlyPfdNavSource");
    SetSpeed(140);
    Press(mapKey);
    Press("Left_Knob_HS");
    Click("TBACCL");
    const NdbPlace &altam = *NDBfindWaypoint("ALTAM"), &tracy = *NDBfindWaypoint("TRACY");
    ASSERT_TRUE(FlyUntil([&] { return MilesTo(altam) < 3; }, 60));
    EXPECT_NEAR(head.crossTrack, 0, 0.1);
    EXPECT_NEAR(aero.cas, 140, 3);
    Picture("en-route");
    Press(navKey, 2);
    ASSERT_TRUE(FlyUntil([&] { return MilesTo(tracy) < 3; }, 60));
    EXPECT_NEAR(head.crossTrack, 0, 0.1);

    Click("TBFLFZ");
    Enter("NavFreq", "110.50");
    SetSpeed(100);
    Press(navKey, 3);
    SetCourse(256);
    Press(altitudeKey);
    Press("Right_Knob_L_HS", 3);
    Click("TBFLFZ");
    ASSERT_TRUE(FlyUntil([&] { return std::abs(radio.deviation) < 1; }, 90));
    ASSERT_TRUE(FlyUntil([&] { return radio.gsDeviation > -0.5; }, 10));
    Click("TBACCL");
    ASSERT_TRUE(FlyUntil([&] { return radio.gsDeviation > -0.2; }, 60));
    Press(rateKey);
    Press("Right_Knob_L_HS", 11);
    Picture("ils");
    Click("TBACCL");
    double aside = 0, off = 0;
    ASSERT_TRUE(FlyUntil(
        [&] {
            aside = std::max<double>(aside, std::abs(radio.deviation));
            off = std::max<double>(off, std::abs(radio.gsDeviation));
            return env.heightAboveGround < 300;
        },
        40));
    EXPECT_LT(aside, 0.5);
    EXPECT_LT(off, 1);
    ASSERT_TRUE(FlyUntil([&] { return env.onGround; }, 10));
    EXPECT_LT(MilesTo(*NDBfindRunway("RW25R", "KLVK")), 0.5);
    EXPECT_TRUE(FlyUntil([&] { return aero.cas < 5; }, 5));
}

TEST_F(FirstFlight, ASnapshotBringsBackTheClimbAndWhatThePilotHadSet)
{
    auto await = [&](auto call) {
        Caller host([&] { return (application.*call)("climb.snp", folder.c_str()); });
        Layer::Advance(2000);
        EXPECT_EQ(host.Result(), 1);
    };
    TakeOff();
    Click("TBACCL");
    await(&CApplication::SaveSnapshot);
    const double saved = env.altitude;
    const NavSource* source = &cdiNavSelection.GetActiveSource();

    Press(altitudeKey);
    Press("Right_Knob_R_HS", 2);
    Enter("NavFreq", "116.00");
    Press(navKey);
    SetCourse(65);
    Click("FlyPfdNavSource");
    Click("TBACCL3");
    Layer::Advance(140000);
    EXPECT_STREQ(radio.ident, "ECA");
    EXPECT_NEAR(radio.bearingDeg, 65, 1.5);
    EXPECT_NEAR(env.altitude, 5000, 20);
    Picture("radial");
    Click("TBACCL3");

    await(&CApplication::RestoreSnapshot);
    EXPECT_NEAR(env.altitude, saved, 60);
    EXPECT_EQ(altimeterBug.GetValue(), 3000);
    EXPECT_EQ(vsiBug.GetValue(), 800);
    EXPECT_EQ(&cdiNavSelection.GetActiveSource(), source);
    EXPECT_EQ(head.lateralMode, 1);
}
