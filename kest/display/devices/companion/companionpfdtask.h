// The link to the aircraft's other display. The two keep the pilots' selections in step, each selection in a
// message of its own, and tell each other whether their sensor units agree.
#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/companion.h"
#include "kest/display/blocks/flightdirector.h"
#include "kest/display/blocks/vsi.h"
#include "kest/display/devices/busports.h"
#include "kest/display/devices/companion/sensorcomparison.h"
#include "kest/display/devices/comparisonmonitor.h"
#include "kest/display/host/task.h"

namespace CompanionCode {
enum : uint16_t { // 4008, 4009 and 4013 are taken, by the ADAHRS task
    otherDisplayDiscrete = 913,
    resendRequest = 4000,
    course = 4002, // this and the next five: in the order of pieces[]
    headingBug,
    altitudeBug,
    vsiBug,
    minimums,
    baroSetting,
    heartbeat = 4010,
    heartbeatAnswer,
    linkStatus,
};
}

struct BitMask {
    static constexpr uint32_t Bit(int number) { return 1u << number; }
};

class CompanionPfdTask : public DeviceTask {
public:
    bool Init() override;
    void Restart() override;
    void Run() override;
    void Input() override;
    void Output() override;

private:
    static constexpr int pieceCount = 6;

    bool Open();
    bool OpenPorts();
    int Cycles(int milliseconds) const;

    void TakeShellMessages();
    void TakeMessage(const DatabusMessage& message);
    void TakePiece(int number, const uint8_t* data);
    void RunTimers();

    void Gather();
    void GatherCourse();
    void SendChangedPieces();
    bool IsAcknowledged(int number) const;

    void CompareAttitude();
    void CompareAirData();
    void SendLinkStatus();
    void SendHeartbeat();
    void RequestSync();

    void Send();
    void SendCode(uint16_t code);

    bool onCopilotChassis = false;
    bool isOpen = false;
    int startUpDelay = 6; // cycles, until all blocks are filled: else their first values go out as changes
    bool firstCycle = true;

    BusPorts ports, shellPort;
    DatabusMessage outgoing { .length = 10, .destination = otherChannel };

    BlockWriter<HsiStateData> block;
    HsiStateData& received = block.record;
    HsiStateData agreed; // each piece as it was last sent or received
    HsiStateData current; // as this display has it

    // A receiver ignores a piece whose number is that of the last one. It begins with 0, so we begin with 1.
    uint16_t nextNumbers[pieceCount] = { 1, 1, 1, 1, 1, 1 };
    bool resendPending = false;

    // The copilot's display asks for all pieces, and ignores the answer while its bezel (shell) is worked.
    bool syncRequested = false, waitingForSync = false, shellActive = false;
    uint32_t piecesReceived = 0;
    bool linkWasLost = true;

    struct {
        int link = 0, heartbeat = 0, shell = 0, discrete = 0, sync = 0;
    } countdowns; // cycles

    SensorComparison comparison;
    std::array<ComparisonMonitor, 5> monitors; // one for each alarm of CompanionAlarmWord

    HsiClient hsi;
    AltimeterClient altimeter;
    FlightDirectorClient flightDirector;
    AdahrsClient adahrs;
    VsiClient vsi;
};

extern CompanionPfdTask companionPfdTask;
