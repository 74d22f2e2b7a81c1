#include "folder.h"

#include <windows.h>

class Files : public InFolder { };

TEST_F(Files, AttributesTellWhatMayBeDone)
{
    Write("Plain.txt", "x");
    Write(".hidden", "x");
    fs::create_directory("Folder");
    EXPECT_EQ(GetFileAttributesA("PLAIN.TXT"), DWORD(FILE_ATTRIBUTE_NORMAL));
    EXPECT_EQ(GetFileAttributesA(".hidden"), DWORD(FILE_ATTRIBUTE_HIDDEN));
    EXPECT_EQ(GetFileAttributesA("folder"), DWORD(FILE_ATTRIBUTE_DIRECTORY));
    EXPECT_EQ(GetFileAttributesA("none"), INVALID_FILE_ATTRIBUTES);
    EXPECT_EQ(GetLastError(), DWORD(ERROR_FILE_NOT_FOUND));

    ASSERT_TRUE(SetFileAttributesA("plain.txt", FILE_ATTRIBUTE_READONLY));
    EXPECT_EQ(GetFileAttributesA("plain.txt"), DWORD(FILE_ATTRIBUTE_READONLY));
    EXPECT_FALSE(DeleteFileA("plain.txt"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_ACCESS_DENIED));
    ASSERT_TRUE(SetFileAttributesA("plain.txt", FILE_ATTRIBUTE_NORMAL));
    EXPECT_TRUE(DeleteFileA("plain.txt"));
    EXPECT_FALSE(DeleteFileA("folder"));
    EXPECT_FALSE(fs::exists("Plain.txt"));
}

TEST_F(Files, MovingNeverReplaces)
{
    Write("One.snp", "one");
    Write("Two.snp", "two");
    EXPECT_FALSE(MoveFileA("one.snp", "TWO.SNP"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_ALREADY_EXISTS));
    EXPECT_EQ(Read("Two.snp"), "two");
    EXPECT_TRUE(MoveFileA("one.snp", "ONE.snp"));
    EXPECT_TRUE(fs::exists("ONE.snp"));
    EXPECT_TRUE(MoveFileA("one.snp", "Three.snp"));
    EXPECT_EQ(Read("Three.snp"), "one");
    EXPECT_FALSE(MoveFileA("gone.snp", "Four.snp"));
}

TEST_F(Files, CopiesCarryContentTimeAndRights)
{
    Write("From.dat", "content");
    Write("there.dat", "old");
    fs::last_write_time("From.dat", fs::file_time_type::clock::now() - std::chrono::hours(24));
    SetFileAttributesA("from.dat", FILE_ATTRIBUTE_READONLY);
    EXPECT_FALSE(CopyFileA("from.dat", "THERE.dat", TRUE));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_FILE_EXISTS));
    EXPECT_TRUE(CopyFileA("from.dat", "THERE.dat", FALSE));
    EXPECT_EQ(Read("there.dat"), "content");
    EXPECT_EQ(fs::last_write_time("there.dat"), fs::last_write_time("From.dat"));
    EXPECT_FALSE(CopyFileA("from.dat", "there.dat", FALSE)) << "the copy is read-only too";
    EXPECT_FALSE(CopyFileA("none.dat", "new.dat", FALSE));
}

TEST_F(Files, TemporaryNamesAreFree)
{
    fs::create_directory("Temp");
    char first[MAX_PATH], second[MAX_PATH];
    ASSERT_TRUE(GetTempFileNameA("temp", "options", 0, first));
    ASSERT_TRUE(GetTempFileNameA("temp", "options", 0, second));
    EXPECT_STRNE(first, second);
    EXPECT_TRUE(std::string(first).starts_with("temp\\opt")) << first;
    EXPECT_EQ(std::distance(fs::directory_iterator("Temp"), {}), 2);
    EXPECT_FALSE(GetTempFileNameA("missing", "opt", 0, first));
    char folder[MAX_PATH];
    ASSERT_TRUE(GetTempPathA(sizeof folder, folder));
    EXPECT_EQ(std::string(folder), "C:\\tmp\\");
}

TEST_F(Files, FoldersGoOnlyWhenEmpty)
{
    EXPECT_TRUE(CreateDirectoryA("Saved", nullptr));
    EXPECT_FALSE(CreateDirectoryA("SAVED", nullptr));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_ALREADY_EXISTS));
    EXPECT_FALSE(CreateDirectoryA("none\\below", nullptr));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_PATH_NOT_FOUND));
    Write("Saved/x", "");
    EXPECT_FALSE(RemoveDirectoryA("saved"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_DIR_NOT_EMPTY));
    EXPECT_TRUE(DeleteFileA("saved\\x"));
    EXPECT_TRUE(RemoveDirectoryA("saved"));
}

TEST_F(Files, TheSearchPathNamesFoldersAsTheProgramDoes)
{
    std::string native = getenv("PATH");
    char path[32768];
    ASSERT_TRUE(GetEnvironmentVariableA("Path", path, sizeof path));
    EXPECT_TRUE(std::string(path).starts_with("C:\\")) << path;
    ASSERT_TRUE(SetEnvironmentVariableA("PATH", (std::string(path) + ";" + Shown()).c_str()));
    EXPECT_EQ(getenv("PATH"), native + ":" + folder.string());
    EXPECT_EQ(GetEnvironmentVariableA("no such variable", path, sizeof path), 0u);
}
