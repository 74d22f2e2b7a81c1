#include "kest/lessons/files/lessonfile.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/lessons/richtext/pages.h"

using RichTextFile = Classroom;

TEST(RichTextFonts, AreScaledToWholePoints)
{
    constexpr struct {
        const char* text;
        double factor;
        const char* scaled;
    } cases[] = {
        { R"(\fs26 a\fs24 b)", 1.25, R"(\fs32 a\fs30 b)" },
        { R"(\fs22)", 0.75, R"(\fs16)" },
        { R"(\fs21 )", 1.1, R"(\fs24 )" },
        { R"(\fs21 )", 1, R"(\fs21 )" },
        { R"(\fs20 )", 0.05, R"(\fs2 )" },
        { R"(\fs+20\par)", 2, R"(\fs40\par)" },
        { R"(\fswiss\fs-4\fs0\fs)", 2, R"(\fswiss\fs-4\fs0\fs)" },
        { R"(\fs100000099)", 2, R"(\fs200000099)" },
    };
    for (const auto& [text, factor, scaled] : cases) {
        YLPE_RTextEvData record = { .pages = { {}, { text } } };
        YLPE_RTextScaleFontSize(record, factor);
        EXPECT_EQ(record.pages[1].text, scaled);
    }
}

TEST_F(RichTextFile, KeepsEveryPageAlsoBehindOneWithoutText)
{
    Load(RichText(
             Page("one", "LEFT='1' RIGHT='2' TOP='3' BOTTOM='4' PAGESIZE='2'") + "<RTEXT.PAGE/>" + Page("3"),
             "STYLE='2' IS_FRAME='0'")
        + Turn(2));
    ExpectSavedWhole();
    const auto& text = lesson.segments[0].events[0].As<YLPE_RTextEvData>();
    ASSERT_EQ(text.pages.size(), 3u);
    EXPECT_NE(ReadWholeFile(lessons + "/saved.xlp")
                  ->find("PAGESIZE=\"" + std::to_string(text.pages[0].text.size() + 1)),
        std::string::npos);

    const std::string file = ReadWholeFile(lessons + "/saved.lpn").value();
    const int32_t head[] = { -int32_t(text.pages[0].text.size() + 1), 1, 2, 3, 4 };
    EXPECT_EQ(memcmp(file.data() + file.find("{\\rtf1") - sizeof head, head, sizeof head), 0);
    const std::string record = file.substr(file.find("3}") + 3);
    EXPECT_EQ(record[0], 2) << "the style";
    EXPECT_EQ(record[363], 1) << "no frame";
    EXPECT_EQ(record[614], char(YLPE_EventKind::richTextDisplay));
    EXPECT_EQ(record.size(), 614u + 13 + 271);
}

TEST_F(RichTextFile, IsScaledWithItsLesson)
{
    Start();
    const std::string half
        = "<LESSON WIDTH='640' HEIGHT='960'>" + Segment("a", RichText(Page("x"))) + "</LESSON>";
    ASSERT_TRUE(YLPE_LessonLoad(Write("half.xlp", half), lesson));
    const auto& text = lesson.segments[0].events[0].As<YLPE_RTextEvData>();
    EXPECT_TRUE(text.pages[0].text.ends_with("\\fs120 x}"));
    EXPECT_EQ(text.rect, (LessonRect { 200, 100, 600, 120 }));
}

TEST_F(RichTextFile, ADamagedOneIsRefusedOrCanBeSavedAgain)
{
    Load(RichText(Page("one") + Page("two")));
    ASSERT_TRUE(YLPE_LessonSave(lessons + "/whole.lpn", lesson));
    const std::string whole = ReadWholeFile(lessons + "/whole.lpn").value();
    const size_t firstPage = whole.find("{\\rtf1") - 20;
    for (size_t at = firstPage; at < firstPage + 22; at++) {
        EXPECT_FALSE(YLPE_LessonLoad(Write("cut.lpn", whole.substr(0, at)), lesson, loadQuietly));
        for (const char byte : { '\0', '\x80' }) {
            if (YLPE_LessonLoad(
                    Write("bad.lpn", std::string(whole).replace(at, 1, 1, byte)), lesson, loadQuietly)) {
                EXPECT_TRUE(YLPE_LessonSave(lessons + "/again.lpn", lesson)) << at;
            }
        }
    }
    YLPE_LessonLoad(Write("cut.lpn", whole.substr(0, firstPage + 30)), lesson);
    EXPECT_NE(Boxes().at(0).find("Error reading a text string for the Rich Text event"), std::string::npos);
}
