// Engines of the aircraft that the simulation doesn't fly.
#pragma once

#include "tests/kest/display/gallery/instruments.h"

constexpr StatusValue9 Valid(double value) { return { value, StatusValid }; }

inline EngineData& RightEngine(Instruments& pfd) { return pfd.Block<EngineData>("PFD_ENGINE_RIGHT_DATA"); }

inline void FillTanks(Instruments& pfd, double left, double right)
{
    pfd.Block<FuelData>("PFD_FUEL_DATA_LEFT").quantity = Valid(left);
    pfd.Block<FuelData>("PFD_FUEL_DATA_RIGHT").quantity = Valid(right);
}

inline void TurbineCruise(Instruments& pfd)
{
    EngineData& engine = pfd.engine;
    engine.oilPressure = Valid(118);
    engine.fuelFlow = Valid(265);
    engine.torque = Valid(92);
    engine.gasGeneratorSpeed = Valid(94.3);
    engine.propellerSpeed = Valid(99.6);
    engine.turbineTemp = Valid(712);
    FillTanks(pfd, 412, 398);
}

// The data unit asks for its torque calibration.
inline void Calibrate(Instruments& pfd, int32_t statusWord)
{
    pfd.engine.discreteA = { 0, StatusValid };
    pfd.engine.discreteB = { statusWord, StatusValid };
}
