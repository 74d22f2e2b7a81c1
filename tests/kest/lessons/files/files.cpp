#include "kest/lessons/events/media/graphics.h"
#include "kest/lessons/events/richtext/richtext.h"
#include "kest/lessons/events/show/area.h"
#include "kest/lessons/events/show/bitmap.h"
#include "kest/lessons/events/show/pointer.h"
#include "kest/lessons/events/show/text.h"
#include "kest/lessons/files/forms.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/expression.h"
#include "kest/lessons/model/paths.h"
#include "tests/kest/lessons/classroom.h"

#include <random>

using namespace std::string_literals;

class Files : public Classroom {
protected:
    void SetUp() override { Start(); }

    std::string Refusal(const std::string& name, const std::string& content)
    {
        EXPECT_FALSE(YLPE_LessonLoad(Write(name, content), lesson));
        const Texts boxes = Boxes();
        return boxes.size() == 1 ? boxes[0].substr(boxes[0].find(name) + name.size() + 1) : "no single box";
    }

    // Each kind by itself, and the starter lessons for what the kinds hold.
    std::vector<YLPE_Lesson> Samples()
    {
        std::vector<YLPE_Lesson> samples;
        for (const EventKind* kind : EventKinds())
            samples.push_back({ .segments = { { .events = { MakeEvent(*kind) } } } });
        for (const auto& entry : std::filesystem::directory_iterator(lessons)) {
            if (entry.path().extension() == ".xlp") {
                EXPECT_TRUE(YLPE_LessonLoad(entry.path(), samples.emplace_back()));
            }
        }
        return samples;
    }

    void ExpectKept(YLPE_Lesson& taken)
    {
        std::string binary, xml;
        YLPE_Lesson again, xmlAgain;
        EXPECT_EQ(WriteLpn(binary, lessons, taken), "");
        EXPECT_EQ(ReadLpn(binary, lessons, again), "");
        EXPECT_EQ(WriteXlp(xml, lessons, taken), "");
        EXPECT_EQ(ReadXlp(xml, lessons, xmlAgain), "");
    }

    // The same damage in every run; --gtest_shuffle brings other ones.
    size_t Below(size_t limit) { return chance() % limit; }
    std::mt19937 chance
        = std::mt19937(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0);
};

TEST_F(Files, ADamagedCopyIsRefusedOrIsALessonThatCanBeKept)
{
    const int32_t numbers[] = { -1, 0, 1, 2, 255, 256, 5000, 65'536, INT32_MAX, INT32_MIN };
    const char* const values[]
        = { "", "-1", "0", "2", "255", "256", "99999", "2147483648", "x", "1e9", "&#1;", "..\\..", "nan" };
    size_t refused = 0, taken = 0;
    auto judge = [&](const std::string& error, YLPE_Lesson& loaded) {
        (error.empty() ? taken : refused)++;
        if (error.empty() && loaded.IsAtDesignSize())
            ExpectKept(loaded);
    };
    for (YLPE_Lesson& sample : Samples()) {
        std::string binary, xml;
        ASSERT_EQ(WriteLpn(binary, lessons, sample) + WriteXlp(xml, lessons, sample), "");
        std::vector<size_t> told; // most bytes only fill up a text
        for (size_t at = 0; at + 4 <= binary.size(); at++) {
            if (binary.find_first_not_of('\0', at - std::min<size_t>(at, 12)) < at + 4)
                told.push_back(at);
        }
        for (int round = 0; round < 25; round++) {
            std::string damaged = binary;
            const int32_t number = numbers[Below(std::size(numbers))];
            memcpy(&damaged[told[Below(told.size())]], &number, round % 2 ? 4 : 1);
            YLPE_Lesson fromBinary, fromXml;
            judge(ReadLpn(damaged, lessons, fromBinary), fromBinary);

            damaged = xml;
            const size_t value = xml.rfind("=\"", 20 + Below(xml.size())) + 2;
            if (round % 5 == 0)
                damaged.erase(value, Below(200));
            else
                damaged.replace(value, xml.find('"', value) - value, values[Below(std::size(values))]);
            judge(ReadXlp(damaged, lessons, fromXml), fromXml);
        }
    }
    EXPECT_GT(refused, 300);
    EXPECT_GT(taken, 300);
}

TEST_F(Files, TheRefusalSaysWhyAndTheOpenLessonStays)
{
    auto inSegment
        = [](const std::string& events) { return "<LESSON>" + Segment("s", events) + "</LESSON>"; };
    std::string nested = Event("<EVENT.RETURN/>");
    for (int level = 0; level < 2000; level++)
        nested = Event("<EVENT.MONITOR>" + nested + "</EVENT.MONITOR>");
    const std::pair<std::string, const char*> cases[] = {
        { "<LESSON>\n<SEGMENT>\n</LESSON>", "Start-end tags mismatch in line 3" },
        { "<HTML/>", "It is no lesson file" },
        { "<LESSON WIDTH='0'/>", "Error reading the design size" },
        { inSegment("\n\n" + Event("<EVENT.UNHEARD/>")),
            "Error reading the event type\nSegment s, event 1, line 4" },
        { inSegment(Event("<EVENT.RETURN/>", "ID='4'") + '\n' + Event("<EVENT.JUMP/>", "ID='4'")),
            "Two events have the id 4: give one of them another\nSegment s, Jump[4], line 4" },
        { inSegment(Say("first") + Event("<EVENT.HELP/>")),
            "Error reading the events\nSegment s, event 2, line 3" },
        { inSegment(Event("<EVENT.SNAPSHOT FILENAME='" + std::string(255, 'x') + "'/>", "ID='7'")),
            "Error reading the Snapshot event structure\nSegment s, Snapshot[7], line 2" },
        { inSegment(Event("<EVENT.AREA><LOCATION X='99999'/><SIZE WIDTH='99999' HEIGHT='9'/></EVENT.AREA>")),
            "Error reading the Area points\nSegment s, event 1, line 2" },
        { inSegment(nested), "Error reading the event type\nSegment s, event 1, line 2" },
    };
    Load(Say("open"));
    for (const auto& [content, why] : cases)
        EXPECT_EQ(Refusal("bad.xlp", content), why);
    EXPECT_EQ(Refusal("bad.lpn", "QXVLPEv1.0\x86"), "It was written by a newer version of the program");
    std::filesystem::remove(folder + "/vxmldll.dll");
    EXPECT_EQ(Refusal("good.xlp", "<LESSON/>"), "XML lessons need the file vxmldll.dll");
    EXPECT_EQ(NameOf(lesson.fileName), "edited.xlp");
}

TEST_F(Files, ALessonMayHaveLongTextsButNotMillionsOfParts)
{
    Load(Event("<EVENT.RTEXT/>"));
    lesson.segments[0].events[0].As<YLPE_RTextEvData>().pages.assign(3, { std::string(11'000'000, 'x') });
    EXPECT_TRUE(YLPE_LessonSave(lessons + "/large.xlp", lesson));
    EXPECT_TRUE(YLPE_LessonLoad(lessons + "/large.xlp", lesson));
    std::string parts = "<LESSON>";
    while (parts.size() < 33'000'000)
        parts += "<a/>";
    EXPECT_EQ(Refusal("bad.xlp", parts + "</LESSON>"), "The lesson is too large");
}

TEST_F(Files, AnUnforeseenLookCostsNobodyTheLesson)
{
    const std::string page
        = "<RTEXT.PAGES><RTEXT.PAGE><DESCRIPTION>{\\rtf1 x}</DESCRIPTION></RTEXT.PAGE></RTEXT.PAGES>";
    Play(
        Event("<EVENT.TEXT STYLE='7'><TEXTSTRUCT><DESCRIPTION>styled</DESCRIPTION></TEXTSTRUCT></EVENT.TEXT>")
        + Event("<EVENT.RTEXT STYLE='7'>" + page + "</EVENT.RTEXT>")
        + Event("<EVENT.GRAPHICS><GRAPHIC.EFFECT SHOWTYPE='9' HIDETYPE='1'/></EVENT.GRAPHICS>")
        + Event("<EVENT.RTEXT><TEXTSTRUCT ALIGNMENT='3'/>" + page + "</EVENT.RTEXT>")
        + Event("<EVENT.TEXT><TEXTSTRUCT "
                "ALIGNMENT='3'><DESCRIPTION>aligned</DESCRIPTION></TEXTSTRUCT></EVENT.TEXT>")
        + Say("end"));
    Frames(6);
    EXPECT_EQ(Said(), (Texts { "aligned", "end" }));
    EXPECT_EQ(Boxes(), (Texts { "Can't create Test Event window", "No image file was defined" }));
    lesson = Played().lesson;
    LinkLesson(lesson);
    const auto& picture = lesson.segments[0].events[2].As<YLPE_GraphicsEvData>();
    EXPECT_TRUE(picture.showType == noEffect && picture.hideType == noEffect);
    ExpectSavedWhole();
}

static std::string Words(std::initializer_list<int32_t> words)
{
    return { reinterpret_cast<const char*>(words.begin()), 4 * words.size() };
}

TEST_F(Files, OlderVersionsLackTheWindowsAndTheAreasPoints)
{
    for (const char version : { 123, 124, 132 }) {
        const std::string window = version == 123 ? "" : Words({ 0x1234 });
        const std::string head = "QXVLPEv1.0"s + version + Words({ 640, 480 }) + std::string(255, '\0')
            + Words({ 0, 1, 0, 0, 2 });
        const std::string area = '\x08' + Words({ 1, 0, 0, 0xFF }) + '\3' + Words({ 10, 20, 30, 40 }) + '\1';
        const std::string pointer = '\x09' + Words({ 2, 0, 0 }) + '\5' + Words({ 50, 60, 0, 0 }) + '\1';
        ASSERT_TRUE(YLPE_LessonLoad(Write("old.lpn", head + area + window + pointer + window), lesson))
            << testing::PrintToString(Boxes());
        const EventList& events = lesson.segments[0].events;
        const auto& points = events[0].As<YLPE_AreaEvData>().points;
        ASSERT_EQ(points.size(), 4);
        EXPECT_EQ(std::pair(points[2].x, points[2].y), std::pair(80, 120)) << "at twice its design size";
        EXPECT_EQ(events[1].As<YLPE_PointerEvData>().rect, (LessonRect { 100, 120, 0, 0 }));
    }
    EXPECT_FALSE(YLPE_LessonSave(lessons + "/old.lpn", lesson));
}

TEST_F(Files, EveryLetterOfATextLasts)
{
    std::string letters = " \r\n";
    for (int code = 1; code < 256; code++) {
        if (code != '\r' && code != '\n')
            letters += char(code);
    }
    auto text = [&]() -> std::string& { return lesson.segments[0].events[0].As<YLPE_TextEvData>().text; };
    Load(Say(""));
    text() = letters + "]]> \r\n";
    lesson.parameters = { { .name = "p", .value = letters.substr(2) } };
    ExpectSavedWhole();
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/saved.xlp", lesson));
    EXPECT_EQ(text(), letters + "]]> \r\n");

    for (const char* byHand :
        { "270\xC2\xB0 &lt;", "270\xB0 &lt;", "270&#176;<!-- true --> <![CDATA[<]]>x" }) {
        Load(Say(byHand));
        EXPECT_TRUE(text().starts_with("270°") && text().find('<') != std::string::npos) << text();
    }
}

TEST_F(Files, FileNamesFollowALessonThatIsMovedWithItsFolder)
{
    Load(Event("<EVENT.SNAPSHOT FILENAME='start/here.snp'/>"));
    std::filesystem::create_directories(lessons + "/below");
    ASSERT_TRUE(YLPE_LessonSave(lessons + "/below/moved.xlp", lesson));
    EXPECT_NE(
        ReadWholeFile(lessons + "/below/moved.xlp")->find("\"..\\start\\here.snp\""), std::string::npos);
}

// Saved in the user's own folder, and put back beside its pictures.
TEST_F(Files, ALessonThatComesToItsPicturesFindsThem)
{
    std::filesystem::create_directories(lessons + "/pictures");
    std::filesystem::create_directories(lessons + "/elsewhere/mine");
    Write("pictures/a.bmp", "BM");
    Load(Event("<EVENT.BITMAP FILENAME='pictures/a.bmp'/>") + Event("<EVENT.BITMAP FILENAME='gone.bmp'/>"));
    const std::string saved = lessons + "/elsewhere/mine/a.lpn", moved = lessons + "/a.lpn";
    ASSERT_TRUE(YLPE_LessonSave(saved, lesson));
    std::filesystem::rename(saved, moved);
    ASSERT_TRUE(YLPE_LessonLoad(moved, lesson));
    engine.lesson = &lesson;
    const auto file
        = [&](int event) { return lesson.segments[0].events[event].As<YLPE_BitmapEvData>().fileName; };
    EXPECT_TRUE(IsSameFile(MediaFile(file(0)), lessons + "/pictures/a.bmp"));
    EXPECT_EQ(MediaFile(file(1)), file(1));
    engine.lesson = nullptr;

    ASSERT_TRUE(YLPE_LessonSave(lessons + "/again.xlp", lesson));
    const std::string text = ReadWholeFile(lessons + "/again.xlp").value();
    for (const char* kept : { "\"..\\..\\pictures\\a.bmp\"", "\"..\\..\\gone.bmp\"" })
        EXPECT_NE(text.find(kept), text.npos) << text;
}

// A copy of a starter lesson in the user's folder, after the program it came from has been replaced.
TEST_F(Files, ACopiedLessonFindsTheProgramsPicturesWhereTheProgramIsNow)
{
    const std::string program = std::filesystem::path(folder).filename();
    Write("a.bmp", "BM");
    const auto loaded = [&](const std::string& name) {
        Load(Event("<EVENT.BITMAP FILENAME='" + name + "'/>"));
        return lesson.segments[0].events[0].As<YLPE_BitmapEvData>().fileName;
    };
    EXPECT_TRUE(IsSameFile(loaded("..\\old\\" + program + "\\lessons\\a.bmp"), lessons + "/a.bmp"));
    EXPECT_TRUE(
        loaded("..\\old\\" + program + "\\lessons\\b.bmp").ends_with("old\\" + program + "\\lessons\\b.bmp"));
    EXPECT_TRUE(loaded("..\\old\\course\\lessons\\a.bmp").ends_with("old\\course\\lessons\\a.bmp"));

    const std::string own = "mine/" + program + "/lessons/";
    std::filesystem::create_directories(lessons + "/" + own);
    WriteLesson(own + "own.xlp", Event("<EVENT.BITMAP FILENAME='a.bmp'/>"));
    ASSERT_TRUE(YLPE_LessonLoad(lessons + "/" + own + "own.xlp", lesson));
    EXPECT_TRUE(IsSameFile(
        lesson.segments[0].events[0].As<YLPE_BitmapEvData>().fileName, lessons + "/" + own + "a.bmp"));
}

// A course is written in one form and handed out in the other, where the first one's files are missing.
TEST_F(Files, AJumpInXmlNamesTheXmlFormOfItsTarget)
{
    Write("old.lpn", "");
    for (const char* target : { "Old.lpn", "Old.xlp", "Old.LPN" }) { // a web server minds the capital
        Load(Event("<EVENT.JUMP SEGMENTID='far' FILENAME='"s + target + "'/>"));
        ASSERT_TRUE(YLPE_LessonSave(lessons + "/saved.xlp", lesson));
        EXPECT_NE(ReadWholeFile(lessons + "/saved.xlp")->find("\"Old.xlp\""), std::string::npos) << target;
    }
}

TEST_F(Files, OkInAnUntouchedDialogChangesNothing)
{
    const std::string name = " FILENAME='" + std::string(250, 'x') + "'/>";
    for (const std::string& element : { "<EVENT.BITMAP" + name, "<EVENT.GRAPHICS" + name,
             "<EVENT.ANIMATION" + name, "<EVENT.AUDIO" + name, "<EVENT.VIDEO" + name, "<EVENT.JUMP" + name,
             "<EVENT.MENU><MENU.BACKGROUND TYPE='3'/></EVENT.MENU>"s }) {
        YLPE_Event& event = Load(Event(element)).segments[0].events[0];
        std::string before, after;
        EXPECT_EQ(WriteLpn(before, lessons, lesson), "");
        Edit(event);
        EXPECT_TRUE(EndEdit());
        EXPECT_EQ(WriteLpn(after, lessons, lesson), "");
        EXPECT_TRUE(before == after) << element;
    }
}

TEST_F(Files, OnlyWhatIsNotTheLessonsCountsAsMore)
{
    for (const auto& entry : std::filesystem::directory_iterator(lessons)) {
        if (entry.path().extension() != ".xlp")
            continue;
        std::string text = *ReadWholeFile(entry.path());
        for (size_t at; (at = text.find("<!--")) != text.npos;)
            text.erase(at, text.find("-->", at) + 3 - at);
        EXPECT_FALSE(HasMoreThanLesson(Write("plain.xlp", text))) << entry.path();
        for (const char* more : { "<!-- note -->", "<AUTHOR NAME='me'/>" })
            EXPECT_TRUE(
                HasMoreThanLesson(Write("more.xlp", std::string(text).insert(text.find("</LESSON>"), more))));
    }
    const std::string states
        = Event("<EVENT.MONITOR IS_ACTIVE='0' TIME='0'/>") + Event("<EVENT.FLASH IS_PAUSE='0'/>");
    EXPECT_FALSE(HasMoreThanLesson(WriteLesson("states.xlp", states)));
}

TEST_F(Files, AnyHeapOfSignsIsAnExpressionOrHasAnErrorText)
{
    const char* const pieces[] = { "(", ")", "!", "-", "+", "*", "/", "=", "<", "&", "|", "\"", " ", "1", "0",
        ".", "1e308", "n", "s", "A", "B", "C", "\"t\"", "\xE4" };
    const YLPE_Lesson owner { .parameters = { { "n", "", 0, "4" }, { "s", "", 1, "ab" } } };
    const YLPE_TrigComp components[] = { { .variable = 0 }, { .parameter = "s" }, { .parameter = "gone" } };
    int sound = 0;
    for (int round = 0; round < 50'000; round++) {
        std::string text;
        for (size_t count = Below(9); count > 0; count--)
            text += pieces[Below(std::size(pieces))];
        Expression expression;
        if (!expression.Parse(text, owner, components).empty())
            continue;
        sound++;
        const std::string error = expression.Evaluate();
        EXPECT_TRUE(error.empty() || error == "Division by zero") << text;
    }
    EXPECT_GT(sound, 1000);
    for (const char sign : { '(', '!' })
        EXPECT_EQ(
            Expression().Parse(std::string(4998, sign) + '1', owner), "The expression is nested too deeply");
}
