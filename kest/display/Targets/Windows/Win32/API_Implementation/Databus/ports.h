// The driver's ports: ring buffers of messages between a task and the pump task.
#pragma once

#include <array>
#include <atomic>
#include <bitset>
#include <cstdint>

// The reader sees what was written only after Latch, and the writer gets room back only after Release.
class MessageRing {
public:
    static constexpr uint32_t size = 8192; // a power of two, for the differences below wrap around

    uint32_t Free() const { return (publishedRead - write - 1) % size; }
    uint32_t Available() const { return (latchedWrite - read) % size; }

    // All or nothing. Header and data are written in one step, so that no latch falls between them.
    bool Write(const void* header, uint32_t headerSize, const void* data = nullptr, uint32_t dataSize = 0);
    bool Read(void* buffer, uint32_t count);
    bool WriteFromMemory(uint16_t offset, uint32_t count); // of the dual-port memory
    bool ReadToMemory(uint16_t offset, uint32_t count);

    void Latch() { latchedWrite = write.load(); }
    void Release() { publishedRead = read.load(); }
    void Discard() { read = latchedWrite.load(); }

private:
    uint32_t CopyIn(uint32_t at, const void* data, uint32_t count);

    std::atomic<uint32_t> read = 0, publishedRead = 0, write = 0, latchedWrite = 0;
    uint8_t bytes[size] = {};
};

struct [[gnu::packed]] ReceiveHeader {
    uint32_t length;
    uint16_t code;
    int32_t channel, kind;
};
static_assert(sizeof(ReceiveHeader) == 14);

struct [[gnu::packed]] TransmitHeader {
    uint16_t spare;
    uint32_t length;
    uint16_t code;
    int32_t channel, kind, destination;
};
static_assert(sizeof(TransmitHeader) == 20);

struct ReceivePort {
    bool Wants(uint32_t code, uint32_t channel) const
    {
        return code < labels.size() && labels[code] && channel < channels.size() && channels[channel];
    }

    MessageRing ring;
    std::atomic<bool> overflow = false, latchedOverflow = false;
    std::bitset<16384> labels; // by the code's 14 bits
    std::bitset<9> channels;
};

struct TransmitPort {
    MessageRing ring, loopbackRing;
    uint16_t pending = 0; // the last command that was built for this port
    std::atomic<int> completionStatus = 0, reportedStatus = 0;
};
