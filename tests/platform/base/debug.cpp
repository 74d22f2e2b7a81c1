#include <gtest/gtest.h>

#include <layertest.h>
#include <windows.h>

TEST(DebugOutput, ReachesTheListener)
{
    std::string heard;
    Layer::HearDebugOutput([&](const std::string& text) { heard += text; });
    OutputDebugStringA("frame 1\n");
    OutputDebugStringA(nullptr);
    Layer::HearDebugOutput({});
    OutputDebugStringA("frame 2\n");
    EXPECT_EQ(heard, "frame 1\n");
}
