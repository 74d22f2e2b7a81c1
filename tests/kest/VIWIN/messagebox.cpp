#include "kest/VIWIN/messagebox.h"
#include "kest/VIWIN/suddenquestion.h"

#include <gtest/gtest.h>
#include <layertest.h>

#include <optional>
#include <thread>

class ThreadedBox : public testing::Test {
protected:
    ThreadedBox()
    {
        Layer::TakeShownBoxes();
        Layer::AnswerBoxes(0);
        Layer::StopClock();
    }

    // The middle of a part of the box, as a person finds it on the screen.
    void ClickPart(int id)
    {
        Layer::WaitUntilIdle();
        RECT place;
        ASSERT_TRUE(GetWindowRect(GetDlgItem(box->GetBoxWindow(), id), &place));
        Layer::Click((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }

    std::optional<IOS_MessageBox> box { GetModuleHandleA(nullptr) };
};

TEST_F(ThreadedBox, TheCallerGoesOnUntilItsQuestionIsAnswered)
{
    int frames = 0;
    static int* counted;
    counted = &frames;
    const UINT_PTR timer = SetTimer(nullptr, 0, 100, [](HWND, UINT, UINT_PTR, DWORD) { ++*counted; });
    EXPECT_FALSE(box->IsRunning());

    box->SetUserValue(12).Show("Delete it?", "Question", MB_YESNO | MB_ICONEXCLAMATION);
    Layer::Advance(1000);
    EXPECT_EQ(frames, 10);
    EXPECT_TRUE(box->IsRunning());
    char caption[20];
    GetWindowTextA(box->GetBoxWindow(), caption, sizeof caption);
    EXPECT_STREQ(caption, "Question");

    ClickPart(IDYES);
    EXPECT_FALSE(box->IsRunning());
    EXPECT_EQ(box->GetResult(), IDYES);
    EXPECT_EQ(box->GetUserValue(), 12u);
    KillTimer(nullptr, timer);

    box->Show("Delete it?", "Question", MB_YESNO);
    ClickPart(IDNO);
    EXPECT_EQ(box->GetResult(), IDNO);
}

TEST_F(ThreadedBox, WithoutItsButtonAndIconItLeavesNoWayButItsCloseButton)
{
    box->Show("Please wait", "", MB_OK | hideOkButton | hideBoxIcon);
    Layer::WaitUntilIdle();
    const HWND window = box->GetBoxWindow();
    int visibleParts = 0;
    for (HWND part = GetWindow(window, GW_CHILD); part; part = GetWindow(part, GW_HWNDNEXT)) {
        if (!IsWindowVisible(part))
            continue;
        visibleParts++;
        POINT corner = {};
        MapWindowPoints(part, window, &corner, 1);
        EXPECT_EQ(corner.x, 20);
    }
    EXPECT_EQ(visibleParts, 1) << "only the text";

    Layer::TypeKey(VK_RETURN);
    Layer::TypeKey(VK_SPACE);
    EXPECT_TRUE(box->IsRunning());
    PostMessageA(window, WM_CLOSE, 0, 0);
    Layer::WaitUntilIdle();
    EXPECT_FALSE(box->IsRunning());
}

TEST_F(ThreadedBox, EndsWithoutAnAnswerInTimeOrFromOutside)
{
    box->Show("For a moment", "", MB_YESNO, 3000);
    Layer::Advance(2900);
    EXPECT_TRUE(box->IsRunning());
    Layer::Advance(200);
    EXPECT_FALSE(box->IsRunning());
    EXPECT_EQ(box->GetResult(), 0);

    box->Show("First", "", MB_YESNO);
    const HWND first = box->GetBoxWindow();
    box->Show("Second", "", MB_YESNO);
    const HWND second = box->GetBoxWindow();
    EXPECT_FALSE(IsWindow(first));
    EXPECT_TRUE(IsWindow(second));
    box->Close();
    EXPECT_FALSE(box->IsRunning());
    EXPECT_FALSE(IsWindow(second));
    box->Close();

    box->Show("Third", "", MB_YESNO);
    const HWND third = box->GetBoxWindow();
    box.reset();
    EXPECT_FALSE(IsWindow(third));
    WNDCLASSEXA left = { .cbSize = sizeof left };
    EXPECT_FALSE(GetClassInfoExA(GetModuleHandleA(nullptr), "IOS_MessageBox", &left));
}

TEST_F(ThreadedBox, TheCallerIsReleasedWhereNoBoxAppears)
{
    Layer::AnswerBoxes(IDNO);
    EXPECT_TRUE(box->Show("Delete it?", "", MB_YESNO));
    EXPECT_FALSE(box->IsRunning());
    EXPECT_EQ(box->GetResult(), IDNO);
    EXPECT_EQ(Layer::TakeShownBoxes().front().type, UINT(MB_YESNO | MB_SYSTEMMODAL));
}

// Somebody is typing, and clicks twice where its Yes will stand.
TEST_F(ThreadedBox, ASuddenQuestionIsDeafForASecondAndHasNoLetterForYes)
{
    int answer = 0;
    HWND window = nullptr;
    auto stands = [&] {
        Layer::WaitUntilIdle();
        return IsWindow(window);
    };
    std::thread asker([&] {
        const SuddenQuestion sudden;
        answer = MessageBoxA(nullptr, "Run it?", "Sudden", MB_YESNO | MB_DEFBUTTON2);
    });
    while (!IsWindowVisible(window))
        window = FindWindowA(nullptr, "Sudden");
    Layer::WaitUntilIdle();
    RECT yes {};
    GetWindowRect(GetDlgItem(window, IDYES), &yes);
    EXPECT_TRUE(stands());
    EXPECT_FALSE(IsWindowEnabled(GetDlgItem(window, IDYES)));
    Layer::TypeText("yn \r");
    EXPECT_TRUE(stands());
    Layer::Click(yes.left + 5, yes.top + 5);
    Layer::Advance(900);
    Layer::Click(yes.left + 5, yes.top + 5);
    EXPECT_TRUE(stands());
    Layer::Advance(100);
    Layer::TypeText("y");
    EXPECT_TRUE(stands());
    Layer::TypeKey(VK_RETURN);
    EXPECT_FALSE(stands());
    asker.join();
    EXPECT_EQ(answer, IDNO);
}
