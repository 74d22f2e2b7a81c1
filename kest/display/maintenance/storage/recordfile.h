// The display's log files. All counts and offsets are in records of one size. This build stores nothing.
#pragma once

#include <cstdint>
#include <memory>

class RecordFile {
public:
    static constexpr int fromEnd = 2; // as the origin, it makes the offset count backwards

    virtual ~RecordFile() = default;

    virtual bool Open(const char* name, const char* mode, int fileNumber) = 0;
    virtual int Read(void* records, int count) = 0;
    virtual int Write(const void* records, int count) = 0;
    virtual uint32_t GetSize() = 0; // the records before the position
    virtual bool Seek(int offset, int origin) = 0;
    virtual void Close() = 0;

    int CountRecords(); // leaves the position at the end
};

class StubFile : public RecordFile {
public:
    bool Open(const char*, const char*, int) override { return false; }
    int Read(void*, int) override { return 0; }
    int Write(const void*, int) override { return 0; }
    uint32_t GetSize() override { return 0; }
    bool Seek(int, int) override { return false; }
    void Close() override { }
};

// A file that can be opened, and stays empty.
class StubDirectory : public StubFile {
public:
    bool Open(const char*, const char*, int) override { return true; }
};

// The file layer: every log gets its file from here. It gives a StubDirectory unless it was set otherwise.
extern std::unique_ptr<RecordFile> (*makeLogFile)(int recordSize);

struct LogKind {
    const char* name;
    int fileNumber; // for the equipment's own file layer; two logs may share one
    int recordSize;

    std::unique_ptr<RecordFile> Open(const char* mode) const; // null when the log is not usable
};

constexpr LogKind eventsLog { "Events.log", 2, 16 };
constexpr LogKind sysInfoLog { "SysInfo.log", 4, 90 };
constexpr LogKind fdrLog { "FDR.log", 84, 40 };
constexpr LogKind hobbsLog { "HobbsTimer.log", 2, 4 };
