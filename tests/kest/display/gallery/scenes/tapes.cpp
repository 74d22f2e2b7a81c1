#include "kest/display/instruments/models/altimeterbug.h"
#include "kest/display/instruments/models/vsibug.h"
#include "tests/kest/display/gallery/gallery.h"

// It has flown before, so the red band of the stall is shown.
static auto Flying(float knots, float feet, float feetAMinute = 0, float knotsASecond = 0)
{
    return [=](Instruments& pfd) {
        pfd.adc.indicatedAirspeed = knots;
        pfd.adc.baroCorrectedAltitude = feet;
        pfd.adc.altitudeRate = feetAMinute;
        pfd.adc.airspeedTrend = knotsASecond;
    };
}

static auto Gliding(float knots)
{
    return [=](Instruments& pfd) {
        Flying(knots, 3240, -800)(pfd);
        pfd.engine.rpm.value = 900;
    };
}

static void Capturing(Instruments& pfd)
{
    Flying(105, 4390, 350)(pfd);
    altimeterBug.SetValue(4500);
    pfd.autopilot.annunciators = 1 << 9 | 1 << 8 | 1 << 6;
    pfd.Run(2);
}

static void AirDataLost(Instruments& pfd)
{
    pfd.adc.indicatedAirspeedStatus = pfd.adc.baroCorrectedAltitudeStatus = StatusFailed;
    pfd.adc.altitudeRateStatus = StatusFailed;
}

static const Scenes scenes {
    { "tapes-standing-at-sea-level", Flying(0, 0) },
    { "tapes-stalled-below-sea-level", Flying(54, -50, -400, -1.5f) },
    { "tapes-lowest", Flying(21, -1000) },
    { "tapes-climb", Flying(89.6f, 1985, 1200, 2) },
    { "tapes-yellow-band", Flying(185, 9990, -2400, 5) },
    { "tapes-red-band", Flying(209.4f, 12340, -4500, -6) },
    { "tapes-out-of-range", Flying(310, 36000, 2600) },
    { "tapes-lost", AirDataLost },
    { "tapes-capturing", Capturing },
    { "tapes-hectopascals", Flying(120, 4500),
        { .options = [] { systemSetup.SetBaroUnit(BaroUnit::hPa); } } },
    { "tapes-without-setup", Flying(120, 4500), { .model = Model::none } },
    { "tapes-glide-speed", Gliding(90) },
    { "tapes-glide-range", Gliding(90), { .model = Model::sr20 } },
    { "tapes-wide-h90", Flying(140, 17500, 1500), { "Raytheon", Model::h90 } },
    { "tapes-twin-engine-out", Gliding(85), { "Piper", Model::seneca } },
    { "tapes-wide-meridian", Flying(175, 25000, -2200), { "Piper PA46", Model::meridian } },
};
