// The files of what pupils have answered, and of their times. They outlast the lesson, for the instructor.
#pragma once

#include <openfile.h>
#include <string>

enum RecordKind : char { testRecord = 'l', timerRecord = 't' };

// Stands behind the names of a lesson's files. No file had it when it was taken, and as long as this lives,
// no other trainer takes it, on whatever machine.
class RecordNumber {
public:
    RecordNumber();
    ~RecordNumber();
    RecordNumber(const RecordNumber&) = delete;

    std::string FileName(RecordKind kind) const;

private:
    bool Claim();
    void Release();

    int number = 0;
    FilePointer claim;
};
