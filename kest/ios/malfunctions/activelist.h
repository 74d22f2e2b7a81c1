// The malfunctions that are set or armed, sorted by identifier. This is what a snapshot keeps of them.
#pragma once

#include "kest/blocks/ios.h"

#include <string_view>
#include <vector>

class SnapFields;

struct ActiveMalfunction {
    int state = malfunctionOff;
    std::string identifier;
    ArmCondition speed, altitude, time;
};

// Identifiers match in any letter case.
class ActiveMalfunctions {
public:
    static constexpr int room = 20;

    // An entry that is there already takes the state, and when armed the conditions. False for a full list.
    bool AddActiveMalfunction(const MalfunctionEntry& entry, int state);
    bool RemoveActiveMalfunction(std::string_view identifier);
    bool SetActiveState(const MalfunctionEntry& entry, int state); // false for one that isn't there
    void SortActiveMalfunctions();

    ActiveMalfunction* FindActiveMalfunction(std::string_view identifier);
    int GetActiveIndex(std::string_view identifier) const; // -1 for none
    int GetActiveState(std::string_view identifier) const;
    bool IsActiveSet(std::string_view identifier) const
    {
        return GetActiveState(identifier) == malfunctionSet;
    }
    bool IsActiveArmed(std::string_view identifier) const
    {
        return GetActiveState(identifier) == malfunctionArmed;
    }

    static void EntryToActive(ActiveMalfunction& active, const MalfunctionEntry& entry);
    static void ActiveToEntry(MalfunctionEntry& entry, const ActiveMalfunction& active);

    void Snap(SnapFields& fields); // the count, then all twenty places

    std::vector<ActiveMalfunction> entries;
};
