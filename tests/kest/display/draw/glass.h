// A window that the display device draws into, with the program's fonts and textures. A test that uses it
// depends on the target display_art.
#pragma once

#include <layertest.h>
#include <windowpicture.h>
#include <windows.h>

#include "kest/display/draw/device.h"

// One at a time.
class Glass {
public:
    explicit Glass(
        int width = 800, int height = 600, const std::string& images = PROGRAM_FOLDER "/data/display")
        : height(height)
    {
        WNDCLASSA windowClass = { .lpfnWndProc = DefWindowProcA, .lpszClassName = "Glass" };
        RegisterClassA(&windowClass);
        window = CreateWindowExA(
            0, "Glass", "", WS_POPUP | WS_VISIBLE, 0, 0, width, height, nullptr, nullptr, nullptr, nullptr);
        DisplayDevice::Instance().SetImageDirectory(images.c_str());
        DisplayDevice::Instance().AttachWindow(window);
    }
    ~Glass() { DestroyWindow(window); }
    Glass(const Glass&) = delete;

    // Costs next to nothing until somebody looks.
    template <typename Draw> void Frame(Draw&& draw)
    {
        DisplayDevice::Instance().BeginFrame();
        draw();
        DisplayDevice::Instance().EndFrame();
    }

    // In the display's 800 x 600 units, y upwards.
    COLORREF At(float x, float y) const
    {
        return Layer::PixelAt(int(x * int(height * 1.33) / 800), int((600 - y) * height / 600));
    }

    bool Save(const std::string& pngPath) const { return Layer::SaveWindowPicture(window, pngPath); }

    HWND window;

private:
    int height;
};
