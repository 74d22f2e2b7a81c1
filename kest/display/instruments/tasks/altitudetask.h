#pragma once

#include "kest/display/blocks/altimeter.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/host/task.h"
#include "kest/display/instruments/tapes/altimeter.h"

// Publishes the altitude bug, the altimeter setting and the minimums.
class AltimeterDataServer : public TypedServer<AltimeterData> {
public:
    AltimeterDataServer(const char* name, double baroSetting, uint8_t status);
    void SetBuffer() override;

    // Tell the other display which of its messages have been taken over.
    void EchoAltBugMessage(uint16_t number) { record.companion.altitudeBugSequence = number; }
    void EchoMinimumsMessage(uint16_t number) { record.companion.minimumsSequence = number; }
    void EchoBaroMessage(uint16_t number) { record.companion.baroSettingSequence = number; }

private:
    uint32_t updates = 0;
    bool wasAlerting = false;
    int alertUpdatesLeft = 0;
};

class AltitudeTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { server.Update(); }

private:
    void FollowCompanion();

    AltimeterVector vector;
    AltimeterTape tape;
    AltimeterPointer pointer;
    AltimeterDataServer server { "PFD_ALTIMETER_DATA", 29.92, StatusValid };
};

extern AltitudeTask altitudeTask;
