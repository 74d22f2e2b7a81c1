// The exact pixels of lines and shapes.
#include <gtest/gtest.h>

#include "tests/platform/gdi/sheet.h"

TEST(Lines, LeaveOutTheirLastPixel)
{
    Sheet sheet(6, 4);
    Selected pen(sheet, CreatePen(PS_SOLID, 1, white));
    MoveToEx(sheet, 0, 0, nullptr);
    LineTo(sheet, 4, 0);
    MoveToEx(sheet, 4, 2, nullptr);
    LineTo(sheet, 0, 2);
    EXPECT_EQ(sheet.Show(),
        "####..\n"
        "......\n"
        ".####.\n"
        "......\n");
}

TEST(Lines, TakeTheUpperOrLeftPixelInTheMiddleWhateverTheirDirection)
{
    const char* flat = "##.......\n"
                       "..##.....\n"
                       "....##...\n"
                       "......##.\n"
                       "........#\n";
    Sheet down(9, 5), up(9, 5), steep(5, 9);
    for (HDC dc : { HDC(down), HDC(up), HDC(steep) })
        SelectObject(dc, GetStockObject(WHITE_PEN));
    MoveToEx(down, 0, 0, nullptr);
    LineTo(down, 8, 4);
    SetPixel(down, 8, 4, white);
    MoveToEx(up, 8, 4, nullptr);
    LineTo(up, 0, 0);
    SetPixel(up, 0, 0, white);
    MoveToEx(steep, 4, 8, nullptr);
    LineTo(steep, 0, 0);
    EXPECT_EQ(down.Show(), flat);
    EXPECT_EQ(up.Show(), flat);
    EXPECT_EQ(GetPixel(steep, 0, 1), white);
    EXPECT_EQ(GetPixel(steep, 1, 1), 0u);
}

// A line that is cut by the clip region must show the same pixels as the whole one.
TEST(Lines, KeepTheirPixelsWhenClipped)
{
    for (POINT end :
        { POINT { 39, 17 }, POINT { 3, 36 }, POINT { 38, 0 }, POINT { 0, 39 }, POINT { 20, 39 } }) {
        Sheet whole(40, 40), parts(40, 40);
        for (HDC dc : { HDC(whole), HDC(parts) }) {
            SelectObject(dc, GetStockObject(WHITE_PEN));
            SetROP2(dc, R2_XORPEN);
        }
        auto draw = [end](HDC dc) {
            MoveToEx(dc, 19, 21, nullptr);
            LineTo(dc, end.x, end.y);
            LineTo(dc, 5 - end.x, 70 - 2 * end.y);
        };
        draw(whole);
        HRGN tiles = CreateRectRgn(0, 0, 0, 0), other = CreateRectRgn(0, 0, 0, 0);
        for (int i = 0; i < 64; i++) {
            HRGN tile = CreateRectRgn(i % 8 * 5, i / 8 * 5, i % 8 * 5 + 5, i / 8 * 5 + 5);
            HRGN into = (i + i / 8) % 2 ? tiles : other;
            CombineRgn(into, into, tile, RGN_OR);
            DeleteObject(tile);
        }
        for (HRGN region : { tiles, other }) {
            SelectClipRgn(parts, region);
            draw(parts);
            DeleteObject(region);
        }
        SelectClipRgn(parts, nullptr);
        EXPECT_EQ(parts.Show(), whole.Show()) << "to " << end.x << ", " << end.y;
    }
}

TEST(Lines, ToAFarCornerLookLikeThoseToANearOne)
{
    auto draw = [](int width, int reach) {
        Sheet sheet(40, 8);
        LOGBRUSH color = { BS_SOLID, white };
        DWORD dashes[] = { 4, 4 };
        Selected pen(sheet, ExtCreatePen(PS_GEOMETRIC | PS_USERSTYLE, width, &color, 2, dashes));
        POINT corners[] = { { -reach, 1 }, { reach, 1 }, { reach, 5 }, { -reach, 5 } };
        Polyline(sheet, corners, 2);
        Polyline(sheet, corners + 2, 2);
        return sheet.Show();
    };
    for (int width : { 1, 2 }) {
        EXPECT_NE(draw(width, 64).find('#'), std::string::npos);
        EXPECT_EQ(draw(width, 800'000), draw(width, 64));
        EXPECT_EQ(draw(width, 2'000'000'000), draw(width, 64));
    }
}

TEST(Lines, RunDashesOverTheirCorners)
{
    Sheet sheet(8, 7);
    LOGBRUSH color = { BS_SOLID, white };
    DWORD dashes[] = { 3, 2 };
    Selected pen(sheet, ExtCreatePen(PS_USERSTYLE, 1, &color, 2, dashes));
    SetBkMode(sheet, TRANSPARENT);
    POINT corners[] = { { 0, 0 }, { 7, 0 }, { 7, 6 } };
    Polyline(sheet, corners, 3);
    SetBkMode(sheet, OPAQUE);
    SetBkColor(sheet, blue);
    POINT below[] = { { 0, 6 }, { 6, 6 } };
    Polyline(sheet, below, 2);
    EXPECT_EQ(sheet.Show(),
        "###..###\n"
        "........\n"
        "........\n"
        ".......#\n"
        ".......#\n"
        ".......#\n"
        "###bb#..\n");
}

TEST(Shapes, LeaveOutRightAndBottom)
{
    Sheet sheet(12, 5);
    SelectObject(sheet, GetStockObject(NULL_PEN));
    POINT square[] = { { 1, 1 }, { 4, 1 }, { 4, 4 }, { 1, 4 } };
    Polygon(sheet, square, 4);
    SelectObject(sheet, GetStockObject(WHITE_PEN));
    Selected brush(sheet, CreateSolidBrush(red));
    Rectangle(sheet, 5, 0, 9, 4);
    RECT rect = { 10, 1, 12, 4 };
    FillRect(sheet, &rect, HBRUSH(GetStockObject(WHITE_BRUSH)));
    EXPECT_EQ(sheet.Show(),
        ".....####...\n"
        ".###.#rr#.##\n"
        ".###.#rr#.##\n"
        ".###.####.##\n"
        "............\n");
}

TEST(Shapes, FillSelfCrossingPolygonsByTheirMode)
{
    POINT star[] = { { 5, 0 }, { 8, 9 }, { 0, 3 }, { 10, 3 }, { 2, 9 } };
    Sheet drawn(11, 10);
    Polygon(drawn, star, 5);
    EXPECT_EQ(GetPixel(drawn, 5, 2), white);
    EXPECT_EQ(GetPixel(drawn, 5, 5), 0u);
    for (int mode : { ALTERNATE, WINDING }) {
        HRGN region = CreatePolygonRgn(star, 5, mode);
        Sheet sheet(11, 10);
        SelectClipRgn(sheet, region);
        PatBlt(sheet, 0, 0, 11, 10, WHITENESS);
        EXPECT_EQ(GetPixel(sheet, 5, 2), white);
        EXPECT_EQ(GetPixel(sheet, 5, 5), mode == WINDING ? white : CLR_INVALID);
        DeleteObject(region);
    }
}

TEST(Shapes, RestoreWhatAnExclusiveOrPenDrewTwice)
{
    POINT corners[] = { { 3, 15 }, { 15, 3 }, { 24, 24 }, { 6, 6 }, { 6, 20 } };
    for (int width : { 1, 2, 3, 7 }) {
        Sheet sheet(30, 30);
        std::string before = sheet.Show();
        Selected pen(sheet, CreatePen(PS_SOLID, width, white));
        SetROP2(sheet, R2_XORPEN);
        Polyline(sheet, corners, 5);
        std::string drawn = sheet.Show();
        // A corner that was hit twice would show as a hole.
        for (POINT corner : { corners[1], corners[2], corners[3] })
            EXPECT_EQ(GetPixel(sheet, corner.x, corner.y), white) << width;
        Polyline(sheet, corners, 5);
        EXPECT_NE(drawn, before);
        EXPECT_EQ(sheet.Show(), before) << width;
    }
}

TEST(Shapes, CentreWidePensOnTheLine)
{
    LOGBRUSH color = { BS_SOLID, white };
    Sheet sheet(10, 14);
    auto line = [&](DWORD width, DWORD ends, int y) {
        Selected pen(sheet, ExtCreatePen(PS_GEOMETRIC | ends, width, &color, 0, nullptr));
        MoveToEx(sheet, 3, y, nullptr);
        LineTo(sheet, 7, y);
    };
    line(2, PS_ENDCAP_FLAT, 2);
    line(3, PS_ENDCAP_FLAT, 6);
    line(3, PS_ENDCAP_SQUARE, 11);
    EXPECT_EQ(sheet.Show(),
        "..........\n"
        "...####...\n"
        "...####...\n"
        "..........\n"
        "..........\n"
        "...####...\n"
        "...####...\n"
        "...####...\n"
        "..........\n"
        "..........\n"
        "..#######.\n"
        "..#######.\n"
        "..#######.\n"
        "..........\n");
}

TEST(Shapes, DrawEllipsesThatTouchTheirBox)
{
    Sheet sheet(12, 10);
    SelectObject(sheet, GetStockObject(WHITE_PEN));
    Selected brush(sheet, CreateSolidBrush(blue));
    Ellipse(sheet, 1, 0, 11, 10);
    EXPECT_EQ(sheet.Show(),
        "....####....\n"
        "...#bbbb#...\n"
        "..#bbbbbb#..\n"
        ".#bbbbbbbb#.\n"
        ".#bbbbbbbb#.\n"
        ".#bbbbbbbb#.\n"
        ".#bbbbbbbb#.\n"
        "..#bbbbbb#..\n"
        "...#bbbb#...\n"
        "....####....\n");
}

TEST(Shapes, CloseEllipsesOfEverySize)
{
    for (int width = 1; width < 48; width += 3) {
        for (int height = 1; height < 48; height += 5) {
            Sheet sheet(width, height);
            SelectObject(sheet, GetStockObject(WHITE_PEN));
            Selected brush(sheet, CreateSolidBrush(blue));
            Ellipse(sheet, 0, 0, width, height);
            for (int y = 0; y < height; y++) {
                for (int x = 0; x < width; x++) {
                    COLORREF pixel = GetPixel(sheet, x, y);
                    ASSERT_EQ(pixel, GetPixel(sheet, width - 1 - x, y)) << width << "x" << height;
                    ASSERT_EQ(pixel, GetPixel(sheet, x, height - 1 - y)) << width << "x" << height;
                    bool touchesOutside = x == 0 || y == 0 || GetPixel(sheet, x - 1, y) == 0
                        || GetPixel(sheet, x, y - 1) == 0;
                    ASSERT_FALSE(pixel == blue && touchesOutside) << width << "x" << height;
                }
            }
            EXPECT_EQ(GetPixel(sheet, width / 2, 0), white) << width << "x" << height;
            EXPECT_EQ(GetPixel(sheet, 0, height / 2), white) << width << "x" << height;
            COLORREF middle = GetPixel(sheet, width / 2, height / 2);
            EXPECT_EQ(middle, width > 2 && height > 2 ? blue : white) << width << "x" << height;
        }
    }
}

TEST(Shapes, DrawArcsCounterClockwise)
{
    Sheet arc(11, 11), pie(11, 11);
    for (HDC dc : { HDC(arc), HDC(pie) })
        SelectObject(dc, GetStockObject(WHITE_PEN));
    Arc(arc, 0, 0, 11, 11, 10, 5, 5, 0); // from the right to the top
    EXPECT_EQ(GetPixel(arc, 9, 2), white);
    EXPECT_EQ(GetPixel(arc, 1, 2), 0u);
    EXPECT_EQ(GetPixel(arc, 9, 8), 0u);
    Selected brush(pie, CreateSolidBrush(green));
    Pie(pie, 0, 0, 11, 11, 5, 0, 10, 5); // from the top round to the right
    EXPECT_EQ(GetPixel(pie, 8, 3), 0u);
    EXPECT_EQ(GetPixel(pie, 2, 5), green);
    EXPECT_EQ(GetPixel(pie, 7, 8), green);
}

TEST(Shapes, StrokeAndFillAPathAtOnce)
{
    Sheet sheet(9, 6);
    SelectObject(sheet, GetStockObject(WHITE_PEN));
    Selected brush(sheet, CreateSolidBrush(red));
    BeginPath(sheet);
    MoveToEx(sheet, 1, 1, nullptr);
    LineTo(sheet, 7, 1);
    LineTo(sheet, 7, 4);
    LineTo(sheet, 1, 4);
    LineTo(sheet, 1, 1);
    EXPECT_EQ(GetPixel(sheet, 3, 1), 0u); // collected only
    EXPECT_FALSE(StrokeAndFillPath(sheet)); // it is still open
    EndPath(sheet);
    EXPECT_TRUE(StrokeAndFillPath(sheet));
    EXPECT_EQ(sheet.Show(),
        ".........\n"
        ".#######.\n"
        ".#rrrrr#.\n"
        ".#rrrrr#.\n"
        ".#######.\n"
        ".........\n");
    EXPECT_FALSE(StrokeAndFillPath(sheet)); // it is used up
}

TEST(Shapes, SurviveCoordinatesFarOutside)
{
    Sheet sheet(20, 20);
    SelectObject(sheet, GetStockObject(WHITE_PEN));
    MoveToEx(sheet, INT32_MIN, 5, nullptr);
    LineTo(sheet, INT32_MAX, 5);
    EXPECT_EQ(GetPixel(sheet, 0, 5), white);
    EXPECT_EQ(GetPixel(sheet, 19, 5), white);
    POINT corners[] = { { INT32_MIN, INT32_MIN }, { INT32_MAX, INT32_MIN }, { 10, 15 } };
    Selected brush(sheet, CreateSolidBrush(blue));
    Polygon(sheet, corners, 3);
    EXPECT_EQ(GetPixel(sheet, 10, 8), blue);
    Ellipse(sheet, -1000, -1000, 1000, 1000);
    EXPECT_EQ(GetPixel(sheet, 19, 19), blue);
}
