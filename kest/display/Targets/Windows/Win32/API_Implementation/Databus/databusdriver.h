// How tasks exchange messages with the simulation and with each other. A task takes its ports in Init. In
// Input it latches its receive ports and releases its transmit ports, in Run it reads and writes, and in
// Output it releases its receive ports and latches its transmit ports.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportlist.h"
#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/ports.h"

#include <initializer_list>
#include <mutex>
#include <span>

struct DatabusMessage {
    enum Kind { Data = 0, Request = 1, Loopback = 2 }; // a loopback message never leaves the display
    static constexpr uint32_t dataLimit = 478; // at least the 255 bytes of the longest telegram

    uint16_t code = 0;
    uint32_t length = 0; // the bus takes 10 bytes of data, or 8 of a request
    uint8_t data[dataLimit] = {};
    int32_t channel = 0; // of arrival; in a message to send, the record's bus byte
    int32_t kind = Data;
    int32_t destination = 0; // the channel for a request or a loopback message
};

class DatabusDriver {
public:
    enum ReadResult { MessageRead = 0, MessageAfterOverflow = 1, NoMessage = 2 };
    enum TransmitStatus { Sent = 0, NoRoom = 1, Queued = 6 }; // acknowledgements also bring 2 to 5
    static constexpr int portLimit = 18; // of each kind

    static DatabusDriver& Instance();

    // Ports are never given back. A number that was not handed out is ignored by everything below.
    bool AllocateReceivePort(int& port);
    bool AllocateTransmitPort(int& port);
    void SetReceiveLabels(int port, std::span<const uint16_t> labels); // adds to the filter
    void SetReceiveLabels(int port, std::initializer_list<uint16_t> labels)
    {
        SetReceiveLabels(port, std::span(labels));
    }
    void SetReceiveChannels(int port, std::span<const int> channels);
    void SetReceiveChannels(int port, std::initializer_list<int> channels)
    {
        SetReceiveChannels(port, std::span(channels));
    }

    void LatchReceivePort(int port);
    ReadResult ReadMessage(int port, DatabusMessage& message);
    void ReleaseReceivePort(int port);

    void ReleaseTransmitPort(int port);
    void WriteMessage(int port, const DatabusMessage& message);
    void LatchTransmitPort(int port);
    int GetTransmitStatus(int port);

    void QueueControlWord(uint16_t value);

    // Channels of this display's boards. GetSideStatus: of its main board (1) or the other display's (2).
    static constexpr bool IsAlternateSide() { return false; } // this is the first of an aircraft's two
    static constexpr int GetSideStatus(int type)
    {
        if (type != 1 && type != 2)
            return otherChannel;
        return (type == 2) == IsAlternateSide() ? 0 : 4;
    }
    static constexpr int GetPrimarySideStatus() { return GetSideStatus(1); }
    static constexpr int GetReceiveChannelId(int type)
    {
        return type != 1 ? otherChannel : IsAlternateSide() ? 6 : 2;
    }
    static constexpr int GetOwnReceiveChannel() { return GetReceiveChannelId(1); }
    static constexpr int GetArincChannelId(int type)
    {
        return type != 1 ? otherChannel : IsAlternateSide() ? 7 : 3;
    }
    static constexpr int GetOwnArincChannel() { return GetArincChannelId(1); }
    int GetChassisId() const { return chassisId; } // -1 until the bus has said it
    bool IsCopilotChassis() const { return chassisId == 1; }
    bool IsPilotChassis() const { return chassisId == 0; }

    // For the pump task.
    void SetChassisId(int id) { chassisId = id; }
    bool TakeInputList(DualPortList& list);
    bool Exchange(DualPortList& inputs, DualPortList& commands);
    bool PostCommandList(DualPortList& list);
    int CountFreeStructs();
    void Reset(); // as it was constructed, for a display that has stopped

    static int AckStatus(uint8_t answer);

private:
    ReceivePort* FindReceivePort(int port);
    TransmitPort* FindTransmitPort(int port);
    DualPortStruct* NewCommand(uint8_t type);

    void ProcessInputList(DualPortList& inputs);
    void Acknowledge(uint16_t offset);
    void TakeOverPool(uint16_t initOffset);
    void Deliver(const ReceiveHeader& header, const uint8_t* data);
    void PumpTransmitPorts();
    bool PumpMessage(int port);
    void DeliverLoopback();

    std::array<ReceivePort, portLimit> receivePorts;
    std::array<TransmitPort, portLimit> transmitPorts;
    std::atomic<int> receivePortsInUse = 0, transmitPortsInUse = 0;
    std::atomic<int> chassisId = -1;

    std::mutex listLock; // for the lists and the ports' filters: tasks of every group add to them
    DualPortList commandList, freeList;
};
