#include "folder.h"

#include <sys/wait.h>
#include <unistd.h>
#include <windows.h>

class Mappings : public InFolder {
protected:
    static char* View(HANDLE file, DWORD protect, DWORD size, const char* name, DWORD access)
    {
        HANDLE mapping = CreateFileMappingA(file, nullptr, protect, 0, size, name);
        error = GetLastError();
        auto view = static_cast<char*>(MapViewOfFile(mapping, access, 0, 0, 0));
        CloseHandle(mapping); // the view keeps it
        return view;
    }

    static HANDLE Open(const char* path, DWORD access)
    {
        return CreateFileA(path, access, FILE_SHARE_READ, nullptr, OPEN_EXISTING, 0, nullptr);
    }

    static inline DWORD error;
};

TEST_F(Mappings, PrivateCopiesDontReachTheFile)
{
    Write("Panel.ibs", "content");
    HANDLE file = Open("panel.ibs", GENERIC_READ);
    char* view = View(file, PAGE_READONLY, 0, nullptr, FILE_MAP_COPY);
    CloseHandle(file);
    ASSERT_TRUE(view);
    view[0] = 'C';
    fs::resize_file("Panel.ibs", 2);
    EXPECT_EQ(std::string(view, 7), "Content");
    EXPECT_EQ(Read("Panel.ibs"), "co");
    EXPECT_TRUE(UnmapViewOfFile(view));
    EXPECT_FALSE(UnmapViewOfFile(view));
}

TEST_F(Mappings, WritableViewsReachTheFile)
{
    Write("data.bin", "content");
    HANDLE reader = Open("data.bin", GENERIC_READ), writer = Open("data.bin", GENERIC_READ | GENERIC_WRITE);
    EXPECT_FALSE(View(reader, PAGE_READWRITE, 0, nullptr, FILE_MAP_WRITE));
    EXPECT_FALSE(View(reader, PAGE_READONLY, 0, nullptr, FILE_MAP_WRITE));
    char* view = View(writer, PAGE_READWRITE, 10, nullptr, FILE_MAP_WRITE);
    ASSERT_TRUE(view);
    view[9] = '!';
    EXPECT_TRUE(FlushViewOfFile(view, 0));
    EXPECT_TRUE(UnmapViewOfFile(view));
    EXPECT_EQ(Read("data.bin"), std::string("content\0\0!", 10));
    fs::resize_file("data.bin", 0);
    EXPECT_FALSE(View(reader, PAGE_READONLY, 0, nullptr, FILE_MAP_COPY)) << "nothing to map";
    CloseHandle(reader);
    CloseHandle(writer);
}

TEST_F(Mappings, NamedMemoryIsSharedBetweenProcessesAndGoesWithThem)
{
    setenv("LAYER_NAMES", folder.c_str(), 1); // shared by these two processes only
    auto open = [] {
        return View(INVALID_HANDLE_VALUE, PAGE_READWRITE, 100, "Data block $1", FILE_MAP_ALL_ACCESS);
    };
    int ready[2], done[2];
    ASSERT_TRUE(pipe(ready) == 0 && pipe(done) == 0);
    char signal;
    pid_t other = fork();
    if (other == 0) {
        char* view = open();
        strcpy(view, "from there");
        (void)!write(ready[1], "x", 1);
        (void)!read(done[0], &signal, 1);
        _exit(strcmp(view, "from here") ? 1 : 0);
    }
    ASSERT_EQ(read(ready[0], &signal, 1), 1);
    char* view = open();
    ASSERT_TRUE(view);
    EXPECT_EQ(error, DWORD(ERROR_ALREADY_EXISTS));
    EXPECT_STREQ(view, "from there");
    strcpy(view, "from here");
    ASSERT_EQ(write(done[1], "x", 1), 1);
    int status;
    ASSERT_EQ(waitpid(other, &status, 0), other);
    EXPECT_EQ(status, 0);
    EXPECT_TRUE(UnmapViewOfFile(view));
    view = open();
    EXPECT_EQ(error, DWORD(NO_ERROR));
    EXPECT_STREQ(view, "") << "nothing is left of the old memory";
    UnmapViewOfFile(view);
}
