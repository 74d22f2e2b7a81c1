// The library, bound as the lessons bind it, and a window for it in a blue one.
#pragma once

#include "kest/lessons/events/media/graphicslibrary.h"
#include "tests/picturefiles.h"
#include "tests/platform/user/stage.h"
#include "tests/temporaryfolder.h"

#include <algorithm>
#include <openfile.h>

class Easel : public testing::Test {
protected:
    Easel()
    {
        Layer::StopClock();
        library.Load(PROGRAM_FOLDER "/graphicsdll.dll");
        library.YLPE_GraphicsEvGdiplusInitClose(1);
        Layer::WaitUntilIdle();
    }

    ~Easel() override
    {
        library.YLPE_GraphicsEvUnloadImageData(image);
        library.YLPE_GraphicsEvGdiplusInitClose(0);
    }

    void Load(const std::string& bytes)
    {
        const FilePointer written = OpenFilePath(path, "wb");
        fwrite(bytes.data(), 1, bytes.size(), written.get());
        fflush(written.get());
        library.YLPE_GraphicsEvUnloadImageData(image);
        image = library.YLPE_GraphicsEvLoadImageData(path.c_str());
    }

    // The picture's window comes, and keeps its background.
    void Show(const std::string& bytes, Place place, bool isMasked = false)
    {
        DestroyWindow(window);
        Layer::WaitUntilIdle();
        Load(bytes);
        window = Open(WS_CHILD | WS_VISIBLE, place, parent, [](HWND, UINT message, WPARAM, LPARAM) {
            return message == WM_ERASEBKGND ? std::optional<LRESULT>(TRUE) : std::nullopt;
        });
        library.YLPE_GraphicsEvCreateGraphics(window, image, red, isMasked);
        RECT onScreen;
        GetWindowRect(window, &onScreen);
        library.YLPE_GraphicsEvCreateBackgroundImage(image, &onScreen);
    }

    // Red is the key; without a tolerance nothing is keyed.
    Rows Drawn(std::optional<int> tolerance = {}, int frame = 0)
    {
        library.YLPE_GraphicsEvUpdateImage(
            tolerance.has_value(), red, tolerance.value_or(0), image, nullptr, 0, 0, nullptr, 0, frame);
        return Seen();
    }

    Rows Seen() const
    {
        RECT rect;
        GetWindowRect(window, &rect);
        return ReadLetters(
            { rect.left, rect.top }, { rect.right - rect.left, rect.bottom - rect.top }, Layer::PixelAt);
    }

    const TemporaryFolder folder;
    const std::string path = folder + "/übersicht";
    GraphicsLibrary library;
    const HWND parent = Open(WS_POPUP | WS_VISIBLE | WS_CLIPCHILDREN, { 0, 0, 400, 300 }, nullptr, {}, blue);
    HWND window = nullptr;
    YLPE_GraphicsEvImage* image = nullptr;
};
