#include "kest/display/maintenance/storage/flashwriterequester.h"

#include "kest/generic/include/toint32.h"

constexpr double grantTime = 500; // milliseconds
constexpr int cancelKey = '1';

bool FlashWriteRequester::Open(const char* requestBlock)
{
    grantAge.threshold = ToInt32(grantTime / period);
    return manager.Open() && shell.Open() && request.Open(requestBlock);
}

void FlashWriteRequester::Restart()
{
    cancelLatch = false;
    shell.Refresh();
}

void FlashWriteRequester::Input()
{
    manager.Refresh();
    shell.Read();
    shell.UpdateStale();
}

void FlashWriteRequester::Update()
{
    ProcessShellInputs();
    if (!granted && request.record.writeRequest == 1 && manager.IsOwner(source)) {
        granted = true;
        grantAge.Reset();
    }
    if (grantAge.Update(true))
        Withdraw();
    request.record.sequence++;
}

void FlashWriteRequester::ProcessShellInputs()
{
    for (ShellInput input; shell.PopInput(input);) {
        if (input.code == cancelKey && input.pressed == 1) {
            Withdraw();
            cancelLatch = true;
        }
    }
}

bool FlashWriteRequester::IsGranted()
{
    if (!granted)
        request.record.writeRequest = 1;
    return granted;
}

void FlashWriteRequester::Release()
{
    Withdraw();
    request.record.sequence++;
}

void FlashWriteRequester::Withdraw()
{
    request.record.writeRequest = 0;
    granted = false;
}
