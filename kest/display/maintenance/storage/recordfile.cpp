#include "kest/display/maintenance/storage/recordfile.h"

#include <algorithm>

static std::unique_ptr<RecordFile> MakeStubDirectory(int) { return std::make_unique<StubDirectory>(); }

std::unique_ptr<RecordFile> (*makeLogFile)(int) = MakeStubDirectory;

int RecordFile::CountRecords()
{
    Seek(0, fromEnd);
    return int(std::min<uint32_t>(GetSize(), INT32_MAX));
}

std::unique_ptr<RecordFile> LogKind::Open(const char* mode) const
{
    std::unique_ptr<RecordFile> file = makeLogFile(recordSize);
    return file->Open(name, mode, fileNumber) ? std::move(file) : nullptr;
}
