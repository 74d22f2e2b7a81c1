// Panels in other sizes than their design, with all that they carry.
#include "pictures.h"

#include "kest/main/windows/vare/bitmaps/scaled.h"
#include "kest/main/windows/vare/windows/geometry.h"
#include "kest/main/windows/vare/windows/handlers.h"

class Geometry : public PanelTest { };

TEST_F(Geometry, AllItemsStayWhereTheyAreOnThePanel)
{
    VARE_PANEL* panel = Load("@VARE:@RECT_001:@HOTS_001:@ELEM_001:@FONT_002:@TEXT_001:@EDIT_001:@LIST_001:@"
                             "COMBOBOX_001:@SLDR_001\n"
                             "@RECT_000:RED,RED,0,0,800,600\n"
                             "@HOTS_000:{H}:N,10,10,40,20,@D\n"
                             "@ELEM_000:{E}:N,10,10,@D\n"
                             "@FONT_000:Arial,0,-12,NORMAL,0,0\n@FONT_001:Arial,0,12,NORMAL,0,0\n"
                             "@TEXT_000:{T}:text,10,20,@FONT_000,WHITE,0,0,40,10\n"
                             "@EDIT_000:{D}:10,20,80,16,@FONT_000\n"
                             "@LIST_000:{L}:10,20,80,16\n@COMBOBOX_000:{C}:10,20,80,16\n"
                             "@SLDR_000:{S}:VN,10,20,100,0,50,@RECT_000,@RECT_000,3,4\n");
    ASSERT_TRUE(panel);
    struct Case {
        int width, height;
        RECT hotspot, clip;
        POINT element, text;
        Box control;
        int font, otherFont;
    };
    const Case cases[] = {
        { 1000, 750, { 13, 13, 63, 38 }, { 0, 0, 50, 13 }, { 13, 13 }, { 13, 25 }, { 13, 25, 100, 20 }, -15,
            15 },
        { 1600, 600, { 20, 10, 100, 30 }, { 0, 0, 80, 10 }, { 20, 10 }, { 20, 20 }, { 20, 20, 160, 16 }, -12,
            12 },
        { 800, 600, { 10, 10, 50, 30 }, { 0, 0, 40, 10 }, { 10, 10 }, { 10, 20 }, { 10, 20, 80, 16 }, -12,
            12 },
    };
    for (const Case& c : cases) {
        IBISsetSize(panel, 0, 0, c.width, c.height);
        EXPECT_TRUE(EqualRect(&panel->hotspots[0].rect.current, &c.hotspot)) << c.width;
        EXPECT_TRUE(EqualRect(&panel->texts[0].clip.current, &c.clip)) << c.width;
        EXPECT_EQ(panel->elements[0].position.current.x, c.element.x) << c.width;
        EXPECT_EQ(panel->elements[0].position.current.y, c.element.y) << c.width;
        EXPECT_EQ(panel->texts[0].position.current.x, c.text.x) << c.width;
        EXPECT_EQ(panel->texts[0].position.current.y, c.text.y) << c.width;
        EXPECT_EQ(panel->edits[0].box.current, c.control) << c.width;
        EXPECT_EQ(panel->lists[0].box.current, c.control) << c.width;
        EXPECT_EQ(panel->combos[0].box.current, c.control) << c.width;
        EXPECT_EQ(panel->fonts[0].size.current.cy, c.font) << c.width;
        EXPECT_EQ(panel->fonts[1].size.current.cy, c.otherFont) << c.width;
    }

    panel->designSize = {};
    IBISsetSize(panel, 0, 0, 10, 10);
    EXPECT_EQ(Width(panel->rect.current), 800);
}

TEST_F(Geometry, APictureIsStretchedOnlyWhenNoFrameComesNear)
{
    Write("small.bmp", PictureFile(std::vector(10, std::string(20, 'r'))));
    Write("large.bmp", PictureFile(std::vector(20, std::string(40, 'b'))));
    VARE_PANEL* panel = Load("@VARE:@BMAP_001\n@BMAP_000:small.bmp\n@BMAP1_000:large.bmp\n");
    ASSERT_TRUE(panel);
    struct Case {
        int width, height;
        char color;
        int shownWidth, shownHeight;
    };
    const Case cases[] = {
        { 20, 10, 'r', 20, 10 },
        { 39, 21, 'b', 40, 20 }, // within three pixels
        { 37, 20, 'b', 37, 20 },
        { 22, 11, 'r', 22, 11 },
        { 400, 10, 'b', 400, 10 },
        { 20, 10, 'r', 20, 10 },
    };
    VARE_BITMAPSET& set = panel->bitmapSets[0];
    for (const Case& c : cases) {
        IBISsetSize(panel, 0, 0, c.width, c.height);
        SIZE shown = set.DrawnSize();
        EXPECT_EQ(shown.cx, c.shownWidth) << c.width;
        EXPECT_EQ(shown.cy, c.shownHeight) << c.width;
        EXPECT_EQ(Drawn(*panel, c.shownWidth + 1, c.shownHeight)[c.shownHeight - 1],
            std::string(c.shownWidth, c.color) + ".")
            << c.width;
    }
    // Unscaled it shows the frame nearest to the size as it is.
    IBISscaleBitmapCache(&set, 1.7, 1.7, false);
    EXPECT_EQ(set.DrawnSize().cx, 40);
    IBISscaleBitmapCache(&set, 1e6, 1e6, true); // too large for a copy
    EXPECT_EQ(set.DrawnSize().cx, 40);
}

TEST_F(Geometry, EachFrameHasItsOwnMaskOrNone)
{
    Write("small.bmp", PictureFile({ "r.r.", "rrrr" }));
    Write("mask.bmp", PictureFile({ "rwrw", "rrrr" }));
    Write("large.bmp", PictureFile(std::vector(8, std::string(16, 'b'))));
    VARE_PANEL* panel = Load("@VARE:@RECT_001:@BMAP_001:@ELEM_001\n@BGND:@RECT_000\n"
                             "@RECT_000:YELLOW,YELLOW,0,0,4,2\n@BMAP_000:small.bmp,0,0,0,0,0,0,mask.bmp\n"
                             "@BMAP1_000:large.bmp\n@ELEM_000:{E}:N,0,0,@BMAP_000\n");
    ASSERT_TRUE(panel);
    const std::pair<int, const char*> cases[]
        = { { 1, "ryry" }, { 4, "bbbbbbbbbbbbbbbb" }, { 8, "bbbbbbbb" }, { 1, "ryry" } };
    for (auto [scale, row] : cases) {
        IBISsetSize(panel, 0, 0, scale * 4, scale * 2);
        EXPECT_EQ(Drawn(*panel, int(strlen(row)), 1)[0], row) << scale;
    }
}

TEST_F(Geometry, APartOfAPictureIsStretchedByItself)
{
    Write("sheet.bmp", PictureFile({ "rrrrrrrr", "rrbbbbrr", "rrbbbbrr", "rrrrrrrr" }));
    VARE_PANEL* panel = Load("@VARE:@BMAP_001\n@BMAP_000:sheet.bmp,0,0,2,1,4,2\n");
    ASSERT_TRUE(panel);
    IBISsetSize(panel, 0, 0, 8, 4);
    EXPECT_EQ(Drawn(*panel, 8, 4), std::vector(4, std::string(8, 'b')));
}

TEST(Aspect, IsThatOfTheDesign)
{
    struct Case {
        int width, height, designWidth, designHeight, newWidth, newHeight;
    };
    const Case cases[] = {
        { 300, 160, 100, 80, 200, 160 },
        { 200, 300, 100, 80, 200, 160 },
        { 300, 160, 100, 0, 300, 160 },
    };
    for (const Case& c : cases) {
        RECT rect { 10, 20, 10 + c.width, 20 + c.height };
        IBISkeepAspect(&rect, { 0, 0, c.designWidth, c.designHeight });
        EXPECT_EQ(ToBox(rect), (Box { 10, 20, c.newWidth, c.newHeight }));
    }
}
