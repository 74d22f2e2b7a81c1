#include "tests/kest/display/maintenance/screentext.h"

#include "kest/display/draw/text.h"

static std::mutex lock;
static std::string* reader;

extern "C" void __real__ZN4Font10DrawStringEPKcR12TextRenderer(Font*, const char*, TextRenderer&);

extern "C" void __wrap__ZN4Font10DrawStringEPKcR12TextRenderer(
    Font* font, const char* text, TextRenderer& renderer)
{
    if (std::lock_guard guard(lock); reader && *text)
        reader->append(text).push_back('|');
    __real__ZN4Font10DrawStringEPKcR12TextRenderer(font, text, renderer);
}

static void ReadInto(std::string* text)
{
    std::lock_guard guard(lock);
    reader = text;
}

std::string ScreenText(Technician& pfd)
{
    std::string text;
    ReadInto(&text);
    pfd.Wait(50);
    ReadInto(nullptr);
    return text;
}

testing::AssertionResult Shows(Technician& pfd, const std::string& text)
{
    std::string screen = ScreenText(pfd);
    return testing::AssertionResult(screen.find(text) != screen.npos) << screen;
}
