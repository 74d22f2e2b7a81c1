#include "kest/lessons/model/paths.h"

#include "kest/generic/include/text.h"
#include "kest/lessons/model/lesson.h"
#include "kest/main/core/simsettings.h"

constexpr const char* separators = "\\/";

std::string FolderOf(const std::string& path)
{
    const size_t last = path.find_last_of(separators);
    return last == path.npos ? "" : path.substr(0, last);
}

std::string NameOf(const std::string& path) { return path.substr(path.find_last_of(separators) + 1); }

bool HasExtension(const std::string& path, const char* extension)
{
    return LowerCase(path).ends_with(extension);
}

std::string ProgramFile(const char* name) { return SimSettings.PATH_EXE + '\\' + name; }

std::string LessonFolder()
{
    return SimSettings.PATH_LPN.empty() ? ProgramFile("lpn") : SimSettings.PATH_LPN;
}

std::string WorkingCopyFile() { return SimSettings.PATH_TMP + "\\$temp$.lpn"; }

static bool IsAbsolute(const std::string& path)
{
    return path.find_first_of(separators) == 0 || (path.size() > 1 && path[1] == ':');
}

static std::string FullName(const std::string& path)
{
    char full[4 * MAX_PATH];
    const DWORD length = GetFullPathNameA(path.c_str(), sizeof full, full, nullptr);
    return length > 0 && length < sizeof full ? full : path;
}

bool IsSameFile(const std::string& one, const std::string& other)
{
    return SameIgnoringCase(FullName(one), FullName(other));
}

std::string AbsoluteName(const std::string& folder, const std::string& name)
{
    if (name.empty())
        return "";
    return FullName(IsAbsolute(name) || folder.empty() ? name : folder + '\\' + name);
}

std::string RelativeName(const std::string& folder, const std::string& name)
{
    if (!IsAbsolute(name))
        return name;
    const std::string full = FullName(name);
    std::string shared = FullName(folder), upwards;
    if (shared.ends_with('\\'))
        shared.pop_back();
    while (!SameIgnoringCase(full.substr(0, shared.size() + 1), shared + '\\')) {
        if (shared.find('\\') == shared.npos)
            return name; // on another drive
        shared = FolderOf(shared);
        upwards += "..\\";
    }
    const std::string relative = upwards + full.substr(shared.size() + 1);
    return relative.size() <= longestName ? relative : name;
}
