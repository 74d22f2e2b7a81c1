// What travels on the connection between the simulation and the display: frames in brackets, which carry
// either the bytes of a serial channel or records of the data bus. Numbers are big-endian. Either end may be
// somebody else's program (see docs/architecture.md), so no byte may change.
#pragma once

#include <climits>
#include <cstdint>
#include <span>

constexpr uint16_t linkPort = 3001;

constexpr uint16_t ReadBigEndian16(const uint8_t* bytes) { return uint16_t(bytes[0] << 8 | bytes[1]); }

constexpr void WriteBigEndian16(uint8_t* bytes, unsigned value)
{
    bytes[0] = uint8_t(value >> 8);
    bytes[1] = uint8_t(value);
}

// Serial frame: '[', the type 8 + channel, the whole frame's length in bytes, the bytes, ']'.
// List frame: '[', any other type, the number of records, four bytes that mean nothing, the records, ']'.
namespace LinkFrame {

constexpr uint8_t opening = '[', closing = ']';
constexpr uint8_t displayList = 0, bezelList = 1, simulationList = 4, firstSerial = 8; // types
constexpr int serialChannels = 8;
constexpr int serialHeaderSize = 4, listHeaderSize = 8;
constexpr int recordSize = 16, recordLimit = 255;

constexpr bool IsSerial(uint8_t type) { return type >= firstSerial && type < firstSerial + serialChannels; }
constexpr int SerialSize(int bytes) { return serialHeaderSize + bytes + 1; }
constexpr int ListSize(int records) { return listHeaderSize + records * recordSize + 1; }

// The whole frame's length, from its first four bytes.
constexpr int Length(const uint8_t* frame)
{
    uint16_t number = ReadBigEndian16(frame + 2);
    return IsSerial(frame[1]) ? number : ListSize(number);
}

// Takes everything that can't be a frame off the front, and gives the length of the frame that then stands
// there: 0 while it isn't whole.
int Find(std::span<const uint8_t>& bytes, int longest = INT_MAX);

}

// A record of the data bus, the same on the wire and in the dual-port memory.
struct DualPortStruct {
    enum Type : uint8_t {
        Data = 1,
        Request = 2,
        DataInput = 5,
        RequestInput = 6,
        InitDone = 9,
        Labels = 10,
        Init = 11,
        ControlWord = 12,
    };
    static constexpr uint32_t dataSize = 10, requestDataSize = 8;

    // Data: the code, then ten bytes.
    uint16_t Code() const { return ReadBigEndian16(body); }
    void SetCode(unsigned code) { WriteBigEndian16(body, code); }
    uint8_t* Bytes() { return body + 2; }
    const uint8_t* Bytes() const { return body + 2; }

    // Requests: the destination's bus, the transmit port, the code, then eight bytes.
    uint16_t RequestCode() const { return ReadBigEndian16(body + 2); }
    void SetRequestCode(unsigned code) { WriteBigEndian16(body + 2, code); }
    uint8_t* RequestBytes() { return body + 4; }
    const uint8_t* RequestBytes() const { return body + 4; }

    uint8_t* PoolOffset() { return body + 6; } // of the type Init

    uint8_t next[2] = {}; // offset of the next one in a list of the memory; means nothing on the wire
    uint8_t type = 0;
    uint8_t bus = 0; // some types carry a count, a status or the chassis in its place
    uint8_t body[12] = {};
};
static_assert(sizeof(DualPortStruct) == LinkFrame::recordSize);

// Records name a bus; the driver's callers name channels from 0 to 8.
constexpr int otherChannel = 8; // stands for every bus without a channel of its own
int ChannelOfBus(uint8_t bus);
uint8_t BusOfChannel(int channel);

// The codes that name a record's contents.
namespace BusCode {

constexpr uint16_t arincInput = 776; // + 8 for each further input
constexpr uint16_t analogInput = 896, discreteInput = 912;
constexpr uint16_t arincOutput = 928, analogOutput = 944, discreteOutput = 952;
constexpr uint16_t portRequest = 960, portReply = 961, portEnable = 962, portStatus = 968;
constexpr uint16_t bezelKey = 976, bezelKnob = 977;
constexpr uint16_t serialSetup = 980;

}
