// A task's pair of ports on the data bus. What goes to a port that was never opened is ignored.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

class BusPorts {
public:
    bool OpenReceive(std::span<const uint16_t> codes, std::initializer_list<int> channels);
    bool OpenReceive(std::initializer_list<uint16_t> codes, std::initializer_list<int> channels)
    {
        return OpenReceive(std::span(codes), channels);
    }
    void AlsoReceive(uint16_t code, int channel); // every code of the port then counts on every channel
    bool OpenTransmit();
    int GetTransmitPort() const { return transmitPort; }

    void Input();
    void Output();

    // False when the cycle's messages have all been read. Short messages are filled up with zeros.
    bool Read(DatabusMessage& message);
    void Send(
        uint16_t code, DatabusMessage::Kind kind, int destination, std::initializer_list<uint8_t> bytes);
    void Discard(); // what is left of the cycle's messages
    void Send(const DatabusMessage& message);
    bool IsTransmitFull() const; // a message of this cycle has found no room

private:
    int receivePort = -1, transmitPort = -1;
};
