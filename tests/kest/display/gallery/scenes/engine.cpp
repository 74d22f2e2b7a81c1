#include "tests/kest/display/gallery/engines.h"
#include "tests/kest/display/gallery/gallery.h"

static const Aircraft meridian { "Piper PA46", Model::meridian };
constexpr int settled = 280; // frames, for the slowest fuel flow

static void Set(EngineData& engine, double inches, double rpm, double flow, double oil)
{
    engine.manifoldPressure = Valid(inches);
    engine.rpm = Valid(rpm);
    engine.fuelFlow = Valid(flow);
    engine.oilPressure = Valid(oil);
}

static auto Piston(double inches, double rpm, double flow, double oil)
{
    return [=](Instruments& pfd) {
        Set(pfd.engine, inches, rpm, flow, oil);
        pfd.Run(settled);
    };
}

static auto Twin(double rightInches, double rightRpm, double rightFlow, double rightOil)
{
    return [=](Instruments& pfd) {
        Set(RightEngine(pfd), rightInches, rightRpm, rightFlow, rightOil);
        Piston(30.2, 2500, 12.8, 68)(pfd);
    };
}

static void Overloaded(Instruments& pfd)
{
    pfd.engine.percentPower = Valid(104.6);
    pfd.engine.busVoltage1 = pfd.engine.busVoltage2 = Valid(23.8);
}

static void Lost(Instruments& pfd) { pfd.engine = {}; }

static void TurbineStart(Instruments& pfd)
{
    TurbineCruise(pfd);
    pfd.engine.gasGeneratorSpeed = Valid(0);
    pfd.Run();
    pfd.engine.gasGeneratorSpeed = Valid(31.4);
    pfd.engine.turbineTemp = Valid(840);
    pfd.engine.torque = Valid(3);
    pfd.engine.propellerSpeed = Valid(12);
    pfd.engine.oilPressure = Valid(42);
    pfd.engine.fuelFlow = Valid(88);
}

static void TurbineBeyondLimits(Instruments& pfd)
{
    TurbineCruise(pfd);
    pfd.engine.torque = Valid(104);
    pfd.engine.turbineTemp = Valid(1010);
    pfd.engine.gasGeneratorSpeed = Valid(102.2);
    pfd.engine.propellerSpeed = Valid(103);
    pfd.engine.oilPressure = Valid(150);
    FillTanks(pfd, 45, 40);
}

static void Calibration(Instruments& pfd)
{
    TurbineCruise(pfd);
    Calibrate(pfd, 1 << 5);
}

static const Scenes scenes {
    { "engine-power", [](Instruments&) {} },
    { "engine-power-overloaded", Overloaded },
    { "engine-power-lost", Lost },
    { "engine-cirrus-none", [](Instruments&) {},
        { .options = [] { systemSetup.SetEngineDau(EngineDau::none); } } },
    { "engine-cirrus-turbine", TurbineCruise,
        { .options = [] { systemSetup.SetEngineDau(EngineDau::turbine); } } },
    { "engine-saratoga", Piston(25, 2400, 16.5, 72), { "Piper", Model::saratogaHp } },
    { "engine-saratoga-turbo", Piston(38.6, 2520, 34.2, 102), { "Piper", Model::saratogaTc } },
    { "engine-warrior", Piston(0, 2450, 8.6, 70), { "Piper", Model::warrior } },
    { "engine-arrow", Piston(12, 800, 2.1, 24), { "Piper", Model::arrow } },
    { "engine-arrow-lost", Lost, { "Piper", Model::arrow } },
    { "engine-seneca", Twin(30.9, 2510, 13.1, 64), { "Piper", Model::seneca } },
    { "engine-seminole-one-out", Twin(11.5, 0, 0, 0), { "Piper", Model::seminole } },
    { "engine-mirage", Piston(32, 2400, 22, 80), { "Piper PA46", Model::mirage } },
    { "engine-symphony", Piston(29.6, 2650, 17, 97), { "Symphony", Model::sai160 } },
    { "engine-meridian", TurbineCruise, meridian },
    { "engine-meridian-start", TurbineStart, meridian },
    { "engine-meridian-beyond-limits", TurbineBeyondLimits,
        { meridian.make, meridian.model, [] { systemSetup.SetFuelUnit(2); } } },
    { "engine-meridian-lost", Lost, meridian },
    { "engine-meridian-calibration", Calibration, meridian },
};
