#include "kest/display/maintenance/download/arincdownload.h"

#include "kest/display/maintenance/download/crc32.h"

#include <utility>

namespace {

enum WordKind : uint32_t { fullData = 0, shortData = 1, fileHeader = 5, blockStart = 6, blockEnd = 7 };

constexpr int nibblesInWord = 5, dataWordsInBlock = 253;

}

ArincDownload::ArincDownload() { field.Define(0312, 0, ArincWordField::unscheduled, &word); }

void ArincDownload::Start(DownloadFiles::Extent extent)
{
    files.Prepare(extent);
    Select(files.header, DownloadState::sendingHeader, headerFile);
    elapsed = 0;
    nibblesHeld = nibblesTaken = 0;
    UpdateProgress();
}

void ArincDownload::Select(DownloadSource& source, DownloadState state, FileCode code)
{
    currentSource = &source;
    block.record.state = state;
    fileCode = code;
    endOfSource = false;
    headerCycles = 2;
    blockNumber = wordInBlock = 0;
}

std::span<const uint32_t> ArincDownload::TakeWords() { return { words.data(), std::exchange(wordCount, 0) }; }

// A file's last block ends twice: when the source runs dry, and in the next cycle, when the state moves on.
void ArincDownload::Tick()
{
    elapsed += 0.1f;
    wordCount = 0;
    if (headerCycles > 0) {
        headerCycles--;
        return EmitHeader();
    }
    while (wordCount < wordsInCycle) {
        if (wordInBlock > dataWordsInBlock) {
            EmitBlockEnd();
            wordInBlock = 0;
            blockNumber++;
        } else if (wordInBlock == 0) {
            EmitBlockStart();
            wordInBlock = 1;
        } else if (EmitDataWord()) {
            wordInBlock++;
        } else {
            return EmitBlockEnd();
        }
    }
}

// The contents are 20 bits.
uint32_t ArincDownload::Emit(uint32_t kind, uint32_t contents)
{
    word = kind << 28 | contents << 8;
    return words[wordCount++] = field.Encode();
}

void ArincDownload::EmitHeader()
{
    constexpr int nibblesInBlock = nibblesInWord * dataWordsInBlock;
    auto blocks = uint16_t((2 * currentSource->BytesTotal() + nibblesInBlock - 1) / nibblesInBlock);
    while (wordCount < wordsInCycle)
        Emit(fileHeader, fileCode << 16 | blocks);
}

// The low byte of a block's number counts to 254 only.
void ArincDownload::EmitBlockStart()
{
    Emit(blockStart, 3 << 16 | uint8_t(blockNumber / 255) << 8 | blockNumber % 255);
    blockCrc = 0;
}

void ArincDownload::EmitBlockEnd()
{
    bool isLastWord = GetState() == DownloadState::idle;
    Emit(blockEnd, isLastWord << 16 | uint16_t(blockCrc + (blockCrc >> 16)));
}

// A short word has up to four nibbles, and in the place of the fifth their number plus 7.
bool ArincDownload::EmitDataWord()
{
    int count = 0;
    uint32_t nibbles = NextNibbles(count);
    if (count == 0)
        return false;
    uint32_t sent
        = count == nibblesInWord ? Emit(fullData, nibbles) : Emit(shortData, (7 + count) << 16 | nibbles);
    blockCrc = Crc32::Update(blockCrc, &sent, sizeof sent);
    return true;
}

uint32_t ArincDownload::NextNibbles(int& count)
{
    if (nibblesTaken == nibblesHeld && endOfSource) {
        block.record.state = DownloadFiles::StateAfter(GetState());
    } else if (nibblesTaken == nibblesHeld) {
        int bytes = 0;
        endOfSource = !currentSource->Read(buffer, sizeof buffer, bytes) || bytes == 0;
        nibblesHeld = 2 * bytes;
        nibblesTaken = 0;
        UpdateProgress();
    }

    uint32_t nibbles = 0;
    for (count = 0; count < nibblesInWord && nibblesTaken < nibblesHeld; count++, nibblesTaken++)
        nibbles |= (buffer[nibblesTaken / 2] >> nibblesTaken % 2 * 4 & 0xF) << 4 * count;
    return nibbles;
}
