// The two files in which a lesson notes answers and times, for the student report.
#pragma once

#include "kest/lessons/model/lesson.h"

#include <optional>

struct PlayedLesson;

struct AnsweredQuestion {
    std::string_view question;
    std::optional<std::string_view> chosen, correct; // without a correct one every answer is wrong
};

// Compares the answers' texts. The flag, which scores, is set only once the correct answer is written.
bool YLPE_TestEvRecord(
    const std::string& file, int32_t number, const AnsweredQuestion& answered, bool& isAnsweredCorrectly);
void RecordScores(const PlayedLesson& played); // at the end of the answers' file
bool YLPE_TimerEvRecord(const std::string& file, YLPE_Event& event); // false outside a lesson

// What follows every answer in a lesson: the question is counted and recorded.
void RecordAnswer(YLPE_Event& event, const AnsweredQuestion& answered);
