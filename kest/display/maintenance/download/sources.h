// What a download sends: a description of the unit, then three of its logs.
#pragma once

#include "kest/display/blocks/download.h"
#include "kest/display/maintenance/storage/recordfile.h"
#include "kest/display/setup/systemsetup.h"

class DownloadSource {
public:
    virtual ~DownloadSource() = default;

    virtual void Open() = 0;
    virtual void Prepare(int recordLimit) = 0; // that many of the newest; 0 for all
    virtual bool Read(void* destination, int maximum, int& bytesRead) = 0; // false at the end
    virtual int64_t BytesDone() const = 0;
    virtual int64_t BytesTotal() const = 0;
};

// One of the logs; Read delivers whole records.
class LogStore : public DownloadSource {
public:
    explicit LogStore(const LogKind& log)
        : log(log)
    {
    }

    void Open() override { file = log.Open("r"); }
    void Prepare(int recordLimit) override;
    bool Read(void* destination, int maximum, int& bytesRead) override;
    int64_t BytesDone() const override { return int64_t(currentRecord - firstRecord) * log.recordSize; }
    int64_t BytesTotal() const override { return int64_t(recordCount - firstRecord) * log.recordSize; }

private:
    const LogKind log;
    std::unique_ptr<RecordFile> file;
    int recordCount = 0, firstRecord = 0, currentRecord = 0;
};

struct [[gnu::packed]] UnitDescription {
    uint32_t reservedWord;
    uint8_t alternateSide;
    IdentityText softwareVersionId, hxb912Version, hxbProcessorVersion, hxbRomVersion;
    IdentityText aduVersion, mpuVersion, iruVersion, magVersion;
    IdentityText dlnt912Version, bnrw912Version, bnrw386Version;
    IdentityText serialNumber, texturesVersion;
    uint8_t options[sizeof(OptionBlock)];
};
static_assert(sizeof(UnitDescription) == 1001);

// The file called "header".
class SysInfoSnapshot : public DownloadSource {
public:
    void Open() override { }
    void Prepare(int) override;
    bool Read(void* destination, int maximum, int& bytesRead) override;
    int64_t BytesDone() const override { return position; }
    int64_t BytesTotal() const override { return sizeof description; }

private:
    UnitDescription description {};
    int position = 0;
};

struct DownloadFiles {
    enum Extent { everything = 0, lastTwoHours = 120 };

    void Prepare(Extent extent);
    void UpdateProgress(ArincDownloadData& progress, float elapsedSeconds) const;
    static DownloadState StateAfter(DownloadState sending); // when that file has gone out

    SysInfoSnapshot header;
    LogStore sysInfo { sysInfoLog }, fdr { fdrLog }, events { eventsLog };
};
