#include "kest/display/devices/engine/engineserialtask.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/rma_executive/rmaexecutive.h"
#include "kest/display/devices/engine/bytefifo.h"

EngineSerialTask engineSerialTask;

void EngineSerialTask::Restart()
{
    if (RmaExecutive::Instance().IsNormalSchedule())
        Configure();
}

void EngineSerialTask::Deliver(const uint8_t* bytes, int count) { leftEngineFifo.Write(bytes, count); }
