// The failures that the instructor can give the aircraft: their table, which the models read, and the armed
// ones that set themselves.
#pragma once

#include "kest/components/elements/pulses.h"
#include "kest/ios/core/stationpart.h"
#include "kest/ios/malfunctions/activelist.h"

#include <map>
#include <span>

class Malfunctions : StationPart<UsesPublished, UsesControls, UsesCountdowns, AsksMalfunctionPage> {
public:
    using StationPart::StationPart;

    void LoadMalfunctions(); // at the start of each run
    void PublishMalfunctions();
    void UpdateMalfunctions(); // once a frame
    void UpdateEngineFailure(); // the same
    void UpdateAttitudeFault(); // the same
    void ResyncMalfunctions(); // the table follows the active list, which a snapshot has brought

    static constexpr int byIdentifier = 1, byDescription = 2;
    MalfunctionEntry* FindMalfunction(std::string_view name, int flags, int* index = nullptr);
    static constexpr int notFound = 999; // not -1: callers only check that an index is below listedCount
    int FindMalfunctionIndex(std::string_view name);

    // The table and the active list change together. When the list is full neither does.
    bool Set(MalfunctionEntry& malfunction);
    bool Arm(MalfunctionEntry& malfunction, const MalfunctionEntry& conditions);
    void Clear(MalfunctionEntry& malfunction);
    void ClearAll(); // and the chapters close
    static void ResetArmConditions(MalfunctionEntry& malfunction);

    // What the files have listed. After that the table may have one more entry, for unknown names.
    std::span<MalfunctionEntry> Listed() { return { table.data(), listedCount }; }

    ActiveMalfunctions active;
    bool isFlat = false; // shown without chapters

private:
    bool Activate(MalfunctionEntry& malfunction, const MalfunctionEntry& conditions, int state);
    bool IsDue(ActiveMalfunction& armed) const;
    void Fire(ActiveMalfunction& armed);
    void ShowIndicator(bool isAnySet);
    void ToggleEngineFailure(MalfunctionEntry& malfunction);

    std::vector<MalfunctionEntry> table; // other modules read it in place: publish it anew when it grows
    size_t listedCount = 0;
    std::map<std::string, int, std::less<>> nameIndex;
    Flasher indicator;
    bool hadAttitudeFault = false;
};
