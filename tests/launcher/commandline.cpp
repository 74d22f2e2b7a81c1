#include "launcher/commandline.h"

#include <gtest/gtest.h>

TEST(CommandLine, OptionsAreFoundHoweverTheyAreWritten)
{
    struct {
        const char *written, *library, *home;
        bool verbose;
        const char *choices, *hotaid;
    } cases[] = {
        { "", "", "", false, "", "" },
        { R"(-dll C:\sim\Kest.dll -v)", R"(C:\sim\Kest.dll)", R"(C:\sim\Kest.dll)", true, "", "" },
        { R"(-DLL "C:\my sim\Kest.dll")", R"(C:\my sim\Kest.dll)", R"(C:\my sim\Kest.dll)", false, "", "" },
        { R"(-dll C:\my sim\Kest.dll PATH_NDB=nav)", R"(C:\my sim\Kest.dll)", R"(C:\my sim\Kest.dll)", false,
            "", "" },
        { R"("-dll C:\my sim\Kest.dll" "-Verbose")", R"(C:\my sim\Kest.dll)", "", true, "", "" },
        { R"(PATH_NDB=d:\nav -dllKest.dll)", "Kest.dll", "", false, "", "" },
        { R"(-config choices.cfg D:\tools\Hotaid.dll)", "", "", false, "choices.cfg",
            R"(D:\tools\Hotaid.dll)" },
        { R"(-config my  own choices.cfg -v)", "", "", true, "my  own choices.cfg", "" },
        { R"(-config "my.cfg" PATH_NDB=nav)", "", "", false, "my.cfg", "" },
        { R"(-config my own.cfg PATH_NDB=nav)", "", "", false, "my own.cfg", "" },
        { "-v -dll", "", "", true, "", "" },
        { "-dll -v", "", "", true, "", "" },
        { R"(-dll a\Kest.dll -dll b\Kest.dll -dll)", R"(b\Kest.dll)", R"(a\Kest.dll)", false, "", "" },
    };
    for (auto& expected : cases) {
        StartOptions options = ParseCommandLine(expected.written);
        EXPECT_EQ(options.library, expected.library) << expected.written;
        EXPECT_EQ(options.homeLibrary, expected.home) << expected.written;
        EXPECT_EQ(options.verbose, expected.verbose) << expected.written;
        EXPECT_EQ(options.choices, expected.choices) << expected.written;
        EXPECT_EQ(options.hotaid, expected.hotaid) << expected.written;
    }
}
