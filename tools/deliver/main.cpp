// deliver MADE... PROGRAM: copies the data that the build has made into the program folder, but never over a
// file that somebody has changed there. Of files with one name, that of the first MADE folder is taken.
// What was delivered is written down in PROGRAM/.delivered.
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <sys/file.h>
#include <utility>

namespace fs = std::filesystem;

struct Delivery {
    int64_t stamp = 0; // the sum of date and size of the build's file when it was last looked at
    uint64_t offered = 0; // that file's fingerprint
    uint64_t written = 0; // the fingerprint of what was last put into the program folder
};
using Deliveries = std::map<std::string, Delivery>;

static std::string Content(const fs::path& path)
{
    std::ostringstream content;
    content << std::ifstream(path, std::ios::binary).rdbuf();
    return std::move(content).str();
}

static uint64_t Fingerprint(std::string_view content)
{
    uint64_t hash = 0xCBF29CE484222325; // FNV-1a; the lists of earlier builds hold it
    for (char byte : content)
        hash = (hash ^ uint8_t(byte)) * 0x100000001B3;
    return hash;
}

static void Replace(const fs::path& path, std::string_view content)
{
    const fs::path beside = path.string() + ".new";
    std::ofstream file(beside, std::ios::binary);
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file << content;
    file.close();
    fs::rename(beside, path);
}

// A program folder without a list holds nothing but what earlier builds wrote.
static Deliveries ReadDeliveries(const fs::path& program)
{
    Deliveries all;
    std::ifstream list(program / ".delivered");
    if (!list) {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(program / "data"))
            all[entry.path().lexically_relative(program)].written = Fingerprint(Content(entry));
    }
    std::string name;
    for (Delivery one; list >> one.stamp >> one.offered >> one.written && getline(list >> std::ws, name);)
        all[name] = one;
    return all;
}

static void WriteDeliveries(const fs::path& program, const Deliveries& all)
{
    std::ostringstream list;
    for (const auto& [name, one] : all)
        list << one.stamp << ' ' << one.offered << ' ' << one.written << ' ' << name << '\n';
    Replace(program / ".delivered", list.view());
}

static void Deliver(const fs::path& made, const fs::path& target, Delivery& delivery)
{
    std::error_code isBeingMade; // then the build step that makes the file delivers it
    // With its size: a file that is still being written may grow within one tick of the clock.
    const int64_t stamp = fs::last_write_time(made, isBeingMade).time_since_epoch().count()
        + int64_t(fs::file_size(made, isBeingMade));
    const bool exists = fs::exists(target);
    if (isBeingMade || (exists && stamp == delivery.stamp))
        return;
    delivery.stamp = stamp;
    const std::string content = Content(made);
    const uint64_t offered = Fingerprint(content), present = exists ? Fingerprint(Content(target)) : 0;
    const bool isNews = std::exchange(delivery.offered, offered) != offered;
    if (exists && present != offered && present != delivery.written) {
        if (isNews) // prepare.sh passes on what begins with these words
            printf("Kept your %s; delete it to get the new one.\n", target.c_str());
        return;
    }
    delivery.written = offered;
    if (present == offered)
        return;
    fs::create_directories(target.parent_path());
    Replace(target, content);
}

static void DeliverFolder(
    const fs::path& made, const fs::path& program, Deliveries& all, std::set<std::string>& delivered)
{
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(made)) {
        const fs::path name = entry.path().lexically_relative(made);
        // Generators write a .new file first, then rename it.
        if (std::error_code gone;
            entry.is_regular_file(gone) && name.extension() != ".new" && delivered.insert(name).second)
            Deliver(entry, program / name, all[name]);
    }
}

int main(int count, char** arguments)
try {
    if (count < 3) {
        fputs("usage: deliver MADE... PROGRAM\n", stderr);
        return 2;
    }
    const fs::path program = arguments[count - 1];
    fs::create_directories(program / "data");
    flock(open(program.c_str(), O_RDONLY), LOCK_EX); // several steps of a build deliver side by side
    Deliveries all = ReadDeliveries(program);
    std::set<std::string> delivered;
    for (int i = 1; i < count - 1; i++) {
        if (fs::exists(arguments[i]))
            DeliverFolder(arguments[i], program, all, delivered);
    }
    WriteDeliveries(program, all);
    return 0;
} catch (const std::exception& failure) {
    fprintf(stderr, "deliver: %s\n", failure.what());
    return 1;
}
