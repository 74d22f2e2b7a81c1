#include "platform/imaging/gif.h"

#include <algorithm>
#include <gif_lib.h>
#include <memory>

namespace Imaging {

constexpr size_t mostFrames = 10'000;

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

// Passes over the frame's rows without decompressing them.
static bool SkipRows(GifFileType& file)
{
    int size;
    GifByteType* block;
    if (DGifGetCode(&file, &size, &block) != GIF_OK)
        return false;
    while (block) {
        if (DGifGetCodeNext(&file, &block) != GIF_OK)
            return false;
    }
    return true;
}

bool Gif::FindNextPatch(GifFileType& file, size_t start)
{
    const std::optional<GraphicsControlBlock> control = SeekFrame(file);
    const GifImageDesc& frame = file.Image;
    const ColorMapObject* table = frame.ColorMap ? frame.ColorMap : file.SColorMap;
    if (!control || !table || !IsSoundSize(frame.Width, frame.Height))
        return false;

    Patch patch = { frame.Left, frame.Top, frame.Width, frame.Height, control->DisposalMode, start };
    for (int index = 0; index < table->ColorCount; index++) {
        const GifColorType color = table->Colors[index];
        if (index != control->TransparentColor)
            patch.colors[size_t(index)] = opaque | uint32_t(color.Red << 16 | color.Green << 8 | color.Blue);
    }
    if (!SkipRows(file))
        return false;
    patches.push_back(patch);
    return true;
}

using OpenGif = std::unique_ptr<GifFileType, void (*)(GifFileType*)>;

static OpenGif Open(std::string_view& rest)
{
    int error;
    return { DGifOpen(&rest, Supply, &error), [](GifFileType* file) { DGifCloseFile(file, nullptr); } };
}

std::optional<Gif> Gif::Read(std::string_view bytes)
{
    std::string_view rest = bytes;
    const OpenGif file = Open(rest);
    if (!file || !IsSoundSize(file->SWidth, file->SHeight))
        return {};
    Gif gif;
    gif.width = file->SWidth;
    gif.height = file->SHeight;
    while (gif.patches.size() < mostFrames && gif.FindNextPatch(*file, bytes.size() - rest.size())) { }
    if (gif.patches.empty())
        return {};
    gif.packed = bytes;
    return gif;
}

// Pixels that a damaged frame lacks get its first colour.
std::vector<uint8_t> Gif::Unpack(const Patch& patch) const
{
    std::vector<uint8_t> indexes(size_t(patch.width) * size_t(patch.height));
    std::string_view rest = packed;
    const OpenGif file = Open(rest);
    rest = std::string_view(packed).substr(patch.start);
    if (file && SeekFrame(*file))
        ReadRows(*file, indexes.data());
    return indexes;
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
    const std::vector<uint8_t> unpacked = Unpack(patch);
    const int columns = std::min(patch.width, width - patch.left);
    for (int y = 0; y < std::min(patch.height, height - patch.top); y++) {
        const uint8_t* indexes = &unpacked[size_t(y) * size_t(patch.width)];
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
