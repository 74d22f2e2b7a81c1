// Programs of the machine, started for the layer itself.
#pragma once

#include <string>
#include <vector>
#include <windef.h>

namespace Layer {

// Environment variable of programs started by CreateProcess: the starter's process id. Their children inherit
// it, and later trainers, too, know them by it.
constexpr const char* starterMark = "TRAINER_STARTED_BY";

// The arguments, with the program's name as the first, are passed as they are. Nobody waits for its end,
// unless the caller asks for a handle.
bool StartNative(const std::string& program, std::vector<std::string> arguments, HANDLE* started = nullptr);
// The same, but waits: its exit status, or -1 when it can't be started or had to be ended: for taking too
// long, or because this program is to end.
int RunNative(const std::string& program, std::vector<std::string> arguments, int longestSeconds);

}
