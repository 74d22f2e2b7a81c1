// Dialogs from templates, the keys in them, and message boxes.
#include <cstring>
#include <string>

#include "platform/user/input.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

using namespace Layer;

// Writes a template byte by byte, as a resource holds it.
class TemplateBytes {
public:
    TemplateBytes(const char* title, int items, DWORD style = WS_POPUP | WS_CAPTION | WS_VISIBLE)
    {
        Add(DWORD(style | DS_SETFONT | DS_ABSALIGN)).Add(DWORD(0)).Add(WORD(items));
        AddPlace(10, 20, 120, 80)
            .Add(WORD(0))
            .Add(WORD(0))
            .AddText(title)
            .Add(WORD(8))
            .AddText("MS Shell Dlg");
    }

    TemplateBytes& Item(WORD windowClass, DWORD style, SHORT x, SHORT y, WORD id, const char* text)
    {
        bytes.resize((bytes.size() + 3) & ~size_t { 3 });
        Add(DWORD(style | WS_CHILD | WS_VISIBLE)).Add(DWORD(0)).AddPlace(x, y, 40, 12).Add(id);
        return Add(WORD(0xFFFF)).Add(windowClass).AddText(text).Add(WORD(0));
    }

    const DLGTEMPLATE* Get() const { return reinterpret_cast<const DLGTEMPLATE*>(bytes.data()); }

private:
    template <typename Type> TemplateBytes& Add(Type value)
    {
        const auto* raw = reinterpret_cast<const BYTE*>(&value);
        bytes.insert(bytes.end(), raw, raw + sizeof value);
        return *this;
    }
    TemplateBytes& AddPlace(SHORT x, SHORT y, SHORT width, SHORT height)
    {
        return Add(x).Add(y).Add(width).Add(height);
    }
    TemplateBytes& AddText(const char* text)
    {
        for (; *text; text++)
            Add(char16_t(*text));
        return Add(char16_t(0));
    }

    std::vector<BYTE> bytes;
};

constexpr WORD button = 0x80, edit = 0x81, label = 0x82, combo = 0x85;

static std::string commands;

static INT_PTR Record(HWND dialog, UINT message, WPARAM wParam, LPARAM)
{
    if (message == WM_INITDIALOG)
        return TRUE;
    if (message != WM_COMMAND || HIWORD(wParam) != BN_CLICKED)
        return FALSE;
    commands += std::to_string(LOWORD(wParam)) + " ";
    if (LOWORD(wParam) == IDOK || LOWORD(wParam) == IDCANCEL)
        EndDialog(dialog, 100 + LOWORD(wParam));
    return TRUE;
}

TEST(Dialogs, StandWhereTheirTemplateSaysInUnitsOfTheirFont)
{
    TemplateBytes bytes("A title", 2);
    bytes.Item(label, 0, 8, 16, 20, "A text").Item(edit, WS_BORDER | WS_TABSTOP, 48, 16, 21, "typed");
    HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    ASSERT_TRUE(dialog);
    constexpr SIZE unit = { 6, 13 }; // a letter of this font
    RECT client, place;
    GetClientRect(dialog, &client);
    EXPECT_EQ(client.right, 30 * unit.cx);
    EXPECT_EQ(client.bottom, 10 * unit.cy);
    GetWindowRect(GetDlgItem(dialog, 21), &place);
    MapWindowPoints(nullptr, dialog, reinterpret_cast<POINT*>(&place), 2);
    EXPECT_EQ(place.left, 12 * unit.cx);
    EXPECT_EQ(place.top, 2 * unit.cy);
    EXPECT_EQ(place.right, 22 * unit.cx);
    char text[32];
    EXPECT_EQ(GetDlgItemTextA(dialog, 21, text, sizeof text), 5u);
    EXPECT_STREQ(text, "typed");
    EXPECT_EQ(GetFocus(), GetDlgItem(dialog, 21)) << "the first control that takes the focus";
}

TEST(Dialogs, TabLeavesTheEditBoxOfAComboBox)
{
    TemplateBytes bytes("Combo", 2);
    bytes.Item(combo, WS_TABSTOP | CBS_DROPDOWN, 0, 0, 5, "").Item(edit, WS_TABSTOP, 0, 20, 6, "");
    const HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    MSG tab = { GetFocus(), WM_KEYDOWN, VK_TAB };
    ASSERT_EQ(GetParent(tab.hwnd), GetDlgItem(dialog, 5));
    IsDialogMessageA(dialog, &tab);
    EXPECT_EQ(GetFocus(), GetDlgItem(dialog, 6));
    DestroyWindow(dialog);
}

TEST(Dialogs, TheNextControlGetsTheKeyboardOfADisabledOne)
{
    TemplateBytes bytes("Dim", 4);
    bytes.Item(combo, WS_TABSTOP | CBS_DROPDOWN, 0, 0, 5, "")
        .Item(button, WS_TABSTOP, 0, 20, 6, "")
        .Item(button, 0, 0, 40, 7, "")
        .Item(edit, WS_TABSTOP, 0, 60, 8, "text");
    const HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    for (const auto& [disabled, next] : { std::pair { 5, 6 }, { 6, 8 } }) {
        EnableWindow(GetDlgItem(dialog, disabled), FALSE);
        EXPECT_EQ(GetFocus(), GetDlgItem(dialog, next));
    }
    EnableWindow(GetDlgItem(dialog, 8), FALSE);
    EXPECT_EQ(GetFocus(), nullptr) << "there is none";
    DestroyWindow(dialog);
}

// Space, pressed once too often, would press the next one.
TEST(Dialogs, ADisabledButtonLeavesTheKeyboardToTheListBeforeTheButtons)
{
    TemplateBytes bytes("Order", 4);
    bytes.Item(edit, WS_TABSTOP, 0, 0, 5, "")
        .Item(button, WS_TABSTOP, 0, 20, 6, "Up")
        .Item(button, WS_TABSTOP, 0, 40, 7, "Down")
        .Item(edit, WS_TABSTOP, 0, 60, 8, "");
    const HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    for (const int id : { 6, 7 }) {
        SetFocus(GetDlgItem(dialog, id));
        EnableWindow(GetDlgItem(dialog, id), FALSE);
        EXPECT_EQ(GetFocus(), GetDlgItem(dialog, 5));
        EnableWindow(GetDlgItem(dialog, id), TRUE);
    }
    DestroyWindow(dialog);
}

// While another program has it, the field may even end, as one in which a list's entry is renamed.
TEST(Dialogs, GetTheirFocusBackWhereItWas)
{
    TemplateBytes bytes("Focus", 2);
    bytes.Item(combo, WS_TABSTOP | CBS_DROPDOWNLIST, 0, 0, 5, "").Item(edit, WS_TABSTOP, 0, 20, 6, "");
    const HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    const HWND field = GetDlgItem(dialog, 6);
    const HWND inner = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 10, 10 }, field);
    for (const HWND focus : { field, inner }) {
        SetFocus(focus);
        ApplicationDeactivated();
        EXPECT_EQ(GetFocus(), nullptr);
        if (focus == inner)
            DestroyWindow(inner);
        ApplicationActivated(dialog);
        EXPECT_EQ(GetFocus(), field);
    }
    DestroyWindow(dialog);
}

TEST(Dialogs, ABoxOfManyLinesKeepsEnterButNotTab)
{
    TemplateBytes bytes("Lines", 2);
    bytes.Item(edit, WS_TABSTOP | ES_MULTILINE, 0, 0, 5, "").Item(edit, WS_TABSTOP, 0, 20, 6, "");
    const HWND dialog = CreateDialogIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0);
    commands.clear();
    for (const WPARAM key : { VK_RETURN, VK_TAB }) {
        MSG pressed = { GetFocus(), WM_KEYDOWN, key };
        IsDialogMessageA(dialog, &pressed);
    }
    EXPECT_EQ(commands, "");
    EXPECT_EQ(GetFocus(), GetDlgItem(dialog, 6));
    DestroyWindow(dialog);
}

TEST(Dialogs, KeysLeadThroughTheControlsAndAnswer)
{
    struct Case {
        std::vector<int> keys;
        INT_PTR result;
        const char* commands;
    };
    const Case cases[] = {
        { { VK_RETURN }, 101, "1 " }, { { VK_ESCAPE }, 102, "2 " },
        { { VK_TAB, VK_TAB, VK_RETURN }, 102, "2 " }, // edit, OK, Cancel
        { { VK_TAB, VK_TAB, VK_TAB, VK_SPACE, VK_ESCAPE }, 102, "9 2 " }, // the disabled one is passed by
        { { VK_TAB, VK_TAB, VK_TAB, VK_TAB, VK_RETURN }, 101, "1 " }, // round to the edit
    };
    for (const Case& each : cases) {
        TemplateBytes bytes("Keys", 5);
        bytes.Item(edit, WS_TABSTOP, 0, 0, 5, "")
            .Item(button, WS_TABSTOP | BS_DEFPUSHBUTTON, 0, 20, IDOK, "OK")
            .Item(button, WS_TABSTOP, 50, 20, IDCANCEL, "Cancel")
            .Item(button, WS_TABSTOP | WS_DISABLED, 0, 40, 8, "Dead")
            .Item(button, WS_TABSTOP, 50, 40, 9, "&More");
        commands.clear();
        HANDLE typist = Start([&] {
            WaitUntilIdle(); // the dialog stands
            for (int key : each.keys)
                TypeKey(key);
        });
        EXPECT_EQ(DialogBoxIndirectParamA(nullptr, bytes.Get(), nullptr, Record, 0), each.result);
        EXPECT_EQ(commands, each.commands);
        WaitForSingleObject(typist, INFINITE);
    }
}

TEST(Dialogs, AreRefusedWhenTheirTemplateIsDamaged)
{
    EXPECT_EQ(DialogBoxIndirectParamA(nullptr, nullptr, nullptr, Record, 0), -1);
    EXPECT_EQ(DialogBoxParamA(nullptr, "NO_SUCH_DIALOG", nullptr, Record, 0), -1);
    TemplateBytes unknown("Class", 1);
    unknown.Item(0x99, 0, 0, 0, 1, "");
    EXPECT_EQ(CreateDialogIndirectParamA(nullptr, unknown.Get(), nullptr, Record, 0), nullptr);
}

TEST(MessageBoxes, AreLoggedAndAnsweredWhereNobodySits)
{
    EXPECT_EQ(MessageBoxA(nullptr, "Exit?", "Warning", MB_YESNO | MB_DEFBUTTON2), IDNO);
    AnswerBoxes(IDYES);
    EXPECT_EQ(MessageBoxA(nullptr, "Exit?", "Warning", MB_YESNO), IDYES);
    EXPECT_EQ(MessageBoxA(nullptr, "Lost", "Error", MB_ICONERROR), IDOK) << "there is no Yes";
    const auto shown = TakeShownBoxes();
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[2].text, "Lost");
    EXPECT_EQ(shown[2].caption, "Error");
    EXPECT_EQ(shown[1].answer, IDYES);
    EXPECT_TRUE(TakeShownBoxes().empty());
}

// What a hook finds out about a box while it is being built.
static std::vector<std::string> built;
static HWND box;

static LRESULT WatchBox(int code, WPARAM wParam, LPARAM lParam)
{
    const HWND window = reinterpret_cast<HWND>(wParam);
    if (code == HCBT_CREATEWND) {
        const CREATESTRUCTA& create = *reinterpret_cast<CBT_CREATEWNDA*>(lParam)->lpcs;
        box = box ? box : window;
        char text[128];
        snprintf(
            text, sizeof text, "%08x %s", unsigned(create.style), create.lpszName ? create.lpszName : "");
        built.push_back(text);
    }
    if (code == HCBT_ACTIVATE && window == box) {
        RECT frame;
        GetWindowRect(box, &frame);
        EXPECT_FALSE(IsWindowVisible(box));
        EXPECT_GT(frame.right - frame.left, 100);
        MoveWindow(box, 7, 8, frame.right - frame.left, frame.bottom - frame.top, FALSE);
    }
    return CallNextHookEx(nullptr, code, wParam, lParam);
}

TEST(MessageBoxes, AreWindowsThatAHookCanFindItsWayIn)
{
    AnswerBoxes(0);
    HWND owner = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HHOOK hook = SetWindowsHookExA(WH_CBT, WatchBox, nullptr, GetCurrentThreadId());
    RECT frame = {};
    BOOL isOwnerEnabled = TRUE;
    HANDLE person = Start([&] {
        WaitUntilIdle();
        GetWindowRect(box, &frame);
        isOwnerEnabled = IsWindowEnabled(owner);
        TypeKey(VK_RETURN);
    });
    EXPECT_EQ(MessageBoxA(owner, "The text", "Caption", MB_ICONERROR | MB_SYSTEMMODAL), IDOK);
    WaitForSingleObject(person, INFINITE);
    UnhookWindowsHookEx(hook);
    EXPECT_EQ(frame.left, 7);
    EXPECT_FALSE(isOwnerEnabled);
    EXPECT_TRUE(IsWindowEnabled(owner));
    EXPECT_EQ(GetActiveWindow(), owner);
    ASSERT_EQ(built.size(), 4u);
    EXPECT_EQ(built[0].substr(9), "Caption");
    EXPECT_EQ(built[1].substr(9), "OK");
    EXPECT_EQ(built[2].substr(0, 8), "50020003");
    EXPECT_EQ(built[3], "50022080 The text");
}

TEST(MessageBoxes, GiveTheKeyboardBackUnlessThePersonHasGoneElsewhere)
{
    AnswerBoxes(0);
    HWND owner = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND field = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 50, 50 }, owner);
    HWND other = Open(WS_POPUP | WS_VISIBLE, { 300, 0, 50, 50 });
    for (const HWND wanted : { field, other }) {
        SetFocus(field);
        HANDLE person = Start([&] {
            WaitUntilIdle();
            const HWND box = GetActiveWindow();
            if (wanted == other)
                SetForegroundWindow(other);
            PostMessageA(box, WM_COMMAND, IDOK, 0);
        });
        EXPECT_EQ(MessageBoxA(owner, "Not found", "Error", MB_OK), IDOK);
        WaitForSingleObject(person, INFINITE);
        EXPECT_EQ(GetFocus(), wanted);
    }
}

TEST(MessageBoxes, AnswerTheButtonThatWasChosen)
{
    AnswerBoxes(0);
    const struct {
        UINT type;
        std::vector<int> keys;
        int answer;
    } cases[] = {
        { MB_YESNO, { VK_RETURN }, IDYES },
        { MB_YESNO | MB_DEFBUTTON2, { VK_RETURN }, IDNO },
        { MB_YESNO, { VK_ESCAPE, 'N' }, IDNO }, // a choice can't be escaped
        { MB_YESNOCANCEL, { VK_ESCAPE }, IDCANCEL },
        { MB_OK, { VK_ESCAPE }, IDOK },
        { MB_ABORTRETRYIGNORE, { VK_TAB, VK_SPACE }, IDRETRY },
    };
    for (const auto& each : cases) {
        HANDLE person = Start([&] {
            WaitUntilIdle();
            for (int key : each.keys)
                TypeKey(key);
        });
        EXPECT_EQ(MessageBoxA(nullptr, "?", "", each.type), each.answer) << each.type;
        WaitForSingleObject(person, INFINITE);
    }
}

TEST(MessageBoxes, EndWithTheQuitThatTheyHandOn)
{
    AnswerBoxes(0);
    PostThreadMessageA(GetCurrentThreadId(), WM_QUIT, 3, 0);
    MessageBoxA(nullptr, "", "", MB_OK);
    MSG message;
    EXPECT_FALSE(GetMessageA(&message, nullptr, 0, 0));
    EXPECT_EQ(message.wParam, 3u);
}

// The box keeps only its own thread busy: its windows go on handling messages, others don't even notice.
TEST(MessageBoxes, BlockOnlyTheirThread)
{
    StopClock();
    AnswerBoxes(0);
    int ticks = 0;
    HWND window = nullptr;
    HANDLE thread = Start([&] {
        window = Open(
            WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, [&](HWND, UINT message, WPARAM id, LPARAM) {
                ticks += message == WM_TIMER && id == 5;
                return std::optional<LRESULT>();
            });
        SetTimer(window, 5, 100, nullptr);
        MessageBoxA(window, "Wait", "", MB_OK);
    });
    WaitUntilIdle();
    Advance(350);
    EXPECT_EQ(ticks, 3);
    TypeKey(VK_RETURN);
    EXPECT_EQ(WaitForSingleObject(thread, 5000), WAIT_OBJECT_0);
}

// As when the lesson editor asks whether to save before the trainer ends.
TEST(MessageBoxes, ComeForwardWhereAnotherWindowWaitsForThemAndNotItsEditor)
{
    StopClock();
    AnswerBoxes(0);
    HWND cockpit = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
    HWND editor = Open(WS_POPUP | WS_VISIBLE, { 200, 0, 50, 50 }, cockpit);
    HANDLE asker = Start([] {
        MessageBoxA(Open(WS_POPUP | WS_VISIBLE, { 300, 0, 50, 50 }), "Save?", "", MB_OK);
    });
    WaitUntilIdle();
    const HWND box = GetActiveWindow();
    EnableWindow(cockpit, FALSE);
    SetActiveWindow(editor);
    ASSERT_EQ(WindowFromPoint({ 5, 5 }), cockpit);
    Click(5, 5);
    EXPECT_EQ(GetActiveWindow(), box);
    TypeKey(VK_RETURN);
    EXPECT_EQ(WaitForSingleObject(asker, 5000), WAIT_OBJECT_0);
}

TEST(MessageBoxes, EndWithTheirOwnerWhosesoeverItIs)
{
    StopClock();
    AnswerBoxes(0);
    HANDLE asker = nullptr;
    DWORD ended = WAIT_FAILED;
    HWND owner
        = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 }, nullptr, [&](HWND, UINT message, WPARAM, LPARAM) {
              if (message == WM_DESTROY)
                  ended = WaitForSingleObject(asker, 5000); // and listens to nobody
              return std::optional<LRESULT>();
          });
    asker = Start([&] { MessageBoxA(owner, "Wait", "", MB_OK); });
    WaitUntilIdle();
    EXPECT_TRUE(DestroyWindow(owner));
    EXPECT_EQ(ended, WAIT_OBJECT_0);
}

TEST(MessageBoxes, EndWithTheThreadOfTheirOwner)
{
    StopClock();
    AnswerBoxes(0);
    HWND owner = nullptr;
    HANDLE end = CreateEventA(nullptr, FALSE, FALSE, nullptr);
    HANDLE busy = Start([&] {
        owner = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 100, 100 });
        WaitForSingleObject(end, INFINITE); // handles no message
    });
    WaitUntilIdle();
    HANDLE asker = Start([&] { MessageBoxA(owner, "Wait", "", MB_OK); });
    WaitUntilIdle();
    EXPECT_EQ(GetWindow(GetActiveWindow(), GW_OWNER), owner) << "the box shows";
    SetEvent(end);
    HANDLE threads[] = { busy, asker };
    EXPECT_EQ(WaitForMultipleObjects(2, threads, TRUE, 5000), WAIT_OBJECT_0);
}
