#include "kest/display/maintenance/download/sources.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/generic/include/toint32.h"

#include <algorithm>
#include <cstring>

void LogStore::Prepare(int recordLimit)
{
    recordCount = file ? file->CountRecords() : 0;
    if (recordLimit <= 0 || recordLimit > recordCount)
        recordLimit = recordCount;
    if (file)
        file->Seek(recordLimit, RecordFile::fromEnd);
    firstRecord = currentRecord = recordCount - recordLimit;
}

bool LogStore::Read(void* destination, int maximum, int& bytesRead)
{
    int wanted = std::min(maximum / log.recordSize, recordCount - currentRecord);
    int delivered = wanted > 0 ? std::clamp(file->Read(destination, wanted), 0, wanted) : 0;
    currentRecord += delivered;
    bytesRead = delivered * log.recordSize;
    return delivered > 0;
}

// Reading the sensors' versions also takes the requests for them one step further.
void SysInfoSnapshot::Prepare(int)
{
    position = 0;
    description = { .reservedWord = systemSetup.GetReservedWord(),
        .alternateSide = DatabusDriver::IsAlternateSide(),
        .softwareVersionId = systemSetup.GetSoftwareVersionId(),
        .hxb912Version = systemSetup.GetHxb912Version(),
        .hxbProcessorVersion = systemSetup.GetHxbProcessorVersion(),
        .hxbRomVersion = systemSetup.GetHxbRomVersion(),
        .aduVersion = systemSetup.StepAduVersion(),
        .mpuVersion = systemSetup.StepMpuVersion(),
        .iruVersion = systemSetup.StepIruVersion(),
        .magVersion = systemSetup.StepMagVersion(),
        .dlnt912Version = systemSetup.GetDlnt912Version(),
        .bnrw912Version = systemSetup.GetBnrw912Version(),
        .bnrw386Version = systemSetup.GetBnrw386Version(),
        .serialNumber = systemSetup.GetSerialNumber(),
        .texturesVersion = systemSetup.GetTexturesVersion() };
    std::memcpy(description.options, systemSetup.GetOptionBlock().data(), sizeof description.options);
}

bool SysInfoSnapshot::Read(void* destination, int maximum, int& bytesRead)
{
    int left = int(sizeof description) - position;
    bytesRead = std::clamp(maximum, 0, left);
    std::memcpy(destination, reinterpret_cast<const uint8_t*>(&description) + position, bytesRead);
    position += bytesRead;
    return left > 0;
}

void DownloadFiles::Prepare(Extent extent)
{
    const struct {
        DownloadSource& source;
        int recordsInTwoHours; // estimates; that of fdr goes by the rates in fdrtask.cpp
    } files[] = { { events, 100 }, { fdr, 52200 }, { sysInfo, 300 }, { header, 0 } };
    for (const auto& file : files) {
        file.source.Open();
        file.source.Prepare(extent == lastTwoHours ? file.recordsInTwoHours : 0);
    }
}

void DownloadFiles::UpdateProgress(ArincDownloadData& progress, float elapsedSeconds) const
{
    int64_t total = header.BytesTotal() + sysInfo.BytesTotal() + fdr.BytesTotal() + events.BytesTotal();
    int64_t done = header.BytesDone() + sysInfo.BytesDone() + fdr.BytesDone() + events.BytesDone();
    float percentPerSecond = float(done * 100.0 / total) / elapsedSeconds;
    progress.percent = int32_t(done * 100 / total);
    progress.secondsRemaining
        = percentPerSecond > 0 ? ToInt32((100 - progress.percent) / percentPerSecond) : 0;
}

DownloadState DownloadFiles::StateAfter(DownloadState sending)
{
    using enum DownloadState;
    switch (sending) {
    case sendingHeader:
        return headerDone;
    case sendingSysInfo:
        return sysInfoDone;
    case sendingFdr:
        return fdrDone;
    default:
        return idle;
    }
}
