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

// Rounds half away from zero; -1 on overflow.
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

int MultiByteToWideChar(UINT codePage, DWORD, LPCSTR text, int length, LPWSTR buffer, int size)
{
    if (codePage != CP_ACP || !text || length == 0) {
        SetLastError(ERROR_INVALID_PARAMETER);
        return 0;
    }
    if (length < 0)
        length = int(std::string_view(text).size()) + 1;
    if (size != 0 && size < length) {
        SetLastError(ERROR_INSUFFICIENT_BUFFER);
        return 0;
    }
    for (int i = 0; size != 0 && i < length; i++)
        buffer[i] = Layer::ToUnicode(text[i]);
    return length;
}
