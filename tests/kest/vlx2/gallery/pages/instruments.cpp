#include "kest/vlx2/draw/regions.h"
#include "kest/vlx2/instruments/compassrose.h"
#include "kest/vlx2/instruments/datafields.h"
#include "kest/vlx2/instruments/scales.h"
#include "tests/kest/vlx2/gallery/sheet.h"

static const VLXGroup& Pieces(const VLXObjectLibrary& library, const char* group = nullptr)
{
    const VLXGroup* instruments = library.FindGroup("Instruments");
    return *(group ? instruments->FindGroup(group) : instruments);
}

static VLXscaleMark Mark(
    int value, const VLXCommandList* drawing, bool hasLabel, VLXpoint labelOffset, int label)
{
    return { .value = double(value),
        .hasLabel = hasLabel,
        .labelOffset = labelOffset,
        .labelHorizontal = vlxCentre,
        .labelVertical = vlxMiddle,
        .labelText = std::to_string(label),
        .pen = whitePen,
        .lineWidth = 1,
        .drawing = drawing };
}

template <typename Draw> static void InWindow(const VLXrect& window, Draw draw)
{
    VLXrectRgn(window);
    VLXrgnStart();
    draw();
    VLXrgnStop();
    VLXpenColor(greyPen);
    VLXrectFrame(window);
}

static void DrawAttitude(
    const VLXObjectLibrary& library, const VLXpoint& at, double pitch, double roll, double size)
{
    VLXscaleMark rungs[25];
    for (int i = 0, value = -60; value <= 60; value += 5) {
        const char* name = value % 10 ? "Short rung" : value < 0 ? "Dive rung" : "Long rung";
        rungs[i++] = Mark(value, Pieces(library, "Marks").FindObject(name), value && value % 10 == 0,
            { 52, 0 }, std::abs(value));
    }
    VLXscale_LadderOutline(at.x, at.y, pitch, roll, 3, 1, size, earthPen, skyPen);
    VLXscale_Pitch_Ladder(at, pitch, roll, 3, 1, 44, rungs, std::size(rungs));
    Pieces(library, "Pointers").DrawObject("Wings", at);
}

static void DrawHeading(const VLXObjectLibrary& library, const VLXpoint& at, double heading, double range)
{
    VLXscaleMark ticks[72];
    for (int i = 0; i < 72; i++)
        ticks[i] = Mark(5 * i, Pieces(library, "Marks").FindObject(i % 2 ? "Short tick" : "Long tick"),
            i % 6 == 0, { 0, -74 }, i / 2);
    VLXscale_Compass(at, heading, 1, true, range, 0, ticks, std::size(ticks));
    Pieces(library, "Pointers").DrawObject("Index", at - VLXpoint { 0, 102 });
}

static void DrawCounter(const VLXpoint& at, int mode, double value)
{
    static constexpr double block[]
        = { 2, 0, vlxPenRecord, 0, greenPen, 0, vlxFilledPolygonRecord, 0, 4, 0, -4, -7, 4, -7, 4, 7, -4, 7 };
    const VLXtapeColumn small { vlxZeroShown, vlxSizeS, 5 }, large { vlxZeroShown, vlxSizeM, 14 };
    VLXtapeConfig config { mode, small, small, large, large, large, block, 72, 3, whitePen };
    config.tenThousands.style = vlxZeroAsSymbol;
    VLXscale_Tape(at.x, at.y, &config, value, 0);
}

void DrawFlightFrame(const VLXObjectLibrary& library)
{
    DrawAttitude(library, { 512, 384 }, 5, 20, 700);
    DrawHeading(library, { 512, 640 }, 275, 360);
    VLXcompassRose({ 1, 200, 560, 150, 360, whitePen, 16, 8, 0.08 }, 275);
    DrawCounter({ 850, 384 }, vlxTapeTwenties, 4590);
}

static void DrawRoses()
{
    Caption({ 20, 245 }, "COMPASS ROSES 1 TO 7");
    for (int style = 1; style <= 7; style++) {
        const bool isFine = style == 2 || style == 6;
        const double x = style * 143 - 60, radius = isFine ? 180 : style == 4 || style == 5 ? 48 : 64;
        VLXcompassRose({ style, x, isFine ? 500.0 : 340, radius, isFine ? 40 : 360, whitePen,
                           style == 4 ? 4.0 : 8, 4, 0.05 },
            style * 12 - 12);
    }
}

static void DrawCounters()
{
    const double values[][6] = { { 0, 45, 995, 999.5, 1234, 10250 }, { 980, 990, 1000, 1010, 1020, 150 },
        { 7, 980, 999.5, 1234, 1239.5, 19999.5 } };
    Caption({ 20, 425 }, "COUNTERS: TENS / TWENTIES / UNITS");
    for (int mode : { vlxTapeTens, vlxTapeTwenties, vlxTapeUnits }) {
        for (VLXpoint at { 62, 490.0 + 66 * mode }; double value : values[mode]) {
            char text[20];
            snprintf(text, sizeof text, "%g", value);
            Caption(at - VLXpoint { 40, 38 }, text);
            InWindow(VLXrect { -42, -20, 42, 20 } + at, [&] { DrawCounter(at, mode, value); });
            at.x += 100;
        }
    }
    Caption({ 660, 425 }, "NUMERAL STRIPS");
    for (int strip = 0; strip < 6; strip++) {
        const VLXpoint at { 682.0 + 58 * strip, 545 };
        VLXpenColor(whitePen);
        InWindow(VLXrect { -22, -95, 22, 95 } + at, [&] {
            VLXscale_Ticks(at.x, at.y, vlxSizeM, vlxCentre, vlxMiddle, VLXticksMode(strip / 2), 12, 95,
                strip % 2 ? 9.5 : 3, strip % 2 ? '~' : 0, amberPen, 1);
        });
    }
}

static void DrawFields(const VLXGroup& boxes)
{
    Caption({ 20, 665 }, "DATA FIELDS: PLAIN / DASHES / INVERSE / CURSOR / HIGHLIGHT / KEY / STATE / SYMBOL");
    VLXdataTextLayout layout { .position = { -52, 720 },
        .dashCount = 5,
        .sizeClass = vlxSizeM,
        .horizontal = vlxCentre,
        .vertical = vlxMiddle };
    auto box = [&](const char* name) { return VLXdataBoxSpec { boxes.FindObject(name), layout.position }; };
    auto next = [&] {
        layout.position.x += 125;
        return VLXdataText { { .pen = greenPen, .highlightPen = cyanPen }, false, false, amberPen, {}, 12, 5,
            "123.45" };
    };
    next().DrawInt2(layout, {}, {}, {}, false, "%02d:%02d");
    VLXdataText field = next();
    field.showsDashes = true;
    field.DrawText(layout, {}, {}, {}, false);
    field = next();
    field.isInverse = true;
    field.DrawInt(layout, {}, {}, {}, false, "%d KT");
    field = next();
    field.SetMark(2);
    field.DrawText(layout, {}, {}, {}, true);
    field = next();
    field.isHighlighted = true;
    field.DrawText(layout, box("Halo"), {}, {}, false);
    const VLXdataKeyText sources[] = { { 11, "VOR" }, { 12, "GPS" } };
    next().DrawKey(layout, {}, {}, {}, false, 2, sources);
    field = next();
    field.state = field.isHighlighted = true;
    field.DrawText(layout, {}, box("Cross"), box("Box"), false);
    next();
    const VLXdataSymbol symbol { { .pen = pinkPen, .isHighlighted = true, .highlightPen = cyanPen }, 2 };
    symbol.Draw(box("Box"), box("Halo"), {}, {}, false, nullptr, 0, 0, 4, 4);
}

void DrawInstrumentsPage(Sheet& sheet)
{
    const VLXObjectLibrary& library = SampleLibrary(sheet);
    Caption({ 20, 10 }, "ATTITUDE: LEVEL / CLIMB RIGHT / DIVE LEFT");
    for (VLXpoint at { 105, 130 }; VLXpoint attitude : { VLXpoint { 0, 0 }, { 10, 25 }, { -15, -40 } }) {
        InWindow(VLXrect { -85, -95, 85, 95 } + at,
            [&] { DrawAttitude(library, at, attitude.x, attitude.y, 200); });
        at.x += 182;
    }
    Caption({ 580, 10 }, "HEADING 10 / 270 OVER 240'");
    DrawHeading(library, { 680, 140 }, 10, 360);
    DrawHeading(library, { 905, 140 }, 270, 240);
    DrawRoses();
    DrawCounters();
    DrawFields(Pieces(library));
}
