// The windows of other programs on the X server; none without one.
#pragma once

#include <cstdint>

namespace Layer {

// Each window of the process gets what a click on its close button sends. False where none takes that.
bool CloseWindowsOf(uint32_t process);

}
