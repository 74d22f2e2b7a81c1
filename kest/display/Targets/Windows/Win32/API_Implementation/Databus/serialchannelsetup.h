// Tells the input and output hardware how its serial channels are set.
#pragma once

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

class SerialChannelSetup {
public:
    SerialChannelSetup(DatabusDriver& driver, const int& transmitPort);
    void Send();

private:
    DatabusDriver& driver;
    const int& port;
    DatabusMessage message;
};
