// Writes the pilot's navigation selections into "PFD_HSI_DATA".
#pragma once

#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/hsi.h"

class HsiServer : public TypedServer<HsiData> {
public:
    HsiServer()
        : TypedServer("PFD_HSI_DATA")
    {
    }

    void SetBuffer() override;

    // In the block alone, until the next SetBuffer: a GPS or VHF receiver's NavSource keeps its own course.
    void SetSourceCourse(int index, float course);

    // The numbers of the other display's messages that have been taken over.
    void SetCompanionSelection(uint16_t sequence) { record.companion.courseSequence = sequence; }
    void SetCompanionBug(uint16_t sequence) { record.companion.headingBugSequence = sequence; }

    // Whether the aircraft flies against the course. Throws BadBackCourse without a heading.
    bool FlipHDI();

private:
    void SetDeviations();
    void SetActiveDirections();
    void SetReceivers();
    void SetBackCourse();

    bool flipped = false;
};

extern HsiServer hsiServer;
