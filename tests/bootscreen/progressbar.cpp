#include "bootscreen/progressbar.h"

#include "tests/platform/user/stage.h"

#include <commctrl.h>

class ProgressBar : public testing::Test {
protected:
    ~ProgressBar() override { DestroyWindow(owner); }

    const HWND owner = Open(WS_POPUP, { 100, 100, 400, 300 });
    CProgressBar bar;
};

TEST_F(ProgressBar, ItMovesWithinItsRange)
{
    EXPECT_FALSE(bar.Create(owner, 0, 0, 0, 10, 0));
    EXPECT_FALSE(bar.Create(owner, 0, 0, 100, 10, progressCaption, std::string(260, 'x').c_str()));
    ASSERT_TRUE(bar.Create(owner, 5, 6, 100, 10, progressCaption | progressSmooth, "kept"));
    EXPECT_FALSE(bar.SetRange(0, 1));
    EXPECT_TRUE(bar.SetRange(50, 20));
    EXPECT_TRUE(bar.SetPos(15));
    EXPECT_FALSE(bar.SetPos(-1));
    bar.StepIt();
    EXPECT_EQ(bar.SendMessage(PBM_GETPOS, 0, 0), 35);
    bar.ClosePopup();
    EXPECT_TRUE(bar.IsWindow()) << "it has no window of its own to close";
}

TEST_F(ProgressBar, ItsOwnWindowStandsOverTheOwnerAndFitsTheText)
{
    const char* caption = "A text that is a good deal wider than the bar below it";
    ASSERT_TRUE(bar.CreatePopup(
        owner, 80, 12, progressTitle | progressCaption | progressTitleBar, caption, "Loading"));
    HWND frame = bar.GetParent();
    char title[20] = "";
    GetWindowTextA(frame, title, sizeof title);
    EXPECT_STREQ(title, "Loading");
    RECT place, control;
    GetWindowRect(frame, &place);
    bar.GetWindowRect(&control);
    EXPECT_NEAR((place.left + place.right) / 2, 300, 1);
    EXPECT_NEAR((place.top + place.bottom) / 2, 250, 1);
    EXPECT_GT(place.right - place.left, 200);
    EXPECT_LT(control.bottom, place.bottom);
    EXPECT_TRUE(bar.SetTitle("Ready"));
    bar.ClosePopup();
    EXPECT_FALSE(IsWindow(frame));
    EXPECT_FALSE(bar.IsWindow());
    EXPECT_TRUE(bar.CreatePopup(owner, 80, 12, progressPlainFrame)) << "it can be made again";
    bar.ClosePopup();
}
