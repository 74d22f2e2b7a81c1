// Reads a text table word by word. Throws a WrongLine for what doesn't fit: it names file, line and reason.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

struct WrongLine : std::runtime_error {
    using runtime_error::runtime_error;
};

// Collects what is wrong, so that it can be told all at once.
class WrongLines {
public:
    void Try(const std::function<void()>& read); // keeps the text of a WrongLine
    void ThrowIfAny();

private:
    std::string reasons;
};

struct Range {
    double lowest, highest;
};

// The text in the program's code page, with a web page's non-breaking spaces made ordinary ones.
std::string TableText(std::string_view stored);

class Table {
public:
    enum class Comments { Anywhere, WholeLines }; // '#' begins one

    using Decode = std::string(std::string_view stored);

    explicit Table(
        const std::string& path, Comments comments = Comments::Anywhere, Decode& decode = TableText);

    // Passes over blank lines. Throws when words of the line before are left.
    bool NextLine();

    // Calls `read` for each line, then throws one WrongLine for all that were wrong.
    void ReadLines(const std::function<void()>& read);

    bool MoreWords();
    std::string Word(const char* what = "a word");
    std::string Quoted(const char* what); // a word, or several in double quotes
    std::string Rest(); // may be empty
    double Number(const char* what, Range range);
    int Integer(const char* what, Range range);
    std::pair<double, double> Place(); // latitude and longitude in degrees, north and east positive

    // Letters and digits, as they are spoken on the radio.
    std::string Ident(const char* what, size_t shortest, size_t longest);

    std::string ToIdent(std::string_view word, const char* what, size_t shortest, size_t longest);
    double ToNumber(std::string_view word, const char* what, Range range);

    [[noreturn]] void Fail(const std::string& reason);

private:
    std::string path, text;
    std::string_view unread, line;
    Comments comments;
    int number = 0;
};
