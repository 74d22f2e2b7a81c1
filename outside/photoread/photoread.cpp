// Reads JPEG files, also CMYK ones, into upright bitmaps of 24 bits.
#include "outside/photoread/photoread.h"

#include <algorithm>
#include <csetjmp>
#include <cstring>
#include <openfile.h>
#include <printcolors.h>
#include <uprightphoto.h>
#include <utility>
#include <vector>

#include <jpeglib.h> // needs the C library's files before it

constexpr unsigned largest = 8192; // pixels each way

static BITMAPINFO* NewPicture(LONG width, LONG height)
{
    const DWORD size = (width * 3 + 3) / 4 * 4 * height;
    auto* dib = static_cast<BITMAPINFO*>(GlobalAlloc(GPTR, sizeof(BITMAPINFO) + size));
    if (dib)
        dib->bmiHeader = { sizeof(BITMAPINFOHEADER), width, height, 1, 24, BI_RGB, size };
    return dib;
}

// Rows stand from the bottom up.
static uint8_t* PixelOf(BITMAPINFO* dib, int x, int y)
{
    const BITMAPINFOHEADER& header = dib->bmiHeader;
    return reinterpret_cast<uint8_t*>(dib) + sizeof(BITMAPINFOHEADER)
        + size_t(header.biHeight - 1 - y) * (header.biSizeImage / header.biHeight) + x * 3;
}

// The decoder reports a damaged file by a call that must not return.
struct Decoder {
    Decoder()
    {
        state.err = jpeg_std_error(&errors);
        state.client_data = this;
        errors.error_exit
            = [](j_common_ptr failed) { longjmp(static_cast<Decoder*>(failed->client_data)->way, 1); };
        errors.output_message = [](j_common_ptr) {};
        jpeg_create_decompress(&state);
        state.progress = &progress;
        progress.progress_monitor = [](j_common_ptr at) {
            constexpr int mostScans = 200; // a small file may hold more, each as slow as a whole picture
            if (reinterpret_cast<j_decompress_ptr>(at)->input_scan_number > mostScans)
                at->err->error_exit(at);
        };
    }
    ~Decoder()
    {
        jpeg_destroy_decompress(&state);
        GlobalFree(dib);
    }

    bool Decode(const std::string& file)
    {
        if (setjmp(way))
            return false;
        jpeg_mem_src(&state, reinterpret_cast<const unsigned char*>(file.data()), file.size());
        jpeg_read_header(&state, TRUE);
        if (state.image_width > largest || state.image_height > largest)
            return false;
        const bool hasInks = state.jpeg_color_space == JCS_CMYK || state.jpeg_color_space == JCS_YCCK;
        state.out_color_space = hasInks ? JCS_CMYK : JCS_EXT_BGR;
        jpeg_start_decompress(&state);
        const LONG width = state.output_width, height = state.output_height;
        dib = NewPicture(width, height);
        if (!dib)
            return false;
        inks.resize(hasInks ? size_t(width) : 0);
        for (LONG line = 0; line < height; line++) {
            JSAMPROW row = hasInks ? reinterpret_cast<JSAMPROW>(inks.data()) : PixelOf(dib, 0, line);
            jpeg_read_scanlines(&state, &row, 1);
            for (LONG x = 0; hasInks && x < width; x++) {
                const LightPixel light = LightOf(inks[size_t(x)], state.saw_Adobe_marker);
                memcpy(PixelOf(dib, x, line), &light, sizeof light);
            }
        }
        return true;
    }

    jpeg_decompress_struct state {};
    jpeg_error_mgr errors {};
    jpeg_progress_mgr progress {};
    jmp_buf way;
    BITMAPINFO* dib = nullptr;
    std::vector<InkPixel> inks; // one row, when the file is CMYK
};

static BITMAPINFO* Upright(BITMAPINFO* stored, const PhotoTurn& turn)
{
    const LONG width = stored->bmiHeader.biWidth, height = stored->bmiHeader.biHeight;
    BITMAPINFO* upright = turn.swapsSides ? NewPicture(height, width) : NewPicture(width, height);
    for (int y = 0; upright && y < upright->bmiHeader.biHeight; y++) {
        for (int x = 0; x < upright->bmiHeader.biWidth; x++) {
            const auto [column, row] = turn.StoredPlace(x, y, width, height);
            std::copy_n(PixelOf(stored, column, row), 3, PixelOf(upright, x, y));
        }
    }
    return upright;
}

EXPORTED int LoadJpegBitmap(const char* path, YLPE_BitmapImage* image)
{
    const std::optional<std::string> file = ReadWholeFile(path);
    Decoder decoder;
    if (!file || !decoder.Decode(*file))
        return 0;
    if (const PhotoTurn turn = TurnOfPhoto(*file); !turn.IsNone()) {
        BITMAPINFO* const upright = Upright(decoder.dib, turn);
        GlobalFree(std::exchange(decoder.dib, upright));
        if (!upright)
            return 0;
    }
    const BITMAPINFOHEADER& header = decoder.dib->bmiHeader;
    *image = { .dib = decoder.dib,
        .width = uint16_t(header.biWidth),
        .height = uint16_t(header.biHeight),
        .bitsPerPixel = header.biBitCount,
        .imageSize = header.biSizeImage };
    decoder.dib = nullptr;
    return 1;
}
