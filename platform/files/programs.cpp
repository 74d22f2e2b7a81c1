#include <csignal>
#include <filesystem>
#include <openfile.h>
#include <processes.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/base/codepage.h"
#include "platform/desk/xprograms.h"
#include "platform/files/paths.h"
#include "platform/files/spawn.h"

using namespace Layer;

// A script's own name is better known than that of the program that runs it; but the system keeps only the
// first 15 characters of it.
static std::string NameOf(const std::string& folder, const std::string& shortName)
{
    if (shortName.size() < 15)
        return shortName;
    std::error_code failure;
    std::string file = std::filesystem::read_symlink(folder + "/exe", failure).filename();
    return file.starts_with(shortName) ? file : shortName;
}

// A process that ends hands its children to another parent, but their environment stays.
static DWORD StarterOf(const std::string& folder)
{
    const std::string settings = '\0' + ReadWholeFile(folder + "/environ").value_or("");
    const std::string mark = '\0' + std::string(starterMark) + '=';
    const size_t at = settings.find(mark);
    return at == settings.npos ? 0 : DWORD(atoi(settings.c_str() + at + mark.size()));
}

std::vector<RunningProgram> RunningPrograms()
{
    std::vector<RunningProgram> programs;
    for (const std::string& entry : ListFolder("/proc")) {
        std::string folder = "/proc/" + entry;
        struct stat status;
        if (!isdigit(uint8_t(entry[0])) || stat(folder.c_str(), &status) != 0 || status.st_uid != geteuid())
            continue;
        // "123 (name) S 1 ...", where the name may hold anything
        std::string line = ReadWholeFile(folder + "/stat").value_or("");
        size_t start = line.find('('), end = line.rfind(')');
        char state;
        DWORD parent;
        if (end == std::string::npos || sscanf(line.c_str() + end + 1, " %c %u", &state, &parent) != 2
            || state == 'Z')
            continue;
        std::string name = NameOf(folder, line.substr(start + 1, end - start - 1));
        programs.push_back({ DWORD(std::stoul(entry)), parent, StarterOf(folder), FromUtf8(name) });
    }
    return programs;
}

bool CloseWindows(DWORD id) { return CloseWindowsOf(id); }

bool DrawsWindows(DWORD id)
{
    const std::string files = ReadWholeFile("/proc/" + std::to_string(id) + "/maps").value_or("");
    return files.find("/libxcb.") != files.npos || files.find("/libwayland-client.") != files.npos;
}

bool AskToEnd(DWORD id) { return kill(pid_t(id), SIGTERM) == 0; }
