#include "folder.h"

#include <windows.h>

class Profiles : public InFolder {
protected:
    std::string Text(const char* section, const char* key, DWORD size = 100)
    {
        char value[100];
        DWORD length = GetPrivateProfileStringA(section, key, "missing", value, size, ".\\BOOT.dat");
        EXPECT_EQ(length, strlen(value));
        return value;
    }
};

TEST_F(Profiles, ValuesAreFoundInAnyCaseWithoutQuotes)
{
    Write("boot.dat",
        "; SIZE=3\r\n[Other]\r\nSIZE=1\r\n[ Boot_Screen ]\r\n  Background = \"  night.bmp \" \r\n"
        "SIZE=0x20\r\nOFFSET=-5\r\nHALF='\r\nEMPTY=\r\n[Last]\r\nLATE=1");
    struct {
        const char *key, *value;
    } cases[] = { { "BACKGROUND", "  night.bmp " }, { "size", "0x20" }, { "HALF", "'" }, { "EMPTY", "" },
        { "LATE", "missing" }, { "; SIZE", "missing" } };
    for (auto& [key, value] : cases)
        EXPECT_EQ(Text("BOOT_SCREEN", key), value) << key;
    EXPECT_EQ(Text("last", "late"), "1");
    EXPECT_EQ(Text("none", "SIZE"), "missing");
    EXPECT_EQ(Text("boot_screen", "background", 5), "  ni");
    EXPECT_EQ(GetPrivateProfileIntA("BOOT_SCREEN", "SIZE", 7, "boot.dat"), 7u) << "not in this folder";
    EXPECT_EQ(GetPrivateProfileIntA("BOOT_SCREEN", "SIZE", 7, ".\\boot.dat"), 32u);
    EXPECT_EQ(INT(GetPrivateProfileIntA("BOOT_SCREEN", "OFFSET", 7, ".\\boot.dat")), -5);
    EXPECT_EQ(INT(GetPrivateProfileIntA("BOOT_SCREEN", "NONE", -7, ".\\boot.dat")), -7);
    EXPECT_EQ(GetPrivateProfileIntA("BOOT_SCREEN", "EMPTY", 7, ".\\boot.dat"), 0u);
}

TEST_F(Profiles, WritingKeepsTheOtherLines)
{
    Write("Boot.dat", "; notes\n[One]\nA=1\n\n[Two]\nB=2\n");
    struct {
        const char *section, *key, *value, *content;
    } steps[] = {
        { "ONE", "a", "5", "; notes\n[One]\na=5\n\n[Two]\nB=2\n" },
        { "one", "C", "6", "; notes\n[One]\na=5\nC=6\n\n[Two]\nB=2\n" },
        { "One", "A", nullptr, "; notes\n[One]\nC=6\n\n[Two]\nB=2\n" },
        { "Three", "D", "", "; notes\n[One]\nC=6\n\n[Two]\nB=2\n[Three]\nD=\n" },
        { "two", nullptr, nullptr, "; notes\n[One]\nC=6\n\n[Three]\nD=\n" },
    };
    for (auto& [section, key, value, content] : steps) {
        EXPECT_TRUE(WritePrivateProfileStringA(section, key, value, ".\\boot.dat"));
        EXPECT_EQ(Read("Boot.dat"), content);
    }
    EXPECT_FALSE(WritePrivateProfileStringA("One", "C", "6\n[Two]", ".\\boot.dat"));
    EXPECT_EQ(Read("Boot.dat"), steps[4].content);
}

TEST_F(Profiles, AFileGoesOnInItsOwnCode)
{
    Write("boot.dat", "\xEF\xBB\xBF[One]\nTITLE=H\xC3\xB6he\n");
    EXPECT_EQ(Text("One", "TITLE"), "H\xF6he");
    EXPECT_TRUE(WritePrivateProfileStringA("One", "PLACE", "Z\xFCrich", ".\\boot.dat"));
    EXPECT_EQ(Read("boot.dat"), "\xEF\xBB\xBF[One]\nTITLE=H\xC3\xB6he\nPLACE=Z\xC3\xBCrich\n");

    Write("boot.dat", std::string("\xFF\xFE[\0A\0]\0\n\0T\0=\0\xF6\0\n\0", 18));
    EXPECT_TRUE(WritePrivateProfileStringA("A", "P", "\xFC", ".\\boot.dat"));
    EXPECT_EQ(Read("boot.dat"), "[A]\nT=\xC3\xB6\nP=\xC3\xBC\n");
    Write("boot.dat", "[One]\nTITLE=H\xF6he\n");
    EXPECT_TRUE(WritePrivateProfileStringA("One", "PLACE", "Z\xFCrich", ".\\boot.dat"));
    EXPECT_EQ(Read("boot.dat"), "[One]\nTITLE=H\xF6he\nPLACE=Z\xFCrich\n");
}
