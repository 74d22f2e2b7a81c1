#include <programtext.h>

#include "platform/base/codepage.h"

std::string ProgramText(std::string_view stored)
{
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    if (stored.starts_with(mark))
        stored.remove_prefix(mark.size());
    return Layer::IsUtf8(stored) ? Layer::FromUtf8(stored) : std::string(stored);
}
