#include "kest/display/common/telegramdecoder.h"
#include "kest/display/devices/adahrs/sensorcommander.h"
#include "tests/kest/display/gallery/flight.h"
#include "tests/kest/display/gallery/gallery.h"

static auto Phase(int state, double seconds)
{
    return [=](Instruments& pfd) {
        pfd.ahrs.headingStatus = pfd.ahrs.turnRateStatus = pfd.ahrs.pitchStatus = StatusFailed;
        SetCountdown(pfd, 1, 0);
        pfd.Run();
        SetCountdown(pfd, state, seconds);
    };
}

static auto GivenUp(uint8_t modeFlags, uint8_t auxFlags)
{
    return [=](Instruments& pfd) {
        Phase(3, 50)(pfd);
        AhrsApData& sensor = pfd.Block<AhrsApData>("PFD_AHRS1_AP_DATA");
        sensor.flags[0] = modeFlags;
        sensor.flags[2] = auxFlags;
        pfd.Run(120 * 20);
    };
}

static void ForeignCalibration(Instruments& pfd)
{
    Flight flight(pfd);
    TelegramDecoder& decoder = TelegramDecoder::Instance();
    int32_t calibration = 4711;
    decoder.Decode(BuildTelegram(
        decoder.GetInputArea(), displayUnit, TelegramMagCalId, &calibration, sizeof calibration));
}

static const Scenes scenes {
    { "alignment-standby", Phase(1, 0) },
    { "alignment-stationary", Phase(2, 90) },
    { "alignment-warming-up", Phase(3, 60) },
    { "alignment-awaiting-stop", Phase(3, 42) },
    { "alignment-final", Phase(3, 39.5) },
    { "alignment-quick-restart", Phase(5, 9) },
    { "alignment-fast-erect", Phase(4, 12.7) },
    { "alignment-motion", GivenUp(0, 0) },
    { "alignment-anomaly", GivenUp(0x20, 2) },
    { "alignment-no-magnetometer", GivenUp(0x20, 0) },
    { "alignment-sensor-failure", GivenUp(0x80, 0) },
    { "alignment-software-fault",
        [](Instruments& pfd) { SetCountdown(pfd, 2, 0).firstTimeStatus = StatusFailed; } },
    { "alignment-mag-cal", ForeignCalibration },
};
