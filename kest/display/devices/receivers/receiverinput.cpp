#include "kest/display/devices/receivers/receiverinput.h"

#include "kest/display/devices/arinc/porttable.h"
#include "kest/display/devices/arinc/word.h"
#include "kest/display/setup/systemsetup.h"

bool ReceiverInput::Find(int32_t device)
{
    for (int input = 0; input < ArincPortTable::inputs; input++) {
        for (int candidate = 0; candidate < ArincPortTable::rows; candidate++) {
            if (systemSetup.GetInputDevice(candidate, input) != device)
                continue;
            row = candidate;
            portCode = ArincPortTable::GetPort(row, input);
            channel = ArincPortTable::GetChannel(row);
            return true;
        }
    }
    return false;
}

// A flag byte whose highest bit announces a second word, a status byte, and room for two words.
void ReceiverInput::Take(const DatabusMessage& message)
{
    if (portCode == 0 || message.code != portCode || message.length < 10)
        return;
    int carried = message.data[0] & 0x80 ? 2 : 1;
    for (int i = 0; i < carried && count < words.size(); i++)
        words[count++] = ReadWord(message.data + 2 + 4 * i);
}
