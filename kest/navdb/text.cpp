#include "kest/navdb/text.h"

#include "kest/components/nav/novalue.h"
#include "kest/generic/include/leadingnumber.h"

#include <cstring>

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
        return float(LeadingNumber<int>(part));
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

void NDBtrimLine(char* line)
{
    size_t length = strlen(line);
    while (length > 0 && (line[length - 1] == '\r' || line[length - 1] == '\n'))
        line[--length] = 0;
}
