#include "kest/main/windows/vare/files/record.h"

#include "kest/generic/include/leadingnumber.h"

#include <cctype>

PanelRecord::PanelRecord(std::string_view line)
    : rest(line)
{
    key = Next(":,=");
    number = NumberInField(key);
}

std::string_view PanelRecord::Next(const char* separators)
{
    rest.remove_prefix(std::min(rest.find_first_not_of(separators), rest.size()));
    return Take(rest.find_first_of(separators));
}

std::string_view PanelRecord::NextWithBraces(const char* separators)
{
    rest.remove_prefix(std::min(rest.find_first_not_of(separators), rest.size()));
    size_t end = rest.find_first_of(separators), open = rest.find('{');
    while (open < end) {
        size_t close = rest.find('}', open);
        if (close == rest.npos)
            break;
        end = rest.find_first_of(separators, close);
        open = rest.find('{', close);
    }
    return Take(end);
}

std::string_view PanelRecord::Take(size_t length)
{
    std::string_view field = rest.substr(0, length);
    rest.remove_prefix(std::min(field.size() + 1, rest.size()));
    return field;
}

bool PanelRecord::Read(int& value, const char* separators)
{
    std::string_view field = Next(separators);
    if (!field.empty())
        value = ToNumber(field);
    return !field.empty();
}

bool PanelRecord::Read(double& value, const char* separators)
{
    std::string_view field = Next(separators);
    if (!field.empty())
        value = ToReal(field);
    return !field.empty();
}

bool PanelRecord::Read(float& value, const char* separators)
{
    double real = value;
    bool isThere = Read(real, separators);
    value = float(real);
    return isThere;
}

bool PanelRecord::Read(std::string& value, size_t length, const char* separators)
{
    std::string_view field = Next(separators);
    if (!field.empty())
        value = Cut(field, length);
    return !field.empty();
}

void PanelRecord::Read(Box& box, const char* separators)
{
    Read(box.x, separators) && Read(box.y, separators) && Read(box.width, separators)
        && Read(box.height, separators);
}

BracedTexts SplitBraces(std::string_view field)
{
    auto take = [&]() -> std::string_view {
        size_t open = field.find('{');
        if (open == field.npos)
            return {};
        field.remove_prefix(open + 1);
        size_t close = std::min(field.find('}'), field.size());
        std::string_view text = field.substr(0, close);
        field.remove_prefix(close);
        return text;
    };
    BracedTexts texts;
    texts.first = take();
    texts.second = take();
    texts.third = take();
    return texts;
}

int ToNumber(std::string_view text)
{
    constexpr int most = 1'000'000;
    return std::clamp(LeadingNumber<int>(text), -most, most);
}

double ToReal(std::string_view text)
{
    constexpr double most = 1e9;
    double number = LeadingNumber<double>(text);
    return std::abs(number) <= most ? number : 0;
}

int NumberInField(std::string_view field)
{
    size_t underscore = field.find('_');
    if (underscore == field.npos || underscore + 1 == field.size() || !isdigit(BYTE(field[underscore + 1])))
        return -1;
    return ToNumber(field.substr(underscore + 1));
}
