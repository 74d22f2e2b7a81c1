// Message boxes: real windows for a person, or an entry in the log and an answer where nobody sits.
#include "platform/user/messagebox.h"

#include <algorithm>
#include <layertest.h>
#include <optional>
#include <usableowner.h>
#include <utility>

#include "platform/base/codepage.h"
#include "platform/desk/desk.h"
#include "platform/user/dialog.h"
#include "platform/user/places.h"
#include "platform/user/window.h"

namespace Layer {

struct BoxButton {
    int id;
    const char* text;
};

// By the low bits of the type: MB_OK, MB_OKCANCEL, ... Callers look for the button "OK" by its text.
static const std::vector<BoxButton> buttonSets[] = {
    { { IDOK, "OK" } },
    { { IDOK, "OK" }, { IDCANCEL, "Cancel" } },
    { { IDABORT, "&Abort" }, { IDRETRY, "&Retry" }, { IDIGNORE, "&Ignore" } },
    { { IDYES, "&Yes" }, { IDNO, "&No" }, { IDCANCEL, "Cancel" } },
    { { IDYES, "&Yes" }, { IDNO, "&No" } },
    { { IDRETRY, "&Retry" }, { IDCANCEL, "Cancel" } },
};

static const std::vector<BoxButton>& ButtonsOf(UINT type)
{
    const UINT set = type & 0xF;
    return buttonSets[set < std::size(buttonSets) ? set : MB_OK];
}

static int DefaultButton(UINT type)
{
    const auto& buttons = ButtonsOf(type);
    return buttons[std::min<size_t>((type & 0xF00) / MB_DEFBUTTON2, buttons.size() - 1)].id;
}

// Which icon a type shows, 0 for none.
static WORD IconOf(UINT type)
{
    constexpr WORD first = 32513; // IDI_HAND and those after it, in the order of the types
    const UINT icon = (type & 0xF0) >> 4;
    return icon >= 1 && icon <= 4 ? WORD(first + icon - 1) : 0;
}

constexpr int margin = 11, iconSize = 32, buttonWidth = 75, buttonHeight = 23, buttonGap = 6;

static SIZE TextSize(const std::string& text)
{
    const HDC dc = GetDC(nullptr);
    const HGDIOBJ previous = SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
    RECT rect = { 0, 0, GetSystemMetrics(SM_CXSCREEN) / 2, 0 };
    DrawTextA(
        dc, text.c_str(), int(text.size()), &rect, DT_CALCRECT | DT_WORDBREAK | DT_EXPANDTABS | DT_NOPREFIX);
    SelectObject(dc, previous);
    ReleaseDC(nullptr, dc);
    return { rect.right, rect.bottom };
}

// Callers look for the icon and the text by exactly these styles, and for the text by its number.
constexpr DWORD iconStyle = 0x50020003, textStyle = 0x50022080;
constexpr int iconId = 20, textId = 0xFFFF;

static DialogTemplate Describe(const std::string& text, const std::string& caption, UINT type)
{
    const auto& buttons = ButtonsOf(type);
    const WORD icon = IconOf(type);
    const SIZE textSize = TextSize(text);
    const int textLeft = icon ? margin + iconSize + margin : margin;
    const int contentHeight = std::max<int>(textSize.cy, icon ? iconSize : 0);
    const int rowWidth = int(buttons.size()) * (buttonWidth + buttonGap) - buttonGap;
    const int width = std::max<int>(textLeft + textSize.cx, margin + rowWidth) + margin;
    const int buttonTop = margin + contentHeight + margin;

    DialogTemplate box;
    box.isInPixels = true;
    box.keepsOwnerEnabled = type & MB_USABLEOWNER;
    box.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_CENTER;
    box.exStyle = type & (MB_SYSTEMMODAL | MB_TOPMOST) ? WS_EX_TOPMOST : 0;
    box.place = { 0, 0, width, buttonTop + buttonHeight + margin };
    box.title = caption;
    int left = (width - rowWidth) / 2;
    for (const BoxButton& button : buttons) {
        const bool isFirst = &button == &buttons.front(), isDefault = button.id == DefaultButton(type);
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP | (isFirst ? WS_GROUP : 0)
            | (isDefault ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON);
        box.items.push_back({ style, 0, { left, buttonTop, left + buttonWidth, buttonTop + buttonHeight },
            button.id, { "Button" }, { button.text } });
        left += buttonWidth + buttonGap;
    }
    if (icon)
        box.items.push_back({ iconStyle, 0, { margin, margin, margin + iconSize, margin + iconSize }, iconId,
            { "Static" }, {} });
    const int textTop = margin + (contentHeight - textSize.cy) / 2;
    box.items.push_back({ textStyle, 0, { textLeft, textTop, textLeft + textSize.cx, textTop + textSize.cy },
        textId, { "Static" }, { text } });
    return box;
}

static INT_PTR BoxProcedure(HWND box, UINT message, WPARAM wParam, LPARAM lParam)
{
    const UINT type = UINT(GetWindowLongA(box, DWL_USER));
    switch (message) {
    case WM_INITDIALOG:
        SetWindowLongA(box, DWL_USER, lParam);
        SendDlgItemMessageA(box, iconId, STM_SETICON,
            reinterpret_cast<WPARAM>(LoadIconA(nullptr, MAKEINTRESOURCEA(IconOf(UINT(lParam))))), 0);
        FocusControl(box, GetDlgItem(box, DefaultButton(UINT(lParam))));
        return FALSE;
    case WM_COMMAND: {
        // Escape and the close button press Cancel, or else the only button, or do nothing.
        const int id = LOWORD(wParam);
        if (GetDlgItem(box, id))
            EndDialog(box, id);
        else if (ButtonsOf(type).size() == 1)
            EndDialog(box, ButtonsOf(type).front().id);
        return TRUE;
    }
    }
    return FALSE;
}

// How boxes are answered without a person, if isAutomatic; else they are shown.
struct BoxAnswers {
    bool isAutomatic = false;
    int answer = 0; // 0: the default button
    std::vector<ShownBox> shown;
};

static BoxAnswers& Answers()
{
    static BoxAnswers& answers = *new BoxAnswers { !HasScreen() };
    return answers;
}

static int AnswerFor(UINT type)
{
    const auto& buttons = ButtonsOf(type);
    const int wanted = Answers().answer;
    const bool isThere = std::ranges::count(buttons, wanted, &BoxButton::id) > 0;
    return isThere ? wanted : DefaultButton(type);
}

static std::optional<int> AnswerAlone(const ShownBox& box)
{
    WindowsLock lock;
    if (!Answers().isAutomatic)
        return {};
    const int answer = AnswerFor(box.type);
    Answers().shown.push_back({ box.caption, box.text, box.type, answer });
    fprintf(stderr, "message box \"%s\": %s\n", ToUtf8(box.caption).c_str(), ToUtf8(box.text).c_str());
    return answer;
}

bool CancelledAlone(const std::string& caption, const std::string& text)
{
    WindowsLock lock;
    if (!Answers().isAutomatic || IsControlled())
        return false;
    Answers().shown.push_back({ caption, text, MB_OKCANCEL, IDCANCEL });
    fprintf(stderr, "dialog \"%s\" cancelled: %s\n", ToUtf8(caption).c_str(), ToUtf8(text).c_str());
    return true;
}

void AnswerBoxes(int answer)
{
    WindowsLock lock;
    Answers().isAutomatic = answer != 0;
    Answers().answer = answer;
}

std::vector<ShownBox> TakeShownBoxes()
{
    WindowsLock lock;
    return std::exchange(Answers().shown, {});
}

}

using namespace Layer;

int MessageBoxA(HWND owner, LPCSTR text, LPCSTR caption, UINT type)
{
    if (owner && !IsWindow(owner))
        return 0;
    ShownBox box = { caption ? caption : "Error", text ? text : "", type, 0 };
    if (const auto answer = AnswerAlone(box))
        return *answer;
    const INT_PTR result
        = RunDialog(Describe(box.text, box.caption, type), nullptr, owner, BoxProcedure, type);
    box.answer = int(std::max<INT_PTR>(result, 0));
    WindowsLock lock;
    Answers().shown.push_back(box);
    return box.answer;
}
