// The pictures of lessons.
#include "kest/lessons/events/media/graphicslibrary.h"
#include "tests/picturefiles.h"
#include "tests/temporaryfolder.h"
#include "tools/bench/bench.h"

#include <malloc.h>
#include <openfile.h>

static double AllocatedMegabytes()
{
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}

static void MeasurePicture(const GraphicsLibrary& library, int width, int height, const auto& measure)
{
    const TemporaryFolder folder;
    const std::string file = folder + "/picture.bmp";
    ReplaceWholeFile(
        file, BmpFile(Rows(height, std::string(width / 4, 'w') + std::string(width * 3 / 4, 'g'))));
    const HWND window = CreateWindowExA(
        0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, width, height, nullptr, nullptr, nullptr, nullptr);

    const double before = AllocatedMegabytes();
    YLPE_GraphicsEvImage* const image = library.YLPE_GraphicsEvLoadImageData(file.c_str());
    RECT place = { 0, 0, width, height };
    library.YLPE_GraphicsEvCreateGraphics(window, image, ColorOf('w'), true);
    library.YLPE_GraphicsEvCreateBackgroundImage(image, &place);
    library.YLPE_GraphicsEvAddAlpha(image, 100);
    measure(image, AllocatedMegabytes() - before);
    library.YLPE_GraphicsEvUnloadImageData(image);
    DestroyWindow(window);
}

static Bench::Area pictures("Pictures of lessons", [] {
    GraphicsLibrary library;
    library.Load(PROGRAM_FOLDER "/graphicsdll.dll");
    library.YLPE_GraphicsEvGdiplusInitClose(1);
    MeasurePicture(library, 640, 480, [&](YLPE_GraphicsEvImage* image, double) {
        auto step = [&](bool isKeyed) {
            return [=, &library] {
                library.YLPE_GraphicsEvAlphaBlend(image, fadeInEffect, isKeyed, ColorOf('w'), 10);
            };
        };
        Bench::Measure("fade step of 640 x 480", step(false));
        Bench::Measure("the same with a transparent colour", step(true));
        library.YLPE_GraphicsEvSetImageScale(image, 0.8, 0.8);
        Bench::Measure("the same, scaled by 0.8", step(true));
    });
    MeasurePicture(library, 200, 200, [](YLPE_GraphicsEvImage*, double megabytes) {
        Bench::Report("memory of a shown picture of 200 x 200, with its mask", megabytes, "MB");
    });
    library.YLPE_GraphicsEvGdiplusInitClose(0);
});
