// The names of the files with the students' answers and times. They outlast the lesson, for the instructor.
#pragma once

#include <openfile.h>
#include <string>

enum RecordKind : char { testRecord = 'l', timerRecord = 't' }; // as in help.html

// The extension of a lesson's record files. It is unused when it is taken, and locked as long as this lives:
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
