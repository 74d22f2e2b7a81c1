// A file server's side of the flash manager's protocol. A grant lasts half a second, the serial server's a
// whole one, and is then asked for again. The key "Back To PFD" cancels a download too.
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/flash.h"
#include "kest/display/blocks/shell.h"
#include "kest/display/common/maths.h"

class FlashWriteRequester {
public:
    FlashWriteRequester(FlashSource source, double period) // the server's, in milliseconds
        : source(source)
        , period(period)
    {
    }

    // Its server calls each of these in the step of the same name, and Update in Run.
    bool Open(const char* requestBlock);
    void Restart(); // forgets a cancellation, and the keys pressed so far
    void Input();
    void Update();
    void Output() { request.Write(); }

    bool IsGranted(); // asks for the flash when it isn't
    void Release();
    bool IsCancelled() const { return cancelLatch; }
    void ProcessShellInputs();

private:
    void Withdraw();

    FlashSource source;
    double period;
    ShellDataClient shell;
    FlashManagerClient manager;
    BlockWriter<FlashWriteRequest> request;
    PersistenceCounter grantAge;
    bool granted = false;
    bool cancelLatch = false;
};
