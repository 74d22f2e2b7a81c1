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

}
