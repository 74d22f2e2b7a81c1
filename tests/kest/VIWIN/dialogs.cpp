#include "kest/VIWIN/dialogs.h"

#include <gtest/gtest.h>
#include <layertest.h>

static const HINSTANCE instance = GetModuleHandleA(nullptr);

static void Press(HWND dialog, int id) { PostMessageA(dialog, WM_COMMAND, WPARAM(id), 0); }

TEST(SimpleDialog, EndsWithTheAnswerToItsQuestion)
{
    static int pressed;
    static std::string question;
    const DLGPROC press = [](HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) -> INT_PTR {
        const INT_PTR result = SimpleDialogProc(dialog, message, wParam, lParam);
        if (message == WM_INITDIALOG) {
            char text[50] = "";
            GetDlgItemTextA(dialog, 200, text, sizeof text);
            question = text;
            Press(dialog, pressed);
        }
        return result;
    };
    simpleDialogText = "Leave the lesson?";
    const struct {
        int pressed;
        INT_PTR result;
        bool answer;
    } cases[] = { { IDOK, 1, true }, { IDCANCEL, 0, false }, { IDNO, IDNO, false } };
    for (const auto& expected : cases) {
        pressed = expected.pressed;
        EXPECT_EQ(LoadDialogTemplate(instance, "CONFIRM", nullptr, press, true), expected.result);
        EXPECT_EQ(simpleDialogAnswer, expected.answer) << pressed;
    }
    EXPECT_EQ(question, simpleDialogText);
}

// The system's font is 16 pixels high here, for which the dialogs' 8 points are too small.
TEST(LoadDialogTemplate, FitsTheLettersToTheSystemsFont)
{
    static LPARAM given;
    const DLGPROC keep = [](HWND, UINT message, WPARAM, LPARAM lParam) -> INT_PTR {
        if (message == WM_INITDIALOG)
            given = lParam;
        return FALSE;
    };
    const HWND dialog
        = reinterpret_cast<HWND>(LoadDialogTemplateParam(instance, "CONFIRM", nullptr, keep, 77, false));
    ASSERT_TRUE(IsWindow(dialog));
    EXPECT_EQ(given, 77);
    LOGFONTA font = {};
    GetObjectA(reinterpret_cast<HFONT>(SendMessageA(dialog, WM_GETFONT, 0, 0)), sizeof font, &font);
    EXPECT_EQ(font.lfHeight, -13);
    DestroyWindow(dialog);

    EXPECT_EQ(LoadDialogTemplate(instance, "MISSING", nullptr, keep, true), 0);
    EXPECT_EQ(Layer::TakeShownBoxes().back().text, "Not enough memory to load a resource");
}
