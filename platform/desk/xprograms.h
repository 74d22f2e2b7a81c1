// The windows of other programs on the X server; none without one.
#pragma once

#include <cstdint>

namespace Layer {

// How many a process shows. When it is to close, each gets what a click on its close button sends, but for
// those that belong to another one: its questions and its tools.
int WindowsOfProgram(uint32_t process, bool closes);

}
