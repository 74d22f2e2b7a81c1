// Where a jump leads, and what it takes there and brings back.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct YLPE_LmsSetEntry {
    std::string name; // of the LMS parameter
    std::string value; // an expression
};

struct YLPE_LmsGetEntry {
    std::string name; // of the LMS parameter
    std::string parameter; // of the lesson, which takes its value
};

struct YLPE_JumpEvData {
    std::string fileName; // empty for the lesson that plays
    std::string segmentId; // the segment's name
    bool isReturn = false, restoresScreen = false, restoresSnapshot = false;
    int32_t eventId = 0; // 0 for the segment's first event
    std::vector<YLPE_LmsSetEntry> inputs;
    std::vector<YLPE_LmsGetEntry> outputs;
};
