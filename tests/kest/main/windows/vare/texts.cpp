// Texts that panels draw themselves.
#include "pictures.h"

class Texts : public PanelTest {
protected:
    VARE_PANEL* WithText(const std::string& fields)
    {
        return Load("@VARE:@RECT_001:@FONT_002:@TEXT_001\n@RECT_000:BLACK,BLACK,0,0,200,30\n"
                    "@FONT_000:Arial,0,-14,NORMAL,0,0\n@FONT_001:Arial,0,-20,BOLD,0,0\n@TEXT_000:{T}:"
            + fields + "\n");
    }
};

TEST_F(Texts, RecordsGiveTextPlaceAndLook)
{
    struct Case {
        const char *fields, *text;
        int font;
        bool isClipped;
    };
    const Case cases[] = {
        { "Plain,1,2,@FONT_001,RED,0,0,0,0", "Plain", 1, false },
        { "a\\<b\\;c\\td\\r\\ne,1,2,@FONT_000,RED,0,0,50,20", "a,b:c\td\r\ne", 0, true },
        { "\"a\\<b\",1,2,@FONT_000,RED,0,0,50", "a,b", 0, false },
        { "\"\",1,2,@FONT_009,RED", "", 0, false },
        { "C\\;\\new,1,2", "C:\\new", 0, false },
    };
    for (const Case& c : cases) {
        VARE_PANEL* panel = WithText(c.fields);
        ASSERT_TRUE(panel);
        for (bool isReadBack : { false, true }) {
            const VARE_TEXT& text = panel->texts[0];
            EXPECT_EQ(text.text, c.text) << isReadBack;
            EXPECT_EQ(text.position.current.x, 1) << c.fields;
            EXPECT_EQ(text.position.current.y, 2) << c.fields;
            EXPECT_EQ(text.font, &panel->fonts[c.font]) << c.fields;
            EXPECT_EQ(text.isClipped, c.isClipped) << c.fields;
            std::string written = PanelFileText(*panel);
            panel = Load(written.substr(written.find('\n') + 1));
            ASSERT_TRUE(panel);
        }
    }
    EXPECT_LE(IBISescapeText(std::string(254, 'x') + ",").size(), 254u); // no half a comma
}

TEST_F(Texts, WhatIsTooLongEndsInDots)
{
    auto look = [&](const std::string& text, const std::string& clip) {
        VARE_PANEL* panel = WithText(text + ",5,3,@FONT_000,WHITE," + clip);
        return Drawn(*panel, 200, 30);
    };
    WithText("ABCDEF,5,3,@FONT_000,WHITE");
    RECT rect;
    ASSERT_TRUE(IBISgetTextRect("TOP", "T", &rect));
    std::string clip = "0,0," + std::to_string(Width(rect) + 1) + ",30";
    EXPECT_EQ(look("ABCDEFGHIJ", clip), look("ABCD...", "0,0,199,30"));
    EXPECT_EQ(look("WWW", "0,0,9,30"), look("W", "0,0,9,30"));
    EXPECT_NE(look("ABCDEFGHIJ", "0,0,0,0"), look("ABCD...", "0,0,0,0"));
    for (const std::string& row : look("ABCDEFGHIJ", "8,5,30,12"))
        EXPECT_EQ(row.find_first_not_of('.', 30), row.npos);
}

TEST_F(Texts, CodeSetsMovesAndColoursThem)
{
    VARE_PANEL* panel = WithText("old,5,3,@FONT_000,RED");
    EXPECT_EQ(IBISsetText(panel, "top", "t", "W"), 1);
    EXPECT_STREQ(IBISgetText(panel, "TOP", "T"), "W");
    EXPECT_EQ(IBISsetTextColorRef("TOP", "T", RGB(0, 255, 0)), int(RGB(255, 0, 0)));
    EXPECT_EQ(IBISsetTextColorName("TOP", "T", "yellow"), int(RGB(0, 255, 0)));
    EXPECT_EQ(IBISsetTextPos("TOP", "T", 100, 0, true), 1);
    int x = 0;
    EXPECT_EQ(IBISgetTextPos("TOP", "T", &x, nullptr), 1);
    EXPECT_EQ(x, 100);
    std::string seen;
    for (const std::string& row : Drawn(*panel, 200, 30))
        seen += row;
    EXPECT_EQ(seen.find_first_not_of(".y"), seen.npos);
    EXPECT_GE(seen.find('y') % 200, 100u);

    EXPECT_EQ(IBISsetText(panel, "TOP", "T", std::string(300, 'x')), 1);
    EXPECT_EQ(std::string(IBISgetText(panel, "TOP", "T")).size(), 255u);
    EXPECT_EQ(IBISsetText(panel, "TOP", "none", "x"), 0);
    EXPECT_EQ(IBISgetText(panel, "none", "T"), nullptr);
    EXPECT_EQ(IBISsetTextColorRef("none", "T", 0), -1);
}
