// Asks the configured questions in a dialog; the answers become the simulation's command line.
#include <openfile.h>
#include <programtext.h>
#include <windows.h>

#include "outside/choicebox/choices.h"

static constexpr int firstLabel = 100, firstList = 200, lines = 5; // as in choicebox.res

static HINSTANCE library;
static HICON icon;
static std::string title = "Options", chosen;

static void ShowQuestions(HWND dialog, const std::vector<Question>& questions)
{
    SetWindowTextA(dialog, title.c_str());
    SendMessageA(dialog, WM_SETICON, ICON_BIG, LPARAM(icon));
    for (int line = 0; line < lines; line++) {
        if (line >= int(questions.size())) {
            ShowWindow(GetDlgItem(dialog, firstLabel + line), SW_HIDE);
            ShowWindow(GetDlgItem(dialog, firstList + line), SW_HIDE);
            continue;
        }
        SetDlgItemTextA(dialog, firstLabel + line, questions[line].text.c_str());
        for (const Answer& answer : questions[line].answers)
            SendDlgItemMessageA(dialog, firstList + line, CB_ADDSTRING, 0, LPARAM(answer.name.c_str()));
        SendDlgItemMessageA(dialog, firstList + line, CB_SETCURSEL, 0, 0);
    }
}

static void KeepAnswers(HWND dialog, const std::vector<Question>& questions)
{
    for (int line = 0; line < lines && line < int(questions.size()); line++) {
        auto answer = size_t(SendDlgItemMessageA(dialog, firstList + line, CB_GETCURSEL, 0, 0));
        if (answer < questions[line].answers.size())
            chosen += (chosen.empty() ? "" : " ") + questions[line].answers[answer].words;
    }
}

static INT_PTR CALLBACK DialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam)
{
    static const std::vector<Question>* questions;
    if (message == WM_INITDIALOG) {
        questions = reinterpret_cast<const std::vector<Question>*>(lParam);
        ShowQuestions(dialog, *questions);
        return TRUE;
    }
    if (message != WM_COMMAND || (wParam != IDOK && wParam != IDCANCEL))
        return FALSE;
    if (wParam == IDOK)
        KeepAnswers(dialog, *questions);
    EndDialog(dialog, INT_PTR(wParam));
    return TRUE;
}

EXPORTED int LibraryMain(HINSTANCE instance, DWORD)
{
    library = instance;
    return TRUE;
}

// The words for the command line; empty without a configuration, or when the user cancels.
EXPORTED const char* Run(int, const char* configuration)
{
    chosen.clear();
    if (!configuration || !*configuration)
        return chosen.c_str();
    std::vector<Question> questions = ReadQuestions(configuration);
    if (questions.empty()) {
        std::string text = "There are no questions in " + ProgramText(NativePath(configuration)) + ".";
        MessageBoxA(nullptr, text.c_str(), title.c_str(), MB_ICONWARNING);
    } else {
        DialogBoxParamA(library, "CHOICES", nullptr, DialogProc, LPARAM(&questions));
    }
    return chosen.c_str();
}

EXPORTED const char* GetOption() { return chosen.c_str(); }

EXPORTED void SetIcon(HICON newIcon) { icon = newIcon; }

EXPORTED void SetWindowTitle(const char* newTitle) { title = newTitle; }
