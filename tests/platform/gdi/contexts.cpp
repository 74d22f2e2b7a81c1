// Handles, states, clip regions and copies.
#include <gtest/gtest.h>

#include <thread>

#include "tests/platform/gdi/sheet.h"

TEST(Handles, FailQuietlyWhenStale)
{
    HPEN pen = CreatePen(PS_SOLID, 1, red);
    EXPECT_TRUE(DeleteObject(pen));
    HPEN next = CreatePen(PS_SOLID, 1, blue); // takes the free place
    Sheet sheet(2, 2);
    EXPECT_EQ(SelectObject(sheet, pen), nullptr);
    EXPECT_EQ(GetLastError(), DWORD(ERROR_INVALID_HANDLE));
    EXPECT_FALSE(DeleteObject(pen));
    DeleteObject(next);

    HDC dc = CreateCompatibleDC(nullptr);
    EXPECT_TRUE(DeleteDC(dc));
    HDC other = CreateCompatibleDC(nullptr);
    SetLastError(0);
    EXPECT_FALSE(DeleteDC(dc));
    EXPECT_FALSE(LineTo(dc, 1, 1));
    EXPECT_EQ(GetLastError(), DWORD(ERROR_INVALID_HANDLE));
    EXPECT_FALSE(BitBlt(sheet, 0, 0, 1, 1, dc, 0, 0, SRCCOPY));
    DeleteDC(other);
    EXPECT_FALSE(DeleteDC(reinterpret_cast<HDC>(intptr_t { -1 })));
}

TEST(Handles, KeepASelectedObjectAliveThatIsDeleted)
{
    Sheet sheet(3, 1);
    HPEN pen = CreatePen(PS_SOLID, 1, red);
    SelectObject(sheet, pen);
    EXPECT_TRUE(DeleteObject(pen));
    LineTo(sheet, 2, 0);
    EXPECT_EQ(sheet.Show(), "rr.\n");
    EXPECT_TRUE(DeleteObject(GetStockObject(BLACK_PEN))); // stock objects stay
    EXPECT_NE(SelectObject(sheet, GetStockObject(BLACK_PEN)), nullptr);
}

TEST(Contexts, RestoreWhatTheySaved)
{
    Sheet sheet(4, 4);
    SetTextColor(sheet, red);
    SetViewportOrgEx(sheet, 1, 1, nullptr);
    int saved = SaveDC(sheet);
    SetTextColor(sheet, blue);
    SetViewportOrgEx(sheet, 3, 3, nullptr);
    IntersectClipRect(sheet, 0, 0, 1, 1);
    SaveDC(sheet);
    EXPECT_TRUE(RestoreDC(sheet, saved));
    EXPECT_FALSE(RestoreDC(sheet, 2)); // went with the first
    EXPECT_EQ(GetTextColor(sheet), red);
    SetPixel(sheet, 0, 0, white);
    SetViewportOrgEx(sheet, 0, 0, nullptr);
    EXPECT_EQ(GetPixel(sheet, 1, 1), white);
}

TEST(Clipping, TheBoxOfNothingIsAllZero)
{
    Sheet sheet(8, 4);
    SetViewportOrgEx(sheet, 3, 2, nullptr);
    IntersectClipRect(sheet, 0, 0, 0, 0);
    RECT box = { 1, 1, 2, 2 };
    EXPECT_EQ(GetClipBox(sheet, &box), NULLREGION);
    const RECT nothing = {};
    EXPECT_TRUE(EqualRect(&box, &nothing)) << box.left << "," << box.top;
}

TEST(Clipping, CopiesTheRegionInDeviceCoordinates)
{
    Sheet sheet(8, 4);
    HRGN region = CreateRectRgn(0, 0, 8, 4), hole = CreateRectRgn(2, 1, 6, 3);
    CombineRgn(region, region, hole, RGN_DIFF);
    SetViewportOrgEx(sheet, 1, 0, nullptr);
    EXPECT_EQ(SelectClipRgn(sheet, region), COMPLEXREGION);
    CombineRgn(region, hole, hole, RGN_COPY); // changes nothing any more
    RECT all = { -1, 0, 7, 4 };
    FillRect(sheet, &all, HBRUSH(GetStockObject(WHITE_BRUSH)));
    RECT box;
    EXPECT_EQ(GetClipBox(sheet, &box), COMPLEXREGION);
    EXPECT_EQ(box.left, -1); // in logical coordinates
    SelectClipRgn(sheet, nullptr);
    SetViewportOrgEx(sheet, 0, 0, nullptr);
    EXPECT_EQ(sheet.Show(),
        "########\n"
        "##....##\n"
        "##....##\n"
        "########\n");
    DeleteObject(region);
    DeleteObject(hole);
}

TEST(Clipping, CombinesRegions)
{
    HRGN left = CreateRectRgn(0, 0, 4, 2), right = CreateRectRgn(2, 0, 6, 2),
         result = CreateRectRgn(0, 0, 0, 0);
    struct {
        int mode, complexity, boxes;
        const char* shape;
    } cases[] = {
        { RGN_AND, SIMPLEREGION, 1, "..##..\n" },
        { RGN_OR, SIMPLEREGION, 1, "######\n" },
        { RGN_XOR, COMPLEXREGION, 2, "##..##\n" },
        { RGN_DIFF, SIMPLEREGION, 1, "##....\n" },
        { RGN_COPY, SIMPLEREGION, 1, "####..\n" },
    };
    for (auto [mode, complexity, boxes, shape] : cases) {
        EXPECT_EQ(CombineRgn(result, left, right, mode), complexity) << mode;
        Sheet sheet(6, 1);
        SelectClipRgn(sheet, result);
        PatBlt(sheet, 0, 0, 6, 1, WHITENESS);
        SelectClipRgn(sheet, nullptr);
        EXPECT_EQ(sheet.Show(), shape) << mode;
        DWORD size = GetRegionData(result, 0, nullptr);
        EXPECT_EQ(size, sizeof(RGNDATAHEADER) + size_t(boxes) * sizeof(RECT)) << mode;
    }
    EXPECT_EQ(CombineRgn(result, left, HRGN(GetStockObject(WHITE_PEN)), RGN_OR), ERROR_REGION);
    for (HRGN region : { left, right, result })
        DeleteObject(region);
}

TEST(Copies, FollowTheOperation)
{
    struct {
        DWORD code;
        const char* result; // of source .#.# on target ..##, brush red
    } cases[] = {
        { SRCCOPY, ".#.#\n" },
        { SRCPAINT, ".###\n" },
        { SRCAND, "...#\n" },
        { SRCINVERT, ".##.\n" },
        { NOTSRCCOPY, "#.#.\n" },
        { MERGEPAINT, "#.##\n" },
        { MERGECOPY, ".r.r\n" },
        { PATCOPY, "rrrr\n" },
        { PATINVERT, "rr??\n" },
        { DSTINVERT, "##..\n" },
        { BLACKNESS, "....\n" },
        { WHITENESS, "####\n" },
    };
    for (auto [code, result] : cases) {
        Sheet source(4, 1), target(4, 1);
        for (int x : { 1, 3 })
            SetPixel(source, x, 0, white);
        for (int x : { 2, 3 })
            SetPixel(target, x, 0, white);
        Selected brush(target, CreateSolidBrush(red));
        EXPECT_TRUE(BitBlt(target, 0, 0, 4, 1, source, 0, 0, code));
        EXPECT_EQ(target.Show(), result) << std::hex << code;
    }
}

TEST(Copies, MovePartsOfOnePicture)
{
    for (int dx : { -2, 0, 2 }) {
        for (int dy : { -1, 0, 1 }) {
            Sheet sheet(12, 8);
            for (int i = 0; i < 12 * 8; i++)
                SetPixel(sheet, i % 12, i / 12, COLORREF(i * 1001));
            BitBlt(sheet, 2 + dx, 1 + dy, 8, 6, sheet, 2, 1, SRCCOPY);
            for (int i = 0; i < 8 * 6; i++) {
                int x = 2 + i % 8, y = 1 + i / 8;
                ASSERT_EQ(GetPixel(sheet, x + dx, y + dy), COLORREF((y * 12 + x) * 1001)) << dx << " " << dy;
            }
        }
    }
}

TEST(Copies, TurnTwoColorsIntoTextAndBackColor)
{
    Sheet mono(4, 1, 1), colors(4, 1), back(4, 1, 1);
    SetPixel(mono, 1, 0, white);
    SetPixel(mono, 2, 0, white);
    SetTextColor(colors, red);
    SetBkColor(colors, green);
    BitBlt(colors, 0, 0, 4, 1, mono, 0, 0, SRCCOPY);
    EXPECT_EQ(colors.Show(), "rggr\n");
    // The other way the source's back colour becomes white, all others black.
    SetPixel(colors, 3, 0, blue);
    BitBlt(back, 0, 0, 4, 1, colors, 0, 0, SRCCOPY);
    EXPECT_EQ(back.Show(), ".##.\n");
}

TEST(Copies, StretchByTheirMode)
{
    Sheet source(4, 1);
    for (int x : { 1, 2, 3 })
        SetPixel(source, x, 0, white);
    struct {
        int mode, width;
        const char* result;
    } cases[] = {
        { COLORONCOLOR, 2, ".#......\n" },
        { BLACKONWHITE, 2, ".#......\n" },
        { WHITEONBLACK, 2, "##......\n" },
        { HALFTONE, 2, "?#......\n" },
        { HALFTONE, 3, "?##.....\n" },
        { COLORONCOLOR, 8, "..######\n" },
        { BLACKONWHITE, -8, "######..\n" },
    };
    for (auto [mode, width, result] : cases) {
        Sheet target(8, 1);
        SetStretchBltMode(target, mode);
        StretchBlt(target, width < 0 ? 7 : 0, 0, width, 1, source, 0, 0, 4, 1, SRCCOPY);
        EXPECT_EQ(target.Show(), result) << mode << " " << width;
    }
}

// Run with the thread checker this shows that a surface has one user at a time.
TEST(Surfaces, HaveASizeThatIsPossible)
{
    for (SIZE size : { SIZE { 0, 5 }, { 5, -1 }, { INT32_MAX, INT32_MAX } })
        EXPECT_FALSE(CreateBitmap(size.cx, size.cy, 1, 32, nullptr)) << size.cx << " " << size.cy;
}

TEST(Surfaces, ServeSeveralThreads)
{
    Sheet sheet(64, 64);
    std::vector<std::thread> threads;
    for (int number = 0; number < 4; number++) {
        threads.emplace_back([&sheet, number] {
            HDC dc = CreateCompatibleDC(nullptr);
            SelectObject(dc, sheet.bitmap);
            Selected brush(dc, CreateSolidBrush(RGB(0, 0, 100 + number)));
            for (int i = 0; i < 300; i++) {
                Ellipse(dc, 0, 0, 64, 64);
                BitBlt(dc, 1, 1, 40, 40, sheet, 3, 3, SRCCOPY);
            }
            DeleteDC(dc);
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_GE(GetBValue(GetPixel(sheet, 32, 32)), 100);
}

TEST(Rects, KeepTheirRules)
{
    RECT a = { 0, 0, 10, 10 }, b = { 5, -5, 15, 20 }, c = { 2, 2, 4, 4 }, empty = { 5, 5, 5, 9 }, result;
    EXPECT_TRUE(IntersectRect(&result, &a, &b));
    EXPECT_TRUE(result.left == 5 && result.top == 0 && result.right == 10 && result.bottom == 10);
    EXPECT_FALSE(IntersectRect(&result, &a, &empty));
    EXPECT_EQ(result.bottom, 0);
    UnionRect(&result, &empty, &c);
    EXPECT_TRUE(EqualRect(&result, &c));
    EXPECT_FALSE(PtInRect(&a, { 10, 5 }));
}
