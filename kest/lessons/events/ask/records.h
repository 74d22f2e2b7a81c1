// The two files in which a lesson notes answers and times, for the student report.
#pragma once

#include "kest/lessons/model/lesson.h"

#include <optional>

struct PlayedLesson;

struct AnsweredQuestion {
    std::string_view question;
    std::optional<std::string_view> chosen, correct; // without a correct one every answer is wrong
};

// Answers are compared by their text. A right one that can't be recorded doesn't score: the flag stays.
bool YLPE_TestEvRecord(
    const std::string& file, int32_t number, const AnsweredQuestion& answered, bool& isAnsweredCorrectly);
void RecordScores(const PlayedLesson& played); // behind the answers
bool YLPE_TimerEvRecord(const std::string& file, YLPE_Event& event); // only in a lesson

// What follows every answer in a lesson: the question is counted and recorded.
void RecordAnswer(YLPE_Event& event, const AnsweredQuestion& answered);
