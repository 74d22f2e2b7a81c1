// Flies the trainer's aircraft for an hour, without windows and as fast as the machine can:
//     fly > flight.csv
// One line a second; the last words, on the error output, say how long it took.
#include "kest/blocks/cio.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/snvadc.h"
#include "kest/blocks/snvvhf.h"
#include "kest/components/nav/angles.h"
#include "kest/components/tables/lfitable.h"
#include "kest/main/core/coptions.h"
#include "kest/main/core/crtx.h"
#include "kest/main/core/csnapitem.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "kest/navdb/nearest.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

constexpr double dt = 0.1;

// The instructor and the flight display, whose parts this program plays. The control head flies by them.
static IOSInterface instructor;
static PfdLinkBlock display;

struct Leg {
    const char* name;
    int seconds;
    double speed, verticalSpeed; // kt, ft/min
    double turn; // from the runway's heading
    double lowest; // ft above the ground, where a descent ends
};

static const Leg flight[] = {
    { "take-off", 60, 100, 700, 0, 0 },
    { "climb", 420, 120, 900, 0, 0 },
    { "turn", 60, 120, 500, 90, 0 },
    { "cruise", 1500, 150, 0, 90, 0 },
    { "return", 900, 150, 0, 270, 0 },
    { "descent", 540, 140, -700, 270, 1000 },
    { "approach", 240, 90, -500, 180, 0 },
};

static void LoadOptions()
{
    const std::string folder = PROGRAM_FOLDER;
    UserCfg.LoadPath(folder + "/user.cfg");
    OptionsDat.LoadPath(folder + "/data/options.dat");
    OptionsDat.Set("FILE", "FILE_IBS", ""); // a flight without panels
    OptionsDat.Set("KRD7300", "DISABLE", "1");
    std::string tables;
    GetOptionPathList(UserCfg, folder, "DIRECTORY", "PATH_LFI", &tables);
    LFIsetSearchPath(tables.c_str());
    GetOptionPath(UserCfg, folder, "DIRECTORY", "PATH_NDB", &SimSettings.PATH_NDB);
    OptionsDat.GetFloat("A/C DEFAULTS", "DEFAULT_LAT", &SimSettings.DEFAULT_LAT);
    OptionsDat.GetFloat("A/C DEFAULTS", "DEFAULT_LON", &SimSettings.DEFAULT_LON);
}

// What the pilot does at the control head's panel.
static CIO_CONTROL& ControlPanel()
{
    for (CSnapItem* item : CSnapItem::All()) {
        if (auto* channel = dynamic_cast<CIO_CONTROL*>(item))
            return *channel;
    }
    throw std::logic_error("there is no control head");
}

static void Steer(const Leg& leg, double runwayHeading)
{
    const EnvOutput& env = *SharedData.GSENV;
    display.headingError = WrapTurn(NormalizeCourse(runwayHeading + leg.turn) - env.trueHeading);
    bool levelOff = leg.verticalSpeed < 0 && env.heightAboveGround < leg.lowest;
    display.verticalSpeedReference = levelOff ? 0 : leg.verticalSpeed;
    ControlPanel().sliderSpeed = leg.speed;

    bool landing = &leg == std::end(flight) - 1;
    instructor.readyForTakeoff = !landing; // else the brakes hold
}

static void TuneNearestVor()
{
    for (const NdbVhf* station : ndbNearest.vhfs) {
        if (station && station->station[0] == 'V') {
            ControlPanel().typedFrequency = station->frequency;
            return;
        }
    }
}

static void WriteLine(int second, const char* leg)
{
    const AeroOutput& aero = *SharedData.GSAERO;
    const EnvOutput& env = *SharedData.GSENV;
    const AdcBlock& adc = *SharedData.GSNVADC;
    const VhfBlock& vhf = *SharedData.GSNVVHF;
    struct {
        const char* name;
        double value;
    } const columns[] = {
        { "second", double(second) },
        { "latitude", env.latitude },
        { "longitude", env.longitude },
        { "altitude", env.altitude },
        { "height", env.heightAboveGround },
        { "on_ground", double(env.onGround) },
        { "cas", aero.cas },
        { "tas", aero.tas },
        { "mach", aero.mach },
        { "ground_speed", aero.groundSpeed },
        { "acceleration", aero.casRate },
        { "vertical_speed", aero.verticalSpeed },
        { "pitch", aero.pitch },
        { "bank", aero.bank },
        { "angle_of_attack", aero.angleOfAttack },
        { "true_heading", aero.trueHeading },
        { "magnetic_heading", env.magneticHeading },
        { "true_track", aero.trueTrack },
        { "turn_rate", aero.headingRate },
        { "normal_load", aero.normalLoad },
        { "fuel_flow_command", SharedData.GSHWCONTROL->fuelFlowCommand },
        { "gross_weight", env.grossWeight },
        { "temperature", env.staticAirTemperature },
        { "wind_speed", env.windSpeed },
        { "wind_direction", env.windDirection },
        { "indicated_speed", adc.casKt },
        { "indicated_altitude", adc.baroAltitude1Ft },
        { "vor_bearing", vhf.bearingDeg },
        { "vor_distance", vhf.stationDistanceNm },
        { "vor_deviation", vhf.deviation },
    };
    if (second == 0) {
        printf("leg");
        for (const auto& column : columns)
            printf(",%s", column.name);
        puts("");
    }
    printf("%s", leg);
    for (const auto& column : columns)
        printf(",%.6g", column.value);
    puts("");
}

int main()
{
    LoadOptions();
    SharedData.GIOS = &instructor;
    SharedData.GSHWPFD = &display;
    display.autopilotDiscretes[noAltitudeCapture] = true;
    instructor.windAltitude = { 0, 6000 };
    instructor.windDirection = { 250, 280 };
    instructor.windSpeed = { 5, 25 };
    if (!CRtx::Execute(RtxMode::Initialise, dt, false)) {
        fprintf(stderr, "fly: the modules didn't start\n");
        return 1;
    }

    auto start = std::chrono::steady_clock::now();
    double runwayHeading = SharedData.GSAERO->trueHeading;
    int second = 0;
    for (const Leg& leg : flight) {
        TuneNearestVor();
        for (int end = second + leg.seconds; second < end; second++) {
            WriteLine(second, leg.name);
            for (int frame = 0; frame < 10; frame++) {
                Steer(leg, runwayHeading);
                CRtx::Execute(RtxMode::Step, dt, false);
            }
        }
    }
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    CRtx::Execute(RtxMode::Shutdown, dt, false);
    fprintf(stderr, "%d minutes of flight in %.1f s, %.3f ms a frame\n", second / 60, seconds,
        seconds * 100 / second);
    return 0;
}
