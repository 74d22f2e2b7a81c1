#include "outside/choicebox/choices.h"

#include <openfile.h>
#include <programtext.h>
#include <sstream>

std::vector<Question> ReadQuestions(const std::string& path)
{
    std::vector<Question> questions;
    std::istringstream text(ProgramText(ReadWholeFile(path).value_or("")));
    for (std::string line; getline(text, line);) {
        line.erase(line.find_last_not_of(" \t\r") + 1);
        size_t equals = line.find('=');
        if (line.starts_with('[') && line.ends_with(']'))
            questions.push_back({ line.substr(1, line.size() - 2), {} });
        else if (equals != line.npos && !line.starts_with(';') && !questions.empty())
            questions.back().answers.push_back({ line.substr(0, equals), line.substr(equals + 1) });
    }
    std::erase_if(questions, [](const Question& question) { return question.answers.empty(); });
    return questions;
}
