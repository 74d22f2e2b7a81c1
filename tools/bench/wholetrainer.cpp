// The real program with the data as shipped, on a stopped clock, as ./run --shot starts it.
#include "tests/temporaryfolder.h"
#include "tools/bench/bench.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace fs = std::filesystem;

static pid_t StartProgram(std::vector<std::string> arguments)
{
    std::vector<char*> list;
    for (std::string& argument : arguments)
        list.push_back(argument.data());
    list.push_back(nullptr);
    pid_t process = 0;
    return posix_spawnp(&process, list[0], nullptr, nullptr, list.data(), environ) == 0 ? process : 0;
}

class Trainer {
public:
    explicit Trainer(const std::string& folder)
        : control(folder + "/control")
    {
        process = StartProgram({ "env", "LAYER_DESKTOP=none", "LAYER_SCREEN=1288x987", "LAYER_CLOCK=stopped",
            "LAYER_NAMES=private", "LAYER_CONTROL=" + control, "LAYER_DRIVES=" + folder + "/drives",
            folder + "/program/launcher" });
    }
    ~Trainer()
    {
        if (process == 0) // kill(0) would end our whole process group
            return;
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
    }
    Trainer(const Trainer&) = delete;

    // False when it didn't start, or ended on the way: then there is nothing to measure.
    bool Do(std::vector<std::string> commands) const
    {
        commands.insert(commands.begin(), { DRIVE, control });
        const pid_t drive = StartProgram(commands);
        int status = 1;
        if (drive != 0 && waitpid(drive, &status, 0) == drive && status == 0)
            return true;
        printf("  The trainer doesn't answer.\n");
        return false;
    }

    double ResidentMegabytes() const
    {
        std::ifstream status("/proc/" + std::to_string(process) + "/status");
        std::string word;
        while (status >> word && word != "VmRSS:") { }
        double kilobytes = 0;
        status >> kilobytes;
        return kilobytes / 1024;
    }

private:
    std::string control;
    pid_t process;
};

static void Install(const fs::path& program)
{
    for (const char* folder : { MADE_FOLDER, READY_FOLDER }) // the ready files replace the made ones
        fs::copy(folder, program, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    fs::copy(PROGRAM_FOLDER "/launcher", program);
    for (const fs::path& file : fs::directory_iterator(PROGRAM_FOLDER)) {
        if (file.extension() == ".dll" || file.extension() == ".so")
            fs::copy(file, program);
    }
}

// Heading, altitude and rate are set, then it takes off from runway 25R.
static std::vector<std::string> TakeOff()
{
    struct {
        const char* key;
        int times;
    } constexpr clicks[] = {
        { "544 575", 1 }, // the right knob's middle: the heading bug
        { "626 390", 1 }, // Alt Bug
        { "579 575", 3 }, // the knob's right: 3000 ft
        { "626 439", 1 }, // Vsi Bug
        { "579 575", 16 }, // 800 ft/min
        { "276 46", 2 }, // START ENGINE, and the runways
        { "860 293", 1 }, // RW25R
        { "959 496", 1 }, // OK
    };
    std::vector<std::string> commands { "advance 8000" };
    for (auto [key, times] : clicks) {
        for (int i = 0; i < times; i++)
            commands.insert(commands.end(), { std::string("click ") + key, "advance 500" });
    }
    commands.push_back("advance 30000");
    return commands;
}

using Clock = std::chrono::steady_clock;

static double SecondsSince(Clock::time_point start)
{
    return std::chrono::duration<double>(Clock::now() - start).count();
}

static Bench::Area wholeTrainer("Whole trainer", [] {
    const TemporaryFolder folder;
    Install(folder + "/program");
    double start = 1e9;
    for (int i = 0; i < 10; i++) {
        const auto before = Clock::now();
        const Trainer trainer(folder);
        if (!trainer.Do({ "advance 100" }))
            return;
        start = std::min(start, SecondsSince(before));
    }
    Bench::Report("start to painted cockpit", 1000 * start, "ms");

    const Trainer trainer(folder);
    if (!trainer.Do(TakeOff()))
        return;
    const auto before = Clock::now();
    if (!trainer.Do({ "advance 600000" }))
        return;
    Bench::Report("ten minutes in flight, both displays lit", SecondsSince(before), "s");
    Bench::Report("resident in flight", trainer.ResidentMegabytes(), "MB");
});
