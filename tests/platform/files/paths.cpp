#include "folder.h"

#include <csignal>
#include <openfile.h>
#include <ownfolder.h>
#include <programtext.h>
#include <pwd.h>
#include <sched.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>
#include <windows.h>

class Paths : public InFolder { };

TEST_F(Paths, EverySpellingLeadsToTheFile)
{
    Write("Data/Panels/Main.ibs", "panel");
    Write("Data/\xC3\x9C"
          "bung.txt",
        "umlaut"); // UTF-8 on the disk, code page 1252 in the program
    const char* spellings[] = { "Data/Panels/Main.ibs", "data\\panels\\MAIN.IBS", "data\\\\panels//main.ibs",
        "DATA\\.\\missing\\..\\Panels\\main.ibs", ".\\data/panels\\main.ibs" };
    for (const char* spelling : spellings) {
        EXPECT_EQ(ReadWholeFile(spelling), "panel") << spelling;
        EXPECT_EQ(ReadWholeFile(Shown() + "\\" + spelling), "panel") << spelling;
        EXPECT_EQ(ReadWholeFile(folder.string() + "/" + spelling), "panel") << spelling;
    }
    EXPECT_EQ(ReadWholeFile("data\\\xFC"
                            "BUNG.TXT"),
        "umlaut");
    EXPECT_FALSE(ReadWholeFile("data\\panels"));
    EXPECT_FALSE(ReadWholeFile("data\\none\\main.ibs"));
    EXPECT_FALSE(ReadWholeFile(""));
}

TEST_F(Paths, PathsGivenOutLeadBack)
{
    struct {
        fs::path folder;
        std::string shown;
    } cases[] = {
        { folder / "Sub Folder", Shown() + "\\Sub Folder" },
        { folder / "drives/c/torvane", "C:\\torvane" },
        { folder / "drives/c/tmp", Shown() + "\\drives\\c\\tmp" }, // "C:\tmp" is another folder
        { folder / "drives/c", "C:\\" },
    };
    for (auto& [native, shown] : cases) {
        fs::create_directories(native);
        fs::current_path(native);
        char path[MAX_PATH] = "";
        EXPECT_EQ(GetCurrentDirectoryA(sizeof path, path), shown.size());
        EXPECT_EQ(path, shown);
        fs::current_path(folder);
        EXPECT_TRUE(SetCurrentDirectoryA(path));
        EXPECT_EQ(fs::current_path(), native);
    }
    char small[3];
    EXPECT_EQ(GetCurrentDirectoryA(sizeof small, small), 4u);
    EXPECT_FALSE(SetCurrentDirectoryA("C:\\no\\such folder"));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_PATH_NOT_FOUND));
}

TEST_F(Paths, FullPathsNeedNoFile)
{
    struct {
        const char* path;
        std::string full, name;
    } cases[] = {
        { "panels/main.ibs", Shown() + "\\panels\\main.ibs", "main.ibs" },
        { "..\\x", Shown().substr(0, Shown().rfind('\\')) + "\\x", "x" },
        { "c:y", Shown() + "\\y", "y" },
        { "d:\\\\nav\\.\\a\\..\\b", "D:\\nav\\b", "b" },
        { "c:\\nav\\", "C:\\nav\\", "" },
    };
    for (auto& [path, full, name] : cases) {
        char buffer[MAX_PATH] = "", *start;
        EXPECT_EQ(GetFullPathNameA(path, sizeof buffer, buffer, &start), full.size());
        EXPECT_EQ(buffer, full);
        EXPECT_EQ(start ? start : "", name);
    }
}

TEST_F(Paths, DrivesAreFoldersOfTheUser)
{
    ASSERT_TRUE(ReplaceWholeFile("c:\\$layout$.snp", "layout"));
    EXPECT_EQ(Read("drives/c/$layout$.snp"), "layout");
    EXPECT_EQ(ReadWholeFile("C:\\$LAYOUT$.SNP"), "layout");
    Write("drives/d/nav/world.dat", "nav");
    EXPECT_EQ(ReadWholeFile("D:\\Nav\\World.dat"), "nav");
    EXPECT_FALSE(ReplaceWholeFile("e:\\nav.dat", "no such drive"));
}

TEST_F(Paths, NewFilesKeepTheirSpelling)
{
    fs::create_directory("Saved");
    ASSERT_TRUE(OpenFilePath("SAVED\\New File.txt", "wb"));
    EXPECT_TRUE(fs::exists("Saved/New File.txt"));
}

TEST_F(Paths, TextReadersGetPlainLineEnds)
{
    Write("two.txt", "one\r\ntwo\rthree\r\n");
    char text[40];
    FilePointer file = OpenFilePath("two.txt", "rt");
    text[fread(text, 1, sizeof text - 1, file.get())] = 0;
    EXPECT_STREQ(text, "one\ntwo\rthree\n");
    fseek(file.get(), -1, SEEK_CUR);
    EXPECT_EQ(fgetc(file.get()), '\n');
    EXPECT_EQ(fgetc(file.get()), EOF);
    EXPECT_EQ(ReadWholeFile("two.txt"), "one\r\ntwo\rthree\r\n");
}

TEST_F(Paths, AFailedReplacementKeepsTheOldFile)
{
    Write("kept.cfg", "old");
    fs::permissions("kept.cfg", fs::perms::owner_read);
    EXPECT_FALSE(ReplaceWholeFile("KEPT.CFG", "new"));
    EXPECT_EQ(Read("kept.cfg"), "old");

    fs::permissions("kept.cfg", fs::perms(0640));
    fs::create_symlink("kept.cfg", "link.cfg");
    ASSERT_TRUE(ReplaceWholeFile("link.cfg", "new"));
    EXPECT_TRUE(fs::is_symlink("link.cfg"));
    EXPECT_EQ(Read("kept.cfg"), "new");
    EXPECT_EQ(fs::status("kept.cfg").permissions(), fs::perms(0640));
    EXPECT_EQ(std::distance(fs::directory_iterator("."), {}), 2); // nothing is left beside them

    ASSERT_TRUE(ReplaceWholeFile("large.bin", std::string(3'000'000, 'x')));
    EXPECT_EQ(fs::file_size("large.bin"), 3'000'000u);
    EXPECT_FALSE(ReplaceWholeFile("missing\\file.txt", "x"));
}

TEST_F(Paths, EveryNativeNameLeadsBackToItselfAlone)
{
    // Two Cyrillic names, what the first is spelled like, separators of lists and paths, no UTF-8, an emoji
    const std::string names[] = { "\xD0\x94\xD0\xB0", "\xD0\x9D\xD0\xB0", "^0414^0430", "a, b; c", "a\\b",
        "\xFC", "\xC3\xBC", "\xF0\x9F\x9B\xA9" };
    for (const std::string& name : names)
        Write(fs::path("all") / name / "file", name);
    for (const std::string& name : names) {
        char path[MAX_PATH] = "";
        fs::current_path(folder / "all" / name);
        GetCurrentDirectoryA(sizeof path, path);
        fs::current_path(folder);
        EXPECT_FALSE(strpbrk(path, ",;?")) << path;
        std::ranges::transform(path, path, [](char letter) { return char(tolower(uint8_t(letter))); });
        EXPECT_EQ(ReadWholeFile(std::string(path) + "\\file"), name) << path;
    }
    size_t listed = 0;
    WIN32_FIND_DATAA entry;
    HANDLE search = FindFirstFileA("all\\*", &entry);
    while (FindNextFileA(search, &entry))
        listed += ReadWholeFile("all\\" + std::string(entry.cFileName) + "\\file").has_value();
    FindClose(search);
    EXPECT_EQ(listed, std::size(names));

    Write("secret", "");
    EXPECT_FALSE(ReadWholeFile("all\\^002E^002E^002Fsecret")) << "a name is never a path";
}

TEST_F(Paths, OfTwoLetterCasesTheOneWithTheFileCounts)
{
    Write("Trainer/Data/kest.dll", "library");
    Write("trainer/other", "");
    EXPECT_EQ(ReadWholeFile("trainer\\data\\kest.dll"), "library");
    EXPECT_TRUE(ReplaceWholeFile("trainer\\data\\new", "saved"));
    EXPECT_EQ(Read("Trainer/Data/new"), "saved");
}

TEST_F(Paths, WhatAKilledSaveLeftGoesWithTheNextOne)
{
    for (const char* name : { "a.snp.1-23.new", "a.snp.20260101-1", "a.snp.99999999-4.new" })
        Write(name, "half");
    const FilePointer held = HoldFile("a.snp.99999999-4.new"); // a process number of another machine
    EXPECT_TRUE(ReplaceWholeFile("a.snp", "whole"));
    EXPECT_FALSE(fs::exists("a.snp.1-23.new"));
    EXPECT_TRUE(fs::exists("a.snp.20260101-1")) << "the user's own copy";
    EXPECT_TRUE(fs::exists("a.snp.99999999-4.new")) << "somebody writes it";
}

TEST_F(Paths, AReplacedFileKeepsItsGroupAndRights)
{
    Write("shared.lpn", "old");
    const bool mayChoose = chown("shared.lpn", -1, 4711) == 0;
    fs::permissions("shared.lpn", fs::perms(0664));
    const mode_t before = umask(0077);
    EXPECT_TRUE(ReplaceWholeFile("shared.lpn", "new"));
    umask(before);
    struct stat status;
    ASSERT_EQ(stat("shared.lpn", &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0664u);
    EXPECT_EQ(status.st_gid, mayChoose ? 4711 : getegid());
}

// Its system stores "Übung" with the two dots as a sign of their own.
TEST_F(Paths, NamesFromAMacAreFound)
{
    Write("Ma\xC3\x9F/U\xCC\x88"
          "bung E\xCC\x81 z\xCC\x8C.xlp",
        "mac");
    EXPECT_EQ(ReadWholeFile("MA\xDF\\\xFC"
                            "bung \xC9 \x9E.xlp"),
        "mac");
    EXPECT_TRUE(ReplaceWholeFile("Ma\xDF\\\xDC"
                                 "bung \xC9 \x9E.xlp",
        "saved"));
    EXPECT_EQ(std::distance(fs::directory_iterator("Ma\xC3\x9F"), {}), 1);
}

TEST_F(Paths, TheUsersDataIsPrivateAndNeverInAFolderThatAnotherHasMade)
{
    const std::string home = folder / "home", previous = getenv("HOME") ?: "";
    unsetenv("LAYER_DRIVES");
    setenv("XDG_DATA_HOME", "", 1);
    setenv("HOME", home.c_str(), 1);
    CreateDirectoryA("C:\\trainer", nullptr);
    EXPECT_TRUE(ReplaceWholeFile("C:\\trainer\\a.snp", "mine"));
    EXPECT_EQ(Read("home/.local/share/trainer/drives/c/trainer/a.snp"), "mine");
    EXPECT_EQ(fs::status("home/.local/share/trainer").permissions(), fs::perms::owner_all);
    unsetenv("HOME");
    const std::string registered = getpwuid(geteuid())->pw_dir;
    EXPECT_TRUE(NativePath("D:\\a").starts_with(registered)) << NativePath("D:\\a");
    setenv("HOME", previous.c_str(), 1);
}

TEST_F(Paths, TheUsersFoldersAreShownShortWhereTheRootHasSuchNames)
{
    fs::create_directories("trainer");
    fs::create_directories("proc/self");
    fs::create_directory_symlink("/", "proc/self/root");
    const pid_t other = fork();
    if (other == 0) {
        if (chroot(".") != 0 && (unshare(CLONE_NEWUSER) != 0 || chroot(".") != 0))
            _exit(2);
        setenv("LAYER_DRIVES", "/drives", 1);
        char mine[MAX_PATH] = "", theirs[MAX_PATH] = "";
        CreateDirectoryA("C:\\trainer", nullptr);
        SetCurrentDirectoryA("C:\\trainer");
        GetCurrentDirectoryA(sizeof mine, mine);
        SetCurrentDirectoryA("/trainer");
        GetCurrentDirectoryA(sizeof theirs, theirs);
        _exit(std::string(mine) != "C:\\trainer" || std::string(theirs) != "C:\\proc\\self\\root\\trainer");
    }
    int status = 0;
    waitpid(other, &status, 0);
    if (WEXITSTATUS(status) == 2)
        GTEST_SKIP() << "this machine lets nobody change the root";
    EXPECT_EQ(status, 0);
}

// As another machine with the same home is told from this one: by nothing but the lock.
TEST_F(Paths, AFolderHasOneLivingOwner)
{
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t other = fork();
    if (other == 0) {
        const OwnFolder own = TakeFolder(Shown());
        ReplaceWholeFile(own.path + "\\left", "work");
        _exit(write(ready[1], "x", 1) == 1 ? pause() : 1);
    }
    char sign;
    ASSERT_EQ(read(ready[0], &sign, 1), 1);
    const std::string first = Shown() + "\\trainer-1";
    {
        const OwnFolder own = TakeFolder(Shown()), third = TakeFolder(Shown());
        EXPECT_EQ(own.path, Shown() + "\\trainer-2");
        EXPECT_EQ(third.path, Shown() + "\\trainer-3");
        EXPECT_FALSE(HoldFolder(first));
        EXPECT_FALSE(HoldFolder(own.path));
    }
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    Write("trainer-1/.owner", "another machine");
    EXPECT_EQ(TakeFolder(Shown()).path, Shown() + "\\trainer-2") << "it was this machine's";
    Write("trainer-2/.owner", "a third one");
    Write("trainer-3/.owner", "");
    EXPECT_EQ(TakeFolder(Shown()).path, first) << "its user sits here today, or the machine has a new name";
    fs::remove_all("trainer-2");
    fs::remove_all("trainer-3");
    fs::create_directory("trainer-2");
    Write("trainer-2/homework", "the user's own");
    const OwnFolder again = TakeFolder(Shown());
    EXPECT_EQ(again.path, first);
    EXPECT_EQ(ReadWholeFile(first + "\\left"), "work");
    EXPECT_EQ(TakeFolder(Shown()).path, Shown() + "\\trainer-3");
}

// Whoever writes one by hand may have any editor.
TEST(ProgramText, IsInTheProgramsCodePageHoweverItIsStored)
{
    const std::string text = "H\xF6he \x80 100";
    EXPECT_EQ(ProgramText("H\xC3\xB6he \xE2\x82\xAC 100"), text);
    EXPECT_EQ(ProgramText("\xEF\xBB\xBFH\xC3\xB6he \xE2\x82\xAC 100"), text);
    EXPECT_EQ(ProgramText(std::string("\xFF\xFEH\0\xF6\0\xAC\x20", 8)), "H\xF6\x80");
    EXPECT_EQ(ProgramText(std::string("\xFE\xFF\0H\0\xF6\x20\xAC", 8)), "H\xF6\x80");
    EXPECT_EQ(ProgramText(text), text);
    EXPECT_EQ(ProgramText("\xFC, \xC3\x9C"), "\xFC, \xC3\x9C") << "not all of it is UTF-8";
    EXPECT_EQ(ProgramText("H\xC5\x8Dmi, W\xC4\x85\xC5\xBC, H\xE1\xBB\x93 \xC3\xAD\xE1\xBA\x9E"),
        "Homi, Waz, Ho \xED\xDF")
        << "the nearest letters";
    EXPECT_EQ(ProgramText("CAF\xC9\xBB"), "CAF\xC9\xBB") << "UTF-8 by chance";
}

// As web pages, printed handbooks and other systems hand them over.
TEST(ProgramText, KeepsTheWordsOfTranslatorsAndHandbooks)
{
    EXPECT_EQ(TextOfUtf8("Vitesse\xE2\x80\xAF? 1\xE2\x80\xAF"
                         "500"),
        "Vitesse\xA0? 1\xA0"
        "500");
    EXPECT_EQ(TextOfUtf8("o\xEF\xAC\x83"
                         "cial \xEF\xAC\x82ight"),
        "official flight");
    EXPECT_EQ(TextOfUtf8("Flugho\xCC\x88he\xE2\x80\x8B, c\xCC\xA7\x61"), "Flugh\xF6he, \xE7\x61");
}
