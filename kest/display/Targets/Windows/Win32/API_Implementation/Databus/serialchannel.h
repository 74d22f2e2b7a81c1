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

class SerialChannel {
public:
    static SerialChannel& Get(int index); // outside 0 to 7, a channel that carries nothing

    bool Configure(const std::array<int, 10>&) { return true; } // a real port's settings mean nothing here
    bool Read(void* buffer, int maximum, int& count); // false when nothing has come
    bool Write(const void* data, int length, int& count); // all or nothing

    // The link's side.
    SerialQueue receiveQueue, transmitQueue;
};
