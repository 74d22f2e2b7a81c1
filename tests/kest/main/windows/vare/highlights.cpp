// How hotspots look, and when the pointer marks them.
#include "pictures.h"

#include "kest/main/windows/vare/core/input.h"
#include "kest/main/windows/vare/items/highlights.h"
#include "kest/main/windows/vare/items/hotspotdraw.h"
#include "kest/main/windows/vare/items/hover.h"

using Rows = std::vector<std::string>;

class Highlights : public PanelTest {
protected:
    // Black, with two pictures and a rectangle.
    VARE_PANEL* WithHotspot(const std::string& fields)
    {
        Write("red.bmp", PictureFile({ "rr" }));
        Write("blue.bmp", PictureFile({ "bb" }));
        VARE_PANEL* panel = Load("@VARE:@RECT_002:@BMAP_002:@HOTS_001\n@BGND:@RECT_000\n"
                                 "@RECT_000:BLACK,BLACK,0,0,8,5\n@RECT_001:RED,WHITE,5,0,2,2\n"
                                 "@BMAP_000:red.bmp\n@BMAP_001:blue.bmp\n@HOTS_000:{H}:"
            + fields + "\n");
        panel->isVisible = true;
        return panel;
    }
};

TEST_F(Highlights, HotspotsShowTheirState)
{
    struct Case {
        const char* states;
        int state;
        Rows rows;
    };
    const std::string empty = "........";
    const Case cases[] = {
        { "@BMAP_000:3:2,@BMAP_001:3:2", 0, { empty, empty, "...rr..." } },
        { "@BMAP_000:3:2,@BMAP_001:3:2", 1, { empty, empty, "...bb..." } },
        { "@BMAP_000:3:2,@N", 1, { empty, empty, "...rr..." } }, // without a look of its own
        { "@BMAP_000:3:2,@D", 1, { empty, empty, empty } },
        { "@RECT_001", 0, { ".....ww.", ".....ww.", empty } },
        { "@HC", 0, { ".www....", "w...w...", ".www...." } },
        { "@BMAP_007", 0, { empty, empty, empty } },
    };
    for (const Case& c : cases) {
        VARE_PANEL* panel = WithHotspot(std::string("N,0,0,5,3,") + c.states);
        bool isThere = std::string_view(c.states) != "@BMAP_007";
        EXPECT_EQ(IBISdrawHotspotState(&panel->hotspots[0], panel, c.state), isThere) << c.states;
        EXPECT_EQ(Drawn(*panel, 8, 3), c.rows) << c.states << " " << c.state;
    }
    VARE_PANEL* panel = WithHotspot("N,0,0,5,3,@BMAP_000");
    IBISshowHotspot("TOP", "H", true);
    EXPECT_EQ(Drawn(*panel, 8, 1), Rows { empty });
}

TEST_F(Highlights, TheOutlineTellsWhatAPressDoes)
{
    struct Case {
        int style;
        Rows rows;
    };
    const Case cases[] = {
        { 0, { "yyyyyyyy", "y......y", "y......y", "y......y", "yyyyyyyy" } },
        { 3, { "yyyyyyyy", "y...y..y", "y.yyyy.y", "y...y..y", "yyyyyyyy" } },
        { 4, { "yyyyyyyy", "y......y", "y.yyyy.y", "y......y", "yyyyyyyy" } },
        { 7, { "..yyyy..", ".y....y.", "y......y", ".y....y.", "..yyyy.." } },
        { 17, { "........", "........", "........", "........", "........" } },
    };
    for (const Case& c : cases) {
        VARE_PANEL* panel
            = WithHotspot("H2N,0,0,8,5,@N,@HSTYLE:" + std::to_string(c.style) + ",@N,0,0,8,5,0,0,YELLOW,1");
        HighlightHotspot(panel->hotspots[0], *panel, true);
        EXPECT_EQ(Drawn(*panel, 8, 5), c.rows) << c.style;
        HighlightHotspot(panel->hotspots[0], *panel, false);
        EXPECT_EQ(Drawn(*panel, 8, 5)[0], "........") << c.style;
    }
}

TEST_F(Highlights, SomeStylesChangeThePictureInstead)
{
    const char* otherGroup = "H2N,0,0,5,3,@BMAP_000,@N,@N,@BMAP_001,@HSTYLE:11,@N,0,1";
    const char* onlyThen = "H2N,0,0,5,3,@BMAP_000,@HSTYLE:16";
    for (const char* fields : { otherGroup, onlyThen }) {
        VARE_PANEL* panel = WithHotspot(fields);
        VARE_HOTSPOT& hotspot = panel->hotspots[0];
        std::string seen = Drawn(*panel, 2, 1)[0];
        for (bool on : { true, false }) {
            HighlightHotspot(hotspot, *panel, on);
            seen += " " + Drawn(*panel, 2, 1)[0];
        }
        EXPECT_EQ(seen, fields == otherGroup ? "rr bb rr" : ".. rr ..");
    }
    VARE_PANEL* panel = WithHotspot(otherGroup);
    panel->hotspots[0].isLocked = true;
    HighlightHotspot(panel->hotspots[0], *panel, true);
    EXPECT_EQ(Drawn(*panel, 2, 1), Rows { "rr" });

    panel = WithHotspot(otherGroup);
    HighlightHotspot(panel->hotspots[0], *panel, true);
    panel->hotspots[0].isLocked = true;
    HighlightHotspot(panel->hotspots[0], *panel, false);
    EXPECT_EQ(Drawn(*panel, 2, 1), Rows { "rr" }) << "locked while the pointer was on it";
}

TEST_F(Highlights, TextsFitTheirOutline)
{
    for (SIZE size : { SIZE { 30, 12 }, SIZE { 12, 9 }, SIZE { 3, 3 } }) {
        Sheet sheet(size.cx + 4, size.cy + 4);
        SetTextColor(sheet.dc, RGB(255, 255, 255));
        SetBkMode(sheet.dc, TRANSPARENT);
        IBISdrawFittedText(sheet.dc, "PUSH", { 2, 2, 2 + size.cx, 2 + size.cy });
        Rows rows = sheet.Rows();
        EXPECT_NE(rows, Rows(sheet.height, std::string(sheet.width, '.'))) << "nothing is drawn";
        for (int y = 0; y < sheet.height; y++) {
            for (int x = 0; x < sheet.width; x++) {
                bool isInside = x >= 2 && x < 2 + size.cx && y >= 2 && y < 2 + size.cy;
                EXPECT_TRUE(isInside || rows[y][x] == '.') << size.cx << ": " << x << ", " << y;
            }
        }
    }
}

class Hover : public PanelTest {
protected:
    Hover()
    {
        Layer::StopClock();
        Write("one.ibs",
            "@QXVIBISv1.0\n@VARE:@RECT_001:@HOTS_006\n@RECT_000:RED,RED,0,0,100,80\n"
            "@HOTS_000:{0}:N,0,0,100,80,@D\n"
            "@HOTS_001:{1}:H1N,0,0,20,20,@D\n"
            "@HOTS_002:{2}:H2N,10,10,20,20,@D\n"
            "@HOTS_003:{3}:H3N,50,10,20,20,@D\n"
            "@HOTS_004:{4}:H4N,0,0,20,20,@D\n"
            "@HOTS_005:{5}:H5N,0,0,20,20,@D\n");
        Load("@VARE:@RECT_001:@VARE_001\n@RECT_000:RED,RED,0,0,800,600\n@VARE_000:one.ibs,{ONE}0,0,100,80\n");
        SetInputDevices(1);
        panel = panelSystem.root->subPanels[0].get();
        panel->isVisible = true;
        panel->window = own;
    }
    ~Hover() override { panel->window = nullptr; }

    // The names of all that are marked.
    std::string Move(HWND window, int x, int y)
    {
        IBIShoverPanels(panelSystem.root, window, x, y);
        std::string marked;
        for (const VARE_HOTSPOT& hotspot : panel->hotspots)
            marked += hotspot.isHighlighted ? hotspot.name : "";
        return marked;
    }

    // Nobody draws here: any two different handles will do.
    const HWND own = reinterpret_cast<HWND>(0x7001), other = reinterpret_cast<HWND>(0x7002);
    VARE_PANEL* panel;
};

TEST_F(Hover, MarksComeAndGoWithThePointer)
{
    struct Case {
        bool isInPanel;
        int x, y, milliseconds; // spent there before the next move
        const char* marked;
    };
    const Case cases[] = {
        { false, 15, 15, 0, "1" },
        { true, 15, 15, 0, "1245" },
        { true, 10, 15, 0, "145" }, // the edge doesn't count
        { true, 60, 20, 2000, "1345" },
        { true, 80, 70, 1500, "1345" }, // 3 stays three seconds from when it came
        { true, 80, 70, 0, "145" },
        { false, 80, 70, 2900, "15" }, // 5 stays three seconds from when the pointer left
        { false, 80, 70, 200, "15" },
        { false, 80, 70, 0, "1" },
    };
    for (const Case& c : cases) {
        EXPECT_EQ(Move(c.isInPanel ? own : other, c.x, c.y), c.marked) << c.x << " " << c.milliseconds;
        Layer::Advance(c.milliseconds);
    }
    panel->hotspots[1].hasNoHighlight = true;
    EXPECT_EQ(Move(own, 15, 15), "245");
}

TEST_F(Hover, AHeldHotspotKeepsTheMarkOverIt)
{
    EXPECT_EQ(Move(own, 15, 15), "1245");
    IBISprocessMouse(1, 0, 15, 15, panelSystem.root, own, 0); // holds the one that covers the panel
    EXPECT_EQ(Move(other, 15, 15), "1245");
    IBISprocessMouse(2, 0, 15, 15, panelSystem.root, other, 0);
    EXPECT_EQ(Move(other, 15, 15), "15");
}
