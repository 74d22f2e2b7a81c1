// The whole display in the aircraft that use most of its ports and tasks.
#include <gtest/gtest.h>

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/blocks/gpsposition.h"
#include "kest/display/devices/receivers/receiverinput.h"
#include "tests/kest/display/anymake.h"
#include "tests/kest/display/devices/arincwords.h"
#include "tests/kest/display/rig.h"

struct Aircraft {
    const char* make;
    int32_t model;
};

static void PrintTo(const Aircraft& aircraft, std::ostream* out) { *out << "Model" << aircraft.model; }

struct OtherAircraft : testing::TestWithParam<Aircraft> { };

// The first navigator takes its port last, and says nothing when none is left.
TEST_P(OtherAircraft, StartsAndHearsItsNavigatorUnderBothSchedules)
{
    DisplayRig rig(PfdApplication::Instance(), AnyMake::Aircraft(GetParam().make, GetParam().model));
    rig.OpenGlass();
    ReceiverInput navigator;
    ASSERT_TRUE(navigator.Find(InputDevice::gps1));

    for (int id : { NormalSchedule, MaintenanceSchedule }) {
        const double knots = 100 + id;
        rig.eachTick = [&] {
            rig.SendAttitude({});
            rig.SendAirData({});
            InMessages({ Bnr(0312, knots, 0.125, 14) }, [&](const auto& data) {
                rig.SendData(navigator.portCode, BytesOf(data), BusOfChannel(navigator.channel));
            });
        };
        PfdApplication::Instance().SelectSchedule(id);
        rig.Advance(1000);

        const ScheduleRecord* schedule = RmaExecutive::Instance().GetActiveSchedule();
        ASSERT_TRUE(schedule && schedule->id == id);
        EXPECT_EQ(+ReadBlock<GPSPositionData>("PFD_GPS1PositionData").groundSpeed, knots);
    }
}

INSTANTIATE_TEST_SUITE_P(Setups, OtherAircraft,
    testing::Values(Aircraft { "Raytheon", Model::h90 }, Aircraft { "Piper PA46", Model::meridian },
        Aircraft { "Piper PA46", Model::mirage }, Aircraft { "Piper", Model::seneca },
        Aircraft { "Adam", Model::a500 }, Aircraft { "Cirrus SRV", Model::srv }));
