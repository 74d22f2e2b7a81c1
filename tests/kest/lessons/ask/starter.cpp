#include "kest/lessons/model/paths.h"
#include "kest/main/core/lmsbridge.h"
#include "tests/kest/lessons/ask/asking.h"

extern "C" HMODULE LoadLmsLibrary(const char* file);

static std::vector<std::string> toldToHost;
static int sessions;

static LRESULT ListenToLms(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != lmsMessage)
        return DefWindowProcA(window, message, wParam, lParam);
    const auto& call = *reinterpret_cast<LmsCall*>(lParam);
    sessions += call.name == std::string("LMSInitialize");
    if (call.name == std::string("LMSSetValue"))
        toldToHost.push_back(call.argument + std::string("=") + call.second);
    return 0;
}

class StarterLessons : public Asking {
protected:
    enum Item { tour, quiz, tuning, vor, departure, freeFlight, leave };

    static std::string Playing() { return engine.player ? NameOf(Played().lesson.fileName) : ""; }

    void OpenMenu()
    {
        Start();
        toldToHost.clear();
        sessions = 0;
        SetWindowLongA(host, GWL_WNDPROC, LONG_PTR(ListenToLms));
        Press("TIMTLB", "TBEXIT");
    }

    // Gives what the lesson says at its end.
    std::string AnswerQuiz(const std::vector<int>& given)
    {
        constexpr int right[] = { 2, 4, 1, 3, 5 }, asMenu = 3;
        ChooseItem(quiz);
        Frames(5);
        for (int question = 0; question < 5; question++) {
            Picture("quiz" + std::to_string(question));
            question == asMenu ? ChooseItem(given[question] - 1) : Answer(given[question]);
            Frames(4);
            if (given[question] == right[question])
                continue;
            Picture("quiz-explained" + std::to_string(question));
            EXPECT_EQ(Said().size(), 1) << question;
            ClickOk();
            Frames(12);
        }
        const std::string summary = Said().at(0);
        ClickOk();
        return summary;
    }
};

TEST_F(StarterLessons, EachStartsFromTheMenuAndLeadsBackToIt)
{
    OpenMenu();
    MoveTo(ItemCorner(quiz));
    Picture("lesson-menu");
    const std::pair<Item, const char*> starters[] = { { tour, "tour.xlp" }, { quiz, "quiz.xlp" },
        { tuning, "tuning.xlp" }, { vor, "vor.xlp" }, { departure, "departure.xlp" } };
    for (const auto& [item, file] : starters) {
        ASSERT_EQ(Playing(), "menu.xlp") << "before " << file;
        ChooseItem(item);
        Frames(15);
        EXPECT_EQ(Playing(), file);
        Press("TIMTLB", "TBEXIT");
        Frames(3); // the flight comes back first
    }
    ChooseItem(freeFlight);
    EXPECT_EQ(Playing(), "");
    EXPECT_EQ(Boxes(), Texts {});

    constexpr int goOn = 0, reallyLeave = 1;
    MSG message;
    for (const int answer : { goOn, reallyLeave }) {
        OpenMenu();
        ChooseItem(leave);
        Frames(5);
        ChooseItem(answer);
        Frames(5);
        EXPECT_EQ(PeekMessageA(&message, nullptr, WM_QUIT, WM_QUIT, PM_REMOVE), answer == reallyLeave);
    }
}

TEST_F(StarterLessons, TheMenuKeepsAllItsItemsOnASmallScreen)
{
    Start();
    std::string menu = ReadWholeFile(lessons + "/menu.xlp").value();
    const std::string size = R"(WIDTH="1280" HEIGHT="960")";
    Write("menu.xlp", menu.replace(menu.find(size), size.size(), R"(WIDTH="2048" HEIGHT="1536")"));
    OpenMenu();
    EXPECT_NO_THROW(ItemCorner(leave));
}

TEST_F(StarterLessons, TheMenuHasRoomForThreeMore)
{
    Start();
    std::string menu = ReadWholeFile(lessons + "/menu.xlp").value();
    const std::string item = "<MENUITEM><DESCRIPTION>Another</DESCRIPTION></MENUITEM>";
    Write("menu.xlp", menu.insert(menu.find("<MENUITEM>"), item + item + item));
    OpenMenu();
    EXPECT_NO_THROW(ItemCorner(leave + 3));
}

TEST_F(StarterLessons, TheQuizExplainsCountsAndReportsToTheHost)
{
    OpenMenu();
    EXPECT_NE(AnswerQuiz({ 1, 1, 2, 4, 3 }).find("five explanations"), std::string::npos);
    EXPECT_EQ(toldToHost, Texts { "explanations=5.000000" });
    const HWND report = Dialog("Student Report");
    EXPECT_TRUE(TextOf(report, reportText).ends_with("STUDENT SCORE = 0 (0%)\r\nMAX SCORE = 5\r\n"));
    EXPECT_GT(SendDlgItemMessageA(report, reportText, EM_GETFIRSTVISIBLELINE, 0, 0), 0)
        << "the score is seen";
    SendMessageA(report, WM_COMMAND, leaveReport, 0);
    Frames(4);
    EXPECT_EQ(Playing(), "menu.xlp");
    EXPECT_EQ(Boxes(), Texts {});
    EXPECT_EQ(sessions, 1) << "the quiz, and not the menu";
}

TEST_F(StarterLessons, TheQuizCountsWhatWasSkippedAsNotKnown)
{
    OpenMenu();
    ChooseItem(quiz);
    Frames(5);
    for (int question = 0; question < 5; question++)
        Press("TIMTLB", "TBSKIP");
    Frames(3);
    ClickOk();
    EXPECT_EQ(toldToHost, Texts { "explanations=5.000000" });
    EXPECT_TRUE(TextOf(Dialog("Student Report"), reportText).ends_with("= 0 (0%)\r\nMAX SCORE = 5\r\n"));
}

TEST_F(StarterLessons, AnLmsLibraryHearsOfTheQuizInPlaceOfTheHost)
{
    std::filesystem::create_symlink(TEST_LMS, folder + "/lms.dll");
    OpenMenu();
    const HMODULE library = LoadLmsLibrary("lms.dll");
    ASSERT_TRUE(library);
    EXPECT_NE(AnswerQuiz({ 2, 4, 1, 1, 5 }).find("one explanation."), std::string::npos);
    Picture("quiz-report");
    EXPECT_TRUE(TextOf(Dialog("Student Report"), reportText).ends_with("= 4 (80%)\r\nMAX SCORE = 5\r\n"));
    const auto valueOf = reinterpret_cast<decltype(&LMSGetValue)>(GetProcAddress(library, "LMSGetValue"));
    EXPECT_STREQ(valueOf("explanations"), "1.000000");
    EXPECT_EQ(toldToHost, Texts {});
}
