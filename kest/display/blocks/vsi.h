// What the pilot has set on the vertical speed indicator.
#pragma once

#include "kest/display/blocks/hsi.h"

struct [[gnu::packed]] VsiData {
    uint32_t sequence = 0;
    float vsiBug = 0; // feet a minute
    int32_t status = StatusNoData;
    HsiStateData companion; // only vsiBugSequence is set: the last message taken over from the other display
};
static_assert(sizeof(VsiData) == 150);

class VsiClient : public TypedClient<VsiData> {
public:
    explicit VsiClient(const char* name = "PFD_VSI_DATA")
        : TypedClient(name, 1.0f)
    {
    }
};
