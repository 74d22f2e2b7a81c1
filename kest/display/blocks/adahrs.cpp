#include "kest/display/blocks/adahrs.h"

#include "kest/display/Targets/Windows/Win32/API_Implementation/Databus/databusdriver.h"

int AdahrsClient::GetSourceStatus() const
{
    int32_t mode = GetModeWord();
    if (DatabusDriver::Instance().IsPilotChassis())
        return mode == 2 ? 1 : 2;
    return mode == 0 || mode == 2 ? 1 : 2;
}

bool AdahrsClient::IsSectionValid() const
{
    const Ahrs1Data& attitude = GetSectionA(GetSelectedUnit());
    return !IsStale() && IsStatusValid(attitude.pitchStatus) && IsStatusValid(attitude.rollStatus);
}

static bool IsKnown(const AdahrsSection& section)
{
    return section.stateStatus == StatusValid && section.countdownStatus == StatusValid;
}

bool AdahrsClient::IsAligning(int unit) const
{
    const Ahrs1Data& attitude = GetSectionA(unit);
    if (attitude.fastErect == 1 && IsStatusValid(attitude.fastErectStatus))
        return true;
    const AdahrsSection& section = CountdownOf(unit);
    return IsKnown(section) && section.state == 4 && section.countdown > 0;
}

bool AdahrsClient::IsCountdownActive(int unit) const
{
    const AdahrsSection& section = CountdownOf(unit);
    if (!IsKnown(section))
        return false;
    if (section.state == 1 || section.state == 2)
        return true;
    return (section.state == 3 || section.state == 5) && section.countdown >= 1;
}
