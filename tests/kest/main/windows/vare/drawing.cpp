// How panels look, pixel by pixel.
#include "pictures.h"

#include "kest/main/windows/vare/bitmaps/draw.h"
#include "kest/main/windows/vare/draw/frame3d.h"

#include <cmath>

using Rows = std::vector<std::string>;

class Drawing : public PanelTest {
protected:
    // Black, 8 x 5, with room for items.
    VARE_PANEL* Plain(const std::string& counts, const std::string& records)
    {
        return Load("@VARE:@RECT_004:" + counts + "\n@BGND:@RECT_000\n@RECT_000:BLACK,BLACK,0,0,8,5\n"
            + "@RECT_001:RED,RED,1,1,2,3\n@COLR_000:0,255,0\n@RECT_002:RED,COLR_000,0,0,2,1\n"
              "@RECT_003:RED,WHITE,0,0,6,3\n"
            + records);
    }
};

TEST_F(Drawing, PicturesShowTheirPartThroughTheirMask)
{
    Write("back.bmp", PictureFile({ "bbbbbb", "bbbbbb", "bbbbbb" }));
    Write("key.bmp", PictureFile({ "....", ".rg.", ".yw." }));
    Write("mask.bmp", PictureFile({ "wwww", "wrgw", "wyww" }));
    VARE_PANEL* panel = Load("@VARE:@BMAP_003:@ELEM_002\n@BGND:@BMAP_000\n@BMAP_000:back.bmp\n"
                             "@BMAP_001:key.bmp,0,0,1,1,2,1\n"
                             "@BMAP_002:key.bmp,0,0,0,0,0,0,mask.bmp\n"
                             "@ELEM_000:N,4,0,@BMAP_001\n@ELEM_001:N,-1,0,@BMAP_002\n");
    ASSERT_TRUE(panel);
    EXPECT_EQ(Drawn(*panel, 6, 3), (Rows { "bbbbrg", "rgbbbb", "ywbbbb" }));
}

TEST_F(Drawing, PicturesAreDimmedInAnyDepthAndLeaveWhatShowsThrough)
{
    Write("deep.bmp", BitmapFile(3, 1, RGB(200, 100, 255)));
    Write("flat.bmp", BitmapFile(3, 1, RGB(200, 100, 255), 8));
    Write("key.bmp", PictureFile({ ".r" }));
    Write("mask.bmp", PictureFile({ "wr" }));
    VARE_PANEL* panel = Load("@VARE:@BMAP_003:@ELEM_002\n@BMAP_000:deep.bmp\n@BMAP_001:flat.bmp\n"
                             "@BMAP_002:key.bmp,0,0,0,0,0,0,mask.bmp\n"
                             "@ELEM_000:N,1,0,@BMAP_001\n@ELEM_001:N,0,0,@BMAP_002\n");
    ASSERT_TRUE(panel);
    panel->dimPercent = 30;
    Sheet sheet(3, 1);
    DrawPanel(*panel, sheet.dc);
    EXPECT_EQ(GetPixel(sheet.dc, 0, 0), RGB(140, 70, 179));
    EXPECT_EQ(GetPixel(sheet.dc, 1, 0), RGB(179, 0, 0));
    EXPECT_EQ(GetPixel(sheet.dc, 2, 0), RGB(140, 70, 179));
}

TEST_F(Drawing, APictureBecomesABitmapOfItsOwn)
{
    Write("key.bmp", PictureFile({ "rgb", "ywr" }));
    VARE_PANEL* panel = Load("@VARE:@BMAP_001\n@BMAP_000:key.bmp,0,0,1,0,2,2\n");
    ASSERT_TRUE(panel);
    HBITMAP bitmap = IBISbmpSetToDdb(&panel->bitmapSets[0]);
    Sheet sheet(3, 2);
    HDC dc = CreateCompatibleDC(nullptr);
    HGDIOBJ old = SelectObject(dc, bitmap);
    BitBlt(sheet.dc, 0, 0, 3, 2, dc, 0, 0, SRCCOPY);
    EXPECT_EQ(sheet.Rows(), (Rows { "gb.", "wr." }));
    SelectObject(dc, old);
    DeleteDC(dc);
    DeleteObject(bitmap);

    panel = Load("@VARE:@BMAP_001\n@BMAP_000:key.bmp,2,1\n"); // larger than it is meant for
    bitmap = IBISbmpSetToDdb(&panel->bitmapSets[0]);
    BITMAP made {};
    GetObjectA(bitmap, sizeof made, &made);
    EXPECT_EQ(made.bmWidth * 10 + made.bmHeight, 21);
    DeleteObject(bitmap);
}

TEST_F(Drawing, ElementsShowTheirState)
{
    Write("one.bmp", PictureFile({ "yy" }));
    Write("two.bmp", PictureFile({ "b", "b" }));
    VARE_PANEL* panel = Plain("@BMAP_002:@ANIMATION_001:@ELEM_001",
        "@BMAP_000:one.bmp\n@BMAP_001:two.bmp\n@ANIMATION_000:{A}:0,1,@BMAP_001,@BMAP_000\n"
        "@ELEM_000:{LAMP}:I1N,4,2,@BMAP_000,@RECT_001,@ANIMATION_000,@D,@N,@BMAP_009\n");
    ASSERT_TRUE(panel);
    struct Case {
        int state;
        Rows rows;
    };
    const std::string empty = "........";
    const Case cases[] = {
        { 1, { empty, ".rr.....", ".rr.....", ".rr.....", empty } },
        { 0, { empty, empty, "....yy..", empty, empty } },
        { 2, { empty, empty, "....b...", "....b...", empty } }, { 3, { empty, empty, empty, empty, empty } },
        { 4, { empty, empty, empty, empty, empty } },
        { 5, { empty, empty, empty, empty, empty } }, // its bitmap doesn't exist
        { 6, { empty, empty, empty, empty, empty } }, // no such state
    };
    for (const Case& c : cases) {
        IBISsetElementState(panel, "nowhere,top", "lamp", c.state, false);
        EXPECT_EQ(Drawn(*panel, 8, 5), c.rows) << c.state;
    }
    IBISsetElementState(panel, "top", "LAMP", 0, false);
    EXPECT_EQ(IBISshowElement("top", "LAMP", true), 1);
    EXPECT_EQ(Drawn(*panel, 8, 5)[2], empty);
    EXPECT_EQ(IBISshowElement("top", "LAMP", false), 1);
    EXPECT_EQ(Drawn(*panel, 8, 5)[2], "....yy..");
    EXPECT_EQ(IBISshowElement("top", "none", false), 0);
}

TEST_F(Drawing, AnimationsStepWhenTheirDelayIsOver)
{
    Layer::StopClock();
    for (const char* letter : { "r", "g", "b" })
        Write(std::string(letter) + ".bmp", PictureFile({ letter }));
    VARE_PANEL* panel = Plain("@BMAP_003:@ANIMATION_002:@ELEM_002",
        "@BMAP_000:r.bmp\n@BMAP_001:g.bmp\n@BMAP_002:b.bmp\n"
        "@ANIMATION_000:{LOOP}:100,1,@BMAP_000,@BMAP_001,@BMAP_002\n"
        "@ANIMATION_001:{ONCE}:100,0,@BMAP_000,@BMAP_001,@BMAP_002\n"
        "@ELEM_000:N,0,0,@ANIMATION_000\n@ELEM_001:N,1,0,@ANIMATION_001\n");
    ASSERT_TRUE(panel);
    Layer::Advance(10);
    IBISstepAnimations(panel);
    Layer::Advance(100);
    IBISstepAnimations(panel);
    EXPECT_EQ(Drawn(*panel, 2, 1), Rows { "rr" }); // not on a hidden panel
    panel->isVisible = true;
    std::string seen;
    for (int i = 0; i < 10; i++) {
        IBISstepAnimations(panel);
        seen += Drawn(*panel, 2, 1)[0] + " ";
        Layer::Advance(50);
    }
    EXPECT_EQ(seen, "rr rr gg gg bb bb rb rb gb gb ");
}

TEST_F(Drawing, TheKnobOfASliderStandsForItsValue)
{
    struct Case {
        const char *flags, *ends, *look;
        float value;
        Rows rows;
    };
    const std::string empty = "........";
    const Case cases[] = {
        { "HN", "0,4", "@D,@RECT_002,0,0", 0, { empty, "g" } },
        { "HN", "0,4", "@D,@RECT_002,1,1", 3, { empty, empty, ".....gg." } },
        { "HN", "0,4", "@RECT_003,@RECT_002,0,1", 2, { empty, ".wwwwww.", ".wwggww.", ".wwwwww.", empty } },
        { "HN", "4,0", "@D,@RECT_002,0,0", 4, { empty, ".gg....." } },
        { "HN", "4,0", "@D,@RECT_002,0,0", 0, { empty, ".....gg." } },
        { "HN", "0,3", "@D,@RECT_002,0,0", 3, { empty, ".....gg." } }, // its steps are no whole pixels
        { "HN", "0,0.7", "@D,@RECT_002,0,0", 0.7f, { empty, ".....gg." } },
        { "VN", "0,8", "@D,@RECT_002,0,0", 4, { empty, empty, empty, ".gg....." } },
        { "HN", "2,2", "@D,@RECT_002,0,0", 2, { empty, empty, empty, empty, empty } },
        { "HN", "0,4", "@N,@N,0,0", 2, { empty, empty, empty, empty, empty } },
    };
    std::string messages;
    for (const Case& c : cases) {
        VARE_PANEL* panel = Plain(
            "@SLDR_001", std::string("@SLDR_000:{S}:") + c.flags + ",1,1,4," + c.ends + "," + c.look + "\n");
        ASSERT_TRUE(panel);
        messages += Messages();
        IBISsetSliderInPanels(panel, "TOP", "s", c.value, false);
        Rows rows = Drawn(*panel, 8, 5);
        for (size_t y = 0; y < c.rows.size(); y++) {
            std::string expected = c.rows[y] == "g" ? ".gg....." : c.rows[y];
            EXPECT_EQ(rows[y], expected) << c.flags << c.ends << c.look << " " << y;
        }
    }
    EXPECT_NE(messages.find("start and end values are the same"), messages.npos);
}

TEST_F(Drawing, ShapesAreDrawnInOneOfTheirLooks)
{
    const std::string looks = "@POLYGONSTATE_000:1,WHITE,RED\n@POLYGONSTATE_001:1,YELLOW,NONE\n"
                              "@POLYGONPOINTS_000:1,1,5,1,5,3,1,3\n";
    struct Case {
        const char* polygon;
        int state;
        double angle;
        Rows rows;
    };
    const std::string empty = "........";
    const Case cases[] = {
        { "N,3,2", 0, 0, { empty, ".wwwww..", ".wrrrw..", ".wwwww..", empty } },
        { "N,3,2", 1, 0, { empty, ".yyyyy..", ".y...y..", ".yyyyy..", empty } },
        { "N,3,2", 7, 0, { empty, ".wwwww..", ".wrrrw..", ".wwwww..", empty } }, // no such look: the first
        // Fractions are cut off towards the centre, even the smallest.
        { "N,3,2", 1, 90, { "...y....", "..yy....", "..y.y...", "...yy...", "...y...." } },
        { "N,3,2", 0, 90, { empty, ".wwwww..", ".wrrrw..", ".wwwww..", empty } }, // its state already
        { "C0N,3,2", 1, 0, { empty, ".yyyyy..", ".....y..", "..yyyy..", empty } },
        { "3,2", 1, 0, { empty, ".yyyyy..", ".y...y..", ".yyyyy..", empty } },
    };
    for (const Case& c : cases) {
        VARE_PANEL* panel = Plain("@POLYGONSTATE_002:@POLYGONPOINTS_001:@POLYGON_001",
            looks + "@POLYGON_000:{P}:" + c.polygon
                + ",0.0,@POLYGONPOINTS_000,@POLYGONSTATE_000{Off},@POLYGONSTATE_001\n");
        ASSERT_TRUE(panel);
        IBISsetPolygonStateByName(panel, "TOP", "p", c.state, false, c.angle);
        EXPECT_EQ(Drawn(*panel, 8, 5), c.rows) << c.polygon << " " << c.state << " " << c.angle;
    }

    VARE_PANEL* panel = Plain("@POLYGONSTATE_002:@ELLIPSE_001",
        looks + "@ELLIPSE_000:{E}:1,0,5,5,@POLYGONSTATE_000,@POLYGONSTATE_001\n");
    ASSERT_TRUE(panel);
    EXPECT_EQ(Drawn(*panel, 8, 5)[2], ".wrrrw..");
    IBISsetEllipseStateByName(panel, "TOP", "E", 2, false);
    EXPECT_EQ(Drawn(*panel, 8, 5)[2], ".wrrrw..");
    IBISsetEllipseStateByName(panel, "TOP", "E", 1, false);
    EXPECT_EQ(Drawn(*panel, 8, 5)[2], ".y...y..");

    // A wide outline is solid, whatever its style.
    panel = Load("@VARE:@RECT_001:@POLYGONSTATE_001:@ELLIPSE_001\n@RECT_000:BLACK,BLACK,0,0,100,100\n"
                 "@POLYGONSTATE_000:LINE_DASH,4,WHITE\n@ELLIPSE_000:{E}:10,10,80,80,@POLYGONSTATE_000\n");
    Rows rows = Drawn(*panel, 100, 100);
    for (int degrees = 0; degrees < 360; degrees += 5) {
        double angle = degrees * 3.14159 / 180;
        EXPECT_EQ(rows[int(50 + 39.5 * sin(angle))][int(50 + 39.5 * cos(angle))], 'w') << degrees;
    }
}

TEST_F(Drawing, ABevelledFrameStandsOutOrIn)
{
    auto frame = [](int thickness, Bevel bevel) {
        Sheet sheet(5, 5);
        IBISdraw3DFrame(sheet.dc, { 0, 0, 4, 4 }, thickness, bevel);
        std::string diagonal;
        for (int i = 0; i < 5; i++) {
            char digits[4];
            snprintf(digits, sizeof digits, "%02X ", GetRValue(GetPixel(sheet.dc, i, 4 - i)));
            diagonal += digits;
        }
        diagonal += "/ ";
        for (int i = 0; i < 5; i++) {
            char digits[4];
            snprintf(digits, sizeof digits, "%02X ", GetRValue(GetPixel(sheet.dc, i, i)));
            diagonal += digits;
        }
        return diagonal;
    };
    EXPECT_EQ(frame(1, Bevel::sunken), "C0 00 00 00 C0 / 00 00 00 00 C0 ");
    EXPECT_EQ(frame(2, Bevel::sunken), "FF C0 00 C0 FF / 80 00 00 C0 FF ");
    EXPECT_EQ(frame(2, Bevel::raised), "00 80 00 80 00 / C0 FF 00 80 00 ");
}
