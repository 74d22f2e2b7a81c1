#include "kest/display/blocks/shell.h"

void ShellData::Store(int code, bool pressed, int steps)
{
    ShellInput& slot = NextSlot();
    slot.writes++;
    slot.code = code;
    slot.pressed = pressed;
    slot.steps = steps;
    slot.codeStatus = slot.pressedStatus = slot.stepsStatus = slot.spareStatus = StatusValid;
    newest = (newest + 1) % slots;
}

void ShellDataClient::Refresh()
{
    Read();
    lastTaken = ring.newest % ShellData::slots;
}

bool ShellDataClient::PopInput(ShellInput& input)
{
    if (lastTaken == ring.newest % ShellData::slots)
        return false;
    lastTaken = (lastTaken + 1) % ShellData::slots;
    input = ring.inputs[lastTaken];
    return true;
}
