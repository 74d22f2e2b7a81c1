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
    setenv("TMPDIR", this->folder.c_str(), 1);
    ASSERT_TRUE(GetTempPathA(sizeof folder, folder));
    EXPECT_EQ(std::string(folder), Shown() + "\\");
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

TEST_F(Files, HandlesReadAndSeek)
{
    fs::create_directory("Folder");
    HANDLE file = CreateFileA("New.bin", GENERIC_READ | GENERIC_WRITE, 0, nullptr, CREATE_NEW, 0, nullptr);
    ASSERT_NE(file, INVALID_HANDLE_VALUE);
    DWORD done;
    Write("New.bin", "0123456789");
    EXPECT_EQ(SetFilePointer(file, -3, nullptr, FILE_END), 7u);
    char text[10] = "";
    EXPECT_TRUE(ReadFile(file, text, sizeof text, &done, nullptr));
    EXPECT_EQ(done, 3u);
    EXPECT_STREQ(text, "789");
    EXPECT_EQ(SetFilePointer(file, -11, nullptr, FILE_END), INVALID_SET_FILE_POINTER);
    EXPECT_EQ(GetFileSize(file, nullptr), 10u);
    EXPECT_TRUE(CloseHandle(file));
    EXPECT_FALSE(ReadFile(file, text, 1, &done, nullptr));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_INVALID_HANDLE));

    struct {
        const char* path;
        DWORD creation, error;
    } cases[]
        = { { "NEW.BIN", CREATE_NEW, ERROR_FILE_EXISTS }, { "none", OPEN_EXISTING, ERROR_FILE_NOT_FOUND },
              { "none\\none", CREATE_ALWAYS, ERROR_PATH_NOT_FOUND },
              { "folder", OPEN_EXISTING, ERROR_ACCESS_DENIED } };
    for (auto& [path, creation, error] : cases) {
        EXPECT_EQ(CreateFileA(path, GENERIC_WRITE, 0, nullptr, creation, 0, nullptr), INVALID_HANDLE_VALUE);
        EXPECT_EQ(GetLastError(), error) << path;
    }
    file = CreateFileA("new.bin", GENERIC_WRITE, 0, nullptr, CREATE_ALWAYS, 0, nullptr);
    EXPECT_EQ(GetLastError(), DWORD(ERROR_ALREADY_EXISTS));
    EXPECT_EQ(GetFileSize(file, nullptr), 0u);
    CloseHandle(file);
}

TEST_F(Files, TheOlderCallsGiveHandlesToo)
{
    Write("Old.bmp", "BM345678");
    OFSTRUCT info;
    HFILE file = OpenFile("OLD.bmp", &info, OF_READ);
    ASSERT_NE(file, HFILE_ERROR);
    EXPECT_EQ(info.szPathName, Shown() + "\\OLD.bmp");
    EXPECT_EQ(GetFileSize(HANDLE(intptr_t(file)), nullptr), 8u);
    char bytes[4] = "";
    EXPECT_EQ(_llseek(file, 2, FILE_BEGIN), 2);
    EXPECT_EQ(_lread(file, bytes, 3), 3u);
    EXPECT_STREQ(bytes, "345");
    EXPECT_EQ(_lclose(file), 0);
    EXPECT_EQ(_lclose(file), HFILE_ERROR);
    EXPECT_EQ(_lopen("gone.bmp", OF_READ), HFILE_ERROR);
    EXPECT_EQ(OpenFile("gone.bmp", &info, OF_EXIST), HFILE_ERROR);
    EXPECT_EQ(info.nErrCode, ERROR_FILE_NOT_FOUND);
}

TEST_F(Files, SearchesListInOrderOfNames)
{
    for (const char* name : { "b.snp", "A.SNP", "c.txt", "readme", "drives/c/mine.snp" })
        Write(name, "12345");
    struct {
        const char* pattern;
        std::string found;
    } cases[] = {
        { "*.snp", "A.SNP b.snp " },
        { "*.*", ". .. A.SNP b.snp c.txt drives readme " },
        { ".\\?.?*", "A.SNP b.snp c.txt " },
        { "READ*", "readme " },
        { "*e*d*m*", "readme " },
        { "C:\\mine*", "mine.snp " },
        { "C:\\tm?", "tmp " },
        { "C.TXT", "c.txt " },
        { "*.bmp", "" },
        { "none\\*", "" },
    };
    for (auto& [pattern, expected] : cases) {
        WIN32_FIND_DATAA entry;
        std::string found;
        HANDLE search = FindFirstFileA(pattern, &entry);
        EXPECT_EQ(search == INVALID_HANDLE_VALUE, expected.empty());
        for (BOOL more = search != INVALID_HANDLE_VALUE; more; more = FindNextFileA(search, &entry))
            found += std::string(entry.cFileName) + " ";
        EXPECT_EQ(found, expected) << pattern;
        EXPECT_EQ(FindClose(search), !expected.empty());
    }
    WIN32_FIND_DATAA entry;
    FindClose(FindFirstFileA("a.snp", &entry));
    EXPECT_EQ(entry.nFileSizeLow, 5u);
    EXPECT_EQ(entry.dwFileAttributes, DWORD(FILE_ATTRIBUTE_NORMAL));
    uint64_t written
        = entry.ftLastWriteTime.dwHighDateTime * (uint64_t(1) << 32) + entry.ftLastWriteTime.dwLowDateTime;
    EXPECT_NEAR(double(written) / 1e7 - 11'644'473'600.0, double(time(nullptr)), 60);
}
