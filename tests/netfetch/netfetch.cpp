#include "netfetch/netfetch.h"

#include "kest/components/dynamiclibrary.h"
#include "tests/temporaryfolder.h"
#include "tests/webserver.h"

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <layertest.h>
#include <ownfolder.h>
#include <random>
#include <sys/resource.h>
#include <thread>
#include <urlmon.h>
#include <winsock2.h>

namespace fs = std::filesystem;
using Texts = std::vector<std::string>;

struct Fetching : testing::Test {
    Fetching()
    {
        setenv("LAYER_DRIVES", (folder + "/drives").c_str(), true);
        fs::create_directory(target);
        Layer::AnswerBoxes(IDOK);
        library.Load(PROGRAM_FOLDER "/netfetch.dll");
    }
    ~Fetching() override { EmptyDownloadCache(); }

    bool Download(const std::string& address, int capacity = sizeof result)
    {
        return library.Find<Netfetch::WebURLDownloadToCacheFile>("WebURLDownloadToCacheFile")(
            address.c_str(), result, capacity);
    }

    bool Extract(const std::string& bytes, const std::string& name = "box.cab")
    {
        ReplaceWholeFile(folder + "/" + name, bytes);
        return library.Find<Netfetch::CabFileExtract>("CabFileExtract")(
            (folder + "/" + name).c_str(), target.c_str(), result);
    }

    static size_t FilesIn(const std::string& path)
    {
        return std::ranges::count_if(fs::recursive_directory_iterator(path),
            [](auto& entry) { return entry.is_regular_file() && entry.path().filename() != ".owner"; });
    }

    const TemporaryFolder folder;
    const std::string target = folder + "/target", cache = folder + "/drives/c/Download cache";
    WebServer server;
    DynamicLibrary library;
    char result[Netfetch::pathSize] = "";
};

TEST_F(Fetching, DownloadsLieInThePrivateCacheUntilItIsEmptied)
{
    ReplaceWholeFile(TakeFolder(cache).path + "\\left", "x"); // of a trainer that was killed
    fs::create_directories(cache + "/4711/1"); // of an earlier version
    fs::last_write_time(cache + "/4711", fs::file_time_type::clock::now() - std::chrono::hours(25));
    server.Serve("/a%20b/%C3%A4.xlp?key=1", "lesson");
    server.Answer("/moved.xlp", "302 Found\r\nLocation: /a%20b/%C3%A4.xlp?key=1");

    ASSERT_TRUE(Download(server.Address("\\a b\\ä.xlp?key=1", "pupil:secret@")));
    EXPECT_EQ(ReadWholeFile(result), "lesson");
    EXPECT_TRUE(std::string(result).ends_with(".xlp")) << result;
    EXPECT_EQ(fs::status(fs::path(NativePath(result)).parent_path()).permissions(), fs::perms::owner_all);
    EXPECT_NE(server.LastHeaders().find("Basic cHVwaWw6c2VjcmV0"), std::string::npos);
    ASSERT_TRUE(Download(server.Address("/moved.xlp")));
    EXPECT_EQ(ReadWholeFile(result), "lesson");
    EXPECT_NE(server.LastHeaders().find("User-Agent: "), std::string::npos) << "some servers insist on it";

    EXPECT_EQ(FilesIn(cache), 2);
    EmptyDownloadCache();
    EXPECT_TRUE(fs::is_empty(cache));
}

TEST_F(Fetching, AServersNameMayHaveUmlauts)
{
    setenv("http_proxy", server.Address("").c_str(), true);
    server.Serve("http://xn--mller-kva.example/a.xlp", "lesson");
    EXPECT_TRUE(Download("http://müller.example/a.xlp"));
    unsetenv("http_proxy");
}

TEST_F(Fetching, WhatAServerPacksUnaskedIsUnpacked)
{
    const char packed[] = "\037\213\010\000\000\000\000\000\002\003\313\111\055\056\316\317\003\000\363\164"
                          "\164\370\006\000\000\000"; // of "lesson"
    server.Answer("/a.xlp", "200 OK\r\nContent-Encoding: gzip", std::string(packed, sizeof packed - 1));
    ASSERT_TRUE(Download(server.Address("/a.xlp")));
    EXPECT_EQ(ReadWholeFile(result), "lesson");

    for (const std::string packing : { "aws-chunked", "gzip" }) { // and the file comes as it is
        server.Answer("/b.xlp", "200 OK\r\nContent-Encoding: " + packing, "plain");
        ASSERT_TRUE(Download(server.Address("/b.xlp"))) << packing;
        EXPECT_EQ(ReadWholeFile(result), "plain");
    }
}

// The trainers' own folders are there too, with what a killed one has left unsaved.
TEST_F(Fetching, WhereAHomeKnowsNoLocksTheCacheHasFoldersOfItsOwnInTheMachinesPlace)
{
    fs::create_directories(folder + "/drives/c");
    ReplaceWholeFile(cache, "no folder can be had here");
    const std::string place = folder + "/tmp";
    fs::create_directory(place);
    setenv("TMPDIR", place.c_str(), true);
    ReplaceWholeFile(TakeFolder(place).path + "\\unsaved", "work");
    fs::create_directory(
        NativePath(TakeFolder(place, "trainer-downloads-").path) + "/1"); // of one that was killed
    server.Serve("/a.xlp", "lesson");
    EXPECT_TRUE(Download(server.Address("/a.xlp")));
    EmptyDownloadCache();
    EXPECT_EQ(ReadWholeFile(place + "/trainer-1/unsaved"), "work");
    EXPECT_EQ(FilesIn(place), 1);
    unsetenv("TMPDIR");
}

TEST_F(Fetching, AFailedDownloadLeavesNoFile)
{
    const std::string local = "file://" + (folder + "/private.txt");
    const std::string longest = "/" + std::string(MAX_PATH - 2 - server.Address("").size(), 'x');
    ReplaceWholeFile(folder + "/private.txt", "mine");
    server.Answer("/cut", "200 OK\r\nContent-Length: 100", "half");
    server.Answer("/huge", "200 OK\r\nContent-Length: 500000001", "x");
    server.Answer("/escape", "302 Found\r\nLocation: " + local);
    server.Answer("/circle", "302 Found\r\nLocation: /circle");
    server.Answer("/nowhere", "302 Found", "a page about it");
    server.Serve(longest, "fits");
    server.Serve(longest + "x", "doesn't");

    for (const std::string& path :
        Texts { "/missing", "/cut", "/huge", "/escape", "/circle", "/nowhere", longest + "x" })
        EXPECT_FALSE(Download(server.Address(path))) << path;
    EXPECT_FALSE(Download(local));
    EXPECT_FALSE(Download(server.Address(longest), 20)) << "no room for its name";
    EXPECT_EQ(FilesIn(cache), 0);
    EXPECT_TRUE(Download(server.Address(longest)));
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 0);
}

// Its server accepts the call and never says a word.
TEST_F(Fetching, EscapeAndTheThreadsEndCancelADownload)
{
    const SOCKET silent = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place { AF_INET, 0, { inet_addr("127.0.0.1") }, {} };
    int size = sizeof place;
    bind(silent, reinterpret_cast<const sockaddr*>(&place), size);
    listen(silent, 5);
    getsockname(silent, reinterpret_cast<sockaddr*>(&place), &size);
    const std::string address
        = "http://pupil:secret@127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/a.xlp";

    const HWND cockpit = CreateWindowExA(
        0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 99, 99, nullptr, nullptr, nullptr, nullptr);
    SetFocus(cockpit);
    auto press = [](int key) {
        Layer::PressKey(key, true);
        Layer::PressKey(key, false);
    };
    press(VK_ESCAPE); // before anybody knows what for

    std::string shown;
    std::thread student([&] {
        HWND window = nullptr;
        while (!IsWindowVisible(window)) { // then it's complete, and takes the keys
            std::this_thread::yield();
            window = FindWindowA(nullptr, "Please wait");
        }
        char text[100] = "";
        GetWindowTextA(GetWindow(window, GW_CHILD), text, sizeof text);
        shown = text;
        EXPECT_EQ(GetFocus(), cockpit);
        press(VK_RETURN);
        press(VK_SPACE);
        press(VK_ESCAPE);
    });
    EXPECT_FALSE(Download(address));
    EXPECT_EQ(GetLastError(), ERROR_CANCELLED);
    student.join();
    EXPECT_EQ(shown, "Fetching a.xlp");
    std::vector<WPARAM> typed;
    for (MSG message; PeekMessageA(&message, cockpit, WM_KEYDOWN, WM_KEYDOWN, PM_REMOVE);)
        typed.push_back(message.wParam);
    EXPECT_EQ(typed, (std::vector<WPARAM> { VK_ESCAPE, VK_RETURN, VK_SPACE }));
    DestroyWindow(cockpit);

    PostQuitMessage(3);
    EXPECT_FALSE(Download(address));
    EXPECT_EQ(GetLastError(), ERROR_CANCELLED);
    EXPECT_FALSE(Extract(CabinetFile({ { "in\\side", "1" } })));
    EXPECT_EQ(GetLastError(), ERROR_CANCELLED);
    EXPECT_TRUE(fs::is_empty(target));
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 0);
    MSG message;
    EXPECT_TRUE(PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE));
    EXPECT_EQ(message.message, WM_QUIT);

    // Until somebody has clicked in the cockpit the host around it has the keyboard, in any of its windows.
    for (const bool isElsewhere : { false, true }) {
        std::atomic<HWND> host = nullptr;
        std::thread others([&] {
            auto make = [] {
                return CreateWindowExA(
                    0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 99, 99, nullptr, nullptr, nullptr, nullptr);
            };
            const HWND window = make(), other = make();
            SetFocus(isElsewhere ? other : window);
            host = window;
            for (MSG message; GetMessageA(&message, nullptr, 0, 0) > 0;)
                DispatchMessageA(&message);
            DestroyWindow(other);
            DestroyWindow(window);
        });
        while (!host)
            std::this_thread::yield();
        CreateWindowExA(
            0, "Static", "", WS_CHILD | WS_VISIBLE, 0, 0, 99, 99, host, nullptr, nullptr, nullptr);
        std::thread impatient([&] {
            while (!IsWindowVisible(FindWindowA(nullptr, "Please wait")))
                std::this_thread::yield();
            press(VK_ESCAPE);
        });
        EXPECT_FALSE(Download(address));
        EXPECT_EQ(GetLastError(), ERROR_CANCELLED);
        impatient.join();
        PostThreadMessageA(GetWindowThreadProcessId(host, nullptr), WM_QUIT, 0, 0);
        others.join();
    }
    closesocket(silent);
}

TEST_F(Fetching, TheCacheTakesNoMoreThanItsLimit)
{
    server.Serve("/a", "12345");
    const std::string full = NewCacheFolder();
    ReplaceWholeFile(full + "\\film", "");
    fs::resize_file(NativePath(full + "\\film"), 999'999'996); // takes no room on the disk
    EXPECT_FALSE(Download(server.Address("/a")));
    EXPECT_TRUE(Extract(CabinetFile({ { "a", "12345" } }))) << "this folder isn't the cache's";
    RemoveCacheFolder(target);
    EXPECT_EQ(FilesIn(target), 1);
    RemoveCacheFolder(full);
    EXPECT_EQ(FilesIn(cache), 0);
    EXPECT_TRUE(Download(server.Address("/a")));
}

TEST_F(Fetching, ACabinetGivesAllItsFilesAndNamesTheLast)
{
    const std::string cabinet
        = CabinetFile({ { "one.png", "1" }, { "in\\side\\two.png", "22" }, { "reel.swf", "333" } });
    EXPECT_FALSE(Extract(cabinet, "box.CAB"));
    EXPECT_EQ(Layer::TakeShownBoxes().size(), 0);
    ASSERT_TRUE(Extract(cabinet));
    EXPECT_EQ(result, target + "\\reel.swf");
    EXPECT_EQ(ReadWholeFile(result), "333");
    EXPECT_EQ(ReadWholeFile(target + "/in/side/two.png"), "22");
    EXPECT_EQ(fs::status(target + "/one.png").permissions() & fs::perms::owner_exec, fs::perms::none);

    ASSERT_TRUE(Extract(CabinetFile({})));
    EXPECT_EQ(result, folder + "/box.cab") << "one without files names itself";
}

TEST_F(Fetching, ACabinetThatIsRefusedLeavesNothing)
{
    auto expectRefused = [&](const std::string& cabinet, const std::string& reason) {
        EXPECT_FALSE(Extract(cabinet));
        EXPECT_TRUE(fs::is_empty(target));
        EXPECT_EQ(FilesIn(folder), 1) << "the cabinet itself";
        const auto boxes = Layer::TakeShownBoxes();
        ASSERT_EQ(boxes.size(), 1);
        EXPECT_EQ(boxes[0].text, "YLPE_DrawBitmap(): " + reason + "\r\n");
    };
    for (const std::string& name :
        Texts { "..\\out", "a/../../out", "\\out", "/out", "c:out", std::string(255 - target.size(), 'x') }) {
        SCOPED_TRACE(name);
        expectRefused(CabinetFile({ { "good", "1" }, { name, "2" } }), "The name is not valid.");
    }

    const std::string sound = CabinetFile({ { "in\\good", "1" }, { "last", "2" } });
    auto withLastSize = [&](uint32_t size) {
        return std::string(sound).replace(sound.find("last") - 16, 4, reinterpret_cast<char*>(&size), 4);
    };
    expectRefused(withLastSize(500'000'000), "There is not enough memory.");
    expectRefused(withLastSize(100), "The file is damaged.");
    expectRefused("no cabinet", "The file is damaged.");
}

TEST_F(Fetching, AFileThatLosesItsLastBytesToAFullDiskIsRefused)
{
    const std::string cabinet = CabinetFile({ { "film", std::string(1000, 'x') } });
    ASSERT_TRUE(Extract(cabinet));
    fs::remove(target + "/film");
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full = { 999, before.rlim_max };
    setrlimit(RLIMIT_FSIZE, &full); // the cabinet from before stays
    EXPECT_FALSE(Extract(cabinet));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_TRUE(fs::is_empty(target));
    const auto boxes = Layer::TakeShownBoxes();
    ASSERT_EQ(boxes.size(), 1);
    EXPECT_EQ(boxes[0].text, "YLPE_DrawBitmap(): The disk is full.\r\n");
}

TEST_F(Fetching, DamagedCabinetsStayInTheirFolder)
{
    const std::string sound = CabinetFile({ { "a.\\b", "12345" }, { "c", "678" } });
    std::mt19937 random;
    for (size_t at = 0; at < sound.size(); at++) {
        std::string damaged = sound;
        damaged[at] = at % 2 ? '.' : char(random());
        const bool hasExtracted = Extract(damaged);
        EXPECT_TRUE(hasExtracted || fs::is_empty(target)) << at;
        EXPECT_EQ(FilesIn(folder), FilesIn(target) + 1) << at;
        fs::remove_all(target);
        fs::create_directory(target);
    }
}
