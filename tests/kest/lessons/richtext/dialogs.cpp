#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/events/richtext/display.h"
#include "kest/lessons/events/richtext/streams.h"
#include "tests/kest/lessons/classroom.h"
#include "tests/kest/lessons/richtext/pages.h"

enum { pageField = 106, countField, fontButton = 130, insertButton = 133, deleteButton };

class RichTextDialog : public Classroom {
protected:
    static HWND TabWith(HWND dialog, int id)
    {
        HWND tab = GetTopWindow(dialog);
        while (tab && !(IsWindowVisible(tab) && GetDlgItem(tab, id)))
            tab = GetWindow(tab, GW_HWNDNEXT);
        return tab;
    }

    static HWND OpenPagesTab(HWND dialog)
    {
        RECT tabs {};
        GetWindowRect(GetDlgItem(dialog, 103), &tabs);
        Layer::Click(tabs.left + 80, tabs.top + 10);
        return TabWith(dialog, pageField);
    }

    // Of the window that a test has opened over the cockpit's corner.
    static std::string Tested(HWND dialog)
    {
        Push(dialog, EventDialog::testButton);
        const HWND window = WindowFromPoint({ 105, 105 });
        EXPECT_FALSE(IsWindowVisible(dialog));
        const std::string text = TextOf(window, 10192);
        Layer::Click(105, 105);
        EXPECT_TRUE(IsWindowVisible(dialog));
        EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");
        return text;
    }

    RichTextDialog() { std::filesystem::remove(folder + "/notepane.dll"); } // a layer tells its text
};

TEST_F(RichTextDialog, PagesAreTypedFormattedAndGivenTheirOwnMargins)
{
    YLPE_Event& event = Load(RichText("")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Picture("richtext-general");
    Push(dialog, EventDialog::testButton);
    EXPECT_EQ(Boxes(), Texts { "No text was entered" });

    const HWND tab = OpenPagesTab(dialog);
    Click(tab, pageEditor);
    Layer::TypeText("one word");
    Layer::WaitUntilIdle();
    SendDlgItemMessageA(tab, pageEditor, EM_SETSEL, 4, 8);
    Layer::AnswerBoxes(0);
    Push(tab, fontButton);
    Choose(Dialog("Font"), 1137, 2);
    Fill(Dialog("Font"), 1152, "18");
    Choose(Dialog("Font"), 1139, 9);
    Push(Dialog("Font"), IDOK);
    Fill(tab, leftField, "30");
    Picture("richtext-pages");

    Push(tab, insertButton);
    EXPECT_EQ(TextOf(tab, pageField) + TextOf(tab, countField) + TextOf(tab, leftField), "220");
    EXPECT_EQ(TextOf(tab, pageEditor), "one word");
    Fill(tab, pageEditor, "two");
    Fill(tab, topField, "12");
    for (const char* missing : { "0", "3", "" })
        Fill(tab, pageField, missing);
    EXPECT_EQ(Tested(dialog), "two");
    Fill(tab, pageField, "1");
    EXPECT_EQ(TextOf(tab, leftField) + ' ' + TextOf(tab, topField), "30 0");
    EXPECT_EQ(Tested(dialog), "one word");

    ASSERT_TRUE(EndEdit());
    const auto& text = event.As<YLPE_RTextEvData>();
    ASSERT_EQ(text.pages.size(), 2u);
    EXPECT_EQ(std::tuple(text.pages[0].left, text.pages[0].top, text.pages[1].left, text.pages[1].top),
        std::tuple(30, 0, 0, 12));
    for (const char* word : { "\\red255\\green0\\blue0", "\\fs36", "\\b", "\\qc" })
        EXPECT_NE(text.pages[0].text.find(word), std::string::npos) << word << text.pages[0].text;
    EXPECT_EQ(LastText().color, RGB(255, 0, 0));
    ExpectSavedWhole();
}

TEST_F(RichTextDialog, DeletesAllPagesButTheLastAndCancelBringsThemBack)
{
    YLPE_Event& event = Load(RichText(Page("a") + Page("b") + Page("c") + Page("d"))).segments[0].events[0];
    const HWND dialog = Edit(event), tab = OpenPagesTab(dialog);
    Fill(tab, pageField, "2");
    for (const char* left : { "a 1 3", "c 1 2", "d 1 1", "d 1 1" }) {
        Push(tab, deleteButton);
        EXPECT_EQ(
            TextOf(tab, pageEditor) + ' ' + TextOf(tab, pageField) + ' ' + TextOf(tab, countField), left);
    }
    EXPECT_FALSE(EndEdit(IDCANCEL));
    EXPECT_EQ(event.As<YLPE_RTextEvData>().pages.size(), 4u);
}

TEST_F(RichTextDialog, EscapeLeadsOutOfAPage)
{
    const HWND dialog = Edit(Load(RichText(Page("a"))).segments[0].events[0]);
    Click(OpenPagesTab(dialog), pageEditor);
    Layer::TypeKey(VK_ESCAPE);
    Layer::WaitUntilIdle();
    EXPECT_FALSE(IsWindow(dialog));
    EndEdit();
}

TEST_F(RichTextDialog, DisplayEventsGoAlongWithTheirPage)
{
    EventList& events = Load(
        RichText(Page("a") + Page("b") + Page("c")) + Turn(0) + Turn(1) + Turn(2) + Turn(3) + Turn(1, 9))
                            .segments[0]
                            .events;
    const HWND tab = OpenPagesTab(Edit(events[0]));
    Push(tab, insertButton); // a new b c
    Fill(tab, pageField, "3");
    Push(tab, deleteButton); // a new c
    ASSERT_TRUE(EndEdit());
    std::vector<int> pages;
    for (const YLPE_Event& event : std::span(events).subspan(1))
        pages.push_back(event.As<YLPE_RTDisplayEvData>().page);
    EXPECT_EQ(pages, (std::vector { 0, 0, 2, 3, 1 }));
    EXPECT_TRUE(richTextDisplayKind.line(events[3]).ends_with("page 3"));
}

TEST_F(RichTextDialog, PagesThatNobodyChangesKeepWhatThePageEditorDoesNotKnow)
{
    const std::string pages = Page("x{\\super 2}{\\field{\\*\\fldinst HYPERLINK}}")
        + "<RTEXT.PAGE><DESCRIPTION/></RTEXT.PAGE>" + Page("c");
    YLPE_Event& event = Load(RichText(pages)).segments[0].events[0];
    const std::vector<YLPE_RTextPage> before = event.As<YLPE_RTextEvData>().pages;
    const HWND tab = OpenPagesTab(Edit(event));
    for (const char* page : { "2", "3" })
        Fill(tab, pageField, page);
    Fill(tab, pageEditor, "new");
    ASSERT_TRUE(EndEdit());
    const std::vector<YLPE_RTextPage>& after = event.As<YLPE_RTextEvData>().pages;
    EXPECT_EQ(after.at(0).text, before.at(0).text);
    EXPECT_EQ(after.at(1).text, "");
    EXPECT_NE(after.at(2).text.find("new"), std::string::npos);
}

TEST_F(RichTextDialog, ATestWithoutASizeLeavesTheSizeAsItWasTyped)
{
    YLPE_Event& event = Load(RichText(Page("a"))).segments[0].events[0];
    const HWND dialog = Edit(event), tab = TabWith(dialog, EventDialog::heightField);
    Fill(tab, EventDialog::heightField, "0");
    EXPECT_EQ(Tested(dialog), "a");
    Fill(tab, EventDialog::heightField, "200");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(event.As<YLPE_RTextEvData>().rect, (LessonRect { 100, 100, 300, 200 }));
}

TEST_F(RichTextDialog, ADisplayEventPreviewsAndTestsItsPage)
{
    EventList& events = Load(RichText(Page("one") + Page("two")) + Turn(0) + Turn(0, 2)).segments[0].events;
    events[1].score = 5;
    events[1].description = "turn";
    const HWND dialog = Edit(events[1]);
    for (const char* page : { "2", "3" })
        Fill(dialog, pageField, page);
    Picture("richtext-display");
    Click(dialog, pageEditor);
    Layer::TypeText("more");
    EXPECT_EQ(TextOf(dialog, pageEditor), "two") << "it can only be read here";
    EXPECT_EQ(Tested(dialog), "two");
    ASSERT_TRUE(EndEdit());
    EXPECT_EQ(events[1].As<YLPE_RTDisplayEvData>().page, 1);
    EXPECT_EQ(events[1].score, 5) << "the dialog has no field for it";
    EXPECT_EQ(events[1].description, "turn");

    EXPECT_EQ(Edit(events[2]), nullptr) << "its id is that of another kind";
    EXPECT_FALSE(EndEdit());
    EXPECT_EQ(Boxes(), Texts { "Error assigning the Rich Text event" });
}

TEST_F(RichTextDialog, ANewDisplayEventAsksForItsText)
{
    EventList& events
        = Load(Turn(0) + RichText("", "", "", 4) + RichText("", "", "", 7) + Turn(0)).segments[0].events;
    EXPECT_FALSE(richTextDisplayKind.mayInsert(events[0], nullptr));
    EXPECT_EQ(Boxes(), Texts { "Error: no Rich Text event was found in the segment" });

    events[1].description = "far";
    auto ask = [](LPVOID event) -> DWORD {
        return richTextDisplayKind.mayInsert(*static_cast<YLPE_Event*>(event), nullptr);
    };
    const HANDLE thread = CreateThread(nullptr, 0, ask, &events[3], 0, nullptr);
    Layer::WaitUntilIdle();
    const HWND chooser = Dialog("Rich Text Select");
    EXPECT_EQ(LinesOf(chooser, 101), (Texts { "#7 ", "#4 far" }));
    Choose(chooser, 101, -1);
    Push(chooser, IDOK);
    EXPECT_EQ(Boxes(), Texts { "You have to make a selection" });
    Choose(chooser, 101, 1);
    Push(chooser, IDOK);
    WaitForSingleObject(thread, INFINITE);
    CloseHandle(thread);
    EXPECT_EQ(events[3].As<YLPE_RTDisplayEvData>().eventId, 4);
}
