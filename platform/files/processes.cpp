// This process, and others started from it.
#include <atomic>
#include <csignal>
#include <filesystem>
#include <openfile.h>
#include <poll.h>
#include <shellapi.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <windows.h>

extern "C" { // which this header forgets
#include <sys/pidfd.h>
}

#include "platform/desk/session.h"
#include "platform/files/arguments.h"
#include "platform/files/failure.h"
#include "platform/files/lookup.h"
#include "platform/files/names.h"
#include "platform/files/spawn.h"
#include "platform/sync/objects.h"

using namespace Layer;

DWORD GetCurrentProcessId() { return DWORD(getpid()); }

static std::vector<std::string> OwnArguments()
{
    std::vector<std::string> arguments;
    std::string list = ReadWholeFile("/proc/self/cmdline").value_or("");
    for (size_t start = 0; start < list.size(); start = list.find('\0', start) + 1)
        arguments.push_back(ShownText(list.c_str() + start));
    return arguments;
}

LPSTR GetCommandLineA()
{
    static std::string commandLine = JoinArguments(OwnArguments());
    return commandLine.data();
}

void GetStartupInfoA(STARTUPINFOA* info) { *info = { .cb = sizeof *info }; }

// Signalled when it has ended.
class Process : public Event {
public:
    explicit Process(pid_t id)
        : Event({ .manualReset = true, .set = false })
        , file(pidfd_open(id, 0)) // still means this process when its number has gone to another one
    {
    }
    ~Process() override { close(file); }

    const int file;
    std::atomic<DWORD> exitCode = STILL_ACTIVE; // known only of those that this process has started
};

// The parent has to fetch the exit status, or the ended process stays as a zombie.
static void AwaitEnd(const std::shared_ptr<Process>& process, bool isOurs)
{
    pollfd end = { process->file, POLLIN, 0 };
    while (poll(&end, 1, -1) < 0 && errno == EINTR) { }
    siginfo_t status = {};
    if (isOurs && waitid(P_PIDFD, id_t(process->file), &status, WEXITED) == 0)
        process->exitCode = DWORD(status.si_code == CLD_EXITED ? status.si_status : 128 + status.si_status);
    process->Set();
}

static std::vector<std::string> MarkedEnvironment()
{
    const std::string mark = std::string(starterMark) + "=";
    std::vector<std::string> settings { mark + std::to_string(getpid()) };
    for (char** setting = environ; *setting; setting++) {
        if (!std::string_view(*setting).starts_with(mark))
            settings.push_back(*setting);
    }
    return settings;
}

static std::vector<char*> Pointers(std::vector<std::string>& texts)
{
    std::vector<char*> list;
    for (std::string& text : texts)
        list.push_back(text.data());
    list.push_back(nullptr);
    return list;
}

// The new program gets the standard files and nothing else of ours.
static int Spawn(const std::string& path, std::vector<std::string> arguments, LPCSTR folder,
    char* const* environment, pid_t& id)
{
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    if (folder)
        posix_spawn_file_actions_addchdir_np(&actions, NativePath(folder).c_str());

    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    sigset_t none, pipe;
    sigemptyset(&none);
    sigemptyset(&pipe);
    sigaddset(&pipe, SIGPIPE); // ignored here, which programs inherit
    posix_spawnattr_setsigmask(&attributes, &none);
    posix_spawnattr_setsigdefault(&attributes, &pipe);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSIGMASK | POSIX_SPAWN_SETSIGDEF);

    int failure
        = posix_spawn(&id, path.c_str(), &actions, &attributes, Pointers(arguments).data(), environment);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    return failure;
}

bool Layer::StartNative(const std::string& program, std::vector<std::string> arguments, HANDLE* started)
{
    pid_t id;
    if (Spawn(std::filesystem::absolute(NativePath(program)), std::move(arguments), nullptr, environ, id))
        return false;
    auto process = std::make_shared<Process>(id);
    std::thread(AwaitEnd, process, true).detach();
    if (started)
        *started = NewHandle(process);
    return true;
}

int Layer::RunNative(const std::string& program, std::vector<std::string> arguments, int longestSeconds)
{
    pid_t id;
    if (Spawn(std::filesystem::absolute(NativePath(program)), std::move(arguments), nullptr, environ, id))
        return -1;
    const Process process(id);
    pollfd ends[] = { { process.file, POLLIN, 0 }, { EndOfSessionFile(), POLLIN, 0 } };
    while (poll(ends, std::size(ends), 1000 * longestSeconds) < 0 && errno == EINTR) { }
    if (!ends[0].revents)
        pidfd_send_signal(process.file, SIGKILL, nullptr, 0);
    siginfo_t status = {};
    waitid(P_PIDFD, id_t(process.file), &status, WEXITED);
    return status.si_code == CLD_EXITED ? status.si_status : -1;
}

BOOL CreateProcessA(LPCSTR application, LPSTR commandLine, SECURITY_ATTRIBUTES*, SECURITY_ATTRIBUTES*, BOOL,
    DWORD, LPVOID, LPCSTR folder, STARTUPINFOA*, PROCESS_INFORMATION* started)
{
    std::vector<std::string> arguments = SplitArguments(commandLine ? commandLine : "");
    if (arguments.empty() && application)
        arguments.push_back(application);
    std::string name = application ? application : arguments.empty() ? "" : arguments[0];
    std::string path = name.empty() ? "" : FindFile(name, "");
    if (path.empty())
        path = name.empty() ? "" : FindFile(name, ".exe");
    if (path.empty())
        return FailedWith(ERROR_FILE_NOT_FOUND);
    for (std::string& argument : arguments)
        argument = NativeName(argument);
    std::vector<std::string> environment = MarkedEnvironment();
    pid_t id;
    if (int failure = Spawn(
            std::filesystem::absolute(NativePath(path)), arguments, folder, Pointers(environment).data(), id))
        return FailedWith(failure == ENOEXEC ? ERROR_BAD_EXE_FORMAT : ErrorOf(failure));
    auto process = std::make_shared<Process>(id);
    std::thread(AwaitEnd, process, true).detach();
    *started = { NewHandle(process), NewHandle(process), DWORD(id), DWORD(id) };
    return TRUE;
}

HANDLE OpenProcess(DWORD, BOOL, DWORD id)
{
    auto process = std::make_shared<Process>(pid_t(id));
    if (process->file < 0 || pidfd_send_signal(process->file, 0, nullptr, 0) != 0) {
        Failed();
        return nullptr;
    }
    std::thread(AwaitEnd, process, false).detach();
    return NewHandle(process);
}

BOOL GetExitCodeProcess(HANDLE handle, DWORD* code)
{
    auto process = FindObject<Process>(handle);
    if (!process)
        return FALSE;
    *code = process->exitCode;
    return TRUE;
}

BOOL TerminateProcess(HANDLE handle, UINT)
{
    auto process = FindObject<Process>(handle);
    if (!process)
        return FALSE;
    return pidfd_send_signal(process->file, SIGKILL, nullptr, 0) == 0 ? TRUE : Failed();
}
