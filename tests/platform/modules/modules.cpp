#include "../files/folder.h"
#include "platform/sync/queue.h"
#include "tests/platform/sync/start.h"
#include "tests/platform/user/stage.h"

#include <thread>
#include <windows.h>

class Modules : public InFolder {
protected:
    static std::string PathOf(HMODULE module)
    {
        char path[MAX_PATH] = "";
        GetModuleFileNameA(module, path, sizeof path);
        return path;
    }

    static std::string Text(HMODULE library, UINT number)
    {
        return Bytes(library, MAKEINTRESOURCEA(number), RT_STRING);
    }

    template <typename Function> static Function* Find(HMODULE library, const char* name)
    {
        return reinterpret_cast<Function*>(GetProcAddress(library, name));
    }

    static std::string Bytes(HMODULE library, LPCSTR name, LPCSTR type)
    {
        HRSRC resource = FindResourceA(library, name, type);
        auto data = static_cast<const char*>(LockResource(LoadResource(library, resource)));
        return { data, data ? SizeofResource(library, resource) : 0 };
    }
};

TEST_F(Modules, LibrariesLoadInAnyCaseAndAreCounted)
{
    HMODULE first = LoadLibraryA("TESTFIRST.DLL"), second = LoadLibraryA("testsecond");
    ASSERT_TRUE(first && second && first != second);
    std::string path = PathOf(first);
    EXPECT_TRUE(path.starts_with("C:\\") && path.ends_with("\\TestFirst.dll")) << path;
    EXPECT_EQ(GetModuleHandleA("testFIRST"), first);
    std::transform(path.begin(), path.end(), path.begin(), tolower);
    EXPECT_EQ(LoadLibraryA(path.c_str()), first);

    EXPECT_STREQ(Find<const char*()>(first, "History")(), "constructed, attached");
    std::string report;
    Find<void(std::string*)>(first, "ReportTo")(&report);
    EXPECT_TRUE(FreeLibrary(first));
    EXPECT_EQ(report, "") << "somebody else still uses it";
    EXPECT_TRUE(FreeLibrary(first));
    EXPECT_EQ(report, "constructed, attached, detached, destroyed");
    EXPECT_FALSE(FreeLibrary(first));
    EXPECT_EQ(GetProcAddress(first, "History"), nullptr);
    EXPECT_EQ(GetModuleHandleA("TestFirst"), nullptr);
    EXPECT_EQ(PathOf(first), "");
    EXPECT_EQ(Text(first, 101), "");
    EXPECT_EQ(Text(second, 101), "second");
    EXPECT_TRUE(FreeLibrary(second));
}

// Its threads may use them until then.
TEST_F(Modules, LibrariesHearOfTheProgramsEndBeforeAnyObjectGoes)
{
    auto end = [] {
        HMODULE library = LoadLibraryA("TestFirst");
        struct Late {
            std::string report;
            ~Late() { _exit(report.ends_with("detached") ? 0 : 1); }
        };
        static Late late;
        Find<void(std::string*)>(library, "ReportTo")(&late.report);
        exit(2);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(std::thread(end).join(), testing::ExitedWithCode(0), "") << "the first thread waits";
}

// Who waits for the answer may have asked from within the library.
TEST_F(Modules, ALibraryStaysUntilTheAnswerIsGiven)
{
    HMODULE library = LoadLibraryA("TestFirst");
    std::string report, meanwhile = "not asked";
    Find<void(std::string*)>(library, "ReportTo")(&report);
    HANDLE thread = Start([&, self = GetCurrentThreadId()] {
        Layer::CallOnThread(self, [&] {
            EXPECT_TRUE(FreeLibrary(library));
            meanwhile = report;
        });
    });
    HandleMessagesUntil(thread);
    EXPECT_EQ(meanwhile, "");
    EXPECT_EQ(report, "constructed, attached, detached, destroyed");
}

TEST_F(Modules, ThreadsShareOneInstance)
{
    HMODULE loaded[8];
    std::vector<std::thread> threads;
    for (HMODULE& library : loaded)
        threads.emplace_back([&] { library = LoadLibraryA("TestFirst"); });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_STREQ(Find<const char*()>(loaded[0], "History")(), "constructed, attached");
    for (HMODULE library : loaded) {
        EXPECT_EQ(library, loaded[0]);
        EXPECT_TRUE(FreeLibrary(library));
    }
    EXPECT_FALSE(FreeLibrary(loaded[0]));
}

TEST_F(Modules, WhatCannotLoadSaysSo)
{
    Write("text.dll", "no library");
    fs::create_directory("folder.dll");
    const char* names[] = { "missing", "", nullptr, "folder.dll", "text.dll", ".\\TestFirst.dll" };
    for (const char* name : names)
        EXPECT_EQ(LoadLibraryA(name), nullptr) << name;
    EXPECT_EQ(GetLastError(), DWORD(ERROR_MOD_NOT_FOUND));
    setenv("LIBRARY_REFUSES", "1", 1);
    EXPECT_EQ(LoadLibraryA("TestFirst"), nullptr);
    unsetenv("LIBRARY_REFUSES");
    HMODULE library = LoadLibraryA("TestFirst");
    ASSERT_TRUE(library);
    EXPECT_EQ(GetProcAddress(library, "history"), nullptr);
    EXPECT_EQ(GetProcAddress(library, "printf"), nullptr) << "the C library's, not its own";
    EXPECT_EQ(GetLastError(), DWORD(ERROR_PROC_NOT_FOUND));
    FreeLibrary(library);
}

TEST_F(Modules, LibrariesAreFoundInCurrentFolderAndSearchPath)
{
    std::string source = PathOf(nullptr);
    source = source.substr(0, source.rfind('\\')) + "\\TestSecond.dll";
    for (const char* place : { "Here.dll", "Sub\\There.dll" }) {
        fs::create_directory("Sub");
        ASSERT_TRUE(CopyFileA(source.c_str(), place, TRUE));
    }
    EXPECT_EQ(LoadLibraryA("there"), nullptr);
    SetEnvironmentVariableA("PATH", (Shown() + "\\sub").c_str());
    for (const char* name : { "here", "there" }) {
        HMODULE library = LoadLibraryA(name);
        EXPECT_TRUE(library) << name;
        FreeLibrary(library);
    }
}

TEST_F(Modules, ResourcesAreFoundByNumberAndName)
{
    HMODULE library = LoadLibraryA("TestFirst");
    EXPECT_EQ(Text(library, 101), "first \"Ü\"\n");
    EXPECT_EQ(Bytes(library, MAKEINTRESOURCEA(10), RT_RCDATA), std::string("\0\5\0\0", 4));
    std::string picture = Bytes(library, "splash", RT_RCDATA);
    EXPECT_TRUE(picture.starts_with("BM") && picture.size() == 70);
    EXPECT_EQ(Bytes(library, "#200", RT_BITMAP), picture);
    EXPECT_EQ(Bytes(library, "HAND", RT_CURSOR), std::string("\3\0\x9\0", 4) + picture);
    EXPECT_EQ(FindResourceA(library, MAKEINTRESOURCEA(200), RT_ICON), nullptr);
    EXPECT_EQ(FindResourceA(library, "", RT_RCDATA), nullptr);
    EXPECT_EQ(FindResourceA(nullptr, MAKEINTRESOURCEA(10), RT_RCDATA), nullptr);
    EXPECT_EQ(LockResource(LoadResource(library, nullptr)), nullptr);
    FreeLibrary(library);
}

TEST_F(Modules, DialogsHaveTheirStandardForm)
{
    HMODULE library = LoadLibraryA("TestFirst");
    std::string bytes = Bytes(library, "CONFIRM", RT_DIALOG);
    FreeLibrary(library);
    size_t at = 0;
    auto take = [&]<typename Record>(Record record) {
        EXPECT_LE(at + sizeof record, bytes.size());
        memcpy(&record, bytes.data() + std::min(at, bytes.size() - sizeof record), sizeof record);
        at += sizeof record;
        return record;
    };
    auto takeText = [&] {
        std::u16string text;
        while (WCHAR character = take(WCHAR()))
            text += character;
        return text;
    };
    auto dialog = take(DLGTEMPLATE());
    EXPECT_EQ(dialog.style, WS_POPUP | WS_CAPTION | WS_VISIBLE | DS_MODALFRAME | DS_SETFONT);
    EXPECT_EQ(dialog.cdit, 3);
    EXPECT_EQ(dialog.cx, 186);
    EXPECT_EQ(take(DWORD()), 0u);
    EXPECT_EQ(takeText(), u"Sure?");
    EXPECT_EQ(take(WORD()), 8);
    EXPECT_EQ(takeText(), u"MS Sans Serif");
    struct {
        WORD id;
        DWORD style;
        SHORT top;
        DWORD kind;
        const char16_t* text;
    } controls[] = {
        { 200, WS_CHILD | WS_VISIBLE | WS_GROUP, 10, 0x82FFFF, u"\u0152" },
        { 1, WS_CHILD | WS_VISIBLE | BS_DEFPUSHBUTTON, 50, 0x80FFFF, u"OK" },
        { 5, WS_CHILD | WS_VISIBLE | 4, 30, 0, u"" },
    };
    for (auto& expected : controls) {
        at = (at + 3) / 4 * 4;
        auto control = take(DLGITEMTEMPLATE());
        EXPECT_EQ(control.id, expected.id);
        EXPECT_EQ(control.style, expected.style);
        EXPECT_EQ(control.y, expected.top);
        if (expected.kind)
            EXPECT_EQ(take(DWORD()), expected.kind);
        else
            EXPECT_EQ(takeText(), u"msctls_progress32");
        EXPECT_EQ(takeText(), expected.text);
        EXPECT_EQ(take(WORD()), 0);
    }
    EXPECT_EQ(at, bytes.size());
}
