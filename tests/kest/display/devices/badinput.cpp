// Whatever comes over the socket, the tasks go on, and take good data again afterwards.
#include "kest/display/devices/adahrs/adahrstask.h"
#include "kest/display/devices/autopilot/s55apserver.h"
#include "kest/display/devices/receivers/gpstasks.h"
#include "kest/display/devices/receivers/vhftasks.h"
#include "tests/kest/display/devices/devicerig.h"
#include "tests/kest/display/devices/navigator.h"

#include <random>

TEST(BadInput, RandomAndDamagedStreamsHarmNoTask)
{
    DeviceRig rig({ { Group50Hz, adahrsTask }, { Group25Hz, vhf1Task }, { Group25Hz, vhf2Task },
                      { Group25Hz, s55ApServer }, { Group25Hz, gps2Task }, { Group25Hz, gps1Task } },
        Model::meridian);
    std::mt19937 random(15);
    auto bytes = [&](size_t count) {
        Bytes noise(count);
        std::ranges::generate(noise, [&] { return uint8_t(random()); });
        return noise;
    };
    auto anyWord = [&](uint8_t label) { return Word(label, 3, random() & 0x1FFFFF00); };
    auto anyDegrees = [&] { return double(random() % 360) - 180; };

    for (int tick = 0; tick < 300; tick++) {
        for (uint16_t code : { 776, 784, 792, 800, 896, 912, 961, 968 })
            rig.SendData(code, bytes(10));
        for (uint16_t code : { 4008, 4009, 4013 }) {
            Bytes half = bytes(10);
            half[0] %= 3, half[1] %= 2;
            rig.SendData(code, half, BusOfChannel(4));
        }
        rig.SendTelegram(tick % 2 ? TelegramAttitude : TelegramAirData, bytes(12));
        rig.SendSerial(0, bytes(40));

        Words words(30);
        std::ranges::generate(words, [&] { return anyWord(uint8_t(random())); });
        for (uint16_t code : { 776, 784 })
            rig.SendWords(code, words);

        // Plans with right checksums and any content, every other one with a word changed.
        std::vector<PlanRecord> records(5);
        for (PlanRecord& record : records) {
            record = { "ANY", anyDegrees(), anyDegrees(), uint32_t(random()) & 0x1F80FF00,
                { anyWord(0304), anyWord(0305), anyWord(0330 + random() % 3), anyWord(0332) } };
        }
        Words plan = PlanWords(records);
        if (tick % 2)
            plan[random() % plan.size()] = anyWord(uint8_t(0300 + random() % 32));
        plan.insert(plan.end(), { anyWord(0100), LegWord(random() % 7, random() % 7) });
        rig.SendWords(792, plan);
        rig.Advance(100);

        for (const Task* task :
            std::initializer_list<Task*> { &adahrsTask, &vhf1Task, &s55ApServer, &gps1Task, &gps2Task })
            ASSERT_TRUE(task->IsEnabled());
        auto route = ReadBlock<GPSRouteData>("PFD_GPS2RouteData");
        for (int i = 0; i < route.count; i++) {
            ASSERT_TRUE(std::isfinite(route.legs[i].distance + route.waypoints[i].latitude));
            ASSERT_EQ(route.waypoints[i].ident[6], 0);
        }
    }

    rig.Advance(1500);
    rig.SendSerial(0, Bytes(130)); // ends whatever telegram the noise has begun
    rig.SendAttitude({ .pitch = 7 });
    rig.SendWords(792, { Word(0100, 3, At(11, 1)) });
    rig.SendWords(792, PlanWords({ { "KLVK" }, { "ECA" } }));
    rig.SendWords(784, { Word(0034, 0, At(15, 0x1600)), Angle(0222, 45) });
    rig.Settle();
    EXPECT_NEAR(ReadBlock<Ahrs1Data>("PFD_AHRS1_DATA").pitch, 7, 0.05);
    EXPECT_STREQ(ReadBlock<GPSRouteData>("PFD_GPS2RouteData").waypoints[1].ident, "ECA");
    EXPECT_EQ(+ReadBlock<VHFNavData>("PFD_VHF1NavData").bearing, 45);
}
