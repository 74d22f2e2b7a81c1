// The order of the house: who may include whom, and who may open files.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <ranges>
#include <regex>
#include <set>

namespace fs = std::filesystem;

struct Room {
    const char* folder;
    int floor;
    std::vector<std::string> mayAlsoInclude;
};

// A folder includes from itself and from the floors below; the last column names the exceptions.
static const Room rooms[] = {
    { "launcher", 7, {} },
    { "bootscreen", 7, { "launcher" } }, // the binder of the simulation's exports is one piece of code
    { "kest/main", 6, {} },
    { "kest/ios", 5, {} },
    { "kest/links", 5, {} },
    { "kest/lessons", 5, {} },
    { "kest/layout", 5, {} },
    { "kest/main/windows/vare", 4, {} },
    { "kest/models", 4, {} },
    { "kest/display", 4, {} },
    { "kest/navdb", 3, {} },
    { "kest/vlx2", 3, {} },
    { "kest/VIWIN", 3, {} },
    { "vlxgdi", 3, {} },
    { "graphics", 3, {} },
    { "notepane", 3, {} },
    { "netfetch", 3, {} },
    { "kest/main/core", 2, { "kest/blocks" } },
    { "kest/blocks", 2, {} },
    { "kest/components", 1, { "kest/generic/include" } },
    { "kest/generic/include", 1, {} },
    { "outside", 1, {} },
    { "outside/vlxgl", 1, { "kest/generic/include" } }, // the prototypes of a back end
    { "platform", 0, {} },
};

static const Room* RoomOf(const std::string& path)
{
    const Room* best = nullptr;
    for (const Room& room : rooms) {
        std::string folder = std::string(room.folder) + "/";
        if (path.starts_with(folder) && (!best || folder.size() > strlen(best->folder)))
            best = &room;
    }
    return best;
}

static bool MayInclude(const Room& from, const Room& to)
{
    if (&from == &to || to.floor < from.floor)
        return true;
    return std::ranges::count(from.mayAlsoInclude, to.folder) > 0;
}

// Calls visit(path from the root, line number, line) for each line of each source.
template <typename Visit> static void EachLine(Visit visit)
{
    std::set<std::string> tops;
    for (const std::string folder : std::views::transform(rooms, &Room::folder))
        tops.insert(folder.substr(0, folder.find('/')));
    for (const std::string& top : tops) {
        fs::path folder = fs::path(SOURCE_FOLDER) / top;
        if (!fs::exists(folder))
            continue;
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            std::string extension = entry.path().extension();
            if (extension != ".cpp" && extension != ".h")
                continue;
            const std::string path = fs::relative(entry.path(), SOURCE_FOLDER);
            std::ifstream file(entry.path());
            std::string line;
            for (int number = 1; std::getline(file, line); number++)
                visit(path, number, line);
        }
    }
}

TEST(House, FoldersIncludeOnlyFromFloorsBelow)
{
    int includes = 0;
    std::regex include("^\\s*#include \"([^\"]+/[^\"]+)\"");
    EachLine([&](const std::string& path, int number, const std::string& line) {
        std::smatch match;
        if (!std::regex_search(line, match, include))
            return;
        const Room *from = RoomOf(path), *to = RoomOf(match[1]);
        ASSERT_TRUE(from) << path << ": this folder has no floor yet";
        ASSERT_TRUE(to) << path << ":" << number << ": " << match[1] << " has no floor yet";
        EXPECT_TRUE(MayInclude(*from, *to)) << path << ":" << number << " includes " << match[1];
        includes++;
    });
    EXPECT_GT(includes, 0) << "no source was found";
}

TEST(House, FilesOpenThroughTheLayer)
{
    std::regex raw(
        "\\bfopen\\(|\\bstd::i?o?fstream\\b|#include <(fcntl|unistd|filesystem|sys/[a-z]+|SDL[^>]*)");
    EachLine([&](const std::string& path, int number, const std::string& line) {
        const bool opensOrIncludes = line.find("open(") != line.npos || line.find("fstream") != line.npos
            || line.find("#include <") != line.npos; // the expression alone takes seconds
        bool offends = opensOrIncludes && !path.starts_with("platform/") && std::regex_search(line, raw);
        EXPECT_FALSE(offends) << path << ":" << number << ": " << line;
    });
}
