// Menus, the clipboard, and data that are dragged. Input is queued before each loop begins.
#include <cstring>
#include <ole2.h>

#include "tests/platform/controls/form.h"

class Menus : public Form {
protected:
    Menus()
    {
        library = LoadLibraryA("TestFirst.dll");
        bar = LoadMenuA(library, "MAIN");
        SetMenu(parent, bar);
        SetFocus(parent);
    }
    ~Menus() override { FreeLibrary(library); }

    static void Keys(std::initializer_list<int> keys)
    {
        for (int key : keys) {
            PressKey(key, true);
            PressKey(key, false);
        }
    }

    static void QueueClick(int x, int y, int button = VK_LBUTTON)
    {
        MoveMouse(x, y);
        PressButton(button, true);
        PressButton(button, false);
    }

    std::string Chosen()
    {
        WaitUntilIdle();
        EXPECT_FALSE(FindWindowA("#32768", nullptr)) << "a menu is still open";
        return Told();
    }

    HMODULE library;
    HMENU bar;
};

TEST_F(Menus, TheBarLiesOutsideTheClientAreaAndEndsWithItsWindow)
{
    POINT corner = {};
    ClientToScreen(parent, &corner);
    EXPECT_EQ(corner.y, GetSystemMetrics(SM_CYMENU));
    char text[20];
    GetMenuStringA(bar, 13, text, sizeof text, MF_BYCOMMAND);
    EXPECT_STREQ(text, "&Deep");
    EXPECT_EQ(GetMenuState(bar, 12, MF_BYCOMMAND), UINT(MF_GRAYED));
    EXPECT_EQ(CheckMenuItem(bar, 21, MF_UNCHECKED), DWORD(MF_CHECKED));
    EXPECT_EQ(EnableMenuItem(bar, 99, MF_GRAYED), -1);
    const HMENU file = GetSubMenu(bar, 0);
    DestroyWindow(parent);
    EXPECT_FALSE(IsMenu(file));
    EXPECT_EQ(LoadStringA(library, 101, text, 6), 5);
    EXPECT_STREQ(text, "first");
}

TEST_F(Menus, KeysLeadThroughThem)
{
    const struct {
        std::initializer_list<int> keys;
        const char* chosen;
    } ways[] = {
        { { VK_MENU, 'F', 'N' }, "11:0 " },
        { { VK_F10, VK_DOWN, VK_DOWN, VK_DOWN, VK_RIGHT, VK_RETURN }, "13:0 " }, // over the separator
        { { VK_F10, VK_RETURN, VK_UP, VK_RIGHT, VK_LEFT, VK_LEFT, VK_RETURN }, "21:0 " },
        { { VK_F10, 'F', 'G', VK_ESCAPE, VK_ESCAPE }, "" }, // a grey item
    };
    for (const auto& way : ways) {
        Keys(way.keys);
        EXPECT_EQ(Chosen(), way.chosen);
    }
}

TEST_F(Menus, TheWindowSetsItsItemsBeforeEachOpening)
{
    answer = [&](HWND, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_INITMENUPOPUP)
            EnableMenuItem(HMENU(wParam), 12, MF_ENABLED);
        return {};
    };
    QueueClick(10, 8);
    QueueClick(30, 48);
    EXPECT_EQ(Chosen(), "12:0 ");
    QueueClick(10, 8);
    QueueClick(300, 200);
    EXPECT_EQ(Chosen(), "") << "a click beside it only closes it";
}

TEST_F(Menus, APopUpSendsItsCommandOrReturnsIt)
{
    const HMENU file = GetSubMenu(bar, 0);
    QueueClick(120, 110);
    EXPECT_EQ(TrackPopupMenu(file, TPM_RETURNCMD, 100, 100, 0, parent, nullptr), 11);
    EXPECT_EQ(Chosen(), "");

    MoveMouse(105, 105);
    PressButton(VK_RBUTTON, false); // of the click that opened it
    Keys({ 'M', 'D' });
    EXPECT_TRUE(TrackPopupMenu(file, TPM_RIGHTBUTTON, 100, 100, 0, parent, nullptr));
    EXPECT_EQ(Chosen(), "13:0 ");
}

TEST_F(Form, TheClipboardHoldsOwnFormatsBesideTheEditsText)
{
    const UINT format = RegisterClipboardFormatA("Ours");
    const HWND edit = Add("Edit", "word", 0, { 0, 0, 100, 20 });
    EXPECT_FALSE(EmptyClipboard()) << "it isn't open";
    ASSERT_TRUE(OpenClipboard(parent));
    const HGLOBAL block = SetClipboardData(format, GlobalAlloc(GHND, 9));
    EXPECT_EQ(GetClipboardData(format), block);
    CloseClipboard();

    Send(edit, EM_SETSEL, 0, -1);
    Send(edit, WM_COPY);
    EXPECT_FALSE(IsClipboardFormatAvailable(format));
    OpenClipboard(parent);
    EXPECT_STREQ(static_cast<char*>(GlobalLock(GetClipboardData(CF_TEXT))), "word");
    CloseClipboard();
}

// Both ends of a drag, and data that nobody asks for.
struct DragEnds : IDropSource, IDropTarget {
    HRESULT QueryInterface(REFIID, void**) override { return E_NOINTERFACE; }
    ULONG AddRef() override { return ++users; }
    ULONG Release() override { return --users; }
    HRESULT QueryContinueDrag(BOOL escape, DWORD keys) override
    {
        return escape ? DRAGDROP_S_CANCEL : keys & MK_LBUTTON ? S_OK : DRAGDROP_S_DROP;
    }
    HRESULT GiveFeedback(DWORD) override { return DRAGDROP_S_USEDEFAULTCURSORS; }
    HRESULT DragEnter(IDataObject*, DWORD, POINTL, DWORD* effect) override { return Note("enter ", effect); }
    HRESULT DragOver(DWORD, POINTL, DWORD* effect) override { return Note("", effect); }
    HRESULT DragLeave() override { return log += "leave ", S_OK; }
    HRESULT Drop(IDataObject*, DWORD, POINTL point, DWORD* effect) override
    {
        return Note("drop " + std::to_string(point.x), effect);
    }
    HRESULT Note(const std::string& what, DWORD* effect) { return log += what, *effect = answer, S_OK; }

    ULONG users = 0;
    DWORD answer = DROPEFFECT_NONE;
    std::string log;
};

TEST_F(Form, DraggedDataReachTheNearestRegisteredWindowAround)
{
    Add("Button", "", 0, { 100, 100, 100, 100 });
    DragEnds ends;
    ASSERT_EQ(RegisterDragDrop(parent, &ends), S_OK);
    EXPECT_EQ(RegisterDragDrop(parent, &ends), DRAGDROP_E_ALREADYREGISTERED);
    const struct {
        DWORD answer;
        bool escapes;
        const char* log;
    } drags[] = {
        { DROPEFFECT_LINK, false, "enter drop 150" },
        { DROPEFFECT_NONE, false, "enter leave " },
        { DROPEFFECT_MOVE, true, "enter leave " },
    };
    SetFocus(parent);
    for (const auto& drag : drags) {
        ends.answer = drag.answer;
        MoveMouse(10, 10);
        PressButton(VK_LBUTTON, true);
        WaitUntilIdle();
        MoveMouse(150, 150);
        PressKey(drag.escapes ? VK_ESCAPE : 'A', true);
        PressKey(drag.escapes ? VK_ESCAPE : 'A', false);
        PressButton(VK_LBUTTON, false);
        DWORD effect;
        EXPECT_EQ(DoDragDrop(reinterpret_cast<IDataObject*>(&ends), &ends, DROPEFFECT_MOVE, &effect),
            drag.escapes ? DRAGDROP_S_CANCEL : DRAGDROP_S_DROP);
        EXPECT_EQ(std::exchange(ends.log, {}), drag.log);
        EXPECT_EQ(effect, drag.escapes ? DROPEFFECT_NONE : drag.answer);
        WaitUntilIdle();
    }
    EXPECT_EQ(RevokeDragDrop(parent), S_OK);
    EXPECT_EQ(ends.users, 0u);
}
