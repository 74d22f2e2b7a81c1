#include "tests/kest/display/gallery/instruments.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/host/serialtasks.h"
#include "kest/display/instruments/tasks/airspeedtask.h"
#include "kest/display/instruments/tasks/altitudetask.h"
#include "kest/display/instruments/tasks/annunciatortask.h"
#include "kest/display/instruments/tasks/attitudetask.h"
#include "kest/display/instruments/tasks/enginedisplaytask.h"
#include "kest/display/instruments/tasks/navdisplaytask.h"
#include "kest/display/instruments/tasks/vsitask.h"
#include "kest/display/maintenance/bezel/bezeltask.h"
#include "tests/kest/display/anymake.h"
#include "tests/kest/display/draw/glass.h"

#include <stdexcept>

// In the order in which they paint.
static Task* const tasks[] = {
    &attitudeTask,
    &bezelTask,
    &altitudeTask,
    &airspeedTask,
    &vsiTask,
    &navDisplayTask,
    &annunciatorTask,
    &engineDisplayTask,
};

static void Install(const Aircraft& aircraft)
{
    AnyMake::Install(aircraft.make);
    if (aircraft.model != Model::none) {
        systemSetup.SetModel(aircraft.model);
        systemSetup.SetTrimAnnunciation(optionOn);
        systemSetup.SetHorizonMarks(optionOn);
        systemSetup.SetVSpeedsShown(optionOn);
        systemSetup.SetApAnnunciation(optionOn);
    }
    if (aircraft.options)
        aircraft.options();
}

static void Cruise(Instruments& pfd)
{
    constexpr uint8_t ok = StatusValid;
    pfd.ahrs = { .heading = 45,
        .validity = 0,
        .headingStatus = ok,
        .pitchStatus = ok,
        .rollStatus = ok,
        .lateralAccelerationStatus = ok,
        .turnRateStatus = ok,
        .fastErectStatus = ok };
    pfd.adc = { .pressureAltitude = 4500,
        .baroCorrectedAltitude = 4500,
        .baroSetting = 29.92f,
        .totalTemp = 8,
        .trueAirspeed = 128,
        .indicatedAirspeed = 120,
        .densityAltitude = 4500,
        .validity = 0,
        .pressureAltitudeStatus = ok,
        .baroCorrectedAltitudeStatus = ok,
        .baroSettingStatus = ok,
        .totalTempStatus = ok,
        .altitudeRateStatus = ok,
        .trueAirspeedStatus = ok,
        .indicatedAirspeedStatus = ok,
        .airspeedTrendStatus = ok,
        .densityAltitudeStatus = ok };
    pfd.autopilot = { .commandActive = 0,
        .annunciatorStatus = ok,
        .discretesStatus = ok,
        .pitchCommandStatus = ok,
        .rollCommandStatus = ok };
    pfd.engine = { .manifoldPressure = { 23.4, ok },
        .oilPressure = { 52, ok },
        .fuelFlow = { 14.8, ok },
        .rpm = { 2500, ok },
        .percentPower = { 68, ok },
        .airTemp = { 6, ok },
        .busVoltage1 = { 27.8, ok },
        .busVoltage2 = { 28.4, ok } };
}

Instruments::Instruments(const Aircraft& aircraft)
{
    Install(aircraft);
    Cruise(*this);
    serialInputTask.SetPeriod(10); // the clock by which blocks go stale
    for (Task* task : tasks) {
        if (!task->Init())
            throw std::runtime_error("a task's Init has failed");
    }

    static const ScheduleRecord inFlight { .id = NormalSchedule };
    RmaExecutive::Instance().ApplySchedule(&inFlight);
    for (Task* task : tasks) {
        task->SetPeriod(50);
        task->Restart();
    }
    Run();
}

void Instruments::Silence(const std::string& name)
{
    feeds.at(name).write = [] {};
}

void Instruments::Cycle()
{
    cycle++;
    serialInputTask.SetCycle(5 * cycle);
    for (Task* task : tasks)
        task->Output();
    for (auto& [name, feed] : feeds)
        feed.write();
    for (Task* task : tasks)
        task->Input();
    for (Task* task : tasks) {
        task->SetCycle(cycle);
        task->Run();
    }
}

void Instruments::Run(int frames)
{
    while (frames-- > 0)
        Cycle();
}

void Instruments::Show(int width, int height)
{
    if (glassSize != std::pair(width, height)) {
        glass.reset();
        glass = std::make_shared<Glass>(width, height);
        glassSize = { width, height };
    }
    glass->Frame([&] { Cycle(); });
}

bool Instruments::Save(const std::string& pngPath) const { return glass->Save(pngPath); }

void Instruments::Press(int code)
{
    shell.Store(code, true, 0);
    Hold(code, false);
}

void Instruments::Hold(int code, bool down)
{
    shell.Store(code, down, 0);
    Run();
}

void Instruments::Turn(int knob, int steps)
{
    shell.Store(knob, false, steps);
    Run();
}

static Color ColourOf(COLORREF pixel)
{
    return { GetRValue(pixel) / 255.0f, GetGValue(pixel) / 255.0f, GetBValue(pixel) / 255.0f };
}

Color Instruments::At(float x, float y) const { return ColourOf(glass->At(x, y)); }

std::vector<uint32_t> Instruments::Pixels(const Edges& area) const
{
    std::vector<uint32_t> pixels;
    for (float y = area.bottom; y < area.top; y++) {
        for (float x = area.left; x < area.right; x++)
            pixels.push_back(glass->At(x, y + 0.5f));
    }
    return pixels;
}

int Instruments::Count(Color colour, const Edges& area) const
{
    int count = 0;
    for (COLORREF pixel : Pixels(area)) {
        Color seen = ColourOf(pixel);
        count += std::abs(seen.GetRed() - colour.GetRed()) < 0.15f
            && std::abs(seen.GetGreen() - colour.GetGreen()) < 0.15f
            && std::abs(seen.GetBlue() - colour.GetBlue()) < 0.15f;
    }
    return count;
}
