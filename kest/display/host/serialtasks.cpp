#include "kest/display/host/serialtasks.h"

#include "kest/display/devices/engine/bytefifo.h"
#include "kest/display/maintenance/setup/systemsetup.h"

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

bool SerialInputTask::Init() { return GetChannel().Configure({ 2, 11, 0, 0, 8, 2048, 2048, 1, 100, 100 }); }

void SerialInputTask::Deliver(const uint8_t* bytes, int count) { serialInputRing.Write(bytes, count); }

bool ConfigureEngineChannel(SerialChannel& channel)
{
    if (systemSetup.GetEngineDau() == EngineDau::installed)
        return channel.Configure({ 0, 8, 0, 0, 8, 2048, 2048, 1, 100, 100 });
    return channel.Configure({ 0, 4, 1, 0, 8, 2048, 2048, 1, 100, 100 });
}

bool EngineDauInputTask::Init() { return ConfigureEngineChannel(GetChannel()); }

void EngineDauInputTask::Restart() { ConfigureEngineChannel(GetChannel()); }

void EngineDauInputTask::Deliver(const uint8_t* bytes, int count) { rightEngineFifo.Write(bytes, count); }
