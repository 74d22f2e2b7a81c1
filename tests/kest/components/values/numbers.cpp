// Numbers in texts, in a program that speaks a language with decimal commas.
#include <gtest/gtest.h>

#include "kest/components/print.h"
#include "kest/components/tables/lfitable.h"
#include "tests/temporaryfolder.h"

#include <clocale>
#include <openfile.h>
#include <string_view>
#include <windows.h>

using namespace std::string_view_literals;

class CommaLanguage : public testing::Test {
protected:
    CommaLanguage()
    {
        // As the C library keeps it: "," and "." and groups of three digits.
        const std::string_view compiled
            = "\x14\x11\3\x20\6\0\0\0\x20\0\0\0\x22\0\0\0\x24\0\0\0\x28\0\0\0\x2C\0\0\0"
              "\x30\0\0\0,\0.\0\3\3\0\0,\0\0\0.\0\0\0ASCII\0"sv;
        std::filesystem::create_directory(folder + "/comma");
        ReplaceWholeFile(folder + "/comma/LC_NUMERIC", compiled);
        setenv("LOCPATH", folder.c_str(), 1);
        EXPECT_TRUE(setlocale(LC_NUMERIC, "comma"));
        EXPECT_TRUE(setlocale(LC_CTYPE, "C.UTF-8"));
    }
    ~CommaLanguage()
    {
        setlocale(LC_ALL, "C");
        unsetenv("LOCPATH");
    }

    static std::string PrintedPlainly(double value)
    {
        char text[20];
        snprintf(text, sizeof text, "%.2f", value);
        return text;
    }

    const TemporaryFolder folder;
};

TEST_F(CommaLanguage, IsOnlyTheHostsOwn)
{
    EXPECT_EQ(Printed("%.2f", 3.5), "3.50");
    EXPECT_EQ(PrintedPlainly(3.5), "3,50") << "the host keeps its language";

    ReplaceWholeFile(folder + "/aero.csv", " lift ,2D,x,y,\n,,0,0.5,\n,,10,2.5,\n");
    LFI_TABLE table;
    ASSERT_TRUE(table.Load("LIFT", (folder + "/aero.csv").c_str()));
    EXPECT_FLOAT_EQ(LFIgety(table.Table(), 5, 0), 1.5);

    std::string onThread;
    HANDLE thread = CreateThread(
        nullptr, 0,
        [](LPVOID text) -> DWORD {
            *static_cast<std::string*>(text)
                = PrintedPlainly(3.5) + (MB_CUR_MAX > 1 ? " in its language" : "");
            return 0;
        },
        &onThread, 0, nullptr);
    WaitForSingleObject(thread, INFINITE);
    CloseHandle(thread);
    EXPECT_EQ(onThread, "3.50 in its language");
}
