#include "kest/display/devices/arinc/porttable.h"

#include "kest/display/setup/optioncodes.h"

void ArincPortTable::SetDevice(int row, int input, int32_t device)
{
    if (row >= 0 && row < rows && input >= 0 && input < inputs)
        devices[row][input] = device;
}

int32_t ArincPortTable::FindDevice(uint16_t port)
{
    for (int input = 0; input < inputs; input++) {
        for (int row = 0; row < rows; row++) {
            if (GetPort(row, input) == port)
                return devices[row][input];
        }
    }
    return InputDevice::none;
}
