// The tasks that carry the bytes of a serial channel to their readers, up to 64 in each period.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannel.h"
#include "kest/display/host/task.h"

// What one Input has read, the next Output delivers.
class SerialReaderTask : public DeviceTask {
public:
    void Run() override { }
    void Input() override;
    void Output() override;

    SerialChannel& GetChannel() const { return SerialChannel::Get(channel); }

protected:
    explicit SerialReaderTask(int channel)
        : channel(channel)
    {
    }

    virtual void Deliver(const uint8_t* bytes, int count) = 0;

private:
    int channel;
    uint8_t buffer[64] = {};
    int count = 0;
};

// Channel 0, the sensor unit's telegrams. Its cycles are also the clock by which blocks go stale.
class SerialInputTask : public SerialReaderTask {
public:
    SerialInputTask()
        : SerialReaderTask(0)
    {
    }

    bool Init() override;

private:
    void Deliver(const uint8_t* bytes, int count) override;
};

// Channel 1, the right engine's data unit.
class EngineDauInputTask : public SerialReaderTask {
public:
    EngineDauInputTask()
        : SerialReaderTask(1)
    {
    }

    bool Init() override;
    void Restart() override;

private:
    void Deliver(const uint8_t* bytes, int count) override;
};

// For the text lines of a data unit, or for the frames of a fuel probe, as the setup says.
bool ConfigureEngineChannel(SerialChannel& channel);

extern SerialInputTask serialInputTask;
extern EngineDauInputTask engineDauInputTask;
extern ByteRing serialInputRing; // what came on channel 0, for the telegram decoder
