#include "kest/blocks/ios.h"

#include "kest/generic/include/text.h"

#include <windows.h>

const MalfunctionEntry IOSInterface::noMalfunction;

// Aircraft code asks every frame: one line for each bad index, not one for each question.
static void ReportOnce(int& lastReported, int index, const char* text)
{
    if (lastReported != index)
        OutputDebugStringA((text + std::to_string(index) + "\n").c_str());
    lastReported = index;
}

int IOSInterface::GetMalfunctionIndex(const char* name) const
{
    for (int i = 0; i < malfunctionCount; i++) {
        if (SameIgnoringCase(malfunctions[i].identifier, name))
            return malfunctions[i].index;
    }
    OutputDebugStringA(("There is no malfunction " + std::string(name) + "\n").c_str());
    return malfunctionCount > 0 ? malfunctionCount - 1 : 0;
}

bool IOSInterface::IsMalfunction(int index) const
{
    static int lastReported = -999;
    if (index >= 0 && index < malfunctionCount - 1)
        return malfunctions[index].state == malfunctionSet;
    ReportOnce(lastReported, index, "IOS Malfunction Error IsMalfunction(): Invalid malfunction index #");
    return false;
}

bool IOSInterface::IsMalfunctionArmed(int index) const
{
    return index >= 0 && index < malfunctionCount - 1 && malfunctions[index].state == malfunctionArmed;
}

static int FindItem(const std::array<IOSItem, 15>& items, int count, const char* name)
{
    for (int i = 0; i < count; i++) {
        if (SameIgnoringCase(items[i].name.empty() ? items[i].description : items[i].name, name))
            return i;
    }
    return count - 1;
}

int IOSInterface::GetDoorIndex(const char* name) const { return FindItem(doors, doorCount, name); }

bool IOSInterface::IsDoorClosed(int index) const
{
    return index >= 0 && index < doorCount && !doorOpen[index];
}

int IOSInterface::GetSystemResetIndex(const char* name) const
{
    return FindItem(resetSystems, systemResetCount, name);
}

bool IOSInterface::IsSystemReset(int index) const
{
    static int lastReported = -1;
    if (index >= 0 && index < systemResetCount)
        return systemResetDone[index];
    ReportOnce(lastReported, index,
        index < 0 ? "IOS System Reset Index: Invalid index #"
                  : "IOS System Reset Index: Out of range, index #");
    return false;
}
