// The eight serial channels between the display's tasks and the simulation. They ride on the link's frames.
#pragma once

#include "kest/display/common/bytering.h"
#include "kest/display/common/linkprotocol.h"

#include <array>

class SerialQueue {
public:
    static constexpr int size = 800;
    static constexpr int frameSize = LinkFrame::SerialSize(size);

    bool Append(const void* data, int count); // all or nothing
    int Read(void* buffer, int maximum) { return ring.Take(buffer, maximum); }
    // Empties the queue into a serial frame for channel 0. False, with length 0, when it holds nothing.
    bool TakeFrame(uint8_t (&frame)[frameSize], int& length);

private:
    CircularBytes<size> ring;
};

// The settings of a real port, by the device at its other end.
using PortSettings = std::array<int, 10>;
constexpr PortSettings sensorUnitPort = { 2, 11, 0, 0, 8, 2048, 2048, 1, 100, 100 },
                       pistonUnitPort = { 0, 8, 0, 0, 8, 2048, 2048, 1, 100, 100 },
                       fuelProbePort = { 0, 4, 1, 0, 8, 2048, 2048, 1, 100, 100 },
                       downloadPort = { 0, 12, 0, 0, 8, 2048, 2048, 1, 100, 100 };

class SerialChannel {
public:
    static SerialChannel& Get(int index); // outside 0 to 7, a channel that carries nothing

    bool Configure(const PortSettings&) { return true; } // here any settings will do
    bool Read(void* buffer, int maximum, int& count); // false when nothing has come
    bool Write(const void* data, int length, int& count); // all or nothing

    // For the simulation's connection.
    SerialQueue receiveQueue, transmitQueue;
};
