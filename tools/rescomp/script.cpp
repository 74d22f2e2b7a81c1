#include "script.h"

#include "platform/base/codepage.h"

#include <cstring>
#include <fstream>

// Reads a text behind its opening quote.
static std::string TakeText(const Line& line, const std::string& text, size_t& at)
{
    static const char* escapes = "n\nt\t\"\"\\\\";
    std::string word;
    for (; at < text.size(); at++) {
        if (text[at] == '"') {
            at++;
            return word;
        }
        if (text[at] != '\\') {
            word += text[at];
            continue;
        }
        const char* escape = ++at < text.size() ? strchr(escapes, text[at]) : nullptr;
        if (!escape)
            throw ScriptError(line, "a backslash must be followed by one of n t \" \\");
        word += escape[1];
    }
    throw ScriptError(line, "a closing quote is missing");
}

static void SplitWords(Line& line, const std::string& text)
{
    size_t at = 0;
    while ((at = text.find_first_not_of(" \t\r", at)) < text.size() && text[at] != '#') {
        if (text[at] == '"') {
            line.words.push_back(TakeText(line, text, ++at));
            continue;
        }
        size_t end = std::min(text.find_first_of(" \t\r", at), text.size());
        line.words.push_back(text.substr(at, end - at));
        at = end;
    }
}

std::vector<Line> ReadScript(const std::filesystem::path& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error(" the script can't be read");
    std::vector<Line> lines;
    std::string text;
    for (int number = 1; std::getline(file, text); number++) {
        Line line { number, {} };
        SplitWords(line, Layer::FromUtf8(text));
        if (!line.words.empty())
            lines.push_back(line);
    }
    return lines;
}

const std::string& WordIn(const Line& line, size_t word)
{
    if (word >= line.words.size())
        throw ScriptError(line, "'" + line.words[0] + "' needs more words");
    return line.words[word];
}

int NumberIn(const Line& line, size_t word)
{
    const std::string& text = WordIn(line, word);
    char* end;
    long number = strtol(text.c_str(), &end, 0);
    if (text.empty() || *end || number < INT32_MIN || number > INT32_MAX)
        throw ScriptError(line, "'" + text + "' should be a number");
    return int(number);
}
