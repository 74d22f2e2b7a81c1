// What the aircraft's other display has sent. Its readers take the fields as they stand, fresh or not.
#pragma once

#include "kest/display/blocks/hsi.h"

struct CompanionAlarmWord {
    enum Bit : uint32_t { Roll = 1, Pitch = 2, Heading = 4, Airspeed = 8, Altitude = 16, LinkLost = 32 };

    uint32_t bits;
    uint16_t sequence;
};

class CompanionPfdClient : public TypedClient<HsiStateData> {
public:
    explicit CompanionPfdClient(const char* name = "PFD_COMPANIONPFD_DATA")
        : TypedClient(name, 1.0f)
    {
    }

    bool IsLinkLost() const { return record.linkLost; }
    CompanionAlarmWord GetOwnAlarmWord() const { return { record.linkStatus, record.linkStatusSequence }; }
    CompanionAlarmWord GetOtherAlarmWord() const
    {
        return { record.otherLinkStatus, record.otherLinkStatusSequence };
    }
};
