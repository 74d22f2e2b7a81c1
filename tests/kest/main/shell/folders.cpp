#include "kest/main/folders.h"
#include "tests/temporaryfolder.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <openfile.h>
#include <windows.h>

namespace fs = std::filesystem;

// A wrong setting must not cost anybody their files.
TEST(PurgeFolder, LeavesWhatIsNotTheProgramsOwn)
{
    const TemporaryFolder folders;
    const fs::path top = folders;
    const std::string program = (top / "work/program").string(), home = (top / "home").string();
    for (const char* folder : { "work/program/own/kept", "home/own", "free" }) {
        fs::create_directories(top / folder);
        ReplaceWholeFile((top / folder / "file").string(), "x");
    }
    for (const std::string& folder : { program, home, program + "/own" })
        ReplaceWholeFile(folder + "/file", "x");
    char previousHome[MAX_PATH] = "";
    GetEnvironmentVariableA("HOME", previousHome, sizeof previousHome);
    SetEnvironmentVariableA("HOME", home.c_str());

    struct {
        std::string folder;
        bool isEmptied;
    } cases[] = {
        { home, false },
        { home + "/own", true },
        { program, false },
        { program + "/../program/", false },
        { (top / "work").string(), false }, // above the program
        { program + "/own", true },
        { (top / "free").string(), true },
    };
    for (auto& test : cases) {
        EXPECT_EQ(PurgeFolder(test.folder, { program }), test.isEmptied) << test.folder;
        EXPECT_EQ(fs::exists(test.folder + "/file"), !test.isEmptied && test.folder != (top / "work"))
            << test.folder;
    }
    EXPECT_TRUE(fs::exists(top / "work/program/own/kept/file")); // folders inside stay
    EXPECT_FALSE(PurgeFolder("", { program }));
    EXPECT_FALSE(PurgeFolder("\\", { program }));

    SetEnvironmentVariableA("HOME", previousHome);
}
