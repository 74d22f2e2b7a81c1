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
    return IsKnown(section) && section.state == AdahrsSection::FastErect && section.countdown > 0;
}

bool AdahrsClient::IsCountdownActive(int unit) const
{
    using enum AdahrsSection::State;
    const AdahrsSection& section = CountdownOf(unit);
    if (!IsKnown(section))
        return false;
    if (section.state == Starting || section.state == InitialAlignment)
        return true;
    return (section.state == Aligning || section.state == QuickRestart) && section.countdown >= 1;
}
