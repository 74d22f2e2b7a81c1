// Ends the user's programs by the name of their file.
#include <algorithm>
#include <map>
#include <processes.h>
#include <set>
#include <windows.h>

static constexpr DWORD patience = 2000; // ms for a program to end by itself

// A program whose windows were asked to close may ask its user whether to save, and may go on saving when
// they have gone. After this time one that still runs only hides.
static constexpr DWORD longestSaving = 60'000; // ms
static std::map<DWORD, DWORD> asked; // when, by the program's id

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

// Another trainer that runs beside this one has started it. The others are those beside this process and its
// parents.
static bool IsInUse(const RunningProgram& program, const std::vector<RunningProgram>& others)
{
    return std::ranges::find(others, program.starter, &RunningProgram::id) != others.end();
}

// On a Wayland desktop a program may have windows that nobody else sees, and can't be asked to save. What the
// user has opened himself stays then.
static bool MayHaveHiddenWindows(const RunningProgram& program)
{
    return program.starter == 0 && GetEnvironmentVariableA("WAYLAND_DISPLAY", nullptr, 0) > 0
        && !ShowsWindows(program.id);
}

static bool MaySave(DWORD id)
{
    const auto found = asked.find(id);
    return found != asked.end() && GetTickCount() - found->second < longestSaving;
}

// A browser's pages, for one, are programs of its own name without windows, and end with it.
static bool IsPartOfAnother(const RunningProgram& program, const std::vector<RunningProgram>& programs)
{
    const auto parent = std::ranges::find(programs, program.parent, &RunningProgram::id);
    if (parent == programs.end() || PlainName(parent->name) != PlainName(program.name)
        || ShowsWindows(program.id))
        return false;
    return MaySave(parent->id) || ShowsWindows(parent->id) || IsPartOfAnother(*parent, programs);
}

static bool End(const RunningProgram& program)
{
    if (MayHaveHiddenWindows(program) || MaySave(program.id))
        return false;
    HANDLE process = OpenProcess(SYNCHRONIZE | PROCESS_TERMINATE, FALSE, program.id);
    if (!process)
        return false; // it has gone meanwhile
    const bool hasWindows = ShowsWindows(program.id);
    if (hasWindows)
        asked[program.id] = GetTickCount();
    AskToEnd(program.id);
    bool ended = WaitForSingleObject(process, patience) == WAIT_OBJECT_0;
    if (!ended && !hasWindows) {
        TerminateProcess(process, 1);
        ended = WaitForSingleObject(process, patience) == WAIT_OBJECT_0;
    }
    CloseHandle(process);
    return ended;
}

// Several names are separated by ';'. Answers 1 when a program has ended.
EXPORTED int Reaper(const char* names)
{
    std::set<std::string> wanted = SplitNames(names ? names : "");
    std::vector<RunningProgram> programs = RunningPrograms();
    SpareOurselves(programs);
    int ended = 0;
    for (const RunningProgram& program : programs) {
        const bool isMeant = wanted.contains(PlainName(program.name)) && !IsInUse(program, programs)
            && !IsPartOfAnother(program, programs);
        if (isMeant && End(program))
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
