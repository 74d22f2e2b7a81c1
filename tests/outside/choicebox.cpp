#include "tests/platform/files/folder.h"

#include <layertest.h>
#include <windows.h>

class Choicebox : public InFolder {
protected:
    ~Choicebox() override { FreeLibrary(library); }

    // Runs the dialog and closes it with this button, the second question answered by its last answer.
    std::string Ask(const char* configuration, int button)
    {
        struct User {
            int button;
            static DWORD Answer(LPVOID self)
            {
                Layer::WaitUntilIdle();
                HWND dialog = FindWindowA(nullptr, "Options");
                SendDlgItemMessageA(dialog, 201, CB_SETCURSEL, 1, 0);
                PostMessageA(dialog, WM_COMMAND, WPARAM(static_cast<User*>(self)->button), 0);
                return 0;
            }
        } user { button };
        HANDLE thread = CreateThread(nullptr, 0, User::Answer, &user, 0, nullptr);
        auto run = reinterpret_cast<const char* (*)(int, const char*)>(GetProcAddress(library, "Run"));
        std::string answer = run(0, configuration);
        WaitForSingleObject(thread, INFINITE);
        CloseHandle(thread);
        return answer;
    }

    const HMODULE library = LoadLibraryA(PROGRAM_FOLDER "/choicebox.dll");
};

TEST_F(Choicebox, AnswersBecomeWordsOfTheCommandLine)
{
    Write("choices.cfg",
        "; what to train\n[Navigation data]\nWorld=PATH_NDB=.\\world\n[Empty]\n"
        "[Panels]\nAll=FILE_IBS=all.ibs\nFew=FILE_IBS=few.ibs PATH_IBS=.\\few\n");
    EXPECT_EQ(Ask("Choices.cfg", IDOK), "PATH_NDB=.\\world FILE_IBS=few.ibs PATH_IBS=.\\few");
    Write("any editor.cfg", "\xEF\xBB\xBF[F\xC3\xBCr wen?]\r\nAlle=FILE_STARTUP_LSN=\xC3\x96.xlp\r\n");
    EXPECT_EQ(Ask("any editor.cfg", IDOK), "FILE_STARTUP_LSN=\xD6.xlp");
    EXPECT_EQ(Ask("choices.cfg", IDCANCEL), "");
    EXPECT_EQ(Ask(nullptr, IDOK), "");
    EXPECT_TRUE(Layer::TakeShownBoxes().empty());
    EXPECT_EQ(Ask("missing.cfg", IDOK), "");
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 1) << "who misspells the file is told";
}
