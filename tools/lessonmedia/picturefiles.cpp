#include "tools/lessonmedia/picturefiles.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <gif_lib.h>
#include <jpeglib.h>
#include <map>
#include <png.h>
#include <stdexcept>

void WritePng(const std::string& path, const Canvas& picture)
{
    png_image image = { .version = PNG_IMAGE_VERSION,
        .width = png_uint_32(picture.Width()),
        .height = png_uint_32(picture.Height()),
        .format = PNG_FORMAT_RGB };
    if (!png_image_write_to_file(&image, path.c_str(), false, picture.Rgb().data(), 0, nullptr))
        throw std::runtime_error("cannot write " + path);
}

void WriteJpeg(const std::string& path, const Canvas& picture)
{
    jpeg_error_mgr errors;
    jpeg_compress_struct packer = { .err = jpeg_std_error(&errors) };
    jpeg_create_compress(&packer);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&packer, &bytes, &size);
    packer.image_width = picture.Width();
    packer.image_height = picture.Height();
    packer.input_components = 3;
    packer.in_color_space = JCS_RGB;
    jpeg_set_defaults(&packer);
    jpeg_set_quality(&packer, 92, TRUE);
    jpeg_start_compress(&packer, TRUE);
    std::vector<uint8_t> rgb = picture.Rgb();
    for (JSAMPROW row = rgb.data(); packer.next_scanline < packer.image_height; row += picture.Width() * 3)
        jpeg_write_scanlines(&packer, &row, 1);
    jpeg_finish_compress(&packer);
    jpeg_destroy_compress(&packer);
    WriteFile(path, { bytes, bytes + size });
    free(bytes);
}

using Rgb = std::array<uint8_t, 3>;

static std::vector<Rgb> PixelsOf(const Canvas& picture)
{
    const std::vector<uint8_t> bytes = picture.Rgb();
    std::vector<Rgb> pixels;
    for (size_t at = 0; at < bytes.size(); at += 3)
        pixels.push_back({ bytes[at], bytes[at + 1], bytes[at + 2] });
    return pixels;
}

static int Distance(Rgb one, GifColorType other)
{
    return abs(one[0] - other.Red) + abs(one[1] - other.Green) + abs(one[2] - other.Blue);
}

// Of colours that the eye can't tell apart, only the most frequent one.
static std::vector<GifColorType> PaletteOf(const Canvas& picture)
{
    constexpr int alike = 8;
    std::map<Rgb, int> counts;
    for (Rgb pixel : PixelsOf(picture))
        counts[pixel]++;
    std::vector<std::pair<Rgb, int>> ranked(counts.begin(), counts.end());
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<Rgb, int>::second);
    std::vector<GifColorType> palette;
    for (auto [color, count] : ranked) {
        if (std::ranges::none_of(palette, [&](GifColorType other) { return Distance(color, other) < alike; }))
            palette.push_back({ color[0], color[1], color[2] });
    }
    palette.resize(256);
    return palette;
}

void WriteGif(const std::string& path, const std::vector<Canvas>& frames, int milliseconds)
{
    auto check = [&](bool isDone) {
        if (!isDone)
            throw std::runtime_error("cannot write " + path);
    };
    std::vector<GifColorType> palette = PaletteOf(frames[0]);
    std::map<Rgb, GifPixelType> known;
    auto indexOf = [&](Rgb pixel) {
        auto [entry, isNew] = known.try_emplace(pixel);
        auto distance = [&](GifColorType color) { return Distance(pixel, color); };
        if (isNew)
            entry->second = GifPixelType(std::ranges::min_element(palette, {}, distance) - palette.begin());
        return entry->second;
    };

    const int width = frames[0].Width(), height = frames[0].Height();
    const ColorMapObject colors = { int(palette.size()), 8, false, palette.data() };
    std::ofstream { path }; // else nobody but its owner could read it
    GifFileType* file = EGifOpenFileName(path.c_str(), false, nullptr);
    check(file);
    EGifSetGifVersion(file, true);
    check(EGifPutScreenDesc(file, width, height, 8, 0, &colors));
    for (const Canvas& frame : frames) {
        const GraphicsControlBlock timing
            = { DISPOSE_DO_NOT, false, milliseconds / 10, NO_TRANSPARENT_COLOR };
        GifByteType extension[4];
        EGifGCBToExtension(&timing, extension);
        std::vector<GifPixelType> indexes;
        std::ranges::transform(PixelsOf(frame), back_inserter(indexes), indexOf);
        check(EGifPutExtension(file, GRAPHICS_EXT_FUNC_CODE, sizeof extension, extension)
            && EGifPutImageDesc(file, 0, 0, width, height, false, nullptr)
            && EGifPutLine(file, indexes.data(), int(indexes.size())));
    }
    check(EGifCloseFile(file, nullptr));
}
