// Answers the editor's question for the keys of a panel, as the panels publish them. That takes two frames.
#pragma once

#include "kest/lessons/engine/mailbox.h"

class KeyEnquiry {
public:
    void Serve(LessonInterface& requests); // in each frame without a lesson

private:
    std::optional<KeysQuestion> asked;
};
