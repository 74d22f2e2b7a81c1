// A file layer that keeps the display's logs in memory, for as long as this object lives.
#pragma once

#include "kest/display/maintenance/storage/recordfile.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <utility>
#include <vector>

class MemoryLogs {
public:
    MemoryLogs()
    {
        present = this;
        makeLogFile = [](int size) -> std::unique_ptr<RecordFile> { return std::make_unique<File>(size); };
    }
    ~MemoryLogs() { makeLogFile = before; }

    std::vector<uint8_t> BytesOf(const LogKind& log)
    {
        std::lock_guard guard(lock);
        return logs[log.name].bytes;
    }

    template <typename Record> std::vector<Record> RecordsOf(const LogKind& log)
    {
        std::vector<uint8_t> bytes = BytesOf(log);
        auto* first = reinterpret_cast<const Record*>(bytes.data());
        return { first, first + bytes.size() / sizeof(Record) };
    }

    void Append(const LogKind& log, const void* record, bool isReadable = true)
    {
        File file(log.recordSize);
        file.Open(log.name, "a", log.fileNumber);
        if (!isReadable)
            logs[log.name].unreadable.insert(file.CountRecords());
        file.Write(record, 1);
    }

private:
    struct Log {
        std::vector<uint8_t> bytes;
        std::set<int> unreadable;
    };

    struct File : RecordFile {
        explicit File(int recordSize)
            : size(recordSize)
        {
        }

        bool Open(const char* name, const char*, int) override
        {
            std::lock_guard guard(lock);
            log = &present->logs[name];
            return true;
        }

        int Read(void* records, int count) override
        {
            std::lock_guard guard(lock);
            int read = 0;
            for (; read < count && position < Count() && !log->unreadable.contains(position); read++)
                std::memcpy(
                    static_cast<uint8_t*>(records) + read * size, &log->bytes[position++ * size], size);
            return read;
        }

        int Write(const void* records, int count) override
        {
            std::lock_guard guard(lock);
            auto* first = static_cast<const uint8_t*>(records);
            log->bytes.insert(log->bytes.end(), first, first + count * size);
            return count;
        }

        bool Seek(int offset, int origin) override
        {
            std::lock_guard guard(lock);
            int wanted = origin == fromEnd ? Count() - offset : offset;
            position = std::clamp(wanted, 0, Count());
            return position == wanted;
        }

        uint32_t GetSize() override { return position; }
        void Close() override { }
        int Count() const { return int(log->bytes.size()) / size; }

        int size, position = 0;
        Log* log = nullptr;
    };

    static inline std::mutex lock;
    static inline MemoryLogs* present;
    decltype(makeLogFile) before = makeLogFile;
    std::map<std::string, Log> logs;
};
