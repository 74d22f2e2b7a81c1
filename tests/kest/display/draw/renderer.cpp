#include <gtest/gtest.h>

#include <algorithm>
#include <openfile.h>
#include <random>

#include "kest/display/common/crc.h"
#include "kest/display/draw/fontfile.h"
#include "kest/display/draw/glrenderer.h"
#include "tests/kest/display/draw/glass.h"
#include "tests/temporaryfolder.h"

constexpr COLORREF black = RGB(0, 0, 0), white = RGB(255, 255, 255);

static HWND OpenWindow(DWORD style, int width, int height, HWND parent = nullptr)
{
    return CreateWindowExA(0, "Glass", "", style, 0, 0, width, height, parent, nullptr, nullptr, nullptr);
}

static void FillWhite() { DisplayDevice::Instance().DrawTriangle(0, 0, 2000, 0, 0, 2000, Color::White); }

TEST(Device, MovesToItsTargetWithTheNextFrameAndFitsTheViewport)
{
    const Glass glass(1000, 800);
    const HWND drawing = OpenWindow(WS_CHILD, 1000, 800, glass.window);
    DisplayDevice& device = DisplayDevice::Instance();
    device.AttachWindow(drawing);
    const struct {
        int width, height, lastColumn;
    } parents[] = {
        { 1000, 600, 797 },
        { 400, 600, 399 }, // its keys stand as far apart as its height says
        { 560, 420, 557 },
    };
    for (const auto& [width, height, lastColumn] : parents) {
        const HWND parent = OpenWindow(WS_POPUP | WS_VISIBLE, width, height);
        MoveWindow(drawing, 0, 0, width, height, TRUE);
        device.SetTargetWindow(parent);
        EXPECT_NE(GetParent(drawing), parent);
        device.BeginFrame();
        FillWhite();
        device.EndFrame();
        EXPECT_EQ(Layer::PixelAt(lastColumn, 0), white) << width;
        if (lastColumn + 1 < width) {
            EXPECT_EQ(Layer::PixelAt(lastColumn + 1, 0), black) << width;
        }

        device.SetTargetWindow(OpenWindow(0, 0, 0)); // without a size
        device.BeginFrame();
        device.EndFrame();
        DestroyWindow(parent);
    }
}

TEST(Device, BlendsOnlyBelowAnAlphaOfNineTenths)
{
    Glass glass;
    for (const auto& [alpha, level] : { std::pair(0.9f, 255), std::pair(0.89f, 227) }) {
        glass.Frame(
            [&] { DisplayDevice::Instance().DrawTriangle(0, 0, 900, 0, 0, 900, Color(1, 1, 1, alpha)); });
        EXPECT_NEAR(GetRValue(glass.At(100, 500)), level, 1) << alpha;
    }
}

// A renderer of its own, with the files that a test writes.
class Textures : public testing::Test {
protected:
    void Write(std::string_view name, const std::string& content)
    {
        ASSERT_TRUE(ReplaceWholeFile(folder + "/" + std::string(name), content));
    }

    // What a texel gives when it is drawn in white on blue.
    COLORREF Shown(const TextureImage& image, int column, int row)
    {
        GlRenderer renderer;
        renderer.SetImageDirectory(folder.c_str());
        renderer.CreateContext(glass.window);
        renderer.BeginFrame();
        renderer.DrawTriangle(0, 0, 900, 0, 0, 900, Color::Blue);
        const float u = column + 0.5f, v = row + 0.5f;
        renderer.DrawTexturedTriangle(0, 0, 900, 0, 0, 900, u, v, u, v, u, v, Color::White, &image);
        renderer.EndFrame();
        return Layer::PixelAt(5, 5);
    }

    static std::string RealFont()
    {
        return ReadWholeFile(PROGRAM_FOLDER "/data/display/" + std::string(regularFontFile)).value();
    }

    const TemporaryFolder folder;
    const Glass glass { 80, 60 };
};

TEST_F(Textures, EachFormIsUntiledAndConverted)
{
    // Row 9, column 13.
    constexpr size_t word32 = 2048 + 3 * 32 + 4 + 1, word16 = 2048 + 64 + 8 + 5;
    const struct {
        const TextureImage& image;
        size_t pixelBytes;
        uint32_t pixel;
        COLORREF shown;
    } forms[] = {
        { RgbImage, 2, 0xFFE1, RGB(248, 252, 8) },
        { AdiImage, 4, 0xAAAA4080, RGB(64, 64, 64 + 127) },
        { CompassImage, 4, 0xFF102030, RGB(16, 32, 48) },
        { CompassImage, 2, 0xF0F0, RGB(0, 226, 15) },
    };
    for (const auto& [image, pixelBytes, pixel, shown] : forms) {
        std::string file(256 * 256 * pixelBytes, 0);
        memcpy(&file[(pixelBytes == 4 ? word32 : word16) * pixelBytes], &pixel, pixelBytes);
        Write(image.name, file);
        EXPECT_EQ(Shown(image, 13, 9), shown) << std::hex << pixel;
    }
}

TEST_F(Textures, AFileThatDoesNotFitIsSkipped)
{
    int complaints = 0;
    Layer::HearDebugOutput(
        [&](const std::string& line) { complaints += line.starts_with("Unable to load texture"); });
    for (const size_t size : { 0, 1, 131071, 131073, 262143, 262145, 1000000 }) {
        for (const TextureImage* image : { &RgbImage, &AdiImage, &CompassImage }) {
            Write(image->name, std::string(size, 0));
            complaints = 0;
            EXPECT_EQ(Shown(*image, 0, 0), white) << image->name << " " << size;
            EXPECT_EQ(complaints, 2);
        }
    }
    Layer::HearDebugOutput({});
}

TEST_F(Textures, AFontWithoutItsFileFallsBackOnARawImageOfItsName)
{
    Write(VerdanaImage.name, std::string(262144, 0x40));
    Write(regularFontFile, RealFont());
    EXPECT_EQ(Shown(VerdanaImage, 0, 0), RGB(0, 0, 255));
    EXPECT_EQ(Shown(TahomaImage, 0, 0), RGB(64, 64, 255));
}

static void Seal(std::string& file)
{
    const uint32_t checksum = CrcUpdate(0, file.data(), file.size() - 4);
    memcpy(&file[file.size() - 4], &checksum, 4);
}

TEST_F(Textures, AFontFileIsReadInEitherByteOrder)
{
    const std::string little = RealFont();
    std::string big = little;
    std::reverse(big.begin() + 4, big.begin() + 8);
    for (size_t at = 40; at < 52; at += 2)
        std::swap(big[at], big[at + 1]);
    Seal(big);
    ASSERT_TRUE(ReadFontFile(little) && ReadFontFile(big));
    EXPECT_EQ(ReadFontFile(big)->width, 256);
    EXPECT_EQ(ReadFontFile(big)->coverage, ReadFontFile(little)->coverage);
}

TEST_F(Textures, ACutOrDamagedFontFileIsRefused)
{
    const std::string good = RealFont();
    for (const size_t size : { size_t(0), size_t(51), size_t(52), size_t(2000), good.size() - 1 })
        EXPECT_FALSE(ReadFontFile(std::string(good, 0, size))) << size;

    std::mt19937 random(1);
    for (int i = 0; i < 100; i++) {
        std::string damaged = good;
        damaged[random() % (i % 2 ? 52 : good.size())] ^= 1 + random() % 255;
        EXPECT_FALSE(ReadFontFile(damaged)) << i;
    }
    for (const int16_t side : { 0, -256, 257, 32767 }) {
        std::string wild = good;
        memcpy(&wild[fontfile::widthAt], &side, 2);
        memcpy(&wild[fontfile::heightAt], &side, 2);
        Seal(wild);
        EXPECT_FALSE(ReadFontFile(wild)) << side;
    }
}
