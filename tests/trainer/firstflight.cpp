// The first flight of the help file. Where the aircraft is, the test reads from snapshots.
#include "kest/components/nav/greatcircle.h"
#include "kest/main/core/snapfile.h"
#include "kest/models/aero/csenv.h"
#include "kest/navdb/loadall.h"
#include "kest/navdb/lookups.h"
#include "tests/trainer/realtrainer.h"

class Flight : public RealTrainer {
protected:
    Flight()
    {
        NDBloadAll(MADE_FOLDER "/data/navdb");
        tracy = NDBfindWaypoint("TRACY");
        threshold = NDBfindRunway("RW25R", "KLVK");
    }

    const EnvOutput& Report()
    {
        const std::string name = "leg" + std::to_string(++reports) + ".snp";
        UseSnapshot(Dialogs::saveSnapshot, name);
        EXPECT_EQ(SnapReadFile(name.c_str(), (userFolder + "/snapshots").c_str()), 0);
        ExpectDisplaysLit();
        Picture(name);
        return environment.published;
    }

    double MilesTo(const NdbPlace* place) const
    {
        return GreatCircleDistance(place->latitude, place->longitude, environment.published.latitude,
            environment.published.longitude);
    }

    void FlyFast(int seconds)
    {
        Click(Toolbar::tenTimes);
        Advance(seconds * 100);
        Click(Toolbar::tenTimes);
    }

    const NdbPlace *tracy, *threshold;

private:
    CRtx executive;
    CSENV environment { "CSENV@cSENV" };
    int reports = 0;
};

TEST_F(Flight, LeadsFromLivermoreOverTracyAndBackDownTheIls)
{
    TakeOff();
    FlyFast(270);
    const EnvOutput& now = Report();
    EXPECT_NEAR(now.altitude, 3000, 30);
    EXPECT_NEAR(now.magneticHeading, 256, 2);

    FlyRoute({ "ALTAM", "TRACY" });
    FlyFast(900);
    Report();
    EXPECT_LT(MilesTo(tracy), 4);

    Click(Toolbar::freeze);
    Enter(ControlHead::frequency, "110.50");
    Click(Pfd::navKey);
    Click(Pfd::leftKnobRight, 256 - 78); // from the course to TRACY
    Click(Pfd::altitudeKey);
    Click(Pfd::rightKnobLeft, 3);
    Click(Toolbar::freeze);
    FlyFast(345);
    Click(Pfd::rateKey);
    Click(Pfd::rightKnobLeft, 11);
    FlyFast(200);
    Report();
    EXPECT_NEAR(now.magneticHeading, 256, 2);
    EXPECT_NEAR(now.heightAboveGround, MilesTo(threshold) * 318, 150) << "three degrees";

    FlyFast(90);
    Report();
    EXPECT_TRUE(now.onGround);
    EXPECT_LT(MilesTo(threshold), 0.7);
}
