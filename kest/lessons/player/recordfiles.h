// The files of what pupils have answered, and of their times. They outlast the lesson, for the instructor.
#pragma once

#include <span>
#include <string>

enum RecordKind : char { testRecord = 'l', timerRecord = 't' };

std::string RecordFileName(RecordKind kind, int number);

// One without files. When all have some, the oldest give way.
int TakeRecordNumber(std::span<const int> inUse);
