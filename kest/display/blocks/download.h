// How far a download of the logs has come. The blocks' sequence never advances.
#pragma once

#include "kest/display/blocks/blockclient.h"

constexpr char arincDownloadBlock[] = "PFD_ARINC_DOWNLOAD_DATA";
constexpr char serialDownloadBlock[] = "PFD_SERIAL_DOWNLOAD_DATA";

// The files go out in the order header, SysInfo, FDR, Events.
enum class DownloadState : int32_t {
    neverStarted = 0,
    sendingEvents = 1,
    idle = 2, // finished or cancelled
    sendingSysInfo = 3,
    sysInfoDone = 4,
    sendingFdr = 5,
    fdrDone = 6,
    sendingHeader = 7,
    headerDone = 8,
};

// The loopback messages that command a file server, and their first byte.
namespace DownloadCommand {
constexpr uint16_t toSerialServer = 6, toArincServer = 7; // SensorCommand and HealthCommand share the channel
enum Mode : uint8_t { cancel = 0, twoHours = 1, full = 2 };
}

// The record of both downloads' blocks.
struct [[gnu::packed]] ArincDownloadData {
    uint32_t sequence = 0;
    DownloadState state = DownloadState::neverStarted;
    int32_t percent = 0;
    int32_t secondsRemaining = 0;
};
static_assert(sizeof(ArincDownloadData) == 16);

class DownloadDataClient : public TypedClient<ArincDownloadData> {
public:
    explicit DownloadDataClient(const char* name)
        : TypedClient(name, 1.0f)
    {
    }

    int32_t GetPercent() const { return record.percent; }
    int32_t GetSecondsRemaining() const { return record.secondsRemaining; }
    DownloadState GetState() const { return record.state; }
};
