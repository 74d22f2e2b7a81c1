#include "launcher/commandline.h"

#include <gtest/gtest.h>

TEST(CommandLine, OptionsAreFoundHoweverTheyAreWritten)
{
    struct {
        const char *written, *library;
        bool setsHome, verbose;
        const char *choices, *hotaid;
    } cases[] = {
        { "", "", false, false, "", "" },
        { R"(-dll C:\sim\Kest.dll -v)", R"(C:\sim\Kest.dll)", true, true, "", "" },
        { R"(-DLL "C:\my sim\Kest.dll")", R"(C:\my sim\Kest.dll)", true, false, "", "" },
        { R"("-dll C:\my sim\Kest.dll" "-Verbose")", R"(C:\my sim\Kest.dll)", true, true, "", "" },
        { R"(PATH_NDB=d:\nav -dllKest.dll)", "Kest.dll", false, false, "", "" },
        { R"(-config choices.cfg D:\tools\Hotaid.dll)", "", false, false, "choices.cfg",
            R"(D:\tools\Hotaid.dll)" },
        { "-v -dll", "", false, true, "", "" },
    };
    for (auto& expected : cases) {
        StartOptions options = ParseCommandLine(expected.written);
        EXPECT_EQ(options.library, expected.library) << expected.written;
        EXPECT_EQ(options.setsHome, expected.setsHome) << expected.written;
        EXPECT_EQ(options.verbose, expected.verbose) << expected.written;
        EXPECT_EQ(options.choices, expected.choices) << expected.written;
        EXPECT_EQ(options.hotaid, expected.hotaid) << expected.written;
    }
}
