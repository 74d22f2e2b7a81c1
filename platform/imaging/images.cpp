// The library's start, and pictures: where they come from, their sizes and their frames.
#include <atomic>
#include <numeric>
#include <openfile.h>

#include "platform/imaging/image.h"
#include "platform/imaging/stills.h"

using namespace Imaging;

static std::atomic<int> starts = 0;

GpStatus GdiplusStartup(ULONG_PTR* token, const GdiplusStartupInput* input, void*)
{
    if (!token || !input)
        return InvalidParameter;
    if (input->GdiplusVersion != 1)
        return UnsupportedGdiplusVersion;
    *token = ULONG_PTR(++starts);
    return Ok;
}

void GdiplusShutdown(ULONG_PTR token)
{
    if (token)
        starts--;
}

static GpStatus GiveImage(GpImage image, GpImage** result)
{
    return starts > 0 ? Give(std::move(image), result) : Refuse(GdiplusNotInitialized, result);
}

// The name as the layer takes it; empty if it has a letter that the code page lacks.
static std::string InCodePage(std::u16string_view name)
{
    std::string narrow(256, '\0');
    std::u16string wide(narrow.size(), 0);
    std::iota(narrow.begin(), narrow.end(), '\0');
    MultiByteToWideChar(CP_ACP, 0, narrow.data(), int(narrow.size()), wide.data(), int(wide.size()));
    std::string result;
    for (const char16_t letter : name) {
        const size_t code = wide.find(letter);
        if (code == wide.npos)
            return "";
        result += narrow[code];
    }
    return result;
}

// A device has no length, and so gives nothing.
static std::optional<std::string> ReadPictureFile(const std::string& path)
{
    constexpr long longest = 1 << 28;
    const FilePointer file = path.empty() ? nullptr : OpenFilePath(path, "rb");
    const long length = file && fseek(file.get(), 0, SEEK_END) == 0 ? ftell(file.get()) : -1;
    if (length < 0 || length > longest)
        return {};
    std::string bytes(size_t(length), '\0');
    rewind(file.get());
    bytes.resize(fread(bytes.data(), 1, bytes.size(), file.get()));
    return bytes;
}

static std::optional<GpImage> Decode(std::string_view file, const std::string& path)
{
    if (file.starts_with("GIF")) {
        GpImage image = { .gif = Gif::Read(file) };
        if (!image.gif)
            return {};
        image.gif->Show(0, image.pixmap);
        return image;
    }
    std::optional<Pixmap> still = file.starts_with("BM") ? ReadBmp(file, path)
        : file.starts_with("\xFF\xD8")                   ? ReadJpeg(file)
                                                         : ReadPng(file);
    if (!still)
        return {};
    return GpImage { std::move(*still) };
}

GpStatus GdipCreateBitmapFromFile(LPCWSTR name, GpBitmap** bitmap)
{
    const std::string path = InCodePage(name ? name : u"");
    const std::optional<std::string> file = ReadPictureFile(path);
    if (!file)
        return Refuse(FileNotFound, bitmap);
    std::optional<GpImage> image = Decode(*file, path);
    return image ? GiveImage(std::move(*image), bitmap) : Refuse(UnknownImageFormat, bitmap);
}

GpStatus GdipCreateBitmapFromFileICM(LPCWSTR name, GpBitmap** bitmap)
{
    return GdipCreateBitmapFromFile(name, bitmap);
}

GpStatus GdipCreateBitmapFromScan0(INT width, INT height, INT, INT format, BYTE* pixels, GpBitmap** bitmap)
{
    if (pixels || format != PixelFormat32bppARGB)
        return Refuse(NotImplemented, bitmap);
    if (!IsSoundSize(width, height))
        return Refuse(InvalidParameter, bitmap);
    return GiveImage({ Pixmap(width, height) }, bitmap);
}

GpStatus GdipCreateBitmapFromHBITMAP(HBITMAP source, HPALETTE, GpBitmap** bitmap)
{
    std::optional<Pixmap> copy = CopyOfBitmap(source);
    return copy ? GiveImage({ std::move(*copy) }, bitmap) : Refuse(InvalidParameter, bitmap);
}

GpStatus GdipDisposeImage(GpImage* image) { return Delete(image); }

static GUID DimensionOf(const GpImage& image) { return image.gif ? FrameDimensionTime : FrameDimensionPage; }

template <typename Value> static GpStatus Answer(Value value, Value* result)
{
    if (!result)
        return InvalidParameter;
    *result = value;
    return Ok;
}

GpStatus GdipGetImageWidth(GpImage* image, UINT* width)
{
    return image ? Answer(UINT(image->pixmap.width), width) : InvalidParameter;
}

GpStatus GdipGetImageHeight(GpImage* image, UINT* height)
{
    return image ? Answer(UINT(image->pixmap.height), height) : InvalidParameter;
}

GpStatus GdipImageGetFrameDimensionsCount(GpImage* image, UINT* count)
{
    return image ? Answer(1u, count) : InvalidParameter;
}

GpStatus GdipImageGetFrameDimensionsList(GpImage* image, GUID* dimensions, UINT count)
{
    return image && count == 1 ? Answer(DimensionOf(*image), dimensions) : InvalidParameter;
}

GpStatus GdipImageGetFrameCount(GpImage* image, const GUID* dimension, UINT* count)
{
    if (!image || !dimension || *dimension != DimensionOf(*image))
        return InvalidParameter;
    return Answer(image->gif ? UINT(image->gif->FrameCount()) : 1u, count);
}

GpStatus GdipImageSelectActiveFrame(GpImage* image, const GUID* dimension, UINT frame)
{
    UINT count = 0;
    if (GdipImageGetFrameCount(image, dimension, &count) != Ok || frame >= count)
        return InvalidParameter;
    if (image->gif)
        image->gif->Show(frame, image->pixmap);
    return Ok;
}
