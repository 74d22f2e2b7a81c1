// Drive C: shows the whole file system, so that every path has a name there. What its root doesn't have lies
// in a folder of the user's own, where "c:\name" can be written. Any other drive is a folder or link of the
// letter's name beside that one.
#include "platform/files/paths.h"

#include <algorithm>
#include <cstdlib>
#include <dirent.h>
#include <filesystem>
#include <openfile.h>
#include <pwd.h>
#include <span>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/base/codepage.h"
#include "platform/base/spelling.h"
#include "platform/files/names.h"

namespace Layer {

static bool IsSeparator(char character) { return character == '\\' || character == '/'; }

static bool Exists(const std::string& native)
{
    struct stat status;
    return stat(native.c_str(), &status) == 0;
}

// What the trainer itself keeps lies on the user's own drive, whatever folders the system's root has.
bool IsTheUsers(const std::string& name) { return SameText(name, "trainer") || SameText(name, "Windows"); }

// "C:\proc\self\root\trainer" is the system's own "/trainer", for "C:\trainer" is the user's.
constexpr const char* wayToRoot[] = { "proc", "self", "root" };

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
    // The system's own "/trainer", where there is one, is another folder than the user's "C:\trainer".
    if (path.starts_with('/') && !parts.names.empty() && IsTheUsers(parts.names[0])
        && Exists("/" + parts.names[0]))
        parts.names.insert(parts.names.begin(), std::begin(wayToRoot), std::end(wayToRoot));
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

// The entries of a native folder that a name can mean, the best first. Tools and tests get their paths from
// the operating system, so its own spelling counts too.
static std::vector<std::string> EntriesNamed(const std::string& folder, const std::string& name)
{
    const std::string exact = NativeName(name), wanted = ShownName(SpelledOut(exact));
    std::vector<std::string> entries = ListFolder(folder.empty() ? "." : folder);
    std::erase_if(entries, [&](const std::string& entry) {
        return entry == exact || !(SameText(ShownName(SpelledOut(entry)), wanted) || SameText(entry, name));
    });
    std::ranges::sort(entries);
    if (Exists(folder + exact))
        entries.insert(entries.begin(), exact);
    return entries;
}

static bool IsInRoot(const std::string& name)
{
    return !IsTheUsers(name) && (Exists("/" + NativeName(name)) || !EntriesNamed("/", name).empty());
}

// How far a path exists: the native path up to there, with a separator behind it, and the remaining names.
struct Found {
    std::string native;
    std::span<const std::string> missing;
};

// Where letter case leaves a choice, the way on which most of the rest exists is taken.
static Found Follow(const std::string& folder, std::span<const std::string> names)
{
    Found best = { folder, names };
    if (names.empty())
        return best;
    const std::string exact = NativeName(names[0]);
    if (Exists(folder + exact))
        best = Follow(folder + exact + "/", names.subspan(1));
    if (best.missing.empty())
        return best;
    for (const std::string& entry : EntriesNamed(folder, names[0])) {
        if (entry == exact)
            continue;
        Found other = Follow(folder + entry + "/", names.subspan(1));
        if (other.missing.size() < best.missing.size())
            best = std::move(other);
    }
    return best;
}

static std::vector<std::string> ShownNames(const std::string& native)
{
    std::string path = "C:"; // else a first name could mean the system's own folder
    for (size_t start = 0; start < native.size();) {
        const size_t end = std::min(native.find('/', start), native.size());
        path += ShownFolderName(native.substr(start, end - start)) + "/";
        start = end + 1;
    }
    return SplitPath(path).names;
}

// Empty counts as not set.
static std::string Setting(const char* name)
{
    const char* value = getenv(name);
    return value ? value : "";
}

// Never a place like /tmp, where another user can have made the folder first.
static std::string HomeFolder()
{
    static const std::string registered = [] {
        const passwd* user = getpwuid(geteuid());
        return std::string(user ? user->pw_dir : "/nonexistent");
    }();
    const std::string home = Setting("HOME");
    return home.empty() ? registered : home;
}

// Users have their snapshots and lessons there.
static std::string DataFolder()
{
    const std::string data = Setting("XDG_DATA_HOME");
    return (data.empty() ? HomeFolder() + "/.local/share" : data) + "/trainer";
}

static std::string DrivesFolder()
{
    const std::string folder = Setting("LAYER_DRIVES");
    return folder.empty() ? DataFolder() + "/drives" : folder;
}

std::string OwnDrive() { return DrivesFolder() + "/c"; }

// Where homes are open, nobody else reads what a student has answered.
static void MakeOwnDrive()
{
    if (Exists(OwnDrive()))
        return;
    std::error_code failure; // shows when the file is opened
    if (Setting("LAYER_DRIVES").empty()) {
        const std::filesystem::path data = DataFolder();
        std::filesystem::create_directories(data.parent_path(), failure);
        mkdir(data.c_str(), S_IRWXU);
    }
    std::filesystem::create_directories(OwnDrive(), failure);
}

// Where the first name of the path is looked up, with its separator behind. Whoever asks for a place on the
// user's own drive finds that drive: it is made here.
static std::string StartOf(const PathParts& parts)
{
    bool isMainDrive = parts.drive == 0 || parts.drive == 'c';
    if (!isMainDrive)
        return DrivesFolder() + "/" + parts.drive + "/";
    if (!parts.rooted)
        return "";
    if (!parts.names.empty() && IsInRoot(parts.names[0]))
        return "/";
    MakeOwnDrive();
    return OwnDrive() + "/";
}

std::string ShownPath(const std::string& native)
{
    std::vector<std::string> names = ShownNames(native);
    const std::string own = OwnDrive();
    std::vector<std::string> inside;
    const bool isInside = native == own || native.starts_with(own + "/");
    if (isInside)
        inside = ShownNames(native.substr(own.size()));
    if (isInside && (inside.empty() || !IsInRoot(inside[0])))
        names = inside;
    else if (!names.empty() && IsTheUsers(names[0]))
        names.insert(names.begin(), std::begin(wayToRoot), std::end(wayToRoot));
    std::string path = "C:";
    for (const std::string& name : names)
        path += "\\" + name;
    return path.size() > 2 ? path : "C:\\";
}

}

static std::string WithNames(std::string native, std::span<const std::string> names)
{
    for (const std::string& name : names)
        native += Layer::NativeName(name) + "/";
    if (native.empty())
        return ".";
    if (native.size() > 1)
        native.pop_back();
    return native;
}

std::string NativePath(const std::string& path)
{
    using namespace Layer;
    if (path.empty())
        return path;
    const PathParts parts = SplitPath(path);
    const std::string start = StartOf(parts);
    // Nearly every path is spelled as it lies on the disk, and then one look is enough.
    if (std::string spelled = WithNames(start, parts.names); Exists(spelled))
        return spelled;
    const auto [native, missing] = Follow(start, parts.names);
    return WithNames(native, missing);
}
