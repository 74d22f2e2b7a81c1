// Device-independent bitmaps, picture files, icons.
#include <cstring>
#include <vector>

#include "tests/platform/files/folder.h"
#include "tests/platform/gdi/sheet.h"

struct Info {
    BITMAPINFOHEADER header;
    RGBQUAD colors[256];

    Info(int width, int height, int bits)
        : header { sizeof header, width, height, 1, WORD(bits) }
        , colors {}
    {
    }
    operator const BITMAPINFO*() const { return reinterpret_cast<const BITMAPINFO*>(this); }
    operator BITMAPINFO*() { return reinterpret_cast<BITMAPINFO*>(this); }
};

// Three rows of four pixels, the lowest first: 0 1 1 1, 2 1 1 1, 3 1 1 1.
struct Rows : Info {
    const uint8_t bits[12] = { 0, 1, 1, 1, 2, 1, 1, 1, 3, 1, 1, 1 };
    explicit Rows(int height = 3)
        : Info(4, height, 8)
    {
        header.biClrUsed = 4;
        colors[1] = { 255, 255, 255 };
        colors[2] = { 0, 0, 255 };
        colors[3] = { 255, 0, 0 };
    }
};

TEST(Dibs, CountTheirRowsFromBelow)
{
    Rows rows;
    Sheet sheet(4, 3);
    auto clear = [&] { PatBlt(sheet, 0, 0, 4, 3, BLACKNESS); };
    SetStretchBltMode(sheet, COLORONCOLOR);
    EXPECT_EQ(StretchDIBits(sheet, 0, 0, 4, 3, 0, 0, 4, 3, rows.bits, rows, DIB_RGB_COLORS, SRCCOPY), 3);
    EXPECT_EQ(sheet.Show(), "b###\nr###\n.###\n");
    clear();
    StretchDIBits(sheet, 0, 0, 4, 2, 0, 1, 2, 1, rows.bits, rows, DIB_RGB_COLORS, SRCCOPY);
    EXPECT_EQ(sheet.Show(), "rr##\nrr##\n....\n");
    clear();
    SetDIBitsToDevice(sheet, 0, 0, 4, 2, 0, 1, 0, 3, rows.bits, rows, DIB_RGB_COLORS);
    EXPECT_EQ(sheet.Show(), "b###\nr###\n....\n");
    clear(); // only the middle line is handed over
    SetDIBitsToDevice(sheet, 0, 0, 4, 3, 0, 0, 1, 1, rows.bits + 4, rows, DIB_RGB_COLORS);
    EXPECT_EQ(sheet.Show(), "....\nr###\n....\n");
    Rows topDown(-3);
    StretchDIBits(sheet, 0, 0, 4, 3, 0, 0, 4, 3, topDown.bits, topDown, DIB_RGB_COLORS, SRCCOPY);
    EXPECT_EQ(sheet.Show(), ".###\nr###\nb###\n");
}

TEST(Dibs, TakeTheirOwnColorsOrThePalettes)
{
    struct {
        WORD version = 0x300, count = 2;
        PALETTEENTRY entries[2] = { { 0, 255, 0, 0 }, { 0, 0, 255, 0 } };
    } description;
    HPALETTE palette = CreatePalette(reinterpret_cast<LOGPALETTE*>(&description));
    Sheet sheet(2, 1);
    SelectPalette(sheet, palette, FALSE);
    Info info(2, 1, 1);
    info.colors[0] = { 0, 0, 255 };
    const uint8_t bits[4] = { 0x40 };
    StretchDIBits(sheet, 0, 0, 2, 1, 0, 0, 2, 1, bits, info, DIB_RGB_COLORS, SRCCOPY);
    EXPECT_EQ(sheet.Show(), "r.\n");
    WORD indexes[] = { 1, 0 };
    memcpy(info.colors, indexes, sizeof indexes);
    StretchDIBits(sheet, 0, 0, 2, 1, 0, 0, 2, 1, bits, info, DIB_PAL_COLORS, SRCCOPY);
    EXPECT_EQ(sheet.Show(), "bg\n");
    DeleteObject(palette);
}

TEST(Dibs, ShareASectionsMemory)
{
    Info info(3, 2, 24);
    uint8_t* bits = nullptr;
    HBITMAP section
        = CreateDIBSection(nullptr, info, DIB_RGB_COLORS, reinterpret_cast<void**>(&bits), nullptr, 0);
    ASSERT_TRUE(section);
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ previous = SelectObject(dc, section);
    SetPixel(dc, 2, 0, RGB(1, 2, 3));
    EXPECT_EQ(bits[12 + 6], 3); // the upper row is the second in memory
    EXPECT_EQ(bits[12 + 8], 1);
    bits[0] = 255;
    EXPECT_EQ(GetPixel(dc, 0, 1), blue);
    DIBSECTION description;
    EXPECT_EQ(GetObjectA(section, sizeof description, &description), int(sizeof description));
    EXPECT_EQ(description.dsBm.bmBits, bits);
    EXPECT_EQ(description.dsBmih.biHeight, 2);
    SelectObject(dc, previous);
    DeleteObject(section);
    DeleteDC(dc);
}

TEST(Dibs, GiveBackABitmapsPixelsInAnyDepth)
{
    Sheet sheet(3, 2);
    SetPixel(sheet, 0, 0, red);
    SetPixel(sheet, 2, 1, white);
    for (int bits : { 1, 4, 8, 24, 32 }) {
        Info info(3, 2, bits);
        std::vector<uint8_t> pixels(64, 0xEE);
        EXPECT_EQ(GetDIBits(sheet, sheet.bitmap, 0, 2, pixels.data(), info, DIB_RGB_COLORS), 2) << bits;
        Sheet copy(3, 2);
        EXPECT_EQ(SetDIBits(copy, copy.bitmap, 0, 2, pixels.data(), info, DIB_RGB_COLORS), 2) << bits;
        EXPECT_EQ(copy.Show(), bits == 1 ? "...\n..#\n" : "r..\n..#\n") << bits;
    }
    Info asked(0, 0, 0);
    EXPECT_TRUE(GetDIBits(sheet, sheet.bitmap, 0, 0, nullptr, asked, DIB_RGB_COLORS));
    EXPECT_EQ(asked.header.biWidth, 3);
    EXPECT_EQ(asked.header.biBitCount, 32);
}

class PictureFiles : public InFolder {
protected:
    // A 4 x 2 picture, below red blue white white, above white.
    static std::string Bmp(int bits, DWORD compression, const std::string& pixels)
    {
        Info info(4, 2, bits);
        info.header.biCompression = compression;
        info.header.biClrUsed = bits > 8 ? 0 : 3;
        info.colors[0] = { 255, 255, 255 };
        info.colors[1] = { 0, 0, 255 };
        info.colors[2] = { 255, 0, 0 };
        size_t infoBytes = sizeof info.header + info.header.biClrUsed * sizeof(RGBQUAD);
        BITMAPFILEHEADER file = { 0x4D42, 0, 0, 0, DWORD(sizeof file + infoBytes) };
        return std::string(reinterpret_cast<char*>(&file), sizeof file)
            + std::string(reinterpret_cast<char*>(&info), infoBytes) + pixels;
    }

    static std::string Show(HBITMAP bitmap)
    {
        Sheet sheet(4, 2);
        HDC dc = CreateCompatibleDC(nullptr);
        HGDIOBJ previous = SelectObject(dc, bitmap);
        BitBlt(sheet, 0, 0, 4, 2, dc, 0, 0, SRCCOPY);
        SelectObject(dc, previous);
        DeleteDC(dc);
        return sheet.Show();
    }

    HBITMAP Load(const std::string& content, UINT flags = 0)
    {
        Write("picture.bmp", content);
        return HBITMAP(LoadImageA(nullptr, "Picture.BMP", IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE | flags));
    }
};

using namespace std::string_literals;

TEST_F(PictureFiles, LoadInEveryForm)
{
    std::string two24 = "\0\0\xFF\xFF\0\0\xFF\xFF\xFF\xFF\xFF\xFF"s + std::string(12, '\xFF');
    struct {
        int bits;
        DWORD compression;
        std::string pixels;
    } cases[] = {
        { 4, BI_RGB, "\x12\0\0\0\0\0\0\0"s },
        { 8, BI_RGB, "\x01\x02\0\0\0\0\0\0"s },
        { 16, BI_RGB, "\0\x7C\x1F\0\xFF\x7F\xFF\x7F"s + std::string(8, '\xFF') },
        { 24, BI_RGB, two24 },
        { 8, BI_RLE8, "\x01\x01\x01\x02\0\0\0\x01"s },
        { 4, BI_RLE4, "\x02\x12\0\0\0\x01"s },
    };
    for (const auto& [bits, compression, pixels] : cases) {
        for (UINT flags : { 0, LR_CREATEDIBSECTION }) {
            HBITMAP bitmap = Load(Bmp(bits, compression, pixels), flags);
            ASSERT_TRUE(bitmap) << bits << " " << compression;
            EXPECT_EQ(Show(bitmap), "####\nrb##\n") << bits << " " << compression;
            DeleteObject(bitmap);
        }
    }
}

// Whatever byte is wrong or missing: refused or shown, never read beyond its end.
TEST_F(PictureFiles, AreRefusedWhenDamaged)
{
    std::string sound = Bmp(8, BI_RGB, "\x01\x02\0\0\0\0\0\0"s);
    for (size_t size = 0; size < sound.size(); size++)
        EXPECT_FALSE(Load(sound.substr(0, size))) << size;
    for (size_t at = 0; at < 54; at++) {
        for (char value : { '\xFF', '\x7F', '\x01' }) {
            std::string damaged = sound;
            damaged[at] = value;
            DeleteObject(Load(damaged));
        }
    }
    std::string runs = Bmp(8, BI_RLE8, "\xFF\x01\0\x02\xFF\xFF\0\xFF\x01"s);
    DeleteObject(Load(runs));
    std::string masked = Bmp(32, BI_BITFIELDS, std::string(44, '\xFF'));
    masked[sizeof(BITMAPFILEHEADER)] = 44; // the masks would begin in the header and end behind it
    EXPECT_FALSE(Load(masked));
    EXPECT_FALSE(LoadImageA(nullptr, "nowhere.bmp", IMAGE_BITMAP, 0, 0, LR_LOADFROMFILE));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_FILE_NOT_FOUND));
    EXPECT_FALSE(LoadBitmapA(nullptr, "NOT_THERE"));
}

TEST_F(PictureFiles, ShowIconsThroughTheirMask)
{
    Info info(2, 4, 24); // two rows of colours, then two of the mask
    std::string picture(reinterpret_cast<char*>(&info.header), sizeof info.header);
    picture += "\0\0\xFF\0\0\xFF\0\0"s + "\xFF\0\0\xFF\0\0\0\0"s; // below red, above blue
    picture += "\x80\0\0\0\0\0\0\0"s; // the lower left pixel is hidden
    std::string file = "\0\0\x01\0\x01\0\x02\x02\0\0\0\0\x18\0"s;
    DWORD place[] = { DWORD(picture.size()), 22 };
    file += std::string(reinterpret_cast<char*>(place), sizeof place) + picture;
    Write("two.ico", file);
    auto* icon = HICON(LoadImageA(nullptr, "two.ico", IMAGE_ICON, 0, 0, LR_LOADFROMFILE));
    ASSERT_TRUE(icon);
    Sheet sheet(4, 3);
    EXPECT_TRUE(DrawIcon(sheet, 1, 1, icon));
    EXPECT_EQ(sheet.Show(), "....\n.bb.\n..r.\n");
    EXPECT_TRUE(DestroyIcon(icon));
    EXPECT_FALSE(DrawIcon(sheet, 1, 1, icon));
    for (size_t size = 0; size < file.size(); size++) {
        Write("two.ico", file.substr(0, size));
        EXPECT_FALSE(LoadImageA(nullptr, "two.ico", IMAGE_ICON, 0, 0, LR_LOADFROMFILE)) << size;
    }
}

TEST(Icons, OfTheSystemAreShared)
{
    HICON stop = LoadIconA(nullptr, IDI_HAND);
    EXPECT_TRUE(stop);
    EXPECT_EQ(LoadIconA(nullptr, IDI_HAND), stop);
    DestroyIcon(stop);
    Sheet sheet(32, 32);
    EXPECT_TRUE(DrawIcon(sheet, 0, 0, stop));
    EXPECT_EQ(GetPixel(sheet, 16, 16), white);
    EXPECT_TRUE(LoadCursorA(nullptr, IDC_ARROW));
    EXPECT_FALSE(LoadCursorA(nullptr, MAKEINTRESOURCEA(5)));
}
