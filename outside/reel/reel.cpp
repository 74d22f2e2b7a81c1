#include "outside/reel/reel.h"

#include <algorithm>
#include <charconv>
#include <utility>

constexpr int largestSide = 4096, tallestText = 1000, longestFrame = 3'600'000;
constexpr size_t mostFrames = 10'000, mostOfAFrame = 200, longestName = 99, longestLine = 1000;

namespace {

// The words of a line, taken from the front. The line is sound as long as each was what it should be.
class Statement {
public:
    explicit Statement(std::string_view line)
        : rest(line.substr(0, line.find_last_not_of(blanks) + 1))
    {
        Require(line.size() <= longestLine);
    }

    std::string_view Word()
    {
        SkipBlanks();
        const std::string_view word = rest.substr(0, rest.find_first_of(blanks));
        rest.remove_prefix(word.size());
        return word;
    }

    std::string Rest()
    {
        SkipBlanks();
        return std::string(std::exchange(rest, {}));
    }

    int Number(int lowest, int highest)
    {
        const std::string_view word = Word();
        int number = 0;
        const auto [end, failure] = std::from_chars(word.data(), word.data() + word.size(), number);
        Require(failure == std::errc() && end == word.data() + word.size());
        Require(number >= lowest && number <= highest);
        return number;
    }

    COLORREF Color()
    {
        const int red = Number(0, 255), green = Number(0, 255), blue = Number(0, 255);
        return RGB(red, green, blue);
    }

    // Names are listed with commas between them, and shown between dollar signs.
    std::string Name(std::string_view name)
    {
        Require(!name.empty() && name.size() <= longestName && name.find_first_of(",$") == name.npos);
        return std::string(name);
    }

    void Require(bool holds) { isSound = isSound && holds; }
    bool IsSoundAndSpent() const { return isSound && rest.empty(); }

private:
    static constexpr const char* blanks = " \t\r";

    void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(blanks), rest.size())); }

    std::string_view rest;
    bool isSound = true;
};

}

static void AddText(Statement& statement, std::vector<ReelText>& texts)
{
    ReelText text = { .x = statement.Number(-largestSide, largestSide),
        .y = statement.Number(-largestSide, largestSide),
        .height = statement.Number(1, tallestText),
        .color = statement.Color() };
    const std::string_view side = statement.Word();
    text.alignment = side == "center" ? TA_CENTER : side == "right" ? TA_RIGHT : TA_LEFT;
    text.text = statement.Rest();
    statement.Require((text.alignment != TA_LEFT || side == "left") && texts.size() < mostOfAFrame);
    texts.push_back(std::move(text));
}

static bool StaysInFolder(std::string_view name)
{
    return name.find_first_of("\\/") != 0 && name.find(':') == name.npos && name.find("..") == name.npos;
}

static void AddFrame(Statement& statement, Reel& reel)
{
    ReelFrame frame = { .duration = statement.Number(0, longestFrame), .picture = statement.Rest() };
    statement.Require(StaysInFolder(frame.picture) && reel.frames.size() < mostFrames);
    reel.frames.push_back(std::move(frame));
}

static void TakeIntoFrame(std::string_view keyword, Statement& statement, Reel& reel)
{
    ReelFrame& frame = reel.frames.back();
    if (keyword == "text") {
        AddText(statement, frame.texts);
    } else if (keyword == "label") {
        frame.label = statement.Name(statement.Rest());
    } else if (keyword == "set") {
        frame.settings.push_back({ statement.Name(statement.Word()), statement.Rest() });
        reel.variables.try_emplace(frame.settings.back().name);
        statement.Require(frame.settings.size() <= mostOfAFrame);
    } else {
        frame.stops = true;
        statement.Require(keyword == "stop");
    }
}

static void Take(std::string_view keyword, Statement& statement, Reel& reel)
{
    if (keyword == "reel") {
        statement.Require(reel.width == 0);
        reel.width = statement.Number(1, largestSide);
        reel.height = statement.Number(1, largestSide);
    } else if (keyword == "paper") {
        reel.paper = statement.Color();
    } else if (keyword == "variable") {
        const std::string name = statement.Name(statement.Word());
        reel.variables[name] = statement.Rest();
    } else if (keyword == "frame") {
        AddFrame(statement, reel);
    } else if (!reel.frames.empty()) {
        TakeIntoFrame(keyword, statement, reel);
    } else {
        statement.Require(keyword == "text");
        AddText(statement, reel.texts);
    }
    statement.Require(reel.variables.size() <= Reel::mostVariables);
}

Reel ReadReel(std::string_view file)
{
    const bool isTooLarge = file.size() > Reel::largestFile;
    if (file.starts_with("\xEF\xBB\xBF")) // the byte order mark
        file.remove_prefix(3);
    Reel reel;
    for (int number = 1; !file.empty(); number++) {
        const std::string_view line = file.substr(0, file.find('\n'));
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        Statement statement(line);
        const std::string_view keyword = statement.Word();
        if (keyword.empty() || keyword.starts_with('#'))
            continue;
        if (reel.width == 0 && keyword != "reel")
            return {};
        if (isTooLarge)
            return { .damage = "The reel is too large." };
        statement.Require(line.find('\0') == line.npos);
        Take(keyword, statement, reel);
        if (!statement.IsSoundAndSpent())
            return { .damage = "Line " + std::to_string(number) + " of the reel is wrong." };
    }
    return reel.width != 0 && reel.frames.empty() ? Reel { .damage = "The reel has no frame." } : reel;
}
