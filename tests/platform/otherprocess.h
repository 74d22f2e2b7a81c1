// A second process: this program again, in the same test but with the other role. It ends with the test.
#pragma once

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <spawn.h>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

inline pid_t StartProgram(std::vector<std::string> arguments)
{
    std::vector<char*> list;
    for (std::string& argument : arguments)
        list.push_back(argument.data());
    list.push_back(nullptr);
    pid_t process = 0;
    EXPECT_EQ(posix_spawnp(&process, list[0], nullptr, nullptr, list.data(), environ), 0) << arguments[0];
    return process;
}

class WithOther : public testing::Test {
protected:
    const bool isOther = getenv("OTHER_ROLE") != nullptr;
    pid_t other = 0;

    void StartOther()
    {
        setenv("OTHER_ROLE", "1", 1);
        const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
        other = StartProgram({ "/proc/self/exe",
            std::string("--gtest_filter=") + test->test_suite_name() + "." + test->name() });
    }

    void KillOther()
    {
        if (!other)
            return;
        kill(other, SIGKILL);
        waitpid(other, nullptr, 0);
        other = 0;
    }

    void TearDown() override { KillOther(); }
};
