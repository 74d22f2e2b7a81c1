// Simulates the display's input and output hardware: owns the dual-port memory, and serves the simulation's
// connection. Records that arrive become inputs for the driver; the driver's commands leave as list frames.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/dualportlist.h"
#include "kest/display/host/task.h"

#include <bitset>
#include <memory>
#include <span>
#include <windef.h>

class SocketLink;

class DualPortController : public DeviceTask {
public:
    enum Side { CommandSide, InputSide };

    DualPortController();
    ~DualPortController() override;

    bool Init() override;
    void Run() override;
    void Input() override { }
    void Output() override { }
    void Close(); // gives the port back, for a display that has stopped

    uint8_t ReadByte(uint16_t offset) const { return memory[offset]; }
    void WriteByte(uint16_t offset, uint8_t value) { memory[offset] = value; }
    uint16_t ReadShort(uint16_t offset) const;
    void WriteShort(uint16_t offset, uint16_t value); // at the doorbell's offset: carries out the commands
    void ReadBytes(void* buffer, uint16_t offset, size_t count) const;
    void WriteBytes(uint16_t offset, const void* data, size_t count);
    DualPortStruct& StructAt(uint16_t offset);

    bool Lock(int side);
    void Unlock(int side);

    void ReceiveTransferList(
        const uint8_t* list, int length, uint8_t listType); // begins with the frame's four spare bytes
    void SendPortStatus();

    SocketLink* GetLink() const { return link.get(); }
    int CountFreeStructs() const { return freeList.Count(); }

private:
    void OpenLink();
    void PrepareMemory();
    void PublishInitStruct();
    void ParseHeldBytes();
    void ReleaseKeys();
    void TakeFrame(std::span<const uint8_t> frame);
    void AddInput(const DualPortStruct& record);
    void ProcessCommandList();
    void CompleteInit(uint16_t initOffset);
    void SendList(uint8_t* frame, int count);

    bool enabled = false;
    std::unique_ptr<SocketLink> link;
    uint8_t memory[DPRAM_SIZE] = {};
    HANDLE semaphores[2];
    DualPortList freeList, inputList;

    uint8_t received[4096] = {};
    int held = 0; // the beginning of a frame waits here for its rest
    std::bitset<256> keysDown; // on the bezel

    bool announced = false;
    uint8_t requests[32] = {}; // the first bytes of port requests that wait for their replies
    int requestCount = 0;
};

extern DualPortController dualPortController;
