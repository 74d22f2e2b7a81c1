// The multiple-choice test: a question with five answers, each of which may lead somewhere.
#pragma once

#include "kest/lessons/model/kind.h"

#include <array>
#include <optional>

struct YLPE_TestEvData {
    static constexpr int answerCount = 5; // every .lpn file has just so many; some may be empty
    static constexpr size_t longestText = 1023;

    struct Answer {
        std::string text;
        std::optional<YLPE_Event> jump;
    };

    std::string question;
    std::array<Answer, answerCount> answers;
    int32_t rightAnswer = 0; // from 1; 0 for none
    LessonRect rect;
};

extern const EventKind testKind;
extern const DLGPROC YLPE_TestEvDlgProc, YLPE_TestEvWndProc;

bool YLPE_TestEvStart(YLPE_Event& event);
bool HasRightAnswer(const YLPE_TestEvData& test); // else says so
