// The dialog that arms a malfunction: it is set once speed, altitude and time are as chosen here.
#pragma once

#include "kest/ios/core/stationpart.h"

constexpr PanelItems armPanel("TIMALFARM");

class ArmDialog : StationPart<UsesControls, UsesEntry, UsesKeys, UsesCommand, AsksDisplay, AsksValueEntry,
                      AsksDialogs, AsksKeyboard, AsksMalfunctions, AsksStation> {
public:
    using StationPart::StationPart;

    bool Open(const MalfunctionEntry& malfunction);
    void Follow(); // its keys and fields, once a frame
    bool TakeValues(); // false after a message about one of them
    void Close();

    bool HasCondition() const
    {
        return choices.speed.enabled || choices.altitude.enabled || choices.time.enabled;
    }

    MalfunctionEntry choices; // the malfunction with the conditions as the dialog shows them

private:
    struct Row;
    static const Row rows[3];

    void Show(const Row& row) const;
    void TakeClicks(const Row& row);
    void FollowFields(VARE_PANEL& dialog);
    void TakeKeys();
    bool IsInRange(const char* field, const ArmCondition& condition);
};
