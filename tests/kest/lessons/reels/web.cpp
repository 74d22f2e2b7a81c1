// Lessons from a web address.
#include "kest/lessons/files/fetching.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/model/paths.h"
#include "kest/main/core/snapfile.h"
#include "tests/kest/lessons/reels/reels.h"
#include "tests/webserver.h"

#include <algorithm>
#include <filesystem>
#include <openfile.h>
#include <utility>

extern "C" int RunLesson(char* lesson, char* argument);

struct WebLesson : Reels {
    static std::string Lesson(const std::string& events)
    {
        return "<LESSON>" + Segment("first", events) + "</LESSON>";
    }

    static auto FilesIn(const std::string& folder)
    {
        return std::ranges::count_if(std::filesystem::recursive_directory_iterator(folder),
            [](const auto& entry) { return entry.is_regular_file(); });
    }

    WebServer server;
};

TEST(LessonNames, AreRelativeToAnAddressAsToAFolder)
{
    const std::string folder = FolderOf("https://host/a/B/lesson.xlp?back=/x");
    const std::pair<const char*, const char*> cases[] = {
        { "Pics\\.\\50% #1.png", "https://host/a/B/Pics/50%25 %231.png" },
        { "..\\up.png", "https://host/a/up.png" },
        { "../../../../other/x.png", "https://host/other/x.png" },
        { "HTTP://other/x.png", "HTTP://other/x.png" },
        { "file:///tmp/a%20b.png", "C:\\tmp\\a b.png" },
        { "file://localhost/C:/x.png", "C:\\x.png" },
        { "file://C:\\x.png", "C:\\x.png" },
    };
    for (const auto& [name, expected] : cases)
        EXPECT_EQ(AbsoluteName(folder, name), expected);
    EXPECT_EQ(WithoutPasswords("Can't load https://me@school:p@s/s@host:80/x\nhttp://host:80/y@z"),
        "Can't load https://me@school@host:80/x\nhttp://host:80/y@z");
    EXPECT_EQ(WithoutPasswords("http://host/x.xlp?aicc_sid=s3c&AICC_URL=u\nhttp://host/?AICC_SID=s3c"),
        "http://host/x.xlp?aicc_sid=&AICC_URL=u\nhttp://host/?AICC_SID=");
}

TEST_F(WebLesson, FetchesEachFileOnceByItselfOrInACabinet)
{
    Start();
    ASSERT_EQ(SnapWriteFile("start.snp", lessons.c_str()), 0);
    const std::string main = Lesson(Event("<EVENT.SNAPSHOT FILENAME='Start.snp'/>")
        + Event("<EVENT.BITMAP FILENAME='..\\Pics\\Dot.bmp'><LOCATION X='300' Y='700'/></EVENT.BITMAP>")
        + Movie() + Event("<EVENT.JUMP FILENAME='next.xlp' SEGMENTID='first' IS_RETURN='1'/>"));
    std::string dot = BmpFile({ "g" });
    dot[2] = char(dot.size());
    server.Serve("/VOR/main.xlp", main);
    server.Serve("/VOR/Start.snp", ReadWholeFile(lessons + "/start.snp").value());
    server.Serve("/Pics/Dot.bmp", dot);
    server.Serve("/VOR/colors.cab", CabinetFile({ { "r.bmp", BmpFile({ "r" }) }, { "colors.swf", reel } }));
    Load(Segment("first", Say("arrived")));
    ASSERT_TRUE(YLPE_LessonSave(lessons + "/next.lpn", lesson));
    server.Serve("/VOR/next.lpn", ReadWholeFile(lessons + "/next.lpn").value());
    auto expectPlayed = [&](Texts requests) {
        std::string address = server.Address("/VOR/main.xlp"), argument;
        RunLesson(address.data(), argument.data());
        Frames(10);
        EXPECT_EQ(Said(), Texts { "arrived" });
        EXPECT_EQ(Color(), 'r');
        EXPECT_EQ(Color(300, 700), 'g');
        requests.insert(requests.end(),
            { "/VOR/Start.snp", "/Pics/Dot.bmp", "/VOR/colors.swf", "/VOR/colors.cab", "/VOR/next.xlp",
                "/VOR/next.cab", "/VOR/next.lpn" });
        EXPECT_EQ(server.TakeRequests(), requests);
        EXPECT_EQ(Boxes(), Texts {});
    };
    expectPlayed({ "/VOR/main.xlp" });
    server.Withdraw("/VOR/main.xlp");
    server.Serve("/VOR/main.cab", CabinetFile({ { "main.xlp", main } }));
    expectPlayed({ "/VOR/main.xlp", "/VOR/main.cab" });
    // The lessons, the snapshot and the picture; the reel's cabinet has two files, and the folder its owner's
    // lock.
    EXPECT_EQ(FilesIn(folder + "/drives/c/Download cache"), 7) << "those of the last play are gone";

    Stop();
    EXPECT_TRUE(std::filesystem::is_empty(folder + "/drives/c/Download cache"));
}

TEST_F(WebLesson, NamesNothingOnTheStudentsMachine)
{
    const std::string local = lessons + "/colors.ppt";
    const Texts lessonFiles = {
        Lesson(Slides("", local)),
        Lesson(Slides("", "C:" + local)),
        Lesson(Slides("", "file://" + local)),
        Lesson(Event("<EVENT.JUMP FILENAME='" + lessons + "/tour.xlp'/>")),
        "<LESSON DATABASE='/tmp'>" + Segment("first", Say("no")) + "</LESSON>",
        "<LESSON DATABASE='navdb'>" + Segment("first", Say("no")) + "</LESSON>",
    };
    for (const std::string& file : lessonFiles) {
        server.Serve("/nosy.xlp", file);
        PlayFile(server.Address("/nosy.xlp"));
        EXPECT_FALSE(Published().running) << file;
        EXPECT_EQ(Boxes().size(), 1) << file;
    }
}

TEST_F(WebLesson, GoesOnWithoutWhatItCannotGetAndKeepsThePasswordToItself)
{
    server.Serve("/main.xlp", Lesson(Slides() + Say("on")));
    server.Serve("/colors.cab", CabinetFile({ { "..\\..\\..\\escaped", "x" }, { "colors.ppt", reel } }));
    PlayFile(server.Address("/main.xlp", "pupil:secret@"));
    Frames(2);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_NE(server.LastHeaders().find("Authorization"), std::string::npos);
    EXPECT_EQ(Boxes(),
        (Texts { "YLPE_DrawBitmap(): The name is not valid.\r\n",
            "Unable to open " + server.Address("/colors.ppt", "pupil@") + " file" }));
    EXPECT_FALSE(std::filesystem::exists(folder + "/drives/c/escaped"));
}

TEST_F(WebLesson, FetchesAgainALessonThatWasOnlyHalfOnTheServer)
{
    const std::string jump = Event("<EVENT.JUMP FILENAME='part.xlp' SEGMENTID='first' IS_RETURN='1'/>");
    const std::string part = Lesson(Say("part"));
    server.Serve("/main.xlp", Lesson(jump + Say("try again") + jump));
    server.Serve("/part.xlp", part.substr(0, part.size() / 2));
    PlayFile(server.Address("/main.xlp"));
    Frames(2);
    EXPECT_EQ(Boxes().size(), 1);
    server.Serve("/part.xlp", part);
    ClickOk();
    Frames(2);
    EXPECT_EQ(Said(), Texts { "part" });
}

TEST_F(WebLesson, TakesNoPageOfItsServerForOneOfItsFiles)
{
    const std::string page
        = "\r\n<!DOCTYPE HTML PUBLIC '-//W3C//DTD HTML 4.01//EN'><html>Back in ten minutes";
    std::string dot = BmpFile({ "g" });
    dot[2] = char(dot.size());
    const std::string picture
        = Event("<EVENT.BITMAP FILENAME='dot.bmp'><LOCATION X='300' Y='700'/></EVENT.BITMAP>");
    server.Serve("/main.xlp", Lesson(Movie() + picture + Say("try again") + picture + Say("on")));
    server.Serve("/colors.swf", page);
    server.Serve("/colors.cab", CabinetFile({ { "r.bmp", BmpFile({ "r" }) }, { "colors.swf", reel } }));
    server.Serve("/dot.bmp", page);
    PlayFile(server.Address("/main.xlp"));
    Frames(5);
    EXPECT_EQ(Color(), 'r') << "the page said that it lies in its cabinet only";
    EXPECT_EQ(Boxes(), Texts { "Can't load the file " + server.Address("/dot.bmp") });
    server.Serve("/dot.bmp", dot);
    ClickOk();
    Frames(5);
    EXPECT_EQ(Color(300, 700), 'g');
}

TEST_F(WebLesson, WhoCancelsOneFileWaitsForNoOtherOfTheLesson)
{
    const std::string picture = Event("<EVENT.BITMAP FILENAME='slow.bmp'/>");
    server.Serve("/main.xlp", Lesson(picture + picture + Slides() + Say("on")));
    std::filesystem::remove(folder + "/netfetch.dll");
    std::filesystem::create_symlink(TEST_NETFETCH, folder + "/netfetch.dll");
    Start();
    for (const int times : { 1, 2 }) {
        PlayFile(server.Address("/main.xlp"));
        Frames(5);
        EXPECT_EQ(Said(), Texts { "on" });
        EXPECT_EQ(Boxes().size(), 3);
        EXPECT_EQ(netfetch.Find<int()>("Cancelled")(), times);
    }
}

TEST_F(WebLesson, WaitsOnceForAServerThatDoesNotAnswer)
{
    server.Serve("/main.xlp",
        Lesson(Event("<EVENT.BITMAP FILENAME='silent.bmp'/>")
            + Event("<EVENT.JUMP FILENAME='silent.xlp' SEGMENTID='first' IS_RETURN='1'/>") + Say("on")));
    std::filesystem::remove(folder + "/netfetch.dll");
    std::filesystem::create_symlink(TEST_NETFETCH, folder + "/netfetch.dll");
    PlayFile(server.Address("/main.xlp"));
    Frames(5);
    EXPECT_EQ(Said(), Texts { "on" });
    EXPECT_EQ(Boxes().size(), 2);
    EXPECT_EQ(netfetch.Find<int()>("Unanswered")(), 2) << "no cabinet and no other form is asked for";
}

TEST_F(WebLesson, WhoHasCancelledOneFileStillGetsTheLaterOnes)
{
    const std::string picture = Event("<EVENT.BITMAP FILENAME='slow.bmp'/>");
    server.Serve("/main.xlp",
        Lesson(picture + picture + Event("<EVENT.PAUSE VALUE='1000'/>") + picture
            + Event("<EVENT.PAUSE VALUE='1000'/>") + picture));
    std::filesystem::remove(folder + "/netfetch.dll");
    std::filesystem::create_symlink(TEST_NETFETCH, folder + "/netfetch.dll");
    PlayFile(server.Address("/main.xlp"));
    Frames(5);
    EXPECT_EQ(netfetch.Find<int()>("Cancelled")(), 1);
    Frames(24);
    EXPECT_EQ(netfetch.Find<int()>("Cancelled")(), 3) << "as in a slide show";
}

TEST_F(WebLesson, PlaysMoreFilmsThanTheCacheHolds)
{
    Start();
    for (const char* name : { "/1.avi", "/2.avi", "/3.avi" })
        server.Serve(name, name);
    auto fetch = [&](const char* name) {
        const std::string file = LocalLessonFile(server.Address(name));
        EXPECT_EQ(ReadWholeFile(file).value_or("nothing").substr(0, 6), name);
        return file;
    };
    auto grow = [](const std::string& path) {
        const FilePointer file = OpenFilePath(path, "r+b");
        fseek(file.get(), 400'000'000, SEEK_SET);
        fputc(0, file.get());
    };
    const std::string first = fetch("/1.avi");
    grow(first);
    const std::string second = fetch("/2.avi");
    grow(second);
    fetch("/3.avi");
    EXPECT_FALSE(OpenFilePath(first, "rb"));
    EXPECT_TRUE(OpenFilePath(second, "rb"));
    fetch("/1.avi");
    ForgetDownloads();
}

TEST_F(WebLesson, ALocalCabinetNeedsTheLibraryToo)
{
    Write("packed.cab", CabinetFile({ { "inside.xlp", Lesson(Say("unpacked")) } }));
    PlayFile("file://" + lessons + "/packed.cab");
    EXPECT_EQ(Said(), Texts { "unpacked" });

    Stop();
    std::filesystem::remove(folder + "/netfetch.dll");
    PlayFile("packed.cab");
    EXPECT_EQ(Boxes().at(0), "Fatal Error: boxunpack.dll not found!\n");
}

TEST_F(WebLesson, CannotReachALocalFilmThroughAnAddress)
{
    std::string address = server.Address("");
    for (int step = 0; step < 20; step++)
        address += "/..";
    address += PROGRAM_FOLDER "/data/lessons/vor/approach.avi";
    server.Serve(
        "/main.xlp", Lesson(Event("<EVENT.VIDEO IS_WAIT='1' FILENAME='" + address + "'/>") + Say("on")));
    PlayFile(server.Address("/main.xlp"));
    Frames(2);
    EXPECT_EQ(Boxes(), Texts { "Can't load the file " + address });
    EXPECT_EQ(Said(), Texts { "on" });
}

TEST_F(WebLesson, CannotHideFromTheQuestionWhatItWants)
{
    const std::string disguise = "/harm.jar?@school.example/manual.pdf", wide(60, 'W');
    server.Serve(disguise, "harm");
    server.Serve("/manual.cab", CabinetFile({ { "harm.jar", "harm" } }));
    const std::pair<std::string, std::string> cases[] = {
        { "FILENAME='/bin/sh' COMMANDLINE='-c echo http://a:b;harm;@c'",
            "C:\\bin\\sh -c echo http://a:b;harm;@c" },
        { "FILENAME='/bin/sh' COMMANDLINE='-c true&#10;&#10;harm'", "C:\\bin\\sh -c true<0A><0A>harm" },
        { "COMMANDLINE='" + server.Address(disguise, "a:b@") + "'",
            "harm.jar from " + server.Address(disguise) },
        { "FILENAME='/bin/sh' COMMANDLINE='" + wide + wide + ";harm'", wide + '\n' + wide + "\n;harm" },
        { "COMMANDLINE='manual.pdf'", "harm.jar from " + server.Address("/manual.pdf") },
    };
    Start();
    Layer::AnswerBoxes(IDNO);
    for (const auto& [attributes, shown] : cases) {
        server.Serve("/main.xlp", Lesson(Event("<EVENT.RUNEXE TYPE='1' " + attributes + "/>")));
        PlayFile(server.Address("/main.xlp", "pupil:secret@"));
        const std::string question = Boxes().at(0);
        EXPECT_NE(question.find(shown + "\n\n"), question.npos) << question;
        EXPECT_EQ(question.find("secret"), question.npos);
    }
}

// Its own keys begin it again, and so does its menu.
TEST_F(WebLesson, DoesNotAskUntilItHearsAYes)
{
    const std::string wish = Event("<EVENT.RUNEXE TYPE='1' FILENAME='/bin/true'/>"),
                      replay = Event("<EVENT.KEYSEQUENCE SPEED='255'><KEYSTROKE PANEL='TIMTLB' "
                                     "HOTSPOT='TBRPLY'/></EVENT.KEYSEQUENCE>"),
                      menu = Event("<EVENT.LESSONMENU FILENAME='main.xlp'/>");
    Start();
    for (const std::string& circle : { menu, replay + Say("on") }) {
        server.Serve("/main.xlp", Lesson(wish + circle));
        PlayFile(server.Address("/main.xlp"));
        server.TakeRequests();
        Layer::AnswerBoxes(IDNO);
        Frames(100);
        EXPECT_GT(server.TakeRequests().size(), 2) << "it has begun again";
        EXPECT_EQ(Boxes().size(), 1);
        Press("TIMTLB", "TBEXIT");
    }
}
