// The same windows on a real desktop: an X server without a monitor, a real mouse and real keys.
#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/mman.h>

#include "tests/platform/files/folder.h"
#include "tests/platform/otherprocess.h"
#include "tests/platform/user/stage.h"

// For the leak checker: what the desktop's libraries keep isn't ours.
extern "C" __attribute__((visibility("default"))) const char* __lsan_default_suppressions()
{
    return "leak:libdbus";
}

// Its picture lies in a file: a header of big-endian numbers, the colours, then the rows.
class XServer {
public:
    XServer()
    {
        std::string folder = (fs::temp_directory_path() / "trainer-test-XXXXXX").string();
        EXPECT_TRUE(mkdtemp(folder.data()));
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        StartProgram({ "sh", "-c",
            "exec Xvfb -displayfd " + std::to_string(ends[1]) + " -screen 0 1280x1024x24 -fbdir " + folder
                + " -terminate -nolisten tcp 2>/dev/null" });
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
        fs::remove_all(folder);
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

    size_t size;
    const uint8_t* picture;
};

// Handles this thread's messages until it's so, for 20 seconds at most: the X server is a program of its own.
static bool Becomes(const std::function<bool()>& so)
{
    for (int64_t end = ProcessClockMs() + 20'000; ProcessClockMs() < end; Sleep(2)) {
        Layer::WaitUntilIdle();
        if (so())
            return true;
    }
    return false;
}

static void Do(std::vector<std::string> arguments)
{
    arguments.insert(arguments.begin(), "xdotool");
    waitpid(StartProgram(arguments), nullptr, 0);
}

TEST(Screen, ShowsTheSamePixelsAndTakesRealInput)
{
    XServer server;
    setenv("LAYER_DESKTOP", "sdl", 1);
    std::string typed;
    int clicks = 0;
    auto answer = [&](HWND window, UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
        if (message == WM_LBUTTONDOWN && LOWORD(lParam) == 30 && HIWORD(lParam) == 20) {
            clicks++;
            HDC dc = GetDC(window);
            SetPixel(dc, 0, 0, blue);
            ReleaseDC(window, dc);
        }
        if (message == WM_CHAR)
            typed += char(wParam);
        return {};
    };
    HWND main = Open(WS_OVERLAPPEDWINDOW | WS_VISIBLE, { 100, 100, 400, 300 }, nullptr, answer, red);
    HWND round = Open(WS_POPUP | WS_VISIBLE, { 300, 200, 200, 200 }, nullptr, {}, green);
    SetWindowRgn(round, CreateEllipticRgn(0, 0, 200, 200), TRUE);
    EXPECT_EQ(GetSystemMetrics(SM_CXSCREEN), 1280);

    auto isSame = [&] {
        for (int y = 0; y < 1024; y += 3) {
            for (int x = 0; x < 1280; x += 3) {
                const COLORREF expected = Layer::PixelAt(x, y);
                if (expected != GetSysColor(COLOR_BACKGROUND) && server.PixelAt(x, y) != expected)
                    return false;
            }
        }
        return true;
    };
    EXPECT_TRUE(Becomes(isSame));

    POINT point = { 30, 20 };
    ClientToScreen(main, &point);
    Do({ "mousemove", std::to_string(point.x), std::to_string(point.y), "click", "1" });
    EXPECT_TRUE(Becomes([&] { return clicks == 1; }));
    Do({ "type", "FL 350" });
    EXPECT_TRUE(Becomes([&] { return typed == "FL 350"; })) << typed;

    MoveWindow(main, 600, 500, 300, 200, TRUE);
    SetWindowPos(round, HWND_TOP, 650, 550, 0, 0, SWP_NOSIZE);
    Do({ "mousemove", "1200", "20" }); // its arrow covers pixels
    EXPECT_TRUE(Becomes(isSame));
    DestroyWindow(main);
    EXPECT_TRUE(Becomes([&] { return server.PixelAt(610, 600) == 0; }));
}
