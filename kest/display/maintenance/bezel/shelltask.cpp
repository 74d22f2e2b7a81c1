#include "kest/display/maintenance/bezel/shelltask.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"
#include "kest/display/common/linkprotocol.h"

ShellTask shellTask;

bool ShellTask::Init()
{
    DatabusDriver& bus = DatabusDriver::Instance();
    if (!bus.AllocateReceivePort(port))
        return false;
    bus.SetReceiveLabels(port, { BusCode::bezelKey, BusCode::bezelKnob });
    bus.SetReceiveChannels(port, { bus.GetOwnReceiveChannel() });
    return ring.Open(shellBlock);
}

void ShellTask::Input() { DatabusDriver::Instance().LatchReceivePort(port); }

// In a key's message a knob's code stands for its push.
static int KeyCode(int code)
{
    if (code == BezelCode::leftTurn)
        return BezelCode::leftPush;
    return code == BezelCode::rightTurn ? BezelCode::rightPush : code;
}

void ShellTask::Run()
{
    DatabusMessage message;
    while (DatabusDriver::Instance().ReadMessage(port, message) != DatabusDriver::NoMessage) {
        if (message.length < 2)
            continue;
        int8_t code = message.data[0], argument = message.data[1];
        if (message.code == BusCode::bezelKey)
            ring.record.Store(KeyCode(code), argument != 0, 0);
        else if (message.code == BusCode::bezelKnob)
            ring.record.Store(code, false, argument);
    }
    ring.record.NextSlot().cycles++;
}

void ShellTask::Output()
{
    ring.Write();
    DatabusDriver::Instance().ReleaseReceivePort(port);
}
