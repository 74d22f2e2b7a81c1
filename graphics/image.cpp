// Loading pictures, and what can be asked of them.
#include "graphics/image.h"

#include <utility>

int YLPE_GraphicsEvGdiplusInitClose(int start)
{
    static ULONG_PTR token;
    constexpr GdiplusStartupInput input;
    if (start)
        return GdiplusStartup(&token, &input, nullptr) == Ok;
    GdiplusShutdown(std::exchange(token, 0));
    return 1;
}

static Picture ReadPicture(const char* file, decltype(GdipCreateBitmapFromFile)* decode)
{
    WCHAR name[MAX_PATH];
    if (!file || !MultiByteToWideChar(CP_ACP, 0, file, -1, name, MAX_PATH))
        return {};
    Picture picture = { Make<Bitmap>(decode, name) };
    GpBitmap* const bitmap = picture.bitmap.get();
    UINT width = 0, height = 0, count = 0;
    GdipGetImageWidth(bitmap, &width);
    GdipGetImageHeight(bitmap, &height);
    picture.width = int(width);
    picture.height = int(height);

    GdipImageGetFrameDimensionsCount(bitmap, &count);
    std::vector<GUID> ids(count);
    GdipImageGetFrameDimensionsList(bitmap, ids.data(), count);
    for (const GUID& id : ids) {
        UINT frames = 0;
        GdipImageGetFrameCount(bitmap, &id, &frames);
        picture.dimensions.push_back({ id, int(frames) });
    }
    return picture;
}

int Picture::FrameCount(int dimension) const
{
    return size_t(dimension) < dimensions.size() ? dimensions[dimension].frames : 0;
}

void Picture::SelectFrame(int dimension, int frame) const
{
    if (frame >= 0 && frame < FrameCount(dimension))
        GdipImageSelectActiveFrame(bitmap.get(), &dimensions[dimension].id, UINT(frame));
}

YLPE_GraphicsEvImage* YLPE_GraphicsEvLoadImageData(const char* file)
{
    return new (std::nothrow)
        YLPE_GraphicsEvImage { .picture = ReadPicture(file, GdipCreateBitmapFromFileICM) };
}

void YLPE_GraphicsEvUnloadImageData(YLPE_GraphicsEvImage* image) { delete image; }

int YLPE_GraphicsEvGetImageWidth(const YLPE_GraphicsEvImage* image)
{
    return image ? image->picture.width : 0;
}

int YLPE_GraphicsEvGetImageHeight(const YLPE_GraphicsEvImage* image)
{
    return image ? image->picture.height : 0;
}

void YLPE_GraphicsEvSetImageScale(YLPE_GraphicsEvImage* image, double scaleX, double scaleY)
{
    if (!image)
        return;
    image->scaleX = scaleX;
    image->scaleY = scaleY;
}

int YLPE_GraphicsEvGetImageNumberOfDimensions(const YLPE_GraphicsEvImage* image)
{
    return image ? int(image->picture.dimensions.size()) : 0;
}

int YLPE_GraphicsEvGetImageNumberOfDimensionFrames(const YLPE_GraphicsEvImage* image, int dimension)
{
    return image ? image->picture.FrameCount(dimension) : 0;
}

int YLPE_GraphicsEvGetImageActiveFrame(const YLPE_GraphicsEvImage* image)
{
    return image ? image->activeFrame : 0;
}

void YLPE_GraphicsEvSetImageActiveFrame(YLPE_GraphicsEvImage* image, int dimension, int frame)
{
    if (image) // one past the last frame is kept: it means that all have been shown
        image->activeFrame = frame > image->picture.FrameCount(dimension) ? 0 : frame;
}

int YLPE_GraphicsEvDisplayImage(const char* file, HDC dc, const RECT* rect, int dimension, int frame)
{
    const Picture picture = ReadPicture(file, GdipCreateBitmapFromFile);
    if (frame < 0 || frame >= picture.FrameCount(dimension))
        return 0;
    picture.SelectFrame(dimension, frame);
    GdipDrawImageRectI(Make<Graphics>(GdipCreateFromHDC, dc).get(), picture.bitmap.get(), rect->left,
        rect->top, rect->right - rect->left, rect->bottom - rect->top);
    return 1;
}
