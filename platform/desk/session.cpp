#include "platform/desk/session.h"

#include <atomic>
#include <csignal>
#include <endsession.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <thread>
#include <unistd.h>

#include "platform/sync/kernel.h"

namespace Layer {

constexpr int endingSignals[] = { SIGTERM, SIGINT, SIGHUP };
constexpr unsigned secondsToEnd = 5; // as <endsession.h> promises

static std::atomic<HWND> listener;
static std::atomic<bool> isEnding;

int EndOfSessionFile()
{
    static const int file = eventfd(0, EFD_CLOEXEC);
    return file;
}

// Started with nohup, the program outlives its terminal: it keeps ignoring that signal.
static void HandleSignals(void (*handler)(int))
{
    for (int signal : endingSignals) {
        struct sigaction action { };
        sigaction(signal, nullptr, &action);
        if (action.sa_handler == SIG_IGN)
            continue;
        action.sa_handler = handler;
#ifndef __SANITIZE_THREAD__ // the thread checker runs a handler only once the thread's sleep has ended
        action.sa_flags = SA_RESTART;
#endif
        sigaction(signal, &action, nullptr);
    }
}

void EndSession()
{
    if (!listener)
        _exit(1); // exit() would destroy static objects that other threads still use
    if (isEnding.exchange(true))
        return;
    HandleSignals(SIG_DFL);
    alarm(secondsToEnd);
    eventfd_write(EndOfSessionFile(), 1);
}

bool IsSessionEnding() { return isEnding; }

void RestForEver()
{
    OutsideWait waiting;
    for (;;)
        pause();
}

static void AwaitEnd(pollfd end)
{
    while (poll(&end, 1, -1) < 0) { }
    PostMessageA(HWND_BROADCAST, WM_ENDSESSION, TRUE, 0);
}

}

void TellEndOfSessionTo(HWND window)
{
    using namespace Layer;
    const pollfd end = { EndOfSessionFile(), POLLIN, 0 };
    if (listener.exchange(window))
        return;
    std::thread(AwaitEnd, end).detach();
    HandleSignals([](int) { EndSession(); });
}
