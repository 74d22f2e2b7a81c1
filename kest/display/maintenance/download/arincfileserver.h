// Sends the logs to a recorder on the display's ARINC output, on a command from the Event Log page.
#pragma once

#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/download/arincdownload.h"
#include "kest/display/maintenance/storage/flashwriterequester.h"

class ArincFileServer : public Task {
public:
    bool Init() override;
    void Restart() override { requester.Restart(); }
    void Input() override;
    void Run() override;
    void Output() override;

private:
    bool OpenPorts();
    void ProcessCommands();
    void KeepTransmitter();
    void RequestTransmitter();
    void ReleaseTransmitter();
    void SendWords();

    ArincDownload download;
    FlashWriteRequester requester { FlashArincFileServer, 100 }; // ms, the period of its rate group
    BusPorts transmitter, commands;
    bool streaming = false, waitingForGrant = false;
    int grantWait = 0; // cycles
    uint8_t portHandle = 0;
};

extern ArincFileServer arincFileServer;
