// Live engineering data of the display's boards and of the sensor unit. Each page asks once a second.
#pragma once

#include "kest/display/maintenance/boardmessages.h"
#include "kest/display/maintenance/cyclecountdown.h"
#include "kest/display/maintenance/pages/maintenancepage.h"

class StatusRows;

class StatusPage : public MaintenancePage {
public:
    using MaintenancePage::MaintenancePage;
    void Enter() override;

protected:
    virtual void TakeReply(const DatabusMessage&) { }
    virtual void SendRequests() = 0;
    virtual void DrawRows(StatusRows& rows) = 0;

    CycleCountdown requestTimer, replyTimer, secondReplyTimer;

private:
    void DrawContents() override;
};

class HxbStatusPage : public StatusPage {
public:
    HxbStatusPage()
        : StatusPage("HXB Status")
    {
    }
    void Enter() override;

private:
    void TakeReply(const DatabusMessage& reply) override;
    void SendRequests() override;
    void DrawRows(StatusRows& rows) override;

    std::array<uint16_t, Board::hxbValues> sensed {};
    struct LinkStatus { // as it lies in the board's message
        uint8_t status, formatErrors, syncPulseErrors, illegalPulseErrors;
        uint16_t packetsReceived, messagesAccepted, messagesTransmitted;
    } link {};
    uint32_t linkStatusCount = 0;
};

class DlntStatusPage : public StatusPage {
public:
    DlntStatusPage()
        : StatusPage("DLNT Status")
    {
    }

private:
    void TakeReply(const DatabusMessage& reply) override;
    void SendRequests() override;
    void DrawRows(StatusRows& rows) override;

    std::array<uint16_t, Board::dlntValues> sensed {};
};

class BnrwStatusPage : public StatusPage {
public:
    BnrwStatusPage()
        : StatusPage("BNRW Status")
    {
    }

private:
    void TakeReply(const DatabusMessage& reply) override;
    void SendRequests() override;
    void DrawRows(StatusRows& rows) override;

    std::array<uint16_t, Board::bnrwValues> sensed {};
    uint32_t discretes = 0;
};

class AduStatusPage : public StatusPage {
public:
    AduStatusPage()
        : StatusPage("ADU Status")
    {
    }

private:
    void SendRequests() override;
    void DrawRows(StatusRows& rows) override;
};

class MpuStatusPage : public StatusPage {
public:
    MpuStatusPage()
        : StatusPage("MPU Status")
    {
    }

private:
    void SendRequests() override;
    void DrawRows(StatusRows& rows) override;
};
