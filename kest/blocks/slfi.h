// What the performance module publishes: nothing that anybody reads. Its tables are found through the
// performance functions.
#pragma once

#include <cstdint>

struct SlfiInterface {
    int32_t reserved = 0;
};
