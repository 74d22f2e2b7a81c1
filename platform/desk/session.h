// The layer's own side of <endsession.h>.
#pragma once

namespace Layer {

void EndSession(); // from any thread, also from a signal handler
bool IsSessionEnding();

// A file that can be read from the moment in which the session ends.
int EndOfSessionFile();

// For a thread that has nothing to do any more and can't return.
[[noreturn]] void RestForEver();

}
