#include "outside/choicebox/choices.h"

#include <openfile.h>

std::vector<Question> ReadQuestions(const std::string& path)
{
    std::vector<Question> questions;
    FilePointer file = OpenFilePath(path, "rt");
    char buffer[1024];
    while (file && fgets(buffer, sizeof buffer, file.get())) {
        std::string line = buffer;
        line.erase(line.find_last_not_of(" \t\n") + 1);
        size_t equals = line.find('=');
        if (line.starts_with('[') && line.ends_with(']'))
            questions.push_back({ line.substr(1, line.size() - 2), {} });
        else if (equals != line.npos && !line.starts_with(';') && !questions.empty())
            questions.back().answers.push_back({ line.substr(0, equals), line.substr(equals + 1) });
    }
    std::erase_if(questions, [](const Question& question) { return question.answers.empty(); });
    return questions;
}
