// What the user can choose before the simulation starts. In the file each section is a question, and each key
// in it an answer with the words that it adds to the command line:
//     [Navigation data]
//     Training area=PATH_NDB=.\training FILE_IBS=training.ibs
#pragma once

#include <string>
#include <vector>

struct Answer {
    std::string name, words;
};

struct Question {
    std::string text;
    std::vector<Answer> answers;
};

std::vector<Question> ReadQuestions(const std::string& path);
