// The open and save dialogs, worked by a person on a second thread.
#include <commctrl.h>
#include <commdlg.h>
#include <cstring>

#include "tests/platform/files/folder.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

using namespace Layer;

class FileDialogs : public InFolder {
protected:
    static constexpr int up = 40961, newFolder = 40962;

    FileDialogs()
    {
        StopClock();
        for (const char* file : { "snaps/b.snp", "snaps/A.SNP", "snaps/c.bak", "snaps/notes.txt",
                 "snaps/old/d.snp", "other/e.snp" })
            Write(file, "");
        Write("snaps/way out.lnk", "..\\other\n");
        Write("snaps/self.lnk", "self.lnk\n");
        request.lpstrFilter = "Snap File\0*.snp; *.bak\0Text\0*.txt\0";
        request.lpstrFile = path;
        request.nMaxFile = sizeof path;
        request.lpstrFileTitle = title;
        request.nMaxFileTitle = sizeof title;
        request.lpstrInitialDir = "snaps";
        request.lpstrDefExt = "snp";
        request.lpstrTitle = "Choose";
        request.Flags = OFN_EXPLORER | OFN_FILEMUSTEXIST | OFN_PATHMUSTEXIST | OFN_OVERWRITEPROMPT;
    }

    // The chosen file, counted from the test's folder. A dialog that the person leaves open is cancelled.
    std::string Run(BOOL (*open)(OPENFILENAMEA*), std::function<void()> work, int answer = IDOK)
    {
        AnswerBoxes(0);
        HANDLE person = Start([&] {
            WaitUntilIdle();
            AnswerBoxes(answer);
            dialog = FindWindowA(nullptr, "Choose");
            work();
            PostMessageA(dialog, WM_CLOSE, 0, 0);
        });
        const bool isChosen = open(&request);
        HandleMessagesUntil(person);
        CloseHandle(person);
        return isChosen ? std::string(path).substr(InFolder::Shown().size()) : "cancelled";
    }

    HWND Part(const char* kind) { return FindWindowExA(dialog, nullptr, kind, nullptr); }

    std::string Listed()
    {
        std::string names;
        char text[100];
        LVITEMA item = { .pszText = text, .cchTextMax = sizeof text };
        for (WPARAM index = 0; SendMessageA(Part(WC_LISTVIEWA), LVM_GETITEMTEXT, index, LPARAM(&item));
             index++)
            names += text + std::string(";");
        return names;
    }

    static void ClickIn(HWND control, RECT rect, int times)
    {
        MapWindowPoints(control, nullptr, reinterpret_cast<POINT*>(&rect), 2);
        Advance(600);
        while (times--)
            Click((rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2);
    }

    void ClickFile(const char* name, int times)
    {
        const LVFINDINFOA wanted = { LVFI_STRING, name };
        const HWND list = Part(WC_LISTVIEWA);
        RECT rect = { LVIR_LABEL };
        SendMessageA(list, LVM_GETITEMRECT,
            WPARAM(SendMessageA(list, LVM_FINDITEM, WPARAM(-1), LPARAM(&wanted))), LPARAM(&rect));
        ClickIn(list, rect, times);
    }

    void ClickTool(int command)
    {
        RECT rect;
        SendMessageA(Part(TOOLBARCLASSNAMEA), TB_GETRECT, WPARAM(command), LPARAM(&rect));
        ClickIn(Part(TOOLBARCLASSNAMEA), rect, 1);
    }

    void EnterName(const std::string& name)
    {
        SendMessageA(dialog, WM_NEXTDLGCTL, WPARAM(Part("Edit")), TRUE);
        TypeText(name);
        TypeKey(VK_RETURN);
    }

    // The second line of the last box.
    static std::string Complaint()
    {
        const auto boxes = TakeShownBoxes();
        const std::string text
            = boxes.empty() ? "" : boxes.back().text.substr(boxes.back().text.find('\n') + 1);
        return text.substr(0, text.find('\n'));
    }

    OPENFILENAMEA request = { sizeof request };
    char path[MAX_PATH] = "", title[40] = "";
    HWND dialog = nullptr;
};

TEST_F(FileDialogs, TheUserWalksThroughFoldersAndFilters)
{
    const std::string chosen = Run(GetOpenFileNameA, [&] {
        EXPECT_EQ(Listed(), "old;A.SNP;b.snp;c.bak;self;way out;");
        ClickFile("old", 2);
        EXPECT_EQ(Listed(), "d.snp;");
        ClickTool(up);
        ClickFile("way out", 2);
        EXPECT_EQ(Listed(), "e.snp;");
        TypeKey(VK_BACK);
        EXPECT_NE(Listed().find("other;snaps;"), std::string::npos);
        EnterName("snaps\\old");
        ClickIn(GetDlgItem(dialog, 1137), { 0, 0, 50, 20 }, 1);
        TypeKey(VK_UP);
        TypeKey(VK_RETURN);
        ClickIn(GetDlgItem(dialog, 1136), { 0, 0, 50, 20 }, 1);
        TypeKey(VK_DOWN);
        TypeKey(VK_RETURN);
        EXPECT_EQ(Listed(), "old;notes.txt;self;way out;");
        ClickFile("notes.txt", 1);
        TypeKey(VK_RETURN);
    });
    EXPECT_EQ(chosen, "\\snaps\\notes.txt");
    EXPECT_STREQ(title, "notes.txt");
    EXPECT_STREQ(path + request.nFileExtension, "txt");
    EXPECT_EQ(request.nFilterIndex, 2u);
    EXPECT_EQ(fs::current_path(), folder / "snaps");
}

TEST_F(FileDialogs, WhatCannotBeTakenIsRefusedAndTheDialogStays)
{
    request.Flags |= OFN_NOCHANGEDIR;
    const std::pair<std::string, const char*> refused[] = { { "none", "The file was not found." },
        { "nowhere\\b", "The folder does not exist." }, { "a|b", "The file name is not valid." },
        { "self.lnk", "This link leads nowhere." }, { std::string(40, 'x'), "The file name is too long." } };
    const std::string chosen = Run(GetOpenFileNameA, [&] {
        for (const auto& [name, complaint] : refused) {
            EnterName(name);
            EXPECT_EQ(Complaint(), complaint);
        }
        EnterName("b");
    });
    EXPECT_EQ(chosen, "\\snaps\\b.snp");
    EXPECT_EQ(fs::current_path(), folder);
}

TEST_F(FileDialogs, SavingAsksBeforeItReplacesAndMakesFolders)
{
    EXPECT_EQ(Run(
                  GetSaveFileNameA, [&] { EnterName("b"); }, IDNO),
        "cancelled");
    EXPECT_EQ(Complaint(), "The file already exists.");
    EXPECT_EQ(Run(
                  GetSaveFileNameA, [&] { EnterName("b"); }, IDYES),
        "\\snaps\\b.snp");
    const std::string chosen = Run(GetSaveFileNameA, [&] {
        ClickTool(newFolder);
        TypeText("Week 2");
        TypeKey(VK_RETURN); // names it
        TypeKey(VK_RETURN); // opens it
        EnterName("first.bak");
    });
    EXPECT_EQ(chosen, "\\snaps\\Week 2\\first.bak");
    EXPECT_TRUE(fs::is_directory(folder / "snaps/Week 2"));
}

TEST_F(FileDialogs, OnlyATypeThatTheyOfferIsOne)
{
    const std::pair<const char*, const char*> saved[] = { { "Flight 27.12", "Flight 27.12.snp" },
        { "Flight 3.", "Flight 3.snp" }, { "b.BAK", "b.BAK" }, { "b.txt", "b.txt" } };
    request.Flags = OFN_NOCHANGEDIR;
    for (const auto& [typed, name] : saved)
        EXPECT_EQ(Run(GetSaveFileNameA, [&] { EnterName(typed); }), std::string("\\snaps\\") + name);
    Write("snaps/Flight 27.12.snp", "");
    Write("snaps/Flight 28.12", "");
    for (const auto& [typed, name] : { saved[0], { "Flight 28.12", "Flight 28.12" } })
        EXPECT_EQ(Run(GetOpenFileNameA, [&] { EnterName(typed); }), std::string("\\snaps\\") + name);
}

// It stands for a letter that the program doesn't have, which would else narrow the list down to nothing.
TEST_F(FileDialogs, AQuestionMarkIsRefusedWithAWord)
{
    Run(GetSaveFileNameA, [&] { EnterName("Fl?g"); });
    EXPECT_EQ(Complaint(), "A letter that shows as '?' cannot stand in a file name.");
    Run(GetOpenFileNameA, [&] {
        EnterName("Fl?g");
        EXPECT_EQ(Complaint(), "The file was not found.");
        EnterName("?.snp");
        EXPECT_EQ(Listed(), "old;A.SNP;b.snp;self;way out;");
    });
}

static std::string hookLog;
static HHOOK watcher;

// Hides the tool bar's buttons once it has seen the list behind it, and empties a name with a path.
static LRESULT Restrict(int code, WPARAM wParam, LPARAM lParam)
{
    static HWND toolBar;
    const auto& sent = *reinterpret_cast<CWPSTRUCT*>(lParam);
    char text[100] = "";
    GetClassNameA(sent.hwnd, text, sizeof text);
    if (!lstrcmpiA(text, TOOLBARCLASSNAMEA))
        toolBar = sent.hwnd;
    const TBBUTTONINFOA hidden = {
        .cbSize = sizeof hidden, .dwMask = TBIF_STATE, .fsState = TBSTATE_HIDDEN | TBSTATE_INDETERMINATE
    };
    for (WPARAM command = 40961; command <= 40962 && !lstrcmpiA(text, WC_LISTVIEWA); command++)
        SendMessageA(toolBar, TB_SETBUTTONINFOA, command, LPARAM(&hidden));
    if (HIWORD(sent.wParam) == EN_CHANGE && GetDlgItemTextA(sent.hwnd, LOWORD(sent.wParam), text, sizeof text)
        && strstr(text, ".."))
        SetDlgItemTextA(sent.hwnd, LOWORD(sent.wParam), "");
    return CallNextHookEx(watcher, code, wParam, lParam);
}

static UINT_PTR Hook(HWND window, UINT message, WPARAM, LPARAM lParam)
{
    char path[MAX_PATH];
    if (message == WM_INITDIALOG) {
        hookLog += std::to_string(reinterpret_cast<OPENFILENAMEA*>(lParam)->lCustData);
        for (int id : { 1040, 1091, 1137 })
            hookLog += ShowWindow(GetDlgItem(GetParent(window), id), SW_HIDE) ? "h" : "";
        watcher = SetWindowsHookExA(WH_CALLWNDPROC, Restrict, nullptr, GetCurrentThreadId());
    } else if (message == WM_NOTIFY && reinterpret_cast<NMHDR*>(lParam)->code == CDN_FOLDERCHANGE) {
        SendMessageA(GetParent(window), CDM_GETFILEPATH, sizeof path, LPARAM(path));
        hookLog += strrchr(path, '\\');
    } else if (message == WM_DESTROY) {
        hookLog += UnhookWindowsHookEx(watcher) ? " end" : "";
    }
    return 1;
}

TEST_F(FileDialogs, AHookCanKeepTheUserInTheFolder)
{
    request.Flags |= OFN_ENABLEHOOK;
    request.lpfnHook = Hook;
    request.lCustData = 42;
    const std::string chosen = Run(GetOpenFileNameA, [&] {
        const std::string offered = Listed();
        EXPECT_TRUE(SendMessageA(Part(TOOLBARCLASSNAMEA), TB_ISBUTTONHIDDEN, up, 0));
        EnterName("..");
        ClickFile("way out", 2);
        EXPECT_EQ(Complaint(), "This place is outside the folder that is offered here.");
        TypeKey(VK_BACK);
        EXPECT_EQ(Listed(), offered);
        ClickFile("old", 2);
        ClickFile("d.snp", 2);
    });
    EXPECT_EQ(chosen, "\\snaps\\old\\d.snp");
    EXPECT_EQ(hookLog, "42hhh\\snaps\\old end");
}

TEST_F(FileDialogs, WhereNobodyCanAnswerTheyAreCancelled)
{
    EXPECT_FALSE(GetSaveFileNameA(&request));
    EXPECT_EQ(CommDlgExtendedError(), 0u);
    EXPECT_EQ(TakeShownBoxes().at(0).text, Shown() + "\\snaps");
    EXPECT_EQ(GetFileTitleA("C:\\snaps\\b.snp", title, 5), 6);
    EXPECT_EQ(GetFileTitleA("C:\\snaps\\b.snp", title, 6), 0);
    EXPECT_STREQ(title, "b.snp");
}
