// Only one task writes to the flash at a time. Each asks in a block of its own; the manager answers in one.
#pragma once

#include "kest/display/blocks/blockclient.h"

enum FlashSource : int32_t { // in the order of the manager's sources and requests
    FlashNobody = -1,
    FlashHealthServer,
    FlashHobbsTime, // asks in TimeData
    FlashBezel,
    FlashSetup,
    FlashRecorder,
    FlashSerialFileServer,
    FlashArincFileServer,
    FlashSourceCount,
};

constexpr char flashManagerBlock[] = "PFD_FLASHMANAGER_DATA";
constexpr char healthServerFlashRequestBlock[] = "HEALTHSERVER_FLASH_WRITE_REQUEST_DATA";
constexpr char bezelFlashRequestBlock[] = "BEZEL_FLASH_WRITE_REQUEST_DATA";
constexpr char setupFlashRequestBlock[] = "SETUP_FLASH_WRITE_REQUEST_DATA";
constexpr char recorderFlashRequestBlock[] = "FDR_TASK_FLASH_WRITE_REQUEST_DATA";
constexpr char serialFileServerFlashRequestBlock[] = "SERIALFILESERVER_FLASH_WRITE_REQUEST_DATA";
constexpr char arincFileServerFlashRequestBlock[] = "ARINCFILESERVER_FLASH_WRITE_REQUEST_DATA";

struct [[gnu::packed]] FlashWriteRequest {
    uint8_t sequence = 0; // counts every cycle, or the request goes stale
    uint8_t writeRequest = 0;
    uint8_t holdRequest = 0; // grant the flash to nobody: the schedule is about to change
};
static_assert(sizeof(FlashWriteRequest) == 3);

struct [[gnu::packed]] FlashManagerData {
    uint32_t sequence = 0;
    int32_t owner = FlashNobody;
    uint8_t held = 0;
};
static_assert(sizeof(FlashManagerData) == 9);

class FlashWriteRequestClient : public TypedClient<FlashWriteRequest> {
public:
    explicit FlashWriteRequestClient(const char* name)
        : TypedClient(name, 1.0f)
    {
    }

    uint8_t GetWriteRequest() const { return record.writeRequest; }
    uint8_t GetHoldRequest() const { return record.holdRequest; }
};

class FlashManagerClient : public TypedClient<FlashManagerData> {
public:
    FlashManagerClient()
        : TypedClient(flashManagerBlock, 1.0f)
    {
    }

    bool IsOwner(int source) const { return record.owner == source; }
    bool IsHeld() const { return record.held; }
};
