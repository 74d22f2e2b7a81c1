#include "kest/display/devices/engine/enginedatatask.h"

#include "kest/display/setup/systemsetup.h"

EngineDataTask engineDataTask;

static bool HasPistonUnits() { return systemSetup.GetEngineDau() == EngineDau::piston; }

bool EngineDataTask::Init()
{
    auto create = [](DataBlockAccessor& block, const char* name, const auto& defaults) {
        return block.Open(name, true) && block.Write(&defaults);
    };
    return airData.Open() && create(leftEngine, "PFD_ENGINE_DATA", EngineData())
        && create(rightEngine, "PFD_ENGINE_RIGHT_DATA", EngineData())
        && create(leftTank, "PFD_FUEL_DATA_LEFT", FuelData())
        && create(rightTank, "PFD_FUEL_DATA_RIGHT", FuelData());
}

void EngineDataTask::Restart()
{
    leftUnit.calculator.SetModelCoefficients();
    rightUnit.calculator.SetModelCoefficients();
}

void EngineDataTask::Input()
{
    if (HasPistonUnits()) {
        leftUnit.TakeInput(leftEngineFifo);
        rightUnit.TakeInput(rightEngineFifo);
    } else {
        leftProbe.TakeInput(leftEngineFifo);
        rightProbe.TakeInput(rightEngineFifo);
    }
    airData.Refresh();
}

void EngineDataTask::Run()
{
    if (HasPistonUnits()) {
        leftUnit.Run();
        rightUnit.Run();
    } else {
        leftProbe.Run();
        rightProbe.Run();
    }
}

void EngineDataTask::Output()
{
    if (HasPistonUnits()) {
        leftEngine.Write(&leftUnit.engine);
        rightEngine.Write(&rightUnit.engine);
        leftTank.Write(&leftUnit.leftFuel); // both tanks are wired to the left unit
        rightTank.Write(&leftUnit.rightFuel);
    } else {
        leftTank.Write(&leftProbe.GetRecord());
        rightTank.Write(&rightProbe.GetRecord());
    }
}
