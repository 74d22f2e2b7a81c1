#include "platform/controls/clipboard.h"

#include <mutex>

namespace Layer {

static std::mutex lock;
static std::string& Kept()
{
    static std::string& text = *new std::string;
    return text;
}

void SetClipboardText(const std::string& text)
{
    std::lock_guard guard(lock);
    Kept() = text;
}

std::string ClipboardText()
{
    std::lock_guard guard(lock);
    return Kept();
}

}
