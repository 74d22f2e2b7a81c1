#include "kest/ios/malfunctions/activelist.h"

#include "kest/main/core/snapfields.h"
#include "kest/main/windows/vare/core/names.h"

template <typename To, typename From> static void CopyConditions(To& to, const From& from)
{
    to.speed = from.speed;
    to.altitude = from.altitude;
    to.time = from.time;
}

void ActiveMalfunctions::EntryToActive(ActiveMalfunction& active, const MalfunctionEntry& entry)
{
    active.state = entry.state;
    active.identifier = entry.identifier;
    CopyConditions(active, entry);
}

void ActiveMalfunctions::ActiveToEntry(MalfunctionEntry& entry, const ActiveMalfunction& active)
{
    entry.state = active.state;
    entry.identifier = active.identifier;
    CopyConditions(entry, active);
}

bool ActiveMalfunctions::AddActiveMalfunction(const MalfunctionEntry& entry, int state)
{
    if (state == malfunctionOff)
        return false;
    if (SetActiveState(entry, state))
        return true;
    if (entries.size() >= room)
        return false;
    EntryToActive(entries.emplace_back(), entry);
    entries.back().state = state;
    SortActiveMalfunctions();
    return true;
}

bool ActiveMalfunctions::RemoveActiveMalfunction(std::string_view identifier)
{
    int index = GetActiveIndex(identifier);
    if (index >= 0)
        entries.erase(entries.begin() + index);
    return index >= 0;
}

bool ActiveMalfunctions::SetActiveState(const MalfunctionEntry& entry, int state)
{
    ActiveMalfunction* active = FindActiveMalfunction(entry.identifier);
    if (!active)
        return false;
    active->state = state;
    if (state == malfunctionArmed)
        CopyConditions(*active, entry);
    return true;
}

void ActiveMalfunctions::SortActiveMalfunctions()
{
    std::ranges::stable_sort(entries, ComesBefore, &ActiveMalfunction::identifier);
}

ActiveMalfunction* ActiveMalfunctions::FindActiveMalfunction(std::string_view identifier)
{
    auto found = std::ranges::lower_bound(entries, identifier, ComesBefore, &ActiveMalfunction::identifier);
    return found != entries.end() && SameIgnoringCase(found->identifier, identifier) ? &*found : nullptr;
}

int ActiveMalfunctions::GetActiveIndex(std::string_view identifier) const
{
    for (size_t i = 0; i < entries.size(); i++) {
        if (SameIgnoringCase(entries[i].identifier, identifier))
            return int(i);
    }
    return -1;
}

int ActiveMalfunctions::GetActiveState(std::string_view identifier) const
{
    int index = GetActiveIndex(identifier);
    return index < 0 ? malfunctionOff : entries[index].state;
}

static void SnapCondition(SnapFields& fields, ArmCondition& condition)
{
    fields(condition.enabled, condition.feet, condition.atLeast, condition.knots, condition.minutes,
        condition.elapsed);
    fields.Text(condition.value, 15);
}

void ActiveMalfunctions::Snap(SnapFields& fields)
{
    auto count = int32_t(entries.size());
    fields(count);
    entries.resize(room);
    for (ActiveMalfunction& active : entries) {
        fields.Text(active.identifier, 100);
        for (ArmCondition* condition : { &active.speed, &active.altitude, &active.time })
            SnapCondition(fields, *condition);
        auto state = int8_t(active.state);
        fields(state);
        active.state = state == malfunctionSet ? malfunctionSet : malfunctionArmed;
    }
    entries.resize(count >= 0 && count <= room ? count : 0);
    SortActiveMalfunctions();
}
