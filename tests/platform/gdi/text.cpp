// Measures of texts decide the layout of panels and dialogs, so they are pinned.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

#include "tests/platform/gdi/sheet.h"

static HFONT MakeFont(const char* face, int height, int weight = FW_NORMAL, int width = 0, int escapement = 0)
{
    return CreateFontA(height, width, escapement, 0, weight, 0, 0, 0, 0, 0, 0, 0, 0, face);
}

static TEXTMETRICA Metrics(HFONT font)
{
    Sheet sheet(1, 1);
    Selected selected(sheet, font);
    TEXTMETRICA metrics;
    GetTextMetricsA(sheet, &metrics);
    return metrics;
}

static SIZE Extent(HDC dc, const char* text)
{
    SIZE size = {};
    GetTextExtentPoint32A(dc, text, int(strlen(text)), &size);
    return size;
}

TEST(Fonts, MeasureByCellOrByLetterHeight)
{
    struct {
        const char* face;
        int height, cell, ascent;
    } cases[] = {
        { "Arial", 16, 16, 13 },
        { "Arial", -16, 18, 14 },
        { "MS Shell Dlg", -11, 13, 10 },
        { "Verdana", 20, 20, 16 },
        { "Courier New", -12, 14, 10 },
        { "no such face", 24, 24, 19 },
    };
    for (auto [face, height, cell, ascent] : cases) {
        TEXTMETRICA metrics = Metrics(MakeFont(face, height));
        EXPECT_EQ(metrics.tmHeight, cell) << face << height;
        EXPECT_EQ(metrics.tmAscent, ascent) << face << height;
        EXPECT_EQ(metrics.tmAscent + metrics.tmDescent, metrics.tmHeight) << face << height;
    }
}

// The size of every dialog follows from these.
TEST(Fonts, GiveDialogsTheirBaseUnits)
{
    Sheet sheet(1, 1);
    SelectObject(sheet, GetStockObject(DEFAULT_GUI_FONT));
    SIZE size = Extent(sheet, "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz");
    EXPECT_EQ((size.cx / 26 + 1) / 2, 6);
    EXPECT_EQ(size.cy, 13);
    TEXTMETRICA metrics;
    GetTextMetricsA(sheet, &metrics);
    EXPECT_EQ(metrics.tmAveCharWidth, 6);
}

TEST(Fonts, StretchToAGivenWidth)
{
    Sheet sheet(1, 1);
    int natural, wide;
    {
        Selected font(sheet, MakeFont("Arial", 20));
        natural = Extent(sheet, "Heading").cx;
    }
    {
        Selected font(sheet, MakeFont("Arial", 20, FW_NORMAL, 20));
        wide = Extent(sheet, "Heading").cx;
    }
    EXPECT_NEAR(double(wide) / natural, 2, 0.2);
}

TEST(Texts, AreAliasedInBitmapsUnlessAskedOtherwise)
{
    auto greys = [](DWORD quality) {
        Sheet sheet(60, 20);
        Selected font(sheet, CreateFontA(18, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, quality, 0, "Times New Roman"));
        SetTextColor(sheet, white);
        SetBkMode(sheet, TRANSPARENT);
        TextOutA(sheet, 2, 1, "Sample", 6);
        std::string picture = sheet.Show();
        EXPECT_NE(picture.find('#'), std::string::npos);
        return std::ranges::count(picture, '?');
    };
    EXPECT_EQ(greys(DEFAULT_QUALITY), 0);
    EXPECT_GT(greys(ANTIALIASED_QUALITY), 20);
}

TEST(Texts, AlignToTheirPoint)
{
    struct {
        UINT align;
        int left, top;
    } cases[] = { { TA_LEFT | TA_TOP, 50, 20 }, { TA_RIGHT | TA_TOP, 40, 20 },
        { TA_CENTER | TA_BASELINE, 45, 7 }, { TA_LEFT | TA_BOTTOM, 50, 4 } };
    for (auto [align, left, top] : cases) {
        Sheet sheet(100, 40);
        Selected font(sheet, MakeFont("Arial", 16));
        SetBkColor(sheet, blue);
        SetTextColor(sheet, blue); // only the letter's cell counts here
        SetTextAlign(sheet, align);
        INT width = 10;
        ExtTextOutA(sheet, 50, 20, 0, nullptr, "I", 1, &width);
        EXPECT_EQ(GetPixel(sheet, left, top), blue) << align;
        EXPECT_EQ(GetPixel(sheet, left - 1, top), 0u) << align;
        EXPECT_EQ(GetPixel(sheet, left, top - 1), 0u) << align;
        EXPECT_EQ(GetPixel(sheet, left + 9, top + 15), blue) << align;
        EXPECT_EQ(GetPixel(sheet, left + 10, top + 16), 0u) << align;
    }
}

// The dark pixels' bounds.
static RECT Ink(const Sheet& sheet)
{
    RECT bounds = { sheet.width, sheet.height, 0, 0 };
    for (int i = 0; i < sheet.width * sheet.height; i++) {
        int x = i % sheet.width, y = i / sheet.width;
        RECT pixel = { x, y, x + 1, y + 1 };
        if (GetPixel(sheet, x, y) == white)
            UnionRect(&bounds, &bounds, &pixel);
    }
    return bounds;
}

TEST(Texts, TurnCounterClockwise)
{
    Sheet sheet(60, 60);
    Selected font(sheet, MakeFont("Arial", 16, FW_BOLD, 0, 900));
    SetTextColor(sheet, white);
    SetBkMode(sheet, TRANSPARENT);
    TextOutA(sheet, 20, 50, "HHH", 3);
    RECT ink = Ink(sheet);
    EXPECT_GE(ink.left, 20);
    EXPECT_LE(ink.right, 36);
    EXPECT_LE(ink.bottom, 50);
    EXPECT_LT(ink.top, 25); // upwards from its start
}

TEST(DrawText, LaysOutLines)
{
    Sheet sheet(200, 80);
    Selected font(sheet, MakeFont("Arial", 16));
    auto measure = [&](const char* text, int width, UINT format) {
        RECT rect = { 10, 10, 10 + width, 20 };
        int height = DrawTextA(sheet, text, -1, &rect, format | DT_CALCRECT);
        EXPECT_EQ(rect.bottom, 10 + height) << text;
        return SIZE { rect.right - rect.left, height };
    };
    int word = Extent(sheet, "flaps").cx, blank = Extent(sheet, " ").cx;
    struct {
        const char* text;
        int width;
        UINT format;
        int expectedWidth, lines;
    } cases[] = {
        { "flaps", 500, 0, word, 1 },
        { "flaps\nflaps\r\nflaps", 500, 0, word, 3 },
        { "flaps flaps", word + 3, DT_WORDBREAK, word, 2 },
        { "flaps flaps", 3, DT_WORDBREAK, word, 2 },
        { "flaps flaps", 3, 0, 2 * word + blank, 1 },
        { "flaps\nflaps", 500, DT_SINGLELINE, 2 * word, 1 },
        { "f&laps", 500, 0, word, 1 },
        { "f&laps", 500, DT_NOPREFIX, int(Extent(sheet, "f&laps").cx), 1 },
        { "", 500, 0, 0, 0 },
    };
    for (auto [text, width, format, expectedWidth, lines] : cases) {
        SIZE size = measure(text, width, format);
        EXPECT_EQ(size.cx, expectedWidth) << text << format;
        EXPECT_EQ(size.cy, 16 * lines) << text << format;
    }
    EXPECT_LE(measure("flaps flaps flaps", 2 * word, DT_SINGLELINE | DT_END_ELLIPSIS).cx, 2 * word);
}

TEST(DrawText, StaysInsideItsRectangle)
{
    Sheet sheet(80, 30);
    Selected font(sheet, MakeFont("Arial", 16, FW_BOLD));
    SetTextColor(sheet, white);
    SetBkMode(sheet, TRANSPARENT);
    RECT rect = { 20, 5, 50, 25 };
    DrawTextA(sheet, "HHHHHHHHHH", -1, &rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
    RECT ink = Ink(sheet);
    EXPECT_EQ(ink.left, 20);
    EXPECT_EQ(ink.right, 50);
    EXPECT_GT(ink.top, 7);
    EXPECT_LT(ink.bottom, 23);
}
