// Bitmap files, the cache, the frames of a panel's sets, and bitmap-data files.
#include "testpanels.h"

#include "kest/generic/include/bmpcodec.h"
#include "kest/main/windows/vare/bitmaps/draw.h"

class Bitmaps : public PanelTest {
protected:
    VARE_PANEL* LoadSets(const std::string& records)
    {
        return Load("@VARE:@BMAP_004:@RECT_001\n@BGND:@RECT_000\n@RECT_000:RED,RED,0,0,9,9\n" + records);
    }
};

static void Encipher(std::string& file, const BitmapKey& key)
{
    for (size_t at = 0; at + 8 < file.size(); at += 8) {
        uint32_t y, z, sum = 0;
        memcpy(&y, &file[at], 4);
        memcpy(&z, &file[at + 4], 4);
        for (int i = 0; i < 32; i++) {
            sum += 0x9E3779B9;
            y += ((z << 4) + key[0]) ^ (z + sum) ^ ((z >> 5) + key[1]);
            z += ((y << 4) + key[2]) ^ (y + sum) ^ ((y >> 5) + key[3]);
        }
        memcpy(&file[at], &y, 4);
        memcpy(&file[at + 4], &z, 4);
    }
}

TEST_F(Bitmaps, EachFileIsReadOnceWhateverTheLetterCase)
{
    Write("Key.bmp", BitmapFile(5, 3, RGB(10, 20, 30), 8));
    const VARE_BITMAP* bitmap = IBISbmpAdd(folder + "\\key.BMP");
    ASSERT_TRUE(bitmap);
    EXPECT_EQ(bitmap->width, 5);
    EXPECT_EQ(bitmap->colorCount, 1);
    EXPECT_EQ(bitmap->Info()->bmiColors[0].rgbGreen, 20);
    std::filesystem::remove(folder + "/Key.bmp");
    EXPECT_EQ(IBISbmpAdd(folder + "\\KEY.bmp"), bitmap);
    EXPECT_FALSE(IBISbmpAdd(folder + "\\other.bmp"));
}

TEST_F(Bitmaps, APictureThatHasChangedBeforeItWasDrawnIsMissedOnce)
{
    Write("kept.bmp", BitmapFile(5, 3, RGB(10, 20, 30)));
    Write("gone.bmp", BitmapFile(5, 3, 0));
    Write("other.bmp", BitmapFile(5, 3, 0));
    VARE_BITMAP kept, gone, other;
    const std::filesystem::path currentFolder = std::filesystem::current_path();
    std::filesystem::current_path(std::string(folder));
    const bool isKeptFound = VARE_LoadBitmap("kept.bmp", &kept);
    std::filesystem::current_path(currentFolder); // as a file dialog changes it
    ASSERT_TRUE(isKeptFound && VARE_LoadBitmap(folder + "\\gone.bmp", &gone)
        && VARE_LoadBitmap(folder + "\\other.bmp", &other));
    std::filesystem::remove(folder + "/gone.bmp");
    Write("other.bmp", BitmapFile(50, 3, 0));
    VARE_BITMAP copy = gone;

    const HDC dc = CreateCompatibleDC(nullptr);
    const HBITMAP canvas = CreateBitmap(5, 3, 1, 32, nullptr);
    SelectObject(dc, canvas);
    SetPixel(dc, 0, 0, RGB(1, 2, 3));
    for (VARE_BITMAP* lost : { &gone, &copy, &other }) {
        VARE_Draw(0, 0, 5, 3, 0, 0, *lost, dc);
        EXPECT_FALSE(*lost);
        EXPECT_EQ(GetPixel(dc, 0, 0), RGB(1, 2, 3));
    }
    auto missed = [&](const char* name) {
        return "VARE_LoadBitmap(): Unable to open the file " + folder + "\\" + name
            + ". The file does not exist.\n";
    };
    EXPECT_EQ(Messages(), "") << "while a window may be painting";
    TellLostBitmaps();
    TellLostBitmaps();
    EXPECT_EQ(Messages(), missed("gone.bmp") + missed("other.bmp"));
    VARE_Draw(0, 0, 5, 3, 0, 0, kept, dc);
    EXPECT_EQ(GetPixel(dc, 0, 0), RGB(10, 20, 30));
    DeleteDC(dc);
    DeleteObject(canvas);
}

TEST_F(Bitmaps, EncipheredFilesNeedTheKey)
{
    const std::string plain = BitmapFile(7, 5, RGB(10, 20, 30));
    std::string stored = plain;
    Encipher(stored, { 0x01234567, 0x89ABCDEF, 0xFEDCBA98, 0x76543210 });
    for (const char* key : { "", "1123456789ABCDEFfedcba9876543210", "0123456789ABCDEFfedcba9876543210" }) {
        SetEnvironmentVariableA(bitmapKeySetting, key);
        std::string file = stored;
        bool isRight = key[0] == '0';
        EXPECT_EQ(IBISdecipherBitmap(file), isRight) << key;
        EXPECT_EQ(file == plain, isRight);
    }
    SetEnvironmentVariableA(bitmapKeySetting, nullptr);
}

TEST_F(Bitmaps, OnlyWholeFilesAreTaken)
{
    const std::string whole = BitmapFile(5, 4, RGB(1, 2, 3), 8);
    EXPECT_FALSE(DibFromFile(whole).empty());
    for (size_t length = 0; length < whole.size(); length++)
        EXPECT_TRUE(DibFromFile(std::string_view(whole).substr(0, length)).empty()) << length;

    struct Case {
        const char* what;
        size_t at;
        uint32_t value;
    };
    const Case cases[] = {
        { "width", 18, 0x7FFFFFFF },
        { "no height", 22, 0 },
        { "upside down", 22, uint32_t(-4) },
        { "32 bits", 28, 32 },
        { "compressed", 30, 1 },
        { "colours", 46, 0x40000001 },
        { "place of the pixels", 10, 0xFFFFFFF0 },
        { "header size", 14, 0xFFFFFFF0 },
    };
    for (const Case& c : cases) {
        std::string file = whole;
        memcpy(&file[c.at], &c.value, 4);
        EXPECT_TRUE(DibFromFile(file).empty()) << c.what;
    }
}

TEST_F(Bitmaps, SetsHoldFramesWithTheirSizes)
{
    Write("small.bmp", BitmapFile(80, 40, 0));
    Write("large.bmp", BitmapFile(120, 60, 0));
    VARE_PANEL* panel = LoadSets("@BMAP_001:SMALL.BMP\n"
                                 "@BMAP1_001:large.bmp,64,0\n"
                                 "@BMAP2_001:missing.bmp\n"
                                 "@BMAP12_001:large.bmp,0,0,10,0,32,32,small.bmp\n"
                                 "@BMAP_004:small.bmp\n"
                                 "@BMAP1000_001:small.bmp\n");
    ASSERT_TRUE(panel);
    VARE_BITMAPSET& set = panel->bitmapSets[1];
    ASSERT_EQ(set.frames.size(), 13u);
    EXPECT_EQ(set.frames[0].name, "small.bmp");
    EXPECT_EQ(set.frames[1].width, 64);
    EXPECT_EQ(set.frames[1].height, 60);
    EXPECT_EQ(set.DrawnSize().cx, 80);
    ASSERT_TRUE(set.mask);
    EXPECT_EQ(set.mask->frames[12].bitmap.width, 80);

    struct Case {
        double width, height;
        int frame;
        double distance;
    };
    // A part counts by its own size, and of two equally near ones the first is taken.
    const Case cases[] = { { 80, 40, 0, 0 }, { 65, 59, 1, 2 }, { 30, 32, 12, 2 }, { 72, 50, 0, 18 } };
    for (const Case& c : cases) {
        double distance;
        EXPECT_EQ(IBISbmpSetNearestFrame(&set, c.width, c.height, &distance), c.frame) << c.width;
        EXPECT_EQ(distance, c.distance);
    }
    IBISbmpSetSelectFrame(&set, 12);
    EXPECT_EQ(set.DrawnSize().cx, 32);
    IBISbmpSetSelectFrame(&set, 13);
    EXPECT_EQ(set.frame, 12);
}

// A set without a file name can't be meant: nothing of the panels is used then.
TEST_F(Bitmaps, ARecordWithoutBitmapEndsTheLoading)
{
    EXPECT_FALSE(LoadSets("@BMAP_001:key,0,0\n"));
    EXPECT_TRUE(Messages().ends_with("The bitmap field cannot be empty.\n"));
}

static std::string DataEntry(const std::string& name, const std::string& bitmap)
{
    std::string entry = name;
    entry.resize(260);
    uint32_t length = uint32_t(bitmap.size());
    entry.append(reinterpret_cast<const char*>(&length), 4);
    entry.resize(272);
    return entry + bitmap;
}

TEST_F(Bitmaps, ABitmapDataFileTakesThePlaceOfLooseFiles)
{
    std::string data("ABMD_001:\0\3\0\0\0\0\0\0\0", 18);
    data += DataEntry("Zoom.BMP", BitmapFile(9, 8, 0)) + DataEntry("sub\\key.bmp", BitmapFile(5, 4, 0));
    std::string cut = data + DataEntry("cut.bmp", BitmapFile(5, 4, 0)).substr(0, 300);
    Write("all.bmd", cut);
    Write("loose.bmp", BitmapFile(1, 1, 0));

    VARE_PANEL* panel = LoadSets("@BMAPDATA:all.bmd\n"
                                 "@BMAP_000:zoom.bmp\n"
                                 "@BMAP_001:.\\sub\\key.bmp\n"
                                 "@BMAP_002:loose.bmp\n"
                                 "@BMAP_003:cut.bmp\n");
    ASSERT_TRUE(panel);
    EXPECT_EQ(Messages(),
        "IBISbmpAdd(): Unable to add new bitmap. " + panel->folder + "\\loose.bmp\n"
            + "IBISbmpAdd(): Unable to add new bitmap. " + panel->folder + "\\cut.bmp\n");
    EXPECT_EQ(panel->bitmapSets[0].DrawnSize().cx, 9);
    EXPECT_EQ(panel->bitmapSets[1].DrawnSize().cx, 5);
    EXPECT_EQ(panel->bitmapSets[2].DrawnSize().cx, 0);
    EXPECT_EQ(panel->bitmapSets[3].DrawnSize().cx, 0);

    // It may lie in any of the panel folders, and what was read before it stays.
    std::filesystem::create_directory(folder + "/others");
    Write("others/some.bmd", data);
    panelSettings.folder += "," + folder + "\\others";
    panel = LoadSets("@BMAP_000:loose.bmp\n@BMAPDATA:some.bmd\n@BMAP_001:.\\loose.bmp\n");
    ASSERT_TRUE(panel);
    EXPECT_EQ(Messages(), "");
    EXPECT_EQ(panel->bitmapSets[1].DrawnSize().cx, 1);
    panel = LoadSets("@BMAPDATA:all.bmd\n");

    VARE_BITMAP own;
    std::filesystem::remove(folder + "/loose.bmp");
    EXPECT_TRUE(VARE_LoadBitmap(folder + "\\ZOOM.bmp", &own));
    EXPECT_FALSE(VARE_LoadBitmap(folder + "\\loose.bmp", &own));
}
