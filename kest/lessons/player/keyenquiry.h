// Answers the editor's question for a panel's keys. The panels are asked in one frame, and read in the next.
#pragma once

#include "kest/lessons/engine/mailbox.h"

class KeyEnquiry {
public:
    void Serve(LessonInterface& requests); // in each frame without a lesson

private:
    std::optional<KeysQuestion> asked;
};
