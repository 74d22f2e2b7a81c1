#include "tools/tables/table.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <openfile.h>
#include <programtext.h>

constexpr std::string_view blanks = " \t\r";

std::string TableText(std::string_view stored)
{
    std::string text = ProgramText(stored);
    std::ranges::replace(text, '\xA0', ' ');
    return text;
}

// Nothing for a text that is more than a number, such as "3,400" and "12ft".
static std::optional<double> NumberOf(std::string_view text)
{
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
        return {};
    return value;
}

static std::string Written(double value)
{
    char digits[32];
    return { digits, std::to_chars(digits, std::end(digits), value).ptr };
}

void WrongLines::Try(const std::function<void()>& read)
{
    try {
        read();
    } catch (const WrongLine& wrong) {
        reasons += (reasons.empty() ? "" : "\n") + std::string(wrong.what());
    }
}

void WrongLines::ThrowIfAny()
{
    if (!reasons.empty())
        throw WrongLine(reasons);
}

Table::Table(const std::string& path, Comments comments, Decode& decode)
    : path(path)
    , comments(comments)
{
    const std::optional<std::string> stored = ReadWholeFile(path);
    if (!stored)
        throw WrongLine(path + ": this file can't be read");
    text = decode(*stored);
    unread = text;
}

bool Table::NextLine()
{
    if (MoreWords())
        Fail("'" + Rest() + "' is too much");
    while (!unread.empty()) {
        number++;
        const size_t length = unread.find('\n');
        line = unread.substr(0, length);
        unread.remove_prefix(length == unread.npos ? unread.size() : length + 1);
        const size_t comment = line.find('#');
        if (comments == Comments::Anywhere || comment == line.find_first_not_of(blanks))
            line = line.substr(0, comment);
        line = line.substr(0, line.find_last_not_of(blanks) + 1);
        if (MoreWords())
            return true;
    }
    return false;
}

void Table::ReadLines(const std::function<void()>& read)
{
    WrongLines wrong;
    for (bool hasLine = true; hasLine;) {
        wrong.Try([&] {
            hasLine = NextLine();
            if (hasLine)
                read();
        });
    }
    wrong.ThrowIfAny();
}

bool Table::MoreWords()
{
    line.remove_prefix(std::min(line.find_first_not_of(blanks), line.size()));
    return !line.empty();
}

std::string Table::Word(const char* what)
{
    if (!MoreWords())
        Fail(std::string(what) + " is missing at the end");
    const std::string word(line.substr(0, line.find_first_of(blanks)));
    line.remove_prefix(word.size());
    return word;
}

std::string Table::Quoted(const char* what)
{
    if (!MoreWords() || line[0] != '"')
        return Word(what);
    std::string word;
    for (line.remove_prefix(1); !line.empty() && line[0] != '"'; line.remove_prefix(1)) {
        if (line[0] == '\\' && line.size() > 1)
            line.remove_prefix(1);
        word += line[0];
    }
    if (line.empty())
        Fail("the second '\"' is missing behind \"" + word);
    line.remove_prefix(1);
    return word;
}

std::string Table::Rest()
{
    MoreWords();
    std::string rest(line);
    line = {};
    return rest;
}

double Table::ToNumber(std::string_view word, const char* what, Range range)
{
    const std::optional<double> value = NumberOf(word);
    if (!value)
        Fail(std::string(what) + " is a number, with a point before its decimals, and not '"
            + std::string(word) + "'");
    if (*value < range.lowest || *value > range.highest)
        Fail(std::string(what) + " lies between " + Written(range.lowest) + " and " + Written(range.highest)
            + ", and isn't " + std::string(word));
    return *value;
}

double Table::Number(const char* what, Range range) { return ToNumber(Word(what), what, range); }

int Table::Integer(const char* what, Range range)
{
    const double value = Number(what, range);
    if (value != std::floor(value))
        Fail(std::string(what) + " has no decimals");
    return int(value);
}

std::pair<double, double> Table::Place()
{
    const double latitude = Number("a latitude", { -90, 90 });
    return { latitude, Number("a longitude", { -180, 180 }) };
}

std::string Table::Ident(const char* what, size_t shortest, size_t longest)
{
    return ToIdent(Word(what), what, shortest, longest);
}

std::string Table::ToIdent(std::string_view ident, const char* what, size_t shortest, size_t longest)
{
    const bool isPlain
        = std::ranges::all_of(ident, [](char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); });
    if (!isPlain || ident.size() < shortest || ident.size() > longest)
        Fail(std::string(what) + " has " + std::to_string(shortest) + " to " + std::to_string(longest)
            + " capital letters and digits, unlike '" + std::string(ident) + "'");
    return std::string(ident);
}

void Table::Fail(const std::string& reason)
{
    line = {}; // no second message about its rest
    throw WrongLine(path + ":" + std::to_string(number) + ": " + TerminalText(reason));
}
