// Ends the user's programs by the name of their file.
#include <algorithm>
#include <processes.h>
#include <set>
#include <windows.h>

static constexpr DWORD patience = 2000; // ms for a program to end by itself

// Programs that were asked to close. Asking once is enough: they may be offering to save, or still saving.
static std::set<DWORD> asked;

// Without folder and ".exe", in lower case.
static std::string PlainName(std::string name)
{
    name = name.substr(name.find_last_of("\\/") + 1);
    std::ranges::transform(name, name.begin(), [](uint8_t letter) { return tolower(letter); });
    return name.ends_with(".exe") ? name.substr(0, name.size() - 4) : name;
}

static std::set<std::string> SplitNames(const std::string& list)
{
    std::set<std::string> names;
    for (size_t start = 0; start <= list.size();) {
        size_t end = std::min(list.find(';', start), list.size());
        names.insert(PlainName(list.substr(start, end - start)));
        start = end + 1;
    }
    names.erase("");
    return names;
}

static void SpareOurselves(std::vector<RunningProgram>& programs)
{
    DWORD spared = GetCurrentProcessId();
    for (;;) {
        auto own = std::ranges::find(programs, spared, &RunningProgram::id);
        if (own == programs.end())
            return;
        spared = own->parent;
        programs.erase(own);
    }
}

// Whether another running trainer has started the program. `others` leaves out this process and its parents.
static bool IsInUse(const RunningProgram& program, const std::vector<RunningProgram>& others)
{
    return std::ranges::find(others, program.starter, &RunningProgram::id) != others.end();
}

// Waits for a program to end, then kills it, unless the user has opened it himself.
static bool End(const RunningProgram& program, DWORD askedAt)
{
    HANDLE process = OpenProcess(SYNCHRONIZE | PROCESS_TERMINATE, FALSE, program.id);
    if (!process)
        return true;
    const DWORD passed = std::min(GetTickCount() - askedAt, patience);
    bool ended = WaitForSingleObject(process, patience - passed) == WAIT_OBJECT_0;
    if (!ended && program.starter != 0) {
        TerminateProcess(process, 1);
        ended = WaitForSingleObject(process, patience) == WAIT_OBJECT_0;
    }
    CloseHandle(process);
    return ended;
}

// Ends programs of one name. Where some show windows, the others are their helpers and end with them.
static bool EndAll(std::vector<RunningProgram> programs)
{
    bool showWindows = false;
    for (const RunningProgram& program : programs)
        showWindows |= CloseWindows(program.id);
    if (showWindows) {
        for (const RunningProgram& program : programs)
            asked.insert(program.id);
        // Those that this trainer has started have time until the next trainer starts.
        std::erase_if(programs, [](auto& program) { return program.starter == GetCurrentProcessId(); });
    } else {
        // What the user has opened may have windows that can't be found, with his work in them.
        std::erase_if(
            programs, [](auto& program) { return program.starter == 0 && DrawsWindows(program.id); });
        // Programs of an earlier trainer may have closed their windows, and still be saving.
        for (const RunningProgram& program : programs) {
            if (program.starter == GetCurrentProcessId() || !DrawsWindows(program.id))
                AskToEnd(program.id);
        }
    }
    const DWORD now = GetTickCount(); // one patience for all; any_of would stop at the first that ends
    return std::ranges::count_if(programs, [&](auto& program) { return End(program, now); }) > 0;
}

// Several names are separated by ';'. Answers 1 when a program has ended.
EXPORTED int Reaper(const char* names)
{
    std::vector<RunningProgram> others = RunningPrograms();
    SpareOurselves(others);
    int ended = 0;
    for (const std::string& name : SplitNames(names ? names : "")) {
        std::vector<RunningProgram> programs = others;
        std::erase_if(programs, [&](const RunningProgram& program) {
            return PlainName(program.name) != name || IsInUse(program, others) || asked.contains(program.id);
        });
        if (EndAll(programs))
            ended = 1;
    }
    return ended;
}

EXPORTED void DisplayRunningProcesses()
{
    std::string list;
    for (const RunningProgram& program : RunningPrograms())
        list += std::to_string(program.id) + "\t" + program.name + "\n";
    OutputDebugStringA(list.c_str());
}
