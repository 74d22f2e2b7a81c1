#pragma once

#include "kest/display/maintenance/storage/recordfile.h"

// Collects a log's records until its task owns the flash.
class LogWriter {
public:
    explicit LogWriter(const LogKind& log)
        : log(log)
    {
    }

    bool Open();
    // Returns how many were appended. A record that finds the buffer full is lost with the buffer's contents.
    int Append(const void* records, int count);
    int Flush(); // says how many were written; the others stay
    bool IsEmpty() const { return used == 0; }

private:
    const LogKind log;
    std::unique_ptr<RecordFile> file;
    uint8_t buffer[1024];
    int used = 0;
};
