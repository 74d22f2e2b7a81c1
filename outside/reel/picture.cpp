#include "outside/reel/picture.h"

#include <gdiplus.h>
#include <optional>

namespace {

struct Imaging {
    const HMODULE library;
#define CALL(name)                                                                                           \
    decltype(::name)* const name = reinterpret_cast<decltype(::name)*>(GetProcAddress(library, #name))
    CALL(GdiplusStartup);
    CALL(GdiplusShutdown);
    CALL(GdipCreateBitmapFromFile);
    CALL(GdipDisposeImage);
    CALL(GdipCreateFromHDC);
    CALL(GdipDrawImageRectI);
    CALL(GdipDeleteGraphics);
#undef CALL
    ULONG_PTR token = 0;
};

std::optional<Imaging> imaging;

}

void OpenImaging()
{
    const HMODULE library = LoadLibraryA("gdiplus.dll");
    if (!library)
        return;
    const GdiplusStartupInput input;
    imaging.emplace(library);
    imaging->GdiplusStartup(&imaging->token, &input, nullptr);
}

void CloseImaging()
{
    if (!imaging)
        return;
    imaging->GdiplusShutdown(imaging->token);
    FreeLibrary(imaging->library);
    imaging.reset();
}

ReelPicture::~ReelPicture()
{
    if (image)
        imaging->GdipDisposeImage(image);
}

bool ReelPicture::Draw(HDC dc, const std::string& file, const RECT& place)
{
    if (!imaging)
        return false;
    if (file != loadedFile) {
        loadedFile = file;
        if (image)
            imaging->GdipDisposeImage(image);
        image = nullptr;
        std::u16string name(file.size(), u'\0');
        MultiByteToWideChar(CP_ACP, 0, file.data(), int(file.size()), name.data(), int(name.size()));
        imaging->GdipCreateBitmapFromFile(name.c_str(), &image);
    }
    GpGraphics* graphics = nullptr;
    if (!image || imaging->GdipCreateFromHDC(dc, &graphics) != Ok)
        return false;
    imaging->GdipDrawImageRectI(
        graphics, image, place.left, place.top, place.right - place.left, place.bottom - place.top);
    imaging->GdipDeleteGraphics(graphics);
    return true;
}
