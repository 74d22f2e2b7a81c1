#include "kest/display/host/serialtasks.h"

#include "kest/display/devices/engine/bytefifo.h"
#include "kest/display/setup/systemsetup.h"

SerialInputTask serialInputTask;
EngineDauInputTask engineDauInputTask;
ByteRing serialInputRing;

void SerialReaderTask::Input() { GetChannel().Read(buffer, sizeof buffer, count); }

void SerialReaderTask::Output()
{
    if (count)
        Deliver(buffer, count);
    count = 0;
}

bool SerialInputTask::Init() { return GetChannel().Configure(sensorUnitPort); }

void SerialInputTask::Deliver(const uint8_t* bytes, int count) { serialInputRing.Write(bytes, count); }

bool ConfigureEngineChannel(SerialChannel& channel)
{
    const bool hasPistonUnit = systemSetup.GetEngineDau() == EngineDau::piston;
    return channel.Configure(hasPistonUnit ? pistonUnitPort : fuelProbePort);
}

bool EngineDauInputTask::Init() { return ConfigureEngineChannel(GetChannel()); }

void EngineDauInputTask::Restart() { ConfigureEngineChannel(GetChannel()); }

void EngineDauInputTask::Deliver(const uint8_t* bytes, int count) { rightEngineFifo.Write(bytes, count); }
