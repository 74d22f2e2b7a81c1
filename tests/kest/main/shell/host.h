// A host program for the simulation library, on the stopped clock, with settings of its own in a temporary
// folder.
#pragma once

#include "tests/platform/user/stage.h"
#include "tests/temporaryfolder.h"

#include <atomic>
#include <filesystem>
#include <openfile.h>

class Host : public testing::Test {
protected:
    template <typename Function, typename... Arguments> auto Call(const char* name, Arguments... arguments)
    {
        auto* function = reinterpret_cast<Function*>(GetProcAddress(library, name));
        if (!function)
            throw std::runtime_error(std::string(name) + " isn't exported");
        return function(arguments...);
    }

    Host()
    {
        MakeProgramFolder();
        Layer::StopClock();
        Layer::AnswerBoxes(IDOK);
        Layer::TakeShownBoxes();
        window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 1280, 1024 });
        library = LoadLibraryA((std::string(PROGRAM_FOLDER) + "/kest.dll").c_str());
        EXPECT_TRUE(library);
        Call<int(const char*)>("SetApplicationDirectory", folder.c_str());
    }

    ~Host()
    {
        Stop();
        FreeLibrary(library);
        DestroyWindow(window);
    }

    // The starter data, but settings and folders of our own.
    void MakeProgramFolder()
    {
        const std::filesystem::path program = PROGRAM_FOLDER;
        std::filesystem::create_directories(folder + "/data");
        std::filesystem::create_directories(folder + "/tmp");
        std::filesystem::create_symlink(program / "vlxgdi.dll", folder + "/vlxgdi.dll");
        for (const auto& entry : std::filesystem::directory_iterator(program / "data")) {
            if (entry.path().filename() != "options.dat")
                std::filesystem::create_symlink(entry, folder + "/data/" + entry.path().filename().string());
        }
        // Without the displays: one would write into the starter data, and their pictures change by
        // themselves.
        options = "[KRD7300]\nDISABLE=1\n[KR7300]\nDISABLE=1\n"
            + ReadWholeFile(program / "data/options.dat").value();
        Write("data/options.dat", "[LOADING]\nAPP_TITLE=Trainer\n" + options);
        Write("user.cfg", userConfig);
    }

    void Write(const std::string& name, const std::string& text)
    {
        ReplaceWholeFile(folder + "/" + name, text);
    }

    void Start()
    {
        Call<int(HWND, int)>("ApplicationRun", window, SW_SHOW);
        Layer::WaitUntilIdle();
    }
    void Stop()
    {
        Call<int()>("ApplicationStop");
        Layer::WaitUntilIdle();
        EXPECT_FALSE(IsRunning());
        EXPECT_FALSE(MainWindow());
    }
    // Runs beside the test; the layer knows of it, so that the clock waits for it.
    struct Caller {
        explicit Caller(std::function<int()> call)
            : call(std::move(call))
        {
            thread = CreateThread(
                nullptr, 0,
                [](LPVOID self) {
                    auto* caller = static_cast<Caller*>(self);
                    caller->result = caller->call();
                    return DWORD(0);
                },
                this, 0, nullptr);
        }
        int Result()
        {
            WaitForSingleObject(thread, INFINITE);
            CloseHandle(thread);
            return result;
        }
        std::function<int()> call;
        std::atomic<int> result = -1;
        HANDLE thread;
    };

    bool IsRunning() { return Call<bool()>("ApplicationIsRunning"); }
    HWND MainWindow() { return Call<HWND()>("GetApplicationWindow"); }

    const std::string userConfig = "[DIRECTORY]\nPATH_DATA=.\\data\nPATH_NDB=.\\data\\navdb\n"
                                   "PATH_LFI=.\\data\\aircraft\nPATH_SNP=.\\snap\\saved\nPATH_TMP=.\\tmp\n";
    std::string options; // those of the trainer
    TemporaryFolder folder;
    HWND window = nullptr;
    HMODULE library = nullptr;
};
