// A lock-free ring buffer for one writing and one reading thread. It holds one byte less than its size.
#pragma once

#include <algorithm>
#include <atomic>
#include <cstdint>

template <int Size> class CircularBytes {
public:
    int Held() const { return (writeAt - readAt + Size) % Size; }
    int Room() const { return Size - 1 - Held(); }

    // Both take as many as they can and say how many that were.
    int Put(const void* data, int count)
    {
        count = std::clamp(count, 0, Room());
        int at = writeAt, first = std::min(count, Size - at);
        std::copy_n(static_cast<const uint8_t*>(data), first, bytes + at);
        std::copy_n(static_cast<const uint8_t*>(data) + first, count - first, bytes);
        writeAt = (at + count) % Size;
        return count;
    }

    int Take(void* buffer, int maximum)
    {
        int count = std::clamp(maximum, 0, Held());
        int at = readAt, first = std::min(count, Size - at);
        std::copy_n(bytes + at, first, static_cast<uint8_t*>(buffer));
        std::copy_n(bytes, count - first, static_cast<uint8_t*>(buffer) + first);
        readAt = (at + count) % Size;
        return count;
    }

private:
    uint8_t bytes[Size] = {};
    std::atomic<int> readAt = 0, writeAt = 0;
};

class ByteRing {
public:
    int Write(const void* data, int count) { return ring.Put(data, count); } // a full ring refuses the rest
    void Read(void* buffer, int maximum, int& count) { count = ring.Take(buffer, maximum); }

private:
    CircularBytes<1024> ring;
};
