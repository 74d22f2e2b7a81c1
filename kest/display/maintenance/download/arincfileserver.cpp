#include "kest/display/maintenance/download/arincfileserver.h"

#include "kest/display/common/linkprotocol.h"

ArincFileServer arincFileServer;

constexpr int channel = DatabusDriver::GetOwnArincChannel();
constexpr uint16_t transmitCode = BusCode::arincOutput + DatabusDriver::IsAlternateSide();
constexpr uint16_t statusCode = BusCode::portStatus + DatabusDriver::IsAlternateSide();
constexpr uint8_t ownId = 0, statusMask = 1;

bool ArincFileServer::Init()
{
    return OpenPorts() && download.OpenBlock() && requester.Open(arincFileServerFlashRequestBlock);
}

bool ArincFileServer::OpenPorts()
{
    return transmitter.OpenReceive({ BusCode::portReply, statusCode }, { channel })
        && transmitter.OpenTransmit()
        && commands.OpenReceive(
            { DownloadCommand::toArincServer }, { DatabusDriver::GetPrimarySideStatus() });
}

void ArincFileServer::Input()
{
    transmitter.Input();
    commands.Input();
    requester.Input();
}

void ArincFileServer::Output()
{
    transmitter.Output();
    commands.Output();
    download.WriteBlock();
    requester.Output();
}

void ArincFileServer::Run()
{
    ProcessCommands();
    if (download.GetState() == DownloadState::neverStarted || download.GetState() == DownloadState::idle) {
        if (streaming)
            ReleaseTransmitter();
        requester.Release();
        return;
    }
    requester.Update();
    KeepTransmitter();
    if (requester.IsCancelled())
        download.SetIdle();
    else if (requester.IsGranted() && streaming)
        SendWords();
}

void ArincFileServer::ProcessCommands()
{
    for (DatabusMessage message; commands.Read(message);) {
        uint8_t mode = message.data[0];
        if (mode != DownloadCommand::twoHours && mode != DownloadCommand::full) {
            download.SetIdle();
            continue;
        }
        requester.Restart(); // an earlier press of the cancel key is not meant for this download
        download.Start(
            mode == DownloadCommand::full ? DownloadFiles::everything : DownloadFiles::lastTwoHours);
    }

    if (download.GetState() == DownloadState::headerDone)
        download.SelectSysInfo();
    else if (download.GetState() == DownloadState::sysInfoDone)
        download.SelectFdr();
    else if (download.GetState() == DownloadState::fdrDone)
        download.SelectEvents();
}

// The board invites a request only once, by a status message, so a later download asks uninvited.
void ArincFileServer::KeepTransmitter()
{
    if (grantWait > 0)
        grantWait--;
    else
        waitingForGrant = false;

    for (DatabusMessage message; transmitter.Read(message);) {
        if (message.code == BusCode::portReply && message.data[0] == ownId && message.data[2] == 0) {
            portHandle = message.data[1];
            streaming = true;
            waitingForGrant = false;
        } else if (message.code == statusCode && message.data[2] & statusMask && !waitingForGrant) {
            ReleaseTransmitter();
            RequestTransmitter();
        }
    }
    if (!streaming && !waitingForGrant)
        RequestTransmitter();
}

void ArincFileServer::RequestTransmitter()
{
    transmitter.Send(BusCode::portRequest, DatabusMessage::Request, channel, { ownId, 1, 0, 0, 0, 0, 0, 0 });
    portHandle = 0;
    streaming = false;
    waitingForGrant = true;
    grantWait = 30;
}

void ArincFileServer::ReleaseTransmitter()
{
    transmitter.Send(
        BusCode::portEnable, DatabusMessage::Request, channel, { 0, portHandle, 0, 0, 0, 0, 0, 0 });
    streaming = false;
}

void ArincFileServer::SendWords()
{
    constexpr uint8_t twoWords = 0x80;
    download.Tick();
    std::span<const uint32_t> words = download.TakeWords();
    for (size_t i = 0; i < words.size(); i += 2) {
        bool isPair = i + 1 < words.size();
        uint64_t both = uint64_t(words[i]) << 32 | (isPair ? words[i + 1] : 0);
        auto byte = [&](int place) { return uint8_t(both >> (56 - 8 * place)); };
        transmitter.Send(transmitCode, DatabusMessage::Data, channel,
            { uint8_t(isPair ? ownId | twoWords : ownId), portHandle, byte(0), byte(1), byte(2), byte(3),
                byte(4), byte(5), byte(6), byte(7) });
    }
}
