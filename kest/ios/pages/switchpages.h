// Doors and systems to reset: rows of keys, which take turns on one panel.
#pragma once

#include "kest/ios/core/stationpart.h"

enum DoorPageMode : int { doorsPrepare, doorsOpen, doorsFrame, doorsClose };
enum ResetPageMode : int { resetsPrepare, resetsOpen, resetsFrame, resetsPublish, resetsClose };

class SwitchPages
    : StationPart<UsesPublished, UsesControls, UsesEntry, UsesKeys, UsesHost, UsesCommand, AsksDisplay> {
public:
    using StationPart::StationPart;

    void DoorPage(DoorPageMode mode);
    void SystemResetPage(ResetPageMode mode);
    void RefreshSystemReset(); // in the published block
    void CloseAllDoors();

private:
    void Prepare(
        const std::vector<IOSItem>& rows, const char* title, const char* allLabel, const char* defaultLabel);
    void Open(IOSCommand command, const std::array<IOSControl, 15>& states);
    void Close();
    bool IsOpenFor(IOSCommand command) const;
    bool TakeClosingKey();

    void FollowDoorKeys();
    void PrepareResets();
    void FollowResets(bool closesPage);
    void FollowResetKeys();
    void PublishResets();

    std::vector<int> rowOfKey; // which door or system each key stands for
    IOSCommand shownPage = commandNone;
};
