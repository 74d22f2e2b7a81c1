#pragma once

#include "kest/display/host/serialtasks.h"

// Serial channel 7: from the left or only engine's data unit, and to the engine monitor.
class EngineSerialTask : public SerialReaderTask {
public:
    EngineSerialTask()
        : SerialReaderTask(7)
    {
    }

    bool Init() override { return true; }
    void Restart() override;

    bool Configure() { return ConfigureEngineChannel(GetChannel()); }
    bool Write(const void* data, int count, int& written) { return GetChannel().Write(data, count, written); }

private:
    void Deliver(const uint8_t* bytes, int count) override;
};

extern EngineSerialTask engineSerialTask;
