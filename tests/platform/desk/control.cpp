#include <gtest/gtest.h>

#include <sys/socket.h>
#include <sys/un.h>

#include "tests/platform/files/folder.h"
#include "tests/platform/otherprocess.h"
#include "tests/platform/user/stage.h"

class Control : public WithOther {
protected:
    void StartOtherAt(const fs::path& path)
    {
        setenv("LAYER_CONTROL", path.c_str(), 1);
        StartOther();
        sockaddr_un address = { AF_UNIX, {} };
        strcpy(address.sun_path, path.c_str());
        for (int i = 0; i < 10'000 && !connection; i++) { // it takes a moment to start
            int next = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
            if (connect(next, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0)
                connection = fdopen(next, "r+");
            else
                close(next), usleep(1000);
        }
        ASSERT_TRUE(connection);
    }

    std::string Ask(const std::string& command)
    {
        fputs((command + "\n").c_str(), connection);
        fflush(connection);
        std::string answer;
        char line[1000];
        while (fgets(line, sizeof line, connection)) {
            answer += line;
            if (answer.ends_with("ok\n") || answer.find("error") != std::string::npos)
                break;
        }
        return answer;
    }

    FILE* connection = nullptr;
};

// A pixel changes its colour with each click, another one moves with each character, a third with each second
// after the first click.
static void RunProgram()
{
    static int clicks, characters, seconds;
    Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 100 }, nullptr,
        [](HWND window, UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
            if (message == WM_PAINT) {
                PAINTSTRUCT paint;
                HDC dc = BeginPaint(window, &paint);
                SetPixel(dc, 0, 0, clicks % 2 ? green : red);
                SetPixel(dc, characters, 1, blue);
                SetPixel(dc, seconds, 2, blue);
                EndPaint(window, &paint);
                return 0;
            }
            clicks += message == WM_LBUTTONDOWN;
            characters += message == WM_CHAR;
            seconds += message == WM_TIMER;
            if (message == WM_LBUTTONDOWN)
                SetTimer(window, 1, 1000, nullptr);
            if (message == WM_KEYDOWN && wParam == VK_F4 && GetKeyState(VK_SHIFT) < 0)
                PostQuitMessage(0);
            if (message == WM_LBUTTONDOWN || message == WM_CHAR || message == WM_TIMER)
                InvalidateRect(window, nullptr, TRUE);
            return {};
        });
    MSG message;
    while (GetMessageA(&message, nullptr, 0, 0)) {
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
}

TEST_F(Control, DrivesARunningProgram)
{
    if (isOther)
        return RunProgram();
    const TemporaryFolder folder;
    StartOtherAt(fs::path(folder) / "control");
    EXPECT_EQ(Ask("pixel 0 0"), "ff0000\nok\n") << "the first command waits for the program";
    EXPECT_EQ(Ask("stopclock"), "ok\n");
    EXPECT_EQ(Ask("idle"), "ok\n");
    EXPECT_EQ(Ask("click 50 50"), "ok\n");
    EXPECT_EQ(Ask("pixel 0 0"), "00ff00\nok\n");
    EXPECT_EQ(Ask("text 3 ft"), "ok\n");
    EXPECT_EQ(Ask("pixel 4 1"), "0000ff\nok\n");
    EXPECT_EQ(Ask("key Num+"), "ok\n");
    EXPECT_EQ(Ask("pixel 5 1"), "0000ff\nok\n");
    EXPECT_EQ(Ask("advance 120000"), "ok\n");
    EXPECT_EQ(Ask("pixel 120 2"), "0000ff\nok\n");
    EXPECT_EQ(Ask("shot " + folder + "/desk.png"), "ok\n");
    EXPECT_TRUE(fs::remove(folder + "/desk.png"));
    EXPECT_EQ(Ask("click 50"), "error: a number is missing\n");
    EXPECT_EQ(Ask("key F99"), "error: no such key\n");
    EXPECT_TRUE(Ask("format c:").starts_with("error: the commands are click "));
    Ask("key Shift+F4");
    int status = 1;
    EXPECT_EQ(waitpid(other, &status, 0), other);
    EXPECT_EQ(status, 0);
    other = 0;
    EXPECT_TRUE(fs::is_empty(folder)) << "something was left behind";
}

TEST_F(Control, FindsAClockThatHasStoodFromTheStart)
{
    if (isOther) {
        SYSTEMTIME now;
        GetSystemTime(&now);
        Sleep(1000);
        exit(now.wYear == 2020 && now.wSecond == 0 && now.wMilliseconds == 0 ? int(ProcessClockMs() / 100)
                                                                             : 1);
    }
    const TemporaryFolder folder;
    setenv("LAYER_CLOCK", "stopped", 1);
    StartOtherAt(fs::path(folder) / "control");
    EXPECT_EQ(Ask("advance 999"), "ok\n");
    EXPECT_EQ(Ask("idle"), "ok\n") << "it still sleeps";
    Ask("advance 1");
    int status = 0;
    waitpid(std::exchange(other, 0), &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 10);
}

// Nobody could hold the clock, so that it would run as fast as the machine can.
TEST_F(Control, IsNeededWhereTheClockStands)
{
    if (isOther)
        exit(0);
    const TemporaryFolder folder;
    fs::permissions(fs::path(folder), fs::perms::others_exec, fs::perm_options::add);
    setenv("LAYER_CONTROL", (folder + "/control").c_str(), 1);
    for (const int expected : { 0, 1 }) {
        if (expected)
            setenv("LAYER_CLOCK", "stopped", 1);
        StartOther();
        int status = -1;
        waitpid(std::exchange(other, 0), &status, 0);
        EXPECT_EQ(WEXITSTATUS(status), expected);
    }
}
