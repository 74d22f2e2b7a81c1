#include "kest/vlx2/draw/regions.h"
#include "kest/vlx2/instruments/bitmaps.h"
#include "kest/vlx2/instruments/compassrose.h"
#include "kest/vlx2/instruments/datafields.h"
#include "kest/vlx2/instruments/scales.h"
#include "kest/vlx2/text/stroketext.h"
#include "tests/allocations.h"
#include "tests/kest/vlx2/checks/drawing.h"
#include "tests/temporaryfolder.h"

#include <layertest.h>
#include <openfile.h>

using Instruments = Drawing;
using Bitmaps = Drawing;

static auto Written(const char* text, double y = 100)
{
    return [=] { VLXtext({ 100, y }, vlxSizeM, 0, vlxCentre, vlxMiddle, text); };
}

// Lets one row of numerals through.
static void OpenWindow(double y)
{
    VLXrectRgn({ 0, y - 9, 200, y + 10 });
    VLXrgnStart();
}

TEST_F(Instruments, CountersReadTheirValue)
{
    const struct {
        int mode;
        double value;
        const char* text;
        double y = 100;
    } cases[] = {
        { vlxTapeTwenties, 980, " 0980" },
        { vlxTapeTwenties, 1000, " 1000" },
        { vlxTapeTwenties, 1020, " 1020" },
        { vlxTapeTwenties, -40, " 0040" },
        { vlxTapeTwenties, 990, " 1000", 80 }, // half rolled
        { vlxTapeTens, 12340, "12340" },
        { vlxTapeUnits, 1234, " 1234" },
        { vlxTapeUnits, 1239.5, "   40", 80 },
    };
    for (const auto& one : cases) {
        const VLXtapeColumn column { vlxZeroShown, vlxSizeM, 22 };
        VLXtapeConfig config { one.mode, column, column, column, column, column, {}, 72, 3, whitePen };
        config.tenThousands.style = vlxZeroBlank;
        auto draw = [&] {
            OpenWindow(one.y);
            VLXscale_Tape(100, 100, &config, one.value, 0);
        };
        EXPECT_TRUE(Alike(draw, Written(one.text, one.y))) << one.value;
    }
}

TEST_F(Instruments, StripsMoveWithTheirValue)
{
    auto strip = [](VLXticksMode mode, double value, double y, double spacing = 22) {
        return [=] {
            OpenWindow(y);
            VLXscale_Ticks(100, 100, vlxSizeM, vlxCentre, vlxMiddle, mode, spacing, 60, value, '~', -1, 0);
        };
    };
    EXPECT_TRUE(Alike(strip(vlxTicksTens, 3, 60), Written("40", 60)));
    EXPECT_TRUE(Alike(strip(vlxTicksTwenties, 7, 120), Written("60", 120)));
    EXPECT_TRUE(Alike(strip(vlxTicksDigits, -9, 100), Written("1")));
    EXPECT_TRUE(Alike(strip(vlxTicksDigits, 20, 100), Written("~")));
    EXPECT_EQ(Lit(strip(vlxTicksDigits, 3, 100, -18)), 0);
}

TEST_F(Instruments, ScalesShowTheMarksInTheirRange)
{
    VLXscaleMark marks[] = { { .hasLabel = true,
        .labelSizeClass = vlxSizeM,
        .labelHorizontal = vlxCentre,
        .labelVertical = vlxMiddle,
        .labelText = "X" } };
    const struct {
        double heading, range, mark;
        bool isShown;
    } cases[] = { { 10, 60, 350, true }, { 10, 60, 60, false }, { 270, 240, 270, true },
        { 270, 240, 30, true }, { 270, 240, 31, false } };
    for (const auto& one : cases) {
        marks->value = one.mark;
        EXPECT_EQ(Lit([&] {
            VLXscale_Compass({ 100, 100 }, one.heading, 1, true, one.range, 0, marks, 1);
        }) > 0,
            one.isShown)
            << one.mark;
    }
    auto ladder = [&] { VLXscale_Pitch_Ladder({ 100, 100 }, 5, 0, 3, 1, 40, marks, 1); };
    marks->value = 350;
    EXPECT_TRUE(Alike(ladder, Written("X", 145)));
    marks->validity[1] = 0;
    EXPECT_EQ(Lit(ladder), 0);

    double rungs;
    int isInverted;
    EXPECT_TRUE(VLXscale_PitchRung(-100, 0, &rungs, &isInverted) == -16 && isInverted);
    EXPECT_EQ(VLXscale_PitchWrap(190), -10);
}

TEST_F(Instruments, RosesPutTheHeadingOnTop)
{
    auto top = [](const char* label, double x, double y) {
        return [=] {
            VLXline(100, 50, 100, 70);
            VLXstrokeText(x, y, 0.1, 0, label);
        };
    };
    // Without the short ticks on either side.
    auto rose = [](int style, double heading) {
        return [=] {
            VLXrectRgn({ 0, 0, 200, 49 });
            VLXrectRgn({ 100, 0, 101, 200 });
            VLXrectRgn({ 0, 62, 200, 200 });
            VLXrgnStart();
            VLXcompassRose({ style, 100, 150, 100, 10, whitePen, 20, 5, 0.1 }, heading);
        };
    };
    EXPECT_TRUE(Alike(rose(1, 90), top("E", 94.6, 70), 2));
    EXPECT_TRUE(Alike(rose(2, 10), top("01", 86.5, 78), 2));
    EXPECT_TRUE(Alike(rose(3, 0), top("0", 94.6, 70), 2));
    const int labelled = Lit(rose(5, 0));
    VLXsetCompassRoseLabels(false);
    EXPECT_LT(Lit(rose(5, 0)), labelled - 50);
}

TEST_F(Instruments, FieldsShowDashesInverseTextAndACursor)
{
    VLXdataText field { { .pen = whitePen } };
    const VLXdataTextLayout layout { .position = { 100, 100 },
        .dashPen = whitePen,
        .dashCount = 3,
        .sizeClass = vlxSizeM,
        .horizontal = vlxCentre,
        .vertical = vlxMiddle,
        .inversePen = redPen };
    auto draw = [&](bool force, const char* format = "%d") {
        return [&, force, format] { field.DrawInt(layout, {}, {}, {}, force, format); };
    };
    auto inverse = [] {
        VLXrectFill({ 76, 88, 124, 112 });
        VLXpenColor(redPen);
        Written("123")();
    };
    field.value = 123;
    field.SetMark(3);
    field.SetMark(50);
    EXPECT_TRUE(Alike(draw(true), Written("123"))) << "marks behind the text";
    for (int position : { 0, 1, 2 })
        field.SetMark(position);
    EXPECT_TRUE(Alike(draw(false), Written("123")));
    EXPECT_TRUE(Alike(draw(true), inverse));
    EXPECT_EQ(Lit(draw(false, "%500d")), 0) << "only blanks fit";
    field.isInverse = true;
    EXPECT_TRUE(Alike(draw(false), inverse));
    field.isInverse = false;
    field.showsDashes = field.isForcedOnly = true;
    EXPECT_TRUE(Alike(draw(true), Written("---")));
    EXPECT_EQ(Lit(draw(false)), 0);
}

// Marked characters stay where they stand, and their fill leaves the others alone.
TEST_F(Instruments, ACursorCoversOnlyItsOwnCharacters)
{
    const struct {
        VLXhorizontal horizontal;
        double angle = 0;
        bool isAlternate = false, isVertical = false;
    } cases[] = { { vlxLeft }, { vlxCentre }, { vlxRight }, { vlxLeft, 90 }, { vlxLeft, 0, true },
        { vlxRight, 0, true }, { vlxCentre, 0, false, true } };
    for (const auto& [horizontal, angle, isAlternate, isVertical] : cases) {
        VLXdataText field { { .pen = whitePen } };
        field.value = 8888;
        const VLXdataTextLayout layout { .position = { 100, 100 },
            .angle = angle,
            .isAlternate = isAlternate,
            .isVertical = isVertical,
            .sizeClass = vlxSizeXL,
            .horizontal = horizontal,
            .vertical = vlxMiddle,
            .inversePen = redPen };
        auto draw = [&] { return Picture([&] { field.DrawInt(layout, {}, {}, {}, true, "%d"); }); };
        const Pixels plain = draw();
        for (int position = 0; position < 4; position++) {
            field.SetMark(position);
            const Pixels marked = draw();
            field.ClearMarks();
            std::vector<VLXpoint> cursor;
            int moved = 0;
            for (int i = 0; i < side * side; i++) {
                if (marked[i] != plain[i])
                    cursor.push_back({ double(i % side), double(i / side) });
                moved += marked[i] == 0xFF0000 && !plain[i];
            }
            ASSERT_GT(cursor.size(), 100u);
            const VLXrect fill = VLXboundsOf(cursor.data(), int(cursor.size()));
            int wiped = 0;
            for (int i = 0; i < side * side; i++)
                wiped += plain[i] && marked[i] == plain[i]
                    && VLXrectHolds(fill, { double(i % side), double(i / side) });
            EXPECT_EQ(moved, 0) << position << " at " << angle << isAlternate << isVertical;
            EXPECT_EQ(wiped, 0) << position << " at " << angle << isAlternate << isVertical;
        }
    }
}

TEST_F(Bitmaps, SayWhyTheyCannotBeLoaded)
{
    const TemporaryFolder folder;
    const std::string path = folder + "/sky.bmp", whole = MakeBitmapFile(8);
    auto load = [&](const std::string& file) {
        VLXaddBitmap(file.c_str(), 10, 99);
        const auto boxes = Layer::TakeShownBoxes();
        return boxes.empty() ? "" : boxes[0].text;
    };
    auto draw = [&] { VLXdrawBitmapSized(path.c_str(), 5, 5, 2, 1); };
    EXPECT_EQ(load(""), "No Filename Specified");
    EXPECT_EQ(load(path), "Unable to open the file " + path + ". The file does not exist.");
    ReplaceWholeFile(path, whole);
    EXPECT_EQ(load(path), "");
    EXPECT_EQ(Lit(draw), 20 * 32);
    EXPECT_EQ(Lit([&] { VLXdrawBitmapSized(path.c_str(), 5, 5, 0, 1); }), 0);
    ReplaceWholeFile(path, whole.substr(0, 500));
    EXPECT_EQ(load(path), "Cannot Fill Memory for the bitmap data.");
    EXPECT_EQ(Lit(draw), 0);
}

TEST_F(Bitmaps, MayHave32BitsAndBeginWithTheirUpperRow)
{
    const TemporaryFolder folder;
    auto show = [&](const std::string& name, const std::string& content) {
        ReplaceWholeFile(folder + name, content);
        VLXaddBitmap((folder + name).c_str(), 0, 0);
        return Picture([&] { VLXdrawBitmapScaled((folder + name).c_str(), 0, 0); });
    };
    const Pixels upright = show("/24.bmp", MakeBitmapFile(24));
    std::string topDown = MakeBitmapFile(32);
    EXPECT_EQ(Differences(show("/32.bmp", topDown), upright), 0);
    const int32_t height = -32;
    topDown.replace(22, sizeof height, reinterpret_cast<const char*>(&height), sizeof height);
    const Pixels turned = show("/down.bmp", topDown);
    for (int y = 0; y < 32; y++)
        EXPECT_TRUE(std::equal(&turned[y * side], &turned[y * side + 48], &upright[(31 - y) * side])) << y;
}

TEST_F(Bitmaps, OfTheRadarReachToTheSides)
{
    const VLXbackEndTable& table = VLXcurrentTable();
    const std::vector<BYTE> samples(512, 1);
    const BYTE colors[32] = { 0, 0, 0, 0, 255 };
    const VLXpoint centre { 100, 100 };
    auto show = [&] { table.wxDisplay(&centre, 100, 0, 0.5, colors); };
    table.wxAddScan(90.5, 20, samples.data());
    EXPECT_EQ(Lit(show), 0);
    table.wxAddScanToView("sheet", 80, 20, samples.data());
    EXPECT_NEAR(Lit(show), M_PI * 100 * 100 / 18, 100);
    EXPECT_EQ(Picture(show)[98 * side + 190], 0x7F0000u);
    table.wxClearMap();
    EXPECT_EQ(Lit(show), 0);
}

TEST_F(Bitmaps, OfAViewAreShownTurned)
{
    const struct {
        int angle, x, y;
    } cases[] = { { 90, 18, 3 }, { 180, 36, 18 }, { 270, 1, 36 } };
    for (const auto& [angle, x, y] : cases) {
        VLXcreateView(sheet.window, "turned", 0, 0, 40, 20, 0);
        VLXrotateView("turned", angle);
        VLXpenColor(redPen);
        VLXrectFill({ 3, 1, 4, 2 });
        EXPECT_EQ(sheet.Show()[y * side + x], 0xFF0000u) << angle;
    }
}

// Pens and brushes would count too.
TEST(Gallery, AllocatesNothingAfterTheFirstFrame)
{
    for (BackEnd backEnd : { withGDI, withGL }) {
        Sheet sheet(backEnd);
        const VLXObjectLibrary& library = SampleLibrary(sheet);
        size_t before = 0;
        for (int frame = 0; frame < 2; frame++) {
            before = allocations;
            sheet.Begin();
            DrawFlightFrame(library);
            VLXdrawView();
        }
        EXPECT_EQ(allocations, before);
    }
}

TEST(Gallery, LooksTheSameFromCallLists)
{
    for (const auto& page : pages) {
        Pixels pictures[2];
        for (BackEnd backEnd : { withGDI, withGL }) {
            Sheet sheet(backEnd);
            page.draw(sheet);
            if (page.draw == DrawObjectsPage) { // without those that are turned or scaled
                VLXpenColor(blackPen);
                VLXrectFill({ 0, 125, 890, 420 });
            }
            pictures[backEnd] = sheet.Show();
        }
        EXPECT_GT(Differences(pictures[0], Pixels(pictures[0].size())), 20'000) << page.name;
        EXPECT_LT(Differences(pictures[0], pictures[1]), 200) << page.name;
        EXPECT_TRUE(Layer::TakeShownBoxes().empty());
    }
}
