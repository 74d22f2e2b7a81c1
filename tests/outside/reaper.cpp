#include "tests/platform/files/folder.h"

#include <csignal>
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <windows.h>

// Every name that is asked for here holds the number of this process, so that no other program can have it.
class Reaper : public InFolder {
protected:
    Reaper()
        : library(LoadLibraryA(PROGRAM_FOLDER "/reaper.dll"))
        , End(reinterpret_cast<int (*)(const char*)>(GetProcAddress(library, "Reaper")))
    {
    }
    ~Reaper() override { FreeLibrary(library); }

    // A program of this name that runs for a while, and says who has started it.
    pid_t Start(const char* name, bool stubborn = false, pid_t starter = getpid())
    {
        fs::copy_file("/bin/sleep", folder / name, fs::copy_options::skip_existing);
        std::string path = folder / name;
        int started[2]; // closes when the program runs
        EXPECT_EQ(pipe2(started, O_CLOEXEC), 0);
        pid_t id = fork();
        if (id == 0) {
            if (stubborn)
                signal(SIGTERM, SIG_IGN);
            if (starter != 0)
                setenv("TRAINER_STARTED_BY", std::to_string(starter).c_str(), 1);
            execl(path.c_str(), path.c_str(), "60", nullptr);
            _exit(127);
        }
        close(started[1]);
        EXPECT_EQ(read(started[0], started, 1), 0);
        close(started[0]);
        return id;
    }

    static int SignalThatEnded(pid_t id)
    {
        int status = 0;
        waitpid(id, &status, 0);
        return WIFSIGNALED(status) ? WTERMSIG(status) : 0;
    }

    const HMODULE library;
    int (*const End)(const char*);
};

TEST_F(Reaper, ProgramsEndByTheirExactName)
{
    std::string own = std::to_string(getpid()), map = "Moving-Map-" + own, stubborn = "Deaf" + own;
    pid_t mapId = Start((map + "-Viewer.exe").c_str()), otherId = Start((map + "-View").c_str());
    pid_t stubbornId = Start(stubborn.c_str(), true);
    EXPECT_EQ(End(map.c_str()), 0);
    EXPECT_EQ(End(""), 0);
    EXPECT_EQ(End(("C:\\Tools\\MOVING-MAP-" + own + "-VIEWER.EXE;DEAF" + own).c_str()), 1);
    EXPECT_EQ(SignalThatEnded(mapId), SIGTERM) << "it was asked first";
    EXPECT_EQ(SignalThatEnded(stubbornId), SIGKILL);
    EXPECT_EQ(waitpid(otherId, nullptr, WNOHANG), 0) << "the other one still runs";
    kill(otherId, SIGKILL);
    waitpid(otherId, nullptr, 0);
}

TEST_F(Reaper, OnlyWhatAnotherTrainerHasStartedStaysOpen)
{
    const std::string name = "Map" + std::to_string(getpid());
    constexpr pid_t hasEnded = 99999999;
    const pid_t otherTrainer = Start(("Trainer" + std::to_string(getpid())).c_str());
    const pid_t others = Start(name.c_str(), false, otherTrainer);
    EXPECT_EQ(End(name.c_str()), 0);
    for (const pid_t starter : { 0, hasEnded }) {
        const pid_t open = Start(name.c_str(), false, starter);
        EXPECT_EQ(End(name.c_str()), 1);
        EXPECT_EQ(SignalThatEnded(open), SIGTERM);
    }
    for (const pid_t id : { others, otherTrainer }) {
        EXPECT_EQ(waitpid(id, nullptr, WNOHANG), 0);
        kill(id, SIGKILL);
        waitpid(id, nullptr, 0);
    }
}

TEST_F(Reaper, ItNeverEndsItselfOrItsParents)
{
    std::string name = "Self" + std::to_string(getpid());
    std::ofstream("/proc/self/comm") << name;
    EXPECT_EQ(End(name.c_str()), 0);
    pid_t child = fork();
    if (child == 0) {
        std::ofstream("/proc/self/comm") << "child";
        _exit(End(name.c_str()));
    }
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}
