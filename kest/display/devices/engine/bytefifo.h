// The bytes of an engine's serial channel, on their way from the task that reads them to the engine data
// task. Both ends are served on the host's thread.
#pragma once

#include <array>
#include <cstdint>

class EngineByteFifo {
public:
    void Reset() { readAt = writeAt = 0; }

    // Nothing stops a writer that overtakes the reader: what it passes is lost.
    int Write(const uint8_t* data, int count)
    {
        for (int i = 0; i < count; i++, writeAt = (writeAt + 1) % size)
            bytes[writeAt] = data[i];
        return count;
    }

    void Read(uint8_t* buffer, int maximum, int& count)
    {
        for (count = 0; count < maximum && readAt != writeAt; readAt = (readAt + 1) % size)
            buffer[count++] = bytes[readAt];
    }

private:
    static constexpr int size = 1024;

    std::array<uint8_t, size> bytes {};
    int readAt = 0, writeAt = 0;
};

inline EngineByteFifo leftEngineFifo, rightEngineFifo; // a single engine is the left one
