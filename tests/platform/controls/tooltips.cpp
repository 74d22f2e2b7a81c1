// Tips, on the stepped clock.
#include <cstring>

#include "tests/platform/controls/views.h"

class Tips : public ViewForm {
protected:
    Tips()
    {
        view = CreateWindowExA(WS_EX_TOPMOST, TOOLTIPS_CLASSA, nullptr, WS_POPUP | TTS_ALWAYSTIP,
            CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT, CW_USEDEFAULT, parent, nullptr, nullptr, nullptr);
        SendRecord(TTM_ADDTOOL, 0, Tool(TTF_IDISHWND, UINT_PTR(parent), "form"));
        SendRecord(TTM_ADDTOOL, 0, key);
    }

    TOOLINFOA Tool(UINT flags, UINT_PTR id, const char* text, RECT rect = {})
    {
        return { sizeof(TOOLINFOA), flags | TTF_SUBCLASS, parent, id, rect, nullptr,
            const_cast<char*>(text) };
    }

    TOOLINFOA key = Tool(0, 1, "key", { 10, 10, 50, 50 });
};

TEST_F(Tips, ComeAfterAPauseAndGoByThemselves)
{
    Rest({ 20, 20 }, 450);
    EXPECT_EQ(Tip(), "");
    Advance(100);
    EXPECT_EQ(Tip(), "key") << "a rectangle wins over its window";
    EXPECT_EQ(PixelAt(22, 41), GetSysColor(COLOR_INFOBK));
    Rest({ 200, 200 }, 110);
    EXPECT_EQ(Tip(), "form") << "from one tip the next comes sooner";
    Advance(5100);
    EXPECT_EQ(Tip(), "");
    Rest({ 201, 200 }, 1000);
    EXPECT_EQ(Tip(), "");
}

TEST_F(Tips, ThatAreSetAgainUnchangedKeepTheirTime)
{
    Rest({ 20, 20 }, 0);
    for (int frame = 1; frame <= 60; frame++) {
        SendRecord(TTM_NEWTOOLRECT, 0, key);
        SendRecord(TTM_UPDATETIPTEXT, 0, key);
        MSG paint;
        EXPECT_FALSE(PeekMessageA(&paint, nullptr, WM_PAINT, WM_PAINT, PM_NOREMOVE));
        Advance(100);
        EXPECT_EQ(Tip(), frame >= 5 && frame < 55 ? "key" : "") << frame;
    }
}

TEST_F(Tips, FollowTheirToolAndTakeNeitherFocusNorClick)
{
    HWND button = Add("Button", "", BS_PUSHBUTTON, { 0, 41, 100, 30 }, 7);
    SetFocus(parent);
    Rest({ 20, 20 }, 600);
    notified
        = [](NMHDR& header) { return strcpy(reinterpret_cast<NMTTDISPINFOA&>(header).szText, "asked"), 0; };
    SendRecord(TTM_UPDATETIPTEXT, 0, Tool(0, 1, LPSTR_TEXTCALLBACKA));
    EXPECT_EQ(Tip(), "asked");
    EXPECT_EQ(GetFocus(), parent);
    Click(25, 45);
    EXPECT_EQ(Told(), "7:0 ");
    EXPECT_EQ(Tip(), "");

    SendRecord(TTM_ADDTOOL, 0, Tool(TTF_IDISHWND, UINT_PTR(button), "button"));
    EXPECT_EQ(Send(view, TTM_GETTOOLCOUNT), 3);
    DestroyWindow(button);
    EXPECT_EQ(Send(view, TTM_GETTOOLCOUNT), 2);
}
