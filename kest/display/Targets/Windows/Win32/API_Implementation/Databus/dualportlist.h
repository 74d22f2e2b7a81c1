// A linked list of records in the dual-port memory, by their offsets; 0 ends it.
#pragma once

#include "kest/display/common/linkprotocol.h"

constexpr int DPRAM_SIZE = 65536; // all that an offset can name, for ReadByte checks none

namespace DualPort {

constexpr uint16_t commandList = 0; // from the driver to the controller
constexpr uint16_t doorbell = 4; // writing it makes the controller work through the commands
constexpr uint16_t inputList = 6; // from the controller to the driver
constexpr uint16_t driverPool = 16, controllerPool = 0x8008;
constexpr int poolSize = 2047; // records; neither half of the memory holds more

constexpr bool BelongsToDriver(uint16_t offset) { return offset < 0x8000; }

}

struct DualPortList {
    bool IsEmpty() const { return tail == 0; }
    int Count() const;
    uint16_t Pop(); // 0 when it is empty
    void Append(uint16_t offset);
    void AppendList(const DualPortList& other); // the other stays as it is
    void Store(uint16_t at) const;
    void Load(uint16_t at);
    void Clear() { head = tail = 0; }

    uint16_t head = 0, tail = 0;
};
