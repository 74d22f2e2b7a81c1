#include "kest/VIWIN/helpers.h"

#include "kest/VIWIN/mappedfile.h"
#include "kest/VIWIN/stopwatch.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>

#include <filesystem>

TEST(Helpers, TakePathsAndTextsApart)
{
    EXPECT_EQ(SplitPathDirName("c:\\panels\\main.ibs"), "c:\\panels\\");
    EXPECT_EQ(SplitPathFileName("c:\\panels\\main.ibs"), "main.ibs");
    EXPECT_EQ(SplitPathDirName("main.ibs"), "");

    std::string text = "  \t\xC4rger zwei \r\n";
    TrimLeadingNonPrintable(text);
    EXPECT_EQ(text, "\xC4rger zwei \r\n");
    TrimTrailingNonPrintable(text);
    EXPECT_EQ(text, "\xC4rger zwei");
    text = "   ";
    TrimTrailingNonPrintable(text);
    EXPECT_EQ(text, "");
}

TEST(Stopwatch, TellsTheTimeInWords)
{
    Layer::StopClock();
    std::string heard;
    Layer::HearDebugOutput([&](const std::string& text) { heard += text; });
    Stopwatch watch;
    for (int ms : { 58'999, 125'999 }) {
        watch.Start();
        Layer::Advance(ms);
        watch.Stop();
        watch.TraceElapsed("panels");
    }
    watch.TraceElapsed();
    Layer::HearDebugOutput({});
    EXPECT_EQ(heard, "panels 58 sec\n*** panels 2 min(s) and 5 sec(s)\n*** 2 min(s) and 5 sec(s)\n");
    watch.ShowElapsed("panels");
    EXPECT_EQ(Layer::TakeShownBoxes().back().text, "panels 2 min(s) and 5 sec(s)");
}

TEST(MappedFile, ChangesStayInMemory)
{
    const TemporaryFolder folder;
    const std::string name = folder + "/panel.ibs";
    ASSERT_TRUE(ReplaceWholeFile(name, "panel"));
    EXPECT_EQ(GetFileSizeByName(name), 5u);
    MappedFile file;
    char* base = file.Open(name);
    ASSERT_TRUE(base);
    EXPECT_EQ(file.GetSize(), 5u);
    base[0] = 'P';
    EXPECT_EQ(ReadWholeFile(name), "panel");
    std::filesystem::remove(name);
    EXPECT_FALSE(file.Open(name));
    EXPECT_EQ(GetFileSizeByName(name), 0u);
}

TEST(MappedFile, AWritableOneIsMadeAnew)
{
    const TemporaryFolder folder;
    const std::string name = folder + "/out.bin";
    ASSERT_TRUE(ReplaceWholeFile(name, "old"));
    MappedFile file;
    char* base = file.Open(name, true);
    ASSERT_TRUE(base);
    base[0] = 'N';
    file.SetSize(1);
    file.Unmap();
    char start[3];
    ASSERT_EQ(fread(start, 1, 3, OpenFilePath(name, "rb").get()), 3u);
    EXPECT_EQ(std::string(start, 3), std::string("N\0\0", 3));
}

TEST(Helpers, ShowTheLastErrorIfThereIsOne)
{
    SetLastError(0);
    EXPECT_EQ(ShowLastErrorBox(nullptr, "Loading"), 0u);
    SetLastError(ERROR_FILE_NOT_FOUND);
    EXPECT_GT(ShowLastErrorBox(nullptr, "Loading"), 0u);
    const auto boxes = Layer::TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_EQ(boxes[0].type, UINT(MB_ICONERROR | MB_SYSTEMMODAL));
}
