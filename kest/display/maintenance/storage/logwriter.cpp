#include "kest/display/maintenance/storage/logwriter.h"

#include <algorithm>
#include <cstring>

bool LogWriter::Open()
{
    file = log.Open("a");
    return file != nullptr;
}

int LogWriter::Append(const void* records, int count)
{
    const auto* record = static_cast<const uint8_t*>(records);
    int appended = 0;
    for (int i = 0; i < count; i++, record += log.recordSize) {
        if (used + log.recordSize >= int(sizeof buffer)) {
            used = appended = 0;
            continue;
        }
        std::memcpy(buffer + used, record, log.recordSize);
        used += log.recordSize;
        appended++;
    }
    return appended;
}

int LogWriter::Flush()
{
    if (!file || IsEmpty())
        return 0;
    int waiting = used / log.recordSize;
    int written = std::clamp(file->Write(buffer, waiting), 0, waiting);
    used -= written * log.recordSize;
    std::memmove(buffer, buffer + written * log.recordSize, used);
    return written;
}
