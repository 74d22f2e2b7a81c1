// Picture files of each format, whole and damaged.
#include "tests/graphics/easel.h"

#include <png.h>
#include <random>

#include <jpeglib.h>

using PictureFiles = Easel;

static std::string PngFile(const std::vector<uint32_t>& row) // 0xAARRGGBB
{
    png_image image = {
        .version = PNG_IMAGE_VERSION, .width = uint32_t(row.size()), .height = 1, .format = PNG_FORMAT_BGRA
    };
    std::string bytes(1000, '\0');
    png_alloc_size_t size = bytes.size();
    png_image_write_to_memory(&image, bytes.data(), &size, 0, row.data(), 0, nullptr);
    return bytes.substr(0, size);
}

// 16 x 32: its upper half red, its lower one green.
static std::string JpegFile(bool isForPrinting = false)
{
    jpeg_compress_struct state;
    jpeg_error_mgr errors;
    state.err = jpeg_std_error(&errors);
    jpeg_create_compress(&state);
    unsigned char bytes[2000], *start = bytes;
    unsigned long size = sizeof bytes;
    jpeg_mem_dest(&state, &start, &size);
    state.image_width = 16;
    state.image_height = 32;
    state.input_components = 4;
    state.in_color_space = isForPrinting ? JCS_CMYK : JCS_EXT_RGBX;
    jpeg_set_defaults(&state);
    jpeg_start_compress(&state, TRUE);
    for (int y = 0; y < 32; y++) {
        std::vector<COLORREF> colors(16, 0xFF000000 | (y < 16 ? red : green)); // no black, or nothing
        JSAMPROW row = reinterpret_cast<JSAMPROW>(colors.data());
        jpeg_write_scanlines(&state, &row, 1);
    }
    jpeg_finish_compress(&state);
    jpeg_destroy_compress(&state);
    return std::string(bytes, bytes + size);
}

static const std::vector<GifFrame> film = {
    { { "rr ", "rrr" } }, { { "g" }, GifFrame::isTakenBack, 1, 1 }, { { "w", " " }, GifFrame::isCleared },
    { { "kkk", "kkk", "kkk" }, GifFrame::stays, 2, 1 }, // reaches beyond the picture
};

TEST_F(PictureFiles, EachFormatShowsItsPixels)
{
    Show(BmpFile({ "rgw", "kwr" }), { 10, 10, 4, 2 });
    EXPECT_EQ(Drawn(), (Rows { "rgwb", "kwrb" }));

    Show(GifFile({ { .rows = { "r", "k", "w", "g", "g" }, .isInterlaced = true } }), { 10, 10, 1, 5 });
    EXPECT_EQ(Drawn(), (Rows { "r", "g", "w", "g", "k" }));

    Show(PngFile({ 0xFFFF0000, 0x00FFFFFF, 0x8000FF00 }), { 10, 10, 3, 1 });
    EXPECT_EQ(Drawn(), Rows { "rb?" });
    EXPECT_EQ(Layer::PixelAt(12, 10), RGB(0, 128, 127));

    for (const bool isForPrinting : { false, true }) {
        Show(JpegFile(isForPrinting), { 10, 10, 16, 32 });
        Drawn();
        EXPECT_GT(GetRValue(Layer::PixelAt(15, 12)), 250);
        EXPECT_GT(GetGValue(Layer::PixelAt(15, 40)), 250);
        EXPECT_LT(GetBValue(Layer::PixelAt(15, 40)), 5);
    }
}

TEST_F(PictureFiles, AFrameHasWhatTheEarlierOnesLeftInAnyOrder)
{
    const Rows frames[] = { { "rrb", "rrr" }, { "rrb", "rgr" }, { "wrb", "rrr" }, { "brb", "brk" } };
    Show(GifFile(film), { 10, 10, 3, 2 });
    EXPECT_EQ(library.YLPE_GraphicsEvGetImageNumberOfDimensions(image), 1);
    EXPECT_EQ(library.YLPE_GraphicsEvGetImageNumberOfDimensionFrames(image, 0), 4);
    EXPECT_EQ(library.YLPE_GraphicsEvGetImageNumberOfDimensionFrames(image, 1), 0);
    for (const int frame : { 0, 1, 1, 2, 3, 1, 3, 0, 2 })
        EXPECT_EQ(Drawn({}, frame), frames[frame]) << frame;

    EXPECT_EQ(Drawn({}, 4), frames[2]) << "the number behind the last selects nothing new";
    EXPECT_EQ(library.YLPE_GraphicsEvGetImageActiveFrame(image), 4);
    EXPECT_EQ(Drawn({}, 5), frames[0]);
}

TEST_F(PictureFiles, APreviewIsStretchedAndHasOnlyTheFramesOfItsFile)
{
    Load(BmpFile(Rows(40, std::string(20, 'r') + std::string(20, 'g'))));
    const HDC dc = GetDC(parent);
    const RECT rect = { 1, 0, 7, 1 };
    EXPECT_FALSE(library.YLPE_GraphicsEvDisplayImage(path.c_str(), dc, &rect, 0, 1));
    EXPECT_FALSE(library.YLPE_GraphicsEvDisplayImage(path.c_str(), dc, &rect, 1, 0));
    EXPECT_FALSE(library.YLPE_GraphicsEvDisplayImage("", dc, &rect, 0, 0));
    EXPECT_EQ(Layer::PixelAt(1, 0), blue);
    EXPECT_TRUE(library.YLPE_GraphicsEvDisplayImage(path.c_str(), dc, &rect, 0, 0));
    const std::string row = ReadLetters({}, { 8, 1 }, Layer::PixelAt)[0];
    EXPECT_EQ(row.substr(0, 3) + row.substr(5), "brrggb");
    ReleaseDC(parent, dc);
}

TEST_F(PictureFiles, WhatCantBeDecodedIsAnEmptyRecord)
{
    std::string huge = GifFile(film);
    huge.replace(6, 4, 4, '\xFF');
    for (const std::string& bytes :
        { std::string(), std::string("a text"), huge, BmpFile({ "rgb" }).substr(0, 58) }) {
        Show(bytes, { 10, 10, 2, 1 }, true);
        ASSERT_TRUE(image);
        EXPECT_EQ(library.YLPE_GraphicsEvGetImageWidth(image), 0);
        EXPECT_EQ(library.YLPE_GraphicsEvGetImageNumberOfDimensions(image), 0);
        EXPECT_EQ(Drawn(0), Rows { "bb" });
    }
    const std::string whole = GifFile(film);
    Load(whole.substr(0, whole.size() - 8));
    EXPECT_EQ(library.YLPE_GraphicsEvGetImageNumberOfDimensionFrames(image, 0), 3);
}

// Under the address checker this finds what is read or written beside a picture.
TEST_F(PictureFiles, DamagedCopiesStayInTheirWindow)
{
    std::mt19937 random;
    for (const std::string& whole :
        { BmpFile({ "rgw", "kwr" }), GifFile(film), PngFile({ 1, 2, 3 }), JpegFile() }) {
        for (int copy = 0; copy < 150; copy++) {
            std::string bytes = whole;
            for (int changes = 1 + copy % 3; changes > 0; changes--)
                bytes[random() % bytes.size()] = char(random() % (copy % 2 ? 256 : 8));
            Show(bytes.substr(0, copy % 10 ? bytes.size() : random() % bytes.size()), { 10, 10, 4, 2 });
            for (int frame = 0; frame < 4; frame++)
                Drawn(10, frame);
            ASSERT_EQ(Layer::PixelAt(14, 10), blue);
        }
    }
}
