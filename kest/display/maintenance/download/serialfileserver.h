// Sends the logs on serial channel 7 when the Event Log page asks for them. Each goes as a packet with its
// size (bytes / 240), numbered ones of its bytes and an empty one; the last of all has lastOfAll in its type.
#pragma once

#include "kest/display/devices/busports.h"
#include "kest/display/host/task.h"
#include "kest/display/maintenance/download/sources.h"
#include "kest/display/maintenance/storage/flashwriterequester.h"

struct [[gnu::packed]] DownloadPacket {
    enum Type : uint8_t { size = 1, events = 2, sysInfo = 3, fdr = 4, header = 5, lastOfAll = 0x80 };
    static constexpr int headerSize = 8;
    // A frame stands between two marks. Inside it, a mark or an escape has an escape before it.
    static constexpr uint8_t mark = '$', escape = 0x1B;

    uint8_t packetNumber = 0;
    uint8_t payloadLength = 0;
    uint8_t packetType = 0;
    uint8_t reserved = 0;
    uint32_t payloadCrc = 0;
    uint8_t payload[240] = {};
};
static_assert(sizeof(DownloadPacket) == 248);

class SerialFileServer : public Task {
public:
    bool Init() override;
    void Restart() override { requester.Restart(); }
    void Input() override;
    void Run() override;
    void Output() override;

private:
    void ProcessCommands();
    void Start(DownloadFiles::Extent extent);
    void Stop();
    void SelectNextFile();
    void Select(DownloadSource& source, DownloadState state, DownloadPacket::Type type);
    void MakeDataPacket();
    void MakeFrame(DownloadPacket& packet);
    void FillTransmitBuffer();
    void CopyFromFrame();
    void Transmit();
    void UpdateProgress() { files.UpdateProgress(block.record, elapsed); }
    DownloadState GetState() const { return block.record.state; }

    BlockWriter<ArincDownloadData> block;
    FlashWriteRequester requester { FlashSerialFileServer, 5 }; // ms, though its cycles take 10
    BusPorts commands;
    float elapsed = 0; // seconds

    DownloadFiles files;
    DownloadSource* currentSource = &files.header;
    DownloadPacket::Type typeCode = DownloadPacket::header;
    uint8_t packetCounter = 0;
    bool endOfSource = false, fileDone = false;

    uint8_t frame[2 * sizeof(DownloadPacket) + 2] = {};
    int frameLength = 0, frameCopied = 0;
    uint8_t transmitBuffer[64] = {}; // as much as goes out in one cycle
    int transmitLength = 0;
};

extern SerialFileServer serialFileServer;
