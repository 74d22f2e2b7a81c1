// Turns the files of a download into ARINC words of label 312. A file is two cycles of its header word, then
// numbered blocks of a start word, up to 253 words of five nibbles, and an end word with their checksum.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/devices/arinc/fields.h"
#include "kest/display/maintenance/download/sources.h"

#include <span>

class ArincDownload {
public:
    ArincDownload();

    bool OpenBlock() { return block.Open(arincDownloadBlock); }
    void WriteBlock() { block.Write(); }
    DownloadState GetState() const { return block.record.state; }

    void Start(DownloadFiles::Extent extent);
    void SetIdle() { block.record.state = DownloadState::idle; }
    void SelectSysInfo() { Select(files.sysInfo, DownloadState::sendingSysInfo, sysInfoFile); }
    void SelectFdr() { Select(files.fdr, DownloadState::sendingFdr, fdrFile); }
    void SelectEvents() { Select(files.events, DownloadState::sendingEvents, eventsFile); }

    void Tick(); // makes the words of one cycle of 100 ms
    std::span<const uint32_t> TakeWords();

private:
    static constexpr size_t wordsInCycle = 26; // no more, or the recorder outside may not keep up
    enum FileCode : uint32_t { eventsFile = 1, sysInfoFile = 2, fdrFile = 3, headerFile = 4 };

    void Select(DownloadSource& source, DownloadState state, FileCode code);
    void EmitHeader();
    void EmitBlockStart();
    void EmitBlockEnd();
    bool EmitDataWord();
    uint32_t NextNibbles(int& count); // the first one lowest
    uint32_t Emit(uint32_t kind, uint32_t contents);
    void UpdateProgress() { files.UpdateProgress(block.record, elapsed); }

    BlockWriter<ArincDownloadData> block;
    float elapsed = 0; // seconds

    DownloadFiles files;
    DownloadSource* currentSource = &files.header;
    FileCode fileCode = headerFile;
    bool endOfSource = false;
    uint8_t buffer[320] = {};
    int nibblesHeld = 0, nibblesTaken = 0;

    int headerCycles = 0, blockNumber = 0, wordInBlock = 0;
    uint32_t blockCrc = 0;
    uint32_t word = 0;
    ArincDiscreteField field;
    std::array<uint32_t, wordsInCycle> words {};
    size_t wordCount = 0;
};
