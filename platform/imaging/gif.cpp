#include "platform/imaging/gif.h"

#include <algorithm>
#include <gif_lib.h>
#include <memory>

namespace Imaging {

constexpr size_t mostFrames = 10'000, mostStoredPixels = 1 << 27;

static int Supply(GifFileType* file, GifByteType* bytes, int wanted)
{
    std::string_view& rest = *static_cast<std::string_view*>(file->UserData);
    const size_t count = rest.copy(reinterpret_cast<char*>(bytes), size_t(wanted));
    rest.remove_prefix(count);
    return int(count);
}

static bool ReadExtension(GifFileType& file, GraphicsControlBlock& control)
{
    int code;
    GifByteType* block; // its length, then its bytes
    if (DGifGetExtension(&file, &code, &block) != GIF_OK)
        return false;
    if (code == GRAPHICS_EXT_FUNC_CODE && block)
        DGifExtensionToGCB(block[0], block + 1, &control);
    while (block) {
        if (DGifGetExtensionNext(&file, &block) != GIF_OK)
            return false;
    }
    return true;
}

// Up to the next frame's pixels; gives what the file says about that frame on the way.
static std::optional<GraphicsControlBlock> SeekFrame(GifFileType& file)
{
    GraphicsControlBlock control = { .TransparentColor = NO_TRANSPARENT_COLOR };
    for (GifRecordType type; DGifGetRecordType(&file, &type) == GIF_OK;) {
        if (type == IMAGE_DESC_RECORD_TYPE && DGifGetImageDesc(&file) == GIF_OK)
            return control;
        if (type != EXTENSION_RECORD_TYPE || !ReadExtension(file, control))
            break;
    }
    return {};
}

static bool ReadRows(GifFileType& file, uint8_t* indexes)
{
    struct Pass {
        int first, step;
    };
    const GifImageDesc& frame = file.Image;
    const std::vector<Pass> passes = frame.Interlace
        ? std::vector<Pass> { { 0, 8 }, { 4, 8 }, { 2, 4 }, { 1, 2 } }
        : std::vector<Pass> { { 0, 1 } };
    for (const auto [first, step] : passes) {
        for (int y = first; y < frame.Height; y += step) {
            if (DGifGetLine(&file, indexes + size_t(y) * size_t(frame.Width), frame.Width) != GIF_OK)
                return false;
        }
    }
    return true;
}

bool Gif::ReadNextPatch(GifFileType& file)
{
    const std::optional<GraphicsControlBlock> control = SeekFrame(file);
    const GifImageDesc& frame = file.Image;
    const ColorMapObject* table = frame.ColorMap ? frame.ColorMap : file.SColorMap;
    if (!control || !table || !IsSoundSize(frame.Width, frame.Height))
        return false;
    const size_t pixels = size_t(frame.Width) * size_t(frame.Height);
    storedPixels += pixels;
    if (storedPixels > mostStoredPixels)
        return false;

    Patch patch = { frame.Left, frame.Top, frame.Width, frame.Height, control->DisposalMode };
    for (int index = 0; index < table->ColorCount; index++) {
        const GifColorType color = table->Colors[index];
        if (index != control->TransparentColor)
            patch.colors[size_t(index)] = opaque | uint32_t(color.Red << 16 | color.Green << 8 | color.Blue);
    }
    patch.indexes.resize(pixels);
    if (!ReadRows(file, patch.indexes.data()))
        return false;
    patches.push_back(std::move(patch));
    return true;
}

std::optional<Gif> Gif::Read(std::string_view bytes)
{
    auto close = [](GifFileType* file) { DGifCloseFile(file, nullptr); };
    int error;
    const std::unique_ptr<GifFileType, decltype(close)> file(DGifOpen(&bytes, Supply, &error));
    if (!file || !IsSoundSize(file->SWidth, file->SHeight))
        return {};
    Gif gif;
    gif.width = file->SWidth;
    gif.height = file->SHeight;
    while (gif.patches.size() < mostFrames && gif.ReadNextPatch(*file)) { }
    if (gif.patches.empty())
        return {};
    return gif;
}

void Gif::Show(size_t frame, Pixmap& picture)
{
    if (laid == 0 || frame + 1 < laid) {
        picture = Pixmap(width, height);
        laid = 0;
    }
    for (; laid <= frame; laid++) {
        if (laid > 0)
            TakeAway(patches[laid - 1], picture);
        Lay(patches[laid], picture);
    }
}

void Gif::Lay(const Patch& patch, Pixmap& picture)
{
    if (patch.disposal == DISPOSE_PREVIOUS)
        before = picture;
    const int columns = std::min(patch.width, width - patch.left);
    for (int y = 0; y < std::min(patch.height, height - patch.top); y++) {
        const uint8_t* indexes = &patch.indexes[size_t(y) * size_t(patch.width)];
        uint32_t* row = picture.Row(patch.top + y);
        for (int x = 0; x < columns; x++) {
            if (const uint32_t color = patch.colors[indexes[x]])
                row[patch.left + x] = color;
        }
    }
}

void Gif::TakeAway(const Patch& patch, Pixmap& picture)
{
    if (patch.disposal == DISPOSE_PREVIOUS)
        std::swap(picture, before);
    if (patch.disposal != DISPOSE_BACKGROUND || patch.left >= width)
        return;
    for (int y = patch.top; y < std::min(patch.top + patch.height, height); y++)
        std::fill_n(picture.Row(y) + patch.left, std::min(patch.width, width - patch.left), 0);
}

}
