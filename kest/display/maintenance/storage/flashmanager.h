// Hands the flash to one writer at a time, in the order in which they asked, and to nobody while the schedule
// is about to change.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/blocks/timedata.h"
#include "kest/display/host/task.h"

class FlashManager : public DeviceTask {
public:
    bool Init() override;
    void Run() override;
    void Input() override;
    void Output() override { block.Write(); }

private:
    using Requests = std::array<uint8_t, FlashSourceCount>;

    Requests SampleRequests() const;
    void UpdateQueue(const Requests& requests);

    BlockWriter<FlashManagerData> block;
    FlashWriteRequestClient healthServer { healthServerFlashRequestBlock };
    TimeClient hobbsTime;
    FlashWriteRequestClient bezel { bezelFlashRequestBlock };
    FlashWriteRequestClient setup { setupFlashRequestBlock };
    FlashWriteRequestClient recorder { recorderFlashRequestBlock };
    FlashWriteRequestClient serialFileServer { serialFileServerFlashRequestBlock };
    FlashWriteRequestClient arincFileServer { arincFileServerFlashRequestBlock };
    const std::array<BlockClient*, FlashSourceCount> sources { &healthServer, &hobbsTime, &bezel, &setup,
        &recorder, &serialFileServer, &arincFileServer }; // by FlashSource

    std::array<int32_t, FlashSourceCount> queue {};
    int queueCount = 0;
};

extern FlashManager flashManager;
