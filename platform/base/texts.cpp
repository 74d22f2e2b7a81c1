#include <cstdlib>
#include <winbase.h>

#include "platform/base/codepage.h"

int lstrcmpiA(LPCSTR first, LPCSTR second)
{
    if (!first || !second)
        return int(first != nullptr) - int(second != nullptr);
    while (*first && Layer::LowerCase(*first) == Layer::LowerCase(*second))
        first++, second++;
    int difference = uint8_t(Layer::LowerCase(*first)) - uint8_t(Layer::LowerCase(*second));
    return (difference > 0) - (difference < 0);
}

// Rounds half away from zero; -1 where the result has no place.
int MulDiv(int number, int numerator, int denominator)
{
    if (denominator == 0)
        return -1;
    int64_t product = int64_t { number } * numerator;
    int64_t size
        = (std::abs(product) + std::abs(int64_t { denominator }) / 2) / std::abs(int64_t { denominator });
    int64_t result = (product < 0) == (denominator < 0) ? size : -size;
    return result == int(result) ? int(result) : -1;
}
