// This process, and others started from it.
#include <csignal>
#include <filesystem>
#include <openfile.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <windows.h>

#include "platform/base/codepage.h"
#include "platform/files/arguments.h"
#include "platform/files/failure.h"
#include "platform/files/lookup.h"
#include "platform/sync/objects.h"

using namespace Layer;

DWORD GetCurrentProcessId() { return DWORD(getpid()); }

static std::vector<std::string> OwnArguments()
{
    std::vector<std::string> arguments;
    std::string list = ReadWholeFile("/proc/self/cmdline").value_or("");
    for (size_t start = 0; start < list.size(); start = list.find('\0', start) + 1)
        arguments.push_back(FromUtf8(list.c_str() + start));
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
    Process()
        : Event({ .manualReset = true, .set = false })
    {
    }

    std::atomic<DWORD> exitCode = STILL_ACTIVE;
};

static void AwaitEnd(pid_t id, const std::shared_ptr<Process>& process)
{
    int status = 0;
    while (waitpid(id, &status, 0) < 0 && errno == EINTR) { }
    process->exitCode = DWORD(WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status));
    process->Set();
}

// The new program gets the standard files and nothing else of ours.
static int Spawn(const std::string& path, std::vector<std::string> arguments, LPCSTR folder, pid_t& id)
{
    std::vector<char*> list;
    for (std::string& argument : arguments) {
        argument = ToUtf8(argument);
        list.push_back(argument.data());
    }
    list.push_back(nullptr);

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

    int failure = posix_spawn(&id, path.c_str(), &actions, &attributes, list.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    return failure;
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
    if (path.empty()) {
        SetLastError(ERROR_FILE_NOT_FOUND);
        return FALSE;
    }
    pid_t id;
    if (int failure = Spawn(std::filesystem::absolute(NativePath(path)), arguments, folder, id)) {
        SetLastError(failure == ENOEXEC ? ERROR_BAD_EXE_FORMAT : ErrorOf(failure));
        return FALSE;
    }
    auto process = std::make_shared<Process>();
    std::thread(AwaitEnd, id, process).detach();
    *started = { NewHandle(process), NewHandle(process), DWORD(id), DWORD(id) };
    return TRUE;
}

BOOL GetExitCodeProcess(HANDLE handle, DWORD* exitCode)
{
    auto process = FindObject<Process>(handle);
    if (process)
        *exitCode = process->exitCode;
    return process != nullptr;
}
