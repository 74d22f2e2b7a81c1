#include "folder.h"

#include <csignal>
#include <windows.h>

class Processes : public InFolder {
protected:
    // False when the program didn't start.
    bool Run(std::string commandLine, const char* folder = nullptr)
    {
        STARTUPINFOA startup;
        GetStartupInfoA(&startup);
        PROCESS_INFORMATION process;
        if (!CreateProcessA(
                nullptr, commandLine.data(), nullptr, nullptr, TRUE, 0, nullptr, folder, &startup, &process))
            return false;
        EXPECT_EQ(WaitForSingleObject(process.hProcess, 10'000), WAIT_OBJECT_0);
        EXPECT_TRUE(CloseHandle(process.hThread));
        EXPECT_TRUE(CloseHandle(process.hProcess));
        return true;
    }

    void WriteScript(const fs::path& path, const std::string& text)
    {
        Write(path, "#!/bin/sh\n" + text + "\n");
        fs::permissions(path, fs::perms::owner_all);
    }
};

TEST_F(Processes, ArgumentsArriveAsWritten)
{
    WriteScript("Sub Folder/Show.exe", "printf '<%s>' \"$@\" > shown.txt");
    struct {
        std::string written, arrived;
    } cases[] = {
        { "plain  two", "<plain><two>" },
        { R"("with blanks" "" a"b c"d)", "<with blanks><><ab cd>" },
        { R"($HOME `id` ; rm -rf * > x | y & 'z')", "<$HOME><`id`><;><rm><-rf><*><>><x><|><y><&><'z'>" },
        { R"(C:\nav\ "C:\my nav\\" \"quoted\" a\\\"b)", R"(<C:\nav\><C:\my nav\><"quoted"><a\"b>)" },
        { "\xDC", "<\xC3\x9C>" },
    };
    for (auto& [written, arrived] : cases) {
        EXPECT_TRUE(Run("\"" + Shown() + "\\sub folder\\SHOW\" " + written));
        EXPECT_EQ(Read("shown.txt"), arrived);
    }
}

TEST_F(Processes, OnlyTheStandardFilesAreInherited)
{
    FILE* open = fopen("kept.txt", "w"); // by a library that doesn't care
    WriteScript("files", "ls /proc/self/fd | wc -l > \"$1\"");
    fs::create_directory("there");
    EXPECT_TRUE(Run(".\\files count.txt", "THERE"));
    EXPECT_EQ(atoi(Read("there/count.txt").c_str()), 4); // with the listed folder itself
    fclose(open);
}

// The folder that somebody's file was opened in is the current one; what else lies there never prints.
TEST_F(Processes, ThePrintingProgramIsOnlyOnTheSearchPath)
{
    WriteScript("lp", "exit 0");
    const std::string path = getenv("PATH");
    char device[100];
    for (const auto& [searched, found] :
        { std::pair(fs::path("/none"), ""), { fs::absolute("."), "Printer" } }) {
        setenv("PATH", searched.c_str(), true);
        GetProfileStringA("windows", "Device", "", device, sizeof device);
        EXPECT_EQ(std::string(device).substr(0, 7), found);
    }
    setenv("PATH", path.c_str(), true);
}

TEST_F(Processes, WhatCannotStartSaysSo)
{
    Write("text.exe", "no program");
    EXPECT_FALSE(Run("missing.exe"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_FILE_NOT_FOUND));
    EXPECT_FALSE(Run("text.exe"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_ACCESS_DENIED));
    fs::permissions("text.exe", fs::perms::owner_all);
    EXPECT_FALSE(Run("text.exe"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_BAD_EXE_FORMAT));
    EXPECT_FALSE(Run(""));
}

TEST_F(Processes, AProcessStaysActiveUntilItEnds)
{
    char commandLine[] = "sleep 100";
    PROCESS_INFORMATION process;
    ASSERT_TRUE(CreateProcessA(
        nullptr, commandLine, nullptr, nullptr, FALSE, 0, nullptr, nullptr, nullptr, &process));
    EXPECT_EQ(WaitForSingleObject(process.hProcess, 0), WAIT_TIMEOUT);
    kill(pid_t(process.dwProcessId), SIGKILL);
    EXPECT_EQ(WaitForSingleObject(process.hProcess, 10'000), WAIT_OBJECT_0);
    CloseHandle(process.hProcess);
    CloseHandle(process.hThread);
    EXPECT_FALSE(TerminateProcess(process.hProcess, 0));
}
