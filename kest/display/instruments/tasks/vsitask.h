#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/vsi.h"
#include "kest/display/host/task.h"
#include "kest/display/instruments/tapes/vsi.h"

// Publishes the VSI bug.
class VsiDataServer : public TypedServer<VsiData> {
public:
    VsiDataServer(const char* name, float bug);
    void SetBuffer() override;
    void EchoVsiBugMessage(uint16_t number) { record.companion.vsiBugSequence = number; }
};

class VsiTask : public PictureTask {
public:
    bool Init() override;
    void Restart() override;
    void Input() override;
    void Run() override;
    void Output() override { server.Update(); }

    bool IsVerticalSpeedValid() const { return valid; }
    float GetVerticalSpeed() const { return verticalSpeed; } // ft/min

private:
    void FollowCompanion();

    VsiScale scale;
    VsiPointer pointer;
    VsiReadout readout;
    VsiDataServer server { "PFD_VSI_DATA", 0 };

    bool showBug = false;
    bool valid = false;
    float verticalSpeed = 0;
};

extern VsiTask vsiTask;
