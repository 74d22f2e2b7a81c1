#include <backtrace.h>
#include <crashreport.h>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <cxxabi.h>
#include <fcntl.h>
#include <openfile.h>
#include <unistd.h>

static std::string reportPath;
static backtrace_state* symbols;

static int WriteFrame(void* report, uintptr_t address, const char* file, int line, const char* function)
{
    if (!function && !file)
        return address == UINTPTR_MAX ? 1 : 0;
    char* readable = function ? abi::__cxa_demangle(function, nullptr, nullptr, nullptr) : nullptr;
    const char* name = readable ? readable : function ? function : "?";
    dprintf(*static_cast<int*>(report), "    %s  %s:%d\n", name, file ? file : "", line);
    return 0;
}

static void IgnoreError(void*, const char*, int) { }

// Looking up names may itself get stuck in a broken program: the alarm ends it then.
static void WriteReport(int signal)
{
    alarm(10);
    int file = open(reportPath.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0666);
    time_t now = time(nullptr);
    char moment[40] = "";
    strftime(moment, sizeof moment, "%Y-%m-%d %H:%M:%S", localtime(&now));
    dprintf(file, "%s  %s\n", moment, strsignal(signal));
    backtrace_full(symbols, 1, WriteFrame, IgnoreError, &file);
    close(file);
    raise(signal); // as it would have ended without us
}

void ReportCrashesTo(const std::string& path)
{
    reportPath = NativePath(path);
    symbols = backtrace_create_state(nullptr, 1, IgnoreError, nullptr);
    struct sigaction action { };
    action.sa_handler = WriteReport;
    action.sa_flags = int(SA_RESETHAND);
    for (int signal : { SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT })
        sigaction(signal, &action, nullptr);
}
