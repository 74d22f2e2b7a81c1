// The bytes that a cycle has brought from an engine's channel, and the line or frame that they complete.
#pragma once

#include "kest/display/devices/engine/bytefifo.h"

#include <algorithm>

struct EngineAssembly {
    static constexpr int size = 512;

    void TakeInput(EngineByteFifo& fifo) { fifo.Read(input.data(), size, inputLength); }

    // Before a cycle's first Append: what has grown too long is dropped.
    void MakeRoom()
    {
        if (length + inputLength >= size)
            length = 0;
    }

    void Append(int from, int end)
    {
        std::copy(input.begin() + from, input.begin() + end, bytes.begin() + length);
        length += end - from;
    }

    std::array<uint8_t, size> input {};
    int inputLength = 0;
    std::array<uint8_t, size> bytes {}; // those beyond the length keep what they held
    int length = 0;
};
