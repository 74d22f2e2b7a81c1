#include "kest/main/core/coptions.h"

#include "kest/generic/include/bytesubstitution.h"
#include "tests/temporaryfolder.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <openfile.h>

class Options : public testing::Test {
protected:
    std::string Value(const char* section, const char* key)
    {
        const std::string* found = file.Find(section, key);
        return found ? *found : "(none)";
    }

    COptionFile file { "options.dat" };
};

// The same lines as plain text with either line end, and with their bytes substituted.
TEST_F(Options, ReadsTheLinesOfAFile)
{
    const std::string plain = "lost = before any section\n"
                              "  [ A/C TYPE ] text behind\n"
                              "\tAC_MODEL = T 100 ; its type\n"
                              "ac_model=second\n"
                              "COLOUR=a#b\n"
                              "PAIR==a=b\n"
                              "EMPTY=\n"
                              "=NOBODY\n"
                              "[a/c type]\n"
                              "COLOUR=other section\n"
                              "LAST=whole";
    std::string windows, substituted;
    for (char c : plain) {
        windows += c == '\n' ? "\r\n" : std::string(1, c);
        char stored = c;
        for (const ByteSubstitution& entry : byteSubstitutions) {
            if (*entry.text == (c == '\n' ? '\r' : c))
                stored = entry.code;
        }
        substituted += stored;
    }
    ASSERT_EQ(substituted.find_first_of(" =/\n"), std::string::npos);

    for (const std::string& text : { plain, windows, substituted }) {
        file = COptionFile("options.dat");
        file.Parse(text);
        EXPECT_EQ(Value("A/C TYPE", "AC_MODEL"), "T 100");
        EXPECT_EQ(Value("a/c type", "COLOUR"), "a");
        EXPECT_EQ(Value("A/C TYPE", "PAIR"), "a");
        EXPECT_EQ(Value("A/C TYPE", "EMPTY"), "(none)");
        EXPECT_EQ(Value("A/C TYPE", "NOBODY"), "(none)");
        EXPECT_EQ(Value("A/C TYPE", "lost"), "(none)");
        EXPECT_EQ(Value("A/C TYPE", "LAST"), "(none)"); // the first section of that name counts
    }
}

TEST_F(Options, ConvertsNumbersAndKeepsDefaults)
{
    file.Parse(
        "[N]\nINT=-12abc\nWORD=abc\nBIG=99999999999\nBYTE=300\nREAL=2.5e1x\nENDLESS=inf\nCOMMA=29,92\n");
    struct {
        const char* key;
        int expected;
    } integers[] = { { "INT", -12 }, { "WORD", 0 }, { "BIG", INT32_MAX }, { "MISSING", 7 } };
    for (auto& test : integers) {
        int value = 0;
        file.GetIntDef("N", test.key, &value, 7);
        EXPECT_EQ(value, test.expected) << test.key;
    }
    int kept = 5;
    EXPECT_NE(file.GetInt("N", "MISSING", &kept), 0);
    EXPECT_EQ(kept, 5);
    char byte;
    file.GetCharDef("N", "BYTE", &byte, 0);
    EXPECT_EQ(byte, 44);
    double real;
    file.GetDoubleDef("N", "REAL", &real, 0);
    EXPECT_EQ(real, 25);
    file.GetDoubleDef("N", "COMMA", &real, 0);
    EXPECT_EQ(real, 29.92);
    EXPECT_EQ(file.GetDouble("N", "ENDLESS", &real), 0);
    EXPECT_EQ(real, 0);
    char text[4];
    file.GetStringDef("N", "MISSING", text, sizeof text, "default");
    EXPECT_STREQ(text, "def");
}

TEST_F(Options, TellsAMissingFileAndTakesOverrides)
{
    EXPECT_NE(file.Load("/nowhere"), 0);
    EXPECT_EQ(file.GetFilePath(), "/nowhere\\options.dat");
    file.Parse("[DIRECTORY]\nPATH_LFI=.\\lfi,c:\\more\n");
    std::string list, path = "before";
    GetOptionPathList(file, "app", "DIRECTORY", "PATH_LFI", &list);
    EXPECT_EQ(list, "app\\.\\lfi,c:\\more");
    EXPECT_NE(GetOptionPath(file, "app", "DIRECTORY", "PATH_SNP", &path), 0);
    EXPECT_EQ(path, "before");
    file.Set("directory", "PATH_SNP", ".\\snap");
    file.Set("NEW", "KEY", "value");
    EXPECT_EQ(GetOptionPath(file, "app", "DIRECTORY", "PATH_SNP", &path), 0);
    EXPECT_EQ(path, "app\\.\\snap");
    EXPECT_EQ(Value("new", "key"), "value");
}

// Upwards from the file's own folder, but never in the base folder, however that is written.
TEST_F(Options, AFileIsSoughtBelowTheBaseFolder)
{
    const TemporaryFolder base;
    std::filesystem::create_directories(base + "/data/deep");
    ReplaceWholeFile(base + "/data/found.txt", "x");
    ReplaceWholeFile(base + "/hidden.txt", "x");
    ReplaceWholeFile(base + "/data/deep/options.dat", "");
    std::string turned = base + "";
    std::ranges::replace(turned, '/', '\\');
    for (const std::string& written : { base + "", base + "\\", base + "/", turned }) {
        std::string folder;
        ASSERT_EQ(file.Load(base + "/data/deep/"), 0);
        EXPECT_EQ(FindOptionFile(file, written, "DIRECTORY", "PATH", "found.txt", &folder), 0) << written;
        EXPECT_EQ(folder, base + "/data");
        EXPECT_EQ(FindOptionFile(file, written, "DIRECTORY", "PATH", "hidden.txt", &folder), 1) << written;
    }
}
