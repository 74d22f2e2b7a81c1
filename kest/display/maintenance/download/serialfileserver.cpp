#include "kest/display/maintenance/download/serialfileserver.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/serialchannel.h"
#include "kest/display/maintenance/download/crc32.h"

#include <cstring>

SerialFileServer serialFileServer;

static SerialChannel& Line() { return SerialChannel::Get(7); }

bool SerialFileServer::Init()
{
    return block.Open(serialDownloadBlock)
        && commands.OpenReceive(
            { DownloadCommand::toSerialServer }, { DatabusDriver::GetPrimarySideStatus() })
        && requester.Open(serialFileServerFlashRequestBlock);
}

void SerialFileServer::Input()
{
    commands.Input();
    requester.Input();
}

void SerialFileServer::Output()
{
    block.Write();
    commands.Output();
    requester.Output();
}

void SerialFileServer::Run()
{
    ProcessCommands();
    SelectNextFile();
    if (GetState() == DownloadState::neverStarted || GetState() == DownloadState::idle)
        return requester.Release();

    requester.Update();
    elapsed += GetPeriod() / 1000.0f;
    if (requester.IsCancelled())
        return Stop();
    if (requester.IsGranted() && !fileDone)
        FillTransmitBuffer();
    Transmit();
    UpdateProgress();
    if (fileDone && transmitLength == 0)
        block.record.state = DownloadFiles::StateAfter(GetState());
}

void SerialFileServer::ProcessCommands()
{
    for (DatabusMessage message; commands.Read(message);) {
        if (message.data[0] == DownloadCommand::twoHours)
            Start(DownloadFiles::lastTwoHours);
        else if (message.data[0] == DownloadCommand::full)
            Start(DownloadFiles::everything);
        else
            Stop();
    }
}

void SerialFileServer::Start(DownloadFiles::Extent extent)
{
    requester.Restart(); // an earlier press of the cancel key is not meant for this download
    Line().Configure(downloadPort);
    files.Prepare(extent);
    Select(files.header, DownloadState::sendingHeader, DownloadPacket::header);
    elapsed = 0;
}

void SerialFileServer::Stop()
{
    if (GetState() != DownloadState::neverStarted)
        block.record.state = DownloadState::idle;
}

void SerialFileServer::SelectNextFile()
{
    if (GetState() == DownloadState::headerDone)
        Select(files.sysInfo, DownloadState::sendingSysInfo, DownloadPacket::sysInfo);
    else if (GetState() == DownloadState::sysInfoDone)
        Select(files.fdr, DownloadState::sendingFdr, DownloadPacket::fdr);
    else if (GetState() == DownloadState::fdrDone)
        Select(files.events, DownloadState::sendingEvents, DownloadPacket::events);
}

void SerialFileServer::Select(DownloadSource& source, DownloadState state, DownloadPacket::Type type)
{
    currentSource = &source;
    block.record.state = state;
    typeCode = type;
    packetCounter = 0;
    endOfSource = fileDone = false;
    transmitLength = 0;

    auto fullPackets = uint32_t(source.BytesTotal() / sizeof DownloadPacket::payload);
    DownloadPacket packet { .payloadLength = sizeof fullPackets, .packetType = DownloadPacket::size };
    std::memcpy(packet.payload, &fullPackets, sizeof fullPackets);
    MakeFrame(packet);
}

void SerialFileServer::MakeDataPacket()
{
    DownloadPacket packet { .packetType = typeCode };
    int length = 0;
    bool hasMore = currentSource->Read(packet.payload, sizeof packet.payload, length);
    if (length == 0 && hasMore)
        return;
    endOfSource = length == 0;
    if (endOfSource && GetState() == DownloadState::sendingEvents)
        packet.packetType |= DownloadPacket::lastOfAll;
    packet.packetNumber = packetCounter++;
    packet.payloadLength = uint8_t(length);
    MakeFrame(packet);
}

void SerialFileServer::MakeFrame(DownloadPacket& packet)
{
    packet.payloadCrc = Crc32::Update(0, packet.payload, packet.payloadLength);
    frameLength = frameCopied = 0;
    frame[frameLength++] = DownloadPacket::mark;
    for (uint8_t byte : std::span(
             reinterpret_cast<const uint8_t*>(&packet), DownloadPacket::headerSize + packet.payloadLength)) {
        if (byte == DownloadPacket::mark || byte == DownloadPacket::escape)
            frame[frameLength++] = DownloadPacket::escape;
        frame[frameLength++] = byte;
    }
    frame[frameLength++] = DownloadPacket::mark;
}

// One more mark ends the whole download.
void SerialFileServer::FillTransmitBuffer()
{
    CopyFromFrame();
    if (transmitLength == sizeof transmitBuffer)
        return;
    if (!endOfSource) {
        MakeDataPacket();
        return CopyFromFrame();
    }
    if (GetState() == DownloadState::sendingEvents)
        transmitBuffer[transmitLength++] = DownloadPacket::mark;
    fileDone = true;
}

void SerialFileServer::CopyFromFrame()
{
    int count = std::min(frameLength - frameCopied, int(sizeof transmitBuffer) - transmitLength);
    std::memcpy(transmitBuffer + transmitLength, frame + frameCopied, count);
    transmitLength += count;
    frameCopied += count;
}

void SerialFileServer::Transmit()
{
    int written = 0;
    if (transmitLength > 0)
        Line().Write(transmitBuffer, transmitLength, written);
    transmitLength -= written;
    std::memmove(transmitBuffer, transmitBuffer + written, transmitLength);
}
