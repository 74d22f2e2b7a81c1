#include "kest/navdb/text.h"

#include "kest/navdb/records.h"

#include <charconv>
#include <cmath>
#include <limits>

// std::from_chars takes neither leading blanks nor a plus sign.
static std::string_view WithoutPrefix(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
    if (text.starts_with('+'))
        text.remove_prefix(1);
    return text;
}

template <typename Number> static Number ReadNumber(std::string_view text)
{
    text = WithoutPrefix(text);
    Number value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc::result_out_of_range)
        return value;
    using Limits = std::numeric_limits<Number>;
    return text.starts_with('-') ? Limits::lowest() : Limits::max();
}

int NDBreadInteger(std::string_view text) { return ReadNumber<int>(text); }

float NDBreadNumber(std::string_view text)
{
    float value = ReadNumber<float>(text);
    return std::isfinite(value) ? value : 0; // "nan" and "inf" are numbers to the library, not to us
}

float NDBparseLatLon(std::string_view text)
{
    if (text.empty())
        return noValue;
    char hemisphere = text[0];
    bool isLatitude = hemisphere == 'N' || hemisphere == 'S';
    text.remove_prefix(1);

    auto take = [&](size_t digits) {
        std::string_view part = text.substr(0, digits);
        text.remove_prefix(part.size());
        return float(NDBreadInteger(part));
    };
    float degrees = take(isLatitude ? 2 : 3), minutes = take(2), seconds = take(2),
          hundredths = take(text.size());
    float value = hundredths / 360000 + seconds / 3600 + minutes / 60 + degrees;
    return hemisphere == 'S' || hemisphere == 'W' ? -value : value;
}

std::string NDBcleanName(std::string_view name, bool singleBlanks, bool endAtParenthesis)
{
    std::string clean;
    for (char sign : name) {
        bool isParenthesis = sign == '(' || sign == ')';
        if (isParenthesis && endAtParenthesis) {
            if (clean.ends_with(' '))
                clean.pop_back();
            break;
        }
        if (isalnum(static_cast<unsigned char>(sign)) || isParenthesis || !singleBlanks)
            clean += sign;
        else if (!clean.empty() && !clean.ends_with(' '))
            clean += ' ';
    }
    return clean;
}

std::string_view NDBtakeLine(std::string_view& text)
{
    size_t length = text.find('\n');
    std::string_view line = text.substr(0, length);
    text.remove_prefix(length == text.npos ? text.size() : length + 1);
    return line.substr(0, line.find_last_not_of('\r') + 1);
}

void NDBtrimLine(char* line)
{
    size_t length = strlen(line);
    while (length > 0 && (line[length - 1] == '\r' || line[length - 1] == '\n'))
        line[--length] = 0;
}
