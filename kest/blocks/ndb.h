// What the navigation database module publishes.
#pragma once

#include <cstdint>

struct NdbInterface {
    int32_t searchState = 0; // 2 when the lists of the nearest facilities are complete
    int32_t forcedSearchCountdown = 0, reloadCountdown = 0; // frames
};
