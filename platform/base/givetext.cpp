#include "platform/base/givetext.h"

#include <cstring>

namespace Layer {

DWORD GiveText(const std::string& text, LPSTR buffer, DWORD size)
{
    if (!buffer || size <= text.size())
        return DWORD(text.size() + 1);
    memcpy(buffer, text.c_str(), text.size() + 1);
    return DWORD(text.size());
}

int CopyText(std::string_view text, LPSTR buffer, int size)
{
    if (!buffer || size <= 0)
        return 0;
    const size_t length = text.copy(buffer, size_t(size - 1));
    buffer[length] = 0;
    return int(length);
}

}
