#include <cstdlib>
#include <layertest.h>
#include <mutex>
#include <winbase.h>

#include "platform/base/codepage.h"

namespace Layer {

struct DebugOutput {
    std::mutex lock;
    std::function<void(const std::string&)> listener;
};

static DebugOutput& Output()
{
    static DebugOutput& output = *new DebugOutput;
    return output;
}

void HearDebugOutput(std::function<void(const std::string&)> listener)
{
    std::lock_guard guard(Output().lock);
    Output().listener.swap(listener);
}

}

using namespace Layer;

// For whoever debugs: LAYER_DEBUG=1 shows it on the terminal.
void OutputDebugStringA(LPCSTR text)
{
    static const bool shown = getenv("LAYER_DEBUG") != nullptr;
    if (!text)
        return;
    if (shown)
        fputs(ToUtf8(text).c_str(), stderr);
    std::function<void(const std::string&)> listener;
    {
        std::lock_guard guard(Output().lock);
        listener = Output().listener;
    }
    if (listener)
        listener(text);
}
