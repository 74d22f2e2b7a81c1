#include <gtest/gtest.h>

#include <algorithm>
#include <windows.h>

TEST(Memory, BlocksKeepTheirSizeAndContent)
{
    HGLOBAL block = GlobalAlloc(GHND, 7);
    auto bytes = static_cast<char*>(GlobalLock(block));
    EXPECT_EQ(GlobalSize(block), 7u);
    EXPECT_EQ(std::count(bytes, bytes + 7, 0), 7);
    strcpy(bytes, "kept");
    block = GlobalReAlloc(block, 100'000, GMEM_MOVEABLE | GMEM_ZEROINIT);
    bytes = static_cast<char*>(GlobalLock(block));
    EXPECT_STREQ(bytes, "kept");
    EXPECT_EQ(std::count(bytes + 7, bytes + 100'000, 0), 100'000 - 7);
    EXPECT_EQ(GlobalFree(block), nullptr);
    EXPECT_EQ(GlobalAlloc(GPTR, SIZE_MAX), nullptr);
}

TEST(Memory, ErrorsHaveATextInMemoryOfTheirOwn)
{
    char* text;
    DWORD length = FormatMessageA(FORMAT_MESSAGE_ALLOCATE_BUFFER | FORMAT_MESSAGE_FROM_SYSTEM, nullptr,
        ERROR_FILE_NOT_FOUND, 1033, reinterpret_cast<char*>(&text), 0, nullptr);
    EXPECT_STREQ(text, "The file was not found.\r\n");
    EXPECT_EQ(length, strlen(text));
    GlobalFree(text);
}
