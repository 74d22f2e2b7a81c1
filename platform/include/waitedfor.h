// Who must not wait for whom.
#pragma once

#include <windef.h>

#pragma GCC visibility push(default)

// Whether this thread is answering a message that the other one has sent, and waits for: to wait for that one
// would last for ever.
BOOL IsWaitedForBy(DWORD thread);

#pragma GCC visibility pop
