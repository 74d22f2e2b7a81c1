// Drive C: shows the whole file system, so that every path has a name there. What its root doesn't have lies
// in a folder of the user's own, where "c:\name" can be written. Any other drive is a folder or link of the
// letter's name beside that one.
#include "platform/files/paths.h"

#include <cstdlib>
#include <dirent.h>
#include <filesystem>
#include <openfile.h>
#include <sys/stat.h>

#include "platform/base/codepage.h"

namespace Layer {

static bool IsSeparator(char character) { return character == '\\' || character == '/'; }

static bool Exists(const std::string& native)
{
    struct stat status;
    return stat(native.c_str(), &status) == 0;
}

static void AddName(PathParts& parts, const std::string& name)
{
    if (name.empty() || name == ".")
        return;
    if (name != "..")
        parts.names.push_back(name);
    else if (!parts.names.empty() && parts.names.back() != "..")
        parts.names.pop_back();
    else if (!parts.rooted)
        parts.names.push_back(name);
}

PathParts SplitPath(const std::string& path)
{
    PathParts parts {};
    size_t start = 0;
    if (path.size() > 1 && path[1] == ':') {
        parts.drive = LowerCase(path[0]);
        start = 2;
    }
    parts.rooted = path.size() > start && IsSeparator(path[start]);
    std::string name;
    for (char character : path.substr(start)) {
        if (!IsSeparator(character)) {
            name += character;
            continue;
        }
        AddName(parts, name);
        name.clear();
    }
    AddName(parts, name);
    return parts;
}

std::vector<std::string> ListFolder(const std::string& native)
{
    std::vector<std::string> names;
    DIR* folder = opendir(native.c_str());
    if (!folder)
        return names;
    while (const dirent* entry = readdir(folder)) {
        std::string name = entry->d_name;
        if (name != "." && name != "..")
            names.push_back(name);
    }
    closedir(folder);
    return names;
}

// The native spelling of a name in a native folder; empty when there is none.
static std::string EntryNamed(const std::string& folder, const std::string& name)
{
    std::string exact = ToUtf8(name);
    if (Exists(folder + exact))
        return exact;
    for (const std::string& entry : ListFolder(folder.empty() ? "." : folder)) {
        if (SameText(FromUtf8(entry), name))
            return entry;
    }
    return "";
}

static std::string DrivesFolder()
{
    if (const char* folder = getenv("LAYER_DRIVES"))
        return folder;
    if (const char* folder = getenv("XDG_DATA_HOME"))
        return std::string(folder) + "/trainer/drives";
    const char* home = getenv("HOME");
    return std::string(home ? home : "/tmp") + "/.local/share/trainer/drives";
}

std::string OwnDrive() { return DrivesFolder() + "/c"; }

// Where the first name of the path is looked up, with its separator behind.
static std::string StartOf(const PathParts& parts)
{
    bool isMainDrive = parts.drive == 0 || parts.drive == 'c';
    if (!isMainDrive)
        return DrivesFolder() + "/" + parts.drive + "/";
    if (!parts.rooted)
        return "";
    bool isInRoot = !parts.names.empty() && !EntryNamed("/", parts.names[0]).empty();
    if (isInRoot)
        return "/";
    std::error_code failure; // shows when the file is opened
    std::filesystem::create_directories(OwnDrive(), failure);
    return OwnDrive() + "/";
}

std::string ShownPath(const std::string& native)
{
    std::string shown = native;
    std::string own = OwnDrive();
    if (native == own || native.starts_with(own + "/")) {
        PathParts inside = SplitPath(FromUtf8(native.substr(own.size())));
        if (inside.names.empty() || EntryNamed("/", inside.names[0]).empty())
            shown = native.substr(own.size());
    }
    std::string path = "C:";
    for (const std::string& name : SplitPath(FromUtf8(shown)).names)
        path += "\\" + name;
    return path.size() > 2 ? path : "C:\\";
}

}

std::string NativePath(const std::string& path)
{
    using namespace Layer;
    if (path.empty())
        return path;
    PathParts parts = SplitPath(path);
    std::string native = StartOf(parts);
    bool isThere = true;
    for (const std::string& name : parts.names) {
        std::string entry = isThere ? EntryNamed(native, name) : "";
        isThere = !entry.empty();
        native += (isThere ? entry : ToUtf8(name)) + "/";
    }
    if (native.empty())
        return ".";
    if (native.size() > 1)
        native.pop_back();
    return native;
}
