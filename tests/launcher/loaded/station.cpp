// A program of the station that goes on saving when its window has closed, for so many milliseconds, and does
// so with a helper.
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <sys/prctl.h>
#include <unistd.h>
#include <windows.h>

static LRESULT CALLBACK WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_DESTROY)
        PostQuitMessage(0);
    return DefWindowProcA(window, message, wParam, lParam);
}

int main(int, char** arguments)
{
    int helper[2]; // closes when the helper has ended
    if (pipe(helper) != 0)
        return 1;
    if (fork() == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        for (;;)
            pause();
    }
    close(helper[1]);
    const WNDCLASSA description = { .lpfnWndProc = WindowProc, .lpszClassName = "Station" };
    RegisterClassA(&description);
    const HWND window = CreateWindowExA(0, "Station", "Station", WS_OVERLAPPEDWINDOW | WS_VISIBLE, 50, 50,
        300, 200, nullptr, nullptr, nullptr, nullptr);
    CreateWindowExA(0, "Static", "Tools", WS_POPUP | WS_CAPTION | WS_VISIBLE, 400, 50, 100, 200, window,
        nullptr, nullptr, nullptr);
    MSG message;
    while (GetMessageA(&message, nullptr, 0, 0) > 0)
        DispatchMessageA(&message);
    Sleep(atoi(arguments[1]));
    char end;
    fcntl(helper[0], F_SETFL, O_NONBLOCK);
    return read(helper[0], &end, 1) == 0 ? 2 : 0;
}
