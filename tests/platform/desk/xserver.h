// A real desktop: an X server without a monitor, a real mouse and real keys.
#pragma once

#include <fcntl.h>
#include <functional>
#include <layertest.h>
#include <sys/mman.h>
#include <windows.h>

#include "tests/platform/files/folder.h"
#include "tests/platform/otherprocess.h"

// Ends with the test. Its picture lies in a file: a header of big-endian numbers, the colours, then the rows.
class XServer {
public:
    XServer()
    {
        const TemporaryFolder folder;
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        process = StartProgram({ "sh", "-c",
            "exec setpriv --pdeathsig TERM Xvfb -displayfd " + std::to_string(ends[1])
                + " -screen 0 1280x1024x24 -fbdir " + folder + " -noreset -nolisten tcp 2>/dev/null" });
        close(ends[1]);
        // Number and line end may arrive one after the other.
        std::string display = ":";
        for (char next; read(ends[0], &next, 1) == 1 && next != '\n';)
            display += next;
        EXPECT_GT(display.size(), 1u);
        close(ends[0]);
        setenv("DISPLAY", display.c_str(), 1);

        int file = open((folder + "/Xvfb_screen0").c_str(), O_RDONLY);
        size = fs::file_size(folder + "/Xvfb_screen0");
        picture = static_cast<const uint8_t*>(mmap(nullptr, size, PROT_READ, MAP_SHARED, file, 0));
        close(file);
    }

    void End()
    {
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
        setenv("DISPLAY", ":65000", 1); // another test's server may take the number
    }

    COLORREF PixelAt(int x, int y) const
    {
        const size_t rows = Field(0) + Field(19) * 12;
        const volatile uint8_t* pixel = picture + rows + size_t(y) * Field(12) + size_t(x) * 4;
        return RGB(pixel[2], pixel[1], pixel[0]);
    }

private:
    size_t Field(int index) const
    {
        const uint8_t* bytes = picture + index * 4;
        return size_t(bytes[0]) << 24 | size_t(bytes[1]) << 16 | size_t(bytes[2]) << 8 | bytes[3];
    }

    pid_t process;
    size_t size;
    const uint8_t* picture;
};

// Handles this thread's messages until it's so, for 20 seconds at most: the X server is a program of its own.
inline bool Becomes(const std::function<bool()>& so)
{
    for (int64_t end = ProcessClockMs() + 20'000; ProcessClockMs() < end; Sleep(2)) {
        Layer::WaitUntilIdle();
        if (so())
            return true;
    }
    return false;
}

inline void Do(std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), "xdotool");
    waitpid(StartProgram(arguments), nullptr, 0);
}
