#include "platform/imaging/stills.h"

#include <bit>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <png.h>
#include <printcolors.h>
#include <span>
#include <uprightphoto.h>
#include <windows.h>

#include <jpeglib.h> // needs the C library's files before it

namespace Imaging {

static uint32_t Premultiplied(uint32_t pixel)
{
    const uint32_t alpha = pixel >> 24;
    auto channel = [&](int shift) { return ((pixel >> shift & 0xFF) * alpha + 127) / 255 << shift; };
    return alpha == 255 ? pixel : alpha << 24 | channel(16) | channel(8) | channel(0);
}

namespace {

    // At a damaged file libpng and libjpeg longjmp past destructors: what has to be freed is a member.
    struct PngReader {
        ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }

        static void Supply(png_structp png, png_bytep bytes, size_t count)
        {
            std::string_view& rest = static_cast<PngReader*>(png_get_io_ptr(png))->rest;
            if (count > rest.size())
                png_error(png, "");
            memcpy(bytes, rest.data(), count);
            rest.remove_prefix(count);
        }

        bool Read()
        {
            if (!info || setjmp(png_jmpbuf(png)))
                return false;
            png_set_read_fn(png, this, Supply);
            png_read_info(png, info);
            const png_uint_32 width = png_get_image_width(png, info),
                              height = png_get_image_height(png, info);
            if (!IsSoundSize(width, height))
                return false;
            png_set_expand(png);
            png_set_scale_16(png);
            png_set_gray_to_rgb(png);
            png_set_add_alpha(png, 0xFF, PNG_FILLER_AFTER);
            png_set_bgr(png);
            const int passes = png_set_interlace_handling(png);
            png_read_update_info(png, info);
            picture = Pixmap(int(width), int(height));
            for (int row = 0; row < passes * picture.height; row++)
                png_read_row(png, reinterpret_cast<png_bytep>(picture.Row(row % picture.height)), nullptr);
            return true;
        }

        std::string_view rest;
        png_structp png = png_create_read_struct(
            PNG_LIBPNG_VER_STRING, nullptr,
            [](png_structp failed, png_const_charp) { png_longjmp(failed, 1); },
            [](png_structp, png_const_charp) {});
        png_infop info = png_create_info_struct(png);
        Pixmap picture;
    };

    // Each scan of a progressive picture takes as long as the whole, even if it has only a few bytes.
    constexpr int mostScans = 200;

    struct JpegReader {
        ~JpegReader() { jpeg_destroy_decompress(&state); }

        bool Read(std::string_view file)
        {
            state.err = jpeg_std_error(&errors);
            state.client_data = &failure;
            errors.error_exit
                = [](j_common_ptr failed) { longjmp(*static_cast<jmp_buf*>(failed->client_data), 1); };
            errors.output_message = [](j_common_ptr) {};
            if (setjmp(failure))
                return false;
            jpeg_create_decompress(&state);
            state.progress = &progress;
            progress.progress_monitor = [](j_common_ptr at) {
                if (reinterpret_cast<j_decompress_ptr>(at)->input_scan_number > mostScans)
                    at->err->error_exit(at);
            };
            jpeg_mem_src(&state, reinterpret_cast<const unsigned char*>(file.data()), file.size());
            jpeg_read_header(&state, TRUE);
            if (!IsSoundSize(state.image_width, state.image_height))
                return false;
            const bool hasInks = state.jpeg_color_space == JCS_CMYK || state.jpeg_color_space == JCS_YCCK;
            state.out_color_space = hasInks ? JCS_CMYK : JCS_EXT_BGRA;
            jpeg_start_decompress(&state);
            picture = Pixmap(int(state.output_width), int(state.output_height));
            for (int y = 0; y < picture.height; y++) {
                JSAMPROW row = reinterpret_cast<JSAMPROW>(picture.Row(y));
                jpeg_read_scanlines(&state, &row, 1);
                if (hasInks)
                    LightUp(picture.Row(y));
            }
            return true;
        }

        void LightUp(uint32_t* row) const
        {
            for (uint32_t& pixel : std::span(row, size_t(picture.width))) {
                const auto [blue, green, red]
                    = LightOf(std::bit_cast<InkPixel>(pixel), state.saw_Adobe_marker);
                pixel = opaque | uint32_t(red << 16 | green << 8 | blue);
            }
        }

        jpeg_decompress_struct state {};
        jpeg_error_mgr errors {};
        jpeg_progress_mgr progress {};
        jmp_buf failure;
        Pixmap picture;
    };

}

std::optional<Pixmap> ReadPng(std::string_view file)
{
    PngReader reader { file };
    if (!reader.Read())
        return {};
    for (uint32_t& pixel : reader.picture.pixels)
        pixel = Premultiplied(pixel);
    return std::move(reader.picture);
}

static Pixmap Upright(const Pixmap& stored, const PhotoTurn& turn)
{
    Pixmap upright
        = turn.swapsSides ? Pixmap(stored.height, stored.width) : Pixmap(stored.width, stored.height);
    for (int y = 0; y < upright.height; y++) {
        for (int x = 0; x < upright.width; x++) {
            const auto [column, row] = turn.StoredPlace(x, y, stored.width, stored.height);
            upright.Row(y)[x] = stored.Row(row)[column];
        }
    }
    return upright;
}

std::optional<Pixmap> ReadJpeg(std::string_view file)
{
    JpegReader reader;
    if (!reader.Read(file))
        return {};
    const PhotoTurn turn = TurnOfPhoto(file);
    return turn.IsNone() ? std::move(reader.picture) : Upright(reader.picture, turn);
}

// LoadImageA reads the file, once the picture's size is known to be within our limits.
std::optional<Pixmap> ReadBmp(std::string_view file, const std::string& path)
{
    BITMAPINFOHEADER header;
    if (file.size() < sizeof(BITMAPFILEHEADER) + sizeof header)
        return {};
    memcpy(&header, file.data() + sizeof(BITMAPFILEHEADER), sizeof header);
    if (!IsSoundSize(header.biWidth, std::abs(int64_t { header.biHeight })))
        return {};
    const HANDLE bitmap
        = LoadImageA(nullptr, path.c_str(), IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE | LR_CREATEDIBSECTION);
    std::optional<Pixmap> picture = CopyOfBitmap(HBITMAP(bitmap));
    DeleteObject(bitmap);
    return picture;
}

std::optional<Pixmap> CopyOfBitmap(HBITMAP bitmap)
{
    BITMAP description;
    if (!GetObjectA(bitmap, sizeof description, &description)
        || !IsSoundSize(description.bmWidth, description.bmHeight))
        return {};
    Pixmap picture(description.bmWidth, description.bmHeight);
    BITMAPINFO info = { { sizeof(BITMAPINFOHEADER), picture.width, -picture.height, 1, 32, BI_RGB } };
    if (!GetDIBits(nullptr, bitmap, 0, UINT(picture.height), picture.Row(0), &info, DIB_RGB_COLORS))
        return {};
    for (uint32_t& pixel : picture.pixels)
        pixel |= opaque;
    return picture;
}

}
