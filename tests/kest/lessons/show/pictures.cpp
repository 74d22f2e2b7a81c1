// Bitmap and JPEG files, and the event that shows them.
#include "kest/lessons/engine/pictures.h"
#include "kest/lessons/events/show/bitmap.h"
#include "tests/kest/lessons/show/shown.h"
#include "tests/picturefiles.h"

#include <cstring>
#include <random>

#include <jpeglib.h> // needs the C library's files before it

using namespace std::string_literals;

namespace {

// Four pixels by two: "rgrg" above "ggrr", where nothing else is said.
struct Bmp {
    std::string File() const
    {
        const DWORD offset = sizeof(BITMAPFILEHEADER) + headerSize + table.size();
        const BITMAPFILEHEADER file = { 0x4D42, DWORD(offset + rows.size() + promised), 0, 0, offset };
        const BITMAPINFOHEADER header
            = { headerSize, width, height, 1, bits, compression, DWORD(rows.size()), 0, 0, colorsUsed };
        std::string bytes(reinterpret_cast<const char*>(&file), sizeof file);
        bytes.append(reinterpret_cast<const char*>(&header), sizeof header).resize(sizeof file + headerSize);
        return bytes + table + rows;
    }

    WORD bits = 8;
    DWORD compression = BI_RGB, headerSize = 40, colorsUsed = 2;
    LONG width = 4, height = 2;
    std::string table = "\0\0\xFF\0\0\xFF\0\0"s, rows = "\1\1\0\0\0\1\0\1"s;
    DWORD promised = 0; // bytes more than there are
};

const Rows picture = { "rgrg", "ggrr" };

const std::pair<const char*, Bmp> soundFiles[] = {
    { "two colours", { .bits = 1, .colorsUsed = 0, .rows = "\xC0\0\0\0\x50\0\0\0"s } },
    { "sixteen colours", { .bits = 4, .rows = "\x11\0\0\0\x01\x01\0\0"s } },
    { "256 colours", {} },
    { "a long header", { .headerSize = 124 } },
    { "runs", { .compression = BI_RLE8, .rows = "\2\1\2\0\0\0\0\4\0\1\0\1\0\1"s } },
    { "runs of pairs", { .bits = 4, .compression = BI_RLE4, .rows = "\2\x11\2\0\0\0\4\x01\0\1"s } },
    { "masks",
        { .bits = 16,
            .compression = BI_BITFIELDS,
            .colorsUsed = 0,
            .table = "\0\xF8\0\0\xE0\x07\0\0\x1F\0\0\0"s,
            .rows = "\xE0\x07\xE0\x07\0\xF8\0\xF8\0\xF8\xE0\x07\0\xF8\xE0\x07"s } },
    { "24 bits", { .bits = 24, .colorsUsed = 0, .table = "", .rows = BmpFile(picture).substr(54) } },
    { "a gap", { .bits = 24, .colorsUsed = 0, .table = "\xFF\xFF"s, .rows = BmpFile(picture).substr(54) } },
};

// Red above blue, and of a width whose rows need filling up. One for printing has a fourth ink.
std::string JpegFile(bool isForPrinting = false)
{
    constexpr unsigned width = 17, height = 32;
    const unsigned channels = isForPrinting ? 4 : 3;
    jpeg_error_mgr errors;
    jpeg_compress_struct state { .err = jpeg_std_error(&errors) };
    jpeg_create_compress(&state);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&state, &bytes, &size);
    state.image_width = width;
    state.image_height = height;
    state.input_components = int(channels);
    state.in_color_space = isForPrinting ? JCS_CMYK : JCS_RGB;
    jpeg_set_defaults(&state);
    jpeg_start_compress(&state, TRUE);
    for (unsigned y = 0; y < height; y++) {
        JSAMPLE row[width * 4] = {}, *rows[] = { row };
        for (unsigned x = 0; x < width; x++)
            row[x * channels + (y < height / 2 ? 0 : 2)] = 255;
        for (unsigned x = 0; isForPrinting && x < width; x++)
            row[x * channels + 3] = 255; // no black
        jpeg_write_scanlines(&state, rows, 1);
    }
    jpeg_finish_compress(&state);
    jpeg_destroy_compress(&state);
    const std::string file(reinterpret_cast<char*>(bytes), size);
    free(bytes);
    return file;
}

class Pictures : public Shown {
protected:
    Pictures() { SelectObject(dc, sheet); }
    ~Pictures() override
    {
        DeleteDC(dc);
        DeleteObject(sheet);
    }

    bool Loads(const std::string& name, const std::string& bytes)
    {
        std::string path = Write(name, bytes);
        return YLPE_LoadImageFile(path, image);
    }
    void Clear() { PatBlt(dc, 0, 0, 32, 32, WHITENESS); }
    void Draw() { Clear(), YLPE_DrawBitmap(0, 0, image.width, image.height, 0, 0, image, dc); }
    Rows Drawn(SIZE size)
    {
        return ReadLetters({}, size, [&](int x, int y) { return GetPixel(dc, x, y); });
    }

    static std::string Bitmap(const std::string& file, const std::string& more = "")
    {
        return Event(
            "<EVENT.BITMAP FILENAME='" + file + "' " + more + "><LOCATION X='500' Y='700'/></EVENT.BITMAP>");
    }

    LoadedImage image;
    const HBITMAP sheet = CreateBitmap(32, 32, 1, 32, nullptr);
    const HDC dc = CreateCompatibleDC(nullptr);
};

}

TEST_F(Pictures, OfEveryDepthAreDrawnInTheirColours)
{
    for (const auto& [name, bmp] : soundFiles) {
        ASSERT_TRUE(Loads("Sound.Bmp", bmp.File())) << name;
        for (int time = 0; time < 2; time++) {
            Draw();
            EXPECT_EQ(Drawn({ 5, 2 }), (Rows { "rgrgw", "ggrrw" })) << name;
        }
    }
    EXPECT_EQ(Boxes(), Texts {});

    YLPE_BitmapImage info;
    ASSERT_TRUE(YLPE_ReadBmpInfo(info, Write("Two.Dots.bmp", Bmp().File())));
    EXPECT_STREQ(info.name, "Two.Dots.BMP");
    EXPECT_EQ(std::tuple(info.dib, info.colorCount, info.imageSize, info.palette[1].green),
        std::tuple(nullptr, 2u, 16u, 255));
}

TEST_F(Pictures, PartsAreCountedFromTheTopAtEveryScale)
{
    ASSERT_TRUE(Loads("sound.bmp", Bmp().File()));
    Clear();
    YLPE_DrawBitmap(1, 0, 3, 1, 1, 0, image, dc);
    EXPECT_EQ(Drawn({ 4, 2 }), (Rows { "wgrg", "wwww" }));

    lesson.scaleY = 2;
    engine.lesson = &lesson;
    YLPE_DrawBitmap(0, 0, 4, 1, 0, 1, image, dc);
    engine.lesson = nullptr;
    EXPECT_EQ(Drawn({ 4, 3 }), (Rows { "ggrr", "ggrr", "wwww" }));
}

TEST_F(Pictures, AJpegIsKnownByItsName)
{
    Start();
    for (const bool isForPrinting : { false, true }) {
        ASSERT_TRUE(Loads("photo.JPG.old", JpegFile(isForPrinting)));
        EXPECT_EQ(std::tuple(image.width, image.height, image.bitsPerPixel), std::tuple(17, 32, 24));
        Draw();
        EXPECT_GT(GetRValue(GetPixel(dc, 16, 2)) - GetBValue(GetPixel(dc, 16, 2)), 240);
        EXPECT_GT(GetBValue(GetPixel(dc, 16, 29)) - GetRValue(GetPixel(dc, 16, 29)), 240);
    }

    EXPECT_FALSE(Loads("photo.bmp", JpegFile()));
    EXPECT_FALSE(Loads("drawing.jpg", Bmp().File()));
    EXPECT_FALSE(Loads("empty.jpg", ""));
}

TEST_F(Pictures, UnsoundBitmapsAreRefused)
{
    const std::pair<const char*, Bmp> files[] = {
        { "32 bits", { .bits = 32, .table = "", .rows = std::string(32, '\0') } },
        { "the old header", { .headerSize = 12, .table = std::string(100, '\0') } },
        { "too many colours", { .colorsUsed = 257, .table = std::string(257 * 4, '\0') } },
        { "half a colour table", { .colorsUsed = 0 } },
        { "upside down", { .height = -2 } },
        { "a row is missing", { .height = 3 } },
        { "shorter than it says", { .promised = 1 } },
        { "runs of a gigabyte", { .compression = BI_RLE8, .width = 32'000, .height = 32'000 } },
    };
    for (const auto& [name, bmp] : files) {
        EXPECT_FALSE(Loads("unsound.bmp", bmp.File())) << name;
        EXPECT_FALSE(image.dib) << name;
    }
}

// For the address checker above all.
TEST_F(Pictures, DamagedCopiesAreRefusedOrDrawn)
{
    Start();
    std::vector<std::pair<const char*, std::string>> files = { { "damaged.jpg", JpegFile() } };
    for (const auto& [name, bmp] : soundFiles)
        files.push_back({ "damaged.bmp", bmp.File() });
    std::minstd_rand random;
    for (const auto& [name, sound] : files) {
        for (int copy = 0; copy < 80; copy++) {
            std::string bytes = sound;
            if (copy % 8 == 0)
                bytes.resize(random() % bytes.size());
            else
                bytes[random() % bytes.size()] = char(copy % 2 ? random() : random() % 3 - 1);
            const bool isLoaded = Loads(name, bytes);
            ASSERT_EQ(isLoaded, image.dib != nullptr);
            Draw();
        }
    }
}

TEST_F(Pictures, ALaterOneAtTheSamePlaceTakesOverTheWindow)
{
    Write("small.bmp", Bmp().File());
    Write("photo.jpg", JpegFile());
    Play(Bitmap("small.bmp") + Say("one") + Bitmap("none.bmp") + Say("two") + Bitmap("photo.jpg")
        + Say("three") + Bitmap("small.bmp", "IS_FRAME='1'") + Say("four"));
    Frames();
    const HWND window = Windows().at(0);
    ClickOk();
    Frames(2);
    EXPECT_EQ(Boxes().size(), 1);
    EXPECT_EQ(ReadLetters({ 500, 700 }, { 4, 2 }, Layer::PixelAt), picture) << "it stays for a missing one";

    ClickOk();
    Frames(2);
    Click(window);
    ASSERT_EQ(Windows().size(), 2);
    EXPECT_EQ(Windows()[0], window);
    EXPECT_GT(GetBValue(Layer::PixelAt(516, 729)), 240);

    ClickOk();
    Frames(2);
    EXPECT_EQ(Windows().size(), 3) << "a frame needs a window of its own";
}

TEST_F(Pictures, AreChosenTestedAndDraggedInTheirDialog)
{
    constexpr int fileField = 102, frameBox = 104;
    YLPE_Event& event = Load(Event("<EVENT.BITMAP/>")).segments[0].events[0];
    const HWND dialog = Edit(event);
    Push(dialog, EventDialog::editButton);
    Fill(dialog, fileField, "C:\\None.bmp");
    Push(dialog, EventDialog::testButton);
    EXPECT_EQ(Boxes(), (Texts { "No bitmap file was defined", "Can't load the file c:\\none.bmp" }));
    EXPECT_EQ(TextOf(dialog, EventDialog::testButton), "Test");

    Fill(dialog, fileField, "runways.bmp"); // beside the lesson
    Push(dialog, frameBox);
    Push(dialog, EventDialog::editButton);
    const int caption = GetSystemMetrics(SM_CYCAPTION);
    Drag({ 50, caption / 2 }, { 150, caption / 2 + 600 });
    Layer::Click(200, 700);
    EXPECT_EQ(RectInFields(dialog), (LessonRect { 100, caption + 600, 520, 230 }));

    Fill(dialog, EventDialog::xField, "300 pixels");
    Push(dialog, EventDialog::testButton);
    EXPECT_NEAR(GetGValue(Layer::PixelAt(302, caption + 602)), 232, 1);
    Layer::Click(400, 700);
    ASSERT_TRUE(EndEdit());
    EXPECT_TRUE(event.As<YLPE_BitmapEvData>().isFrame);
    EXPECT_EQ(event.As<YLPE_BitmapEvData>().rect.x, 300);
    ExpectSavedWhole();
}
