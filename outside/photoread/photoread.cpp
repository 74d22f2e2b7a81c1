// JPEG files as pictures of 24 bits.
#include "outside/photoread/photoread.h"

#include <csetjmp>
#include <openfile.h>

#include <jpeglib.h> // needs the C library's files before it

constexpr unsigned largest = 8192; // pixels each way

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
            constexpr int mostScans = 200; // each costs as much as the whole picture, and only a few bytes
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
        state.out_color_space = JCS_EXT_BGR;
        jpeg_start_decompress(&state);
        const LONG width = state.output_width, height = state.output_height;
        const DWORD rowSize = (width * 3 + 3) / 4 * 4;
        dib = static_cast<BITMAPINFO*>(GlobalAlloc(GPTR, sizeof(BITMAPINFO) + rowSize * height));
        if (!dib)
            return false;
        dib->bmiHeader = { sizeof(BITMAPINFOHEADER), width, height, 1, 24, BI_RGB, rowSize * height };
        for (LONG line = height - 1; line >= 0; line--) {
            JSAMPROW row = reinterpret_cast<JSAMPROW>(dib) + sizeof(BITMAPINFOHEADER) + line * rowSize;
            jpeg_read_scanlines(&state, &row, 1);
        }
        return true;
    }

    jpeg_decompress_struct state {};
    jpeg_error_mgr errors {};
    jpeg_progress_mgr progress {};
    jmp_buf way;
    BITMAPINFO* dib = nullptr;
};

EXPORTED int LoadJpegBitmap(const char* path, YLPE_BitmapImage* image)
{
    const std::optional<std::string> file = ReadWholeFile(path);
    Decoder decoder;
    if (!file || !decoder.Decode(*file))
        return 0;
    const BITMAPINFOHEADER& header = decoder.dib->bmiHeader;
    *image = { .dib = decoder.dib,
        .width = uint16_t(header.biWidth),
        .height = uint16_t(header.biHeight),
        .bitsPerPixel = header.biBitCount,
        .imageSize = header.biSizeImage };
    decoder.dib = nullptr;
    return 1;
}
