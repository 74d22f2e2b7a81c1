#include "kest/vlx2/text/stroketext.h"
#include "tests/kest/vlx2/gallery/sheet.h"

static void MarkPosition(const VLXpoint& at)
{
    VLXpenColor(redPen);
    VLXfillEllipse(at, { 2, 2 });
    VLXpenColor(whitePen);
}

static void DrawAlignments()
{
    Caption({ 460, 170 }, "ALIGNMENTS");
    for (const VLXvertical vertical : { vlxTop, vlxMiddle, vlxBottom }) {
        for (const VLXhorizontal horizontal : { vlxLeft, vlxCentre, vlxRight }) {
            const VLXpoint at { 470.0 + 190 * horizontal, 205.0 + 80 * vertical };
            VLXrect box;
            VLXtextBox(&box, vlxSizeM, 0, horizontal, vertical, "HDG 270");
            VLXpenColor(skyPen);
            VLXrectFrameOffset(at, box);
            MarkPosition(at);
            VLXtext(at, vlxSizeM, 0, horizontal, vertical, "HDG 270");
        }
    }
}

static void DrawStrokeText()
{
    Caption({ 560, 605 }, "STROKE TEXT");
    VLXpenColor(greenPen);
    VLXstrokeText(560, 630, 0.08, 0, "PLAIN 0 I @ #");
    VLXsetSlashedZero();
    VLXsetSerifI();
    VLXsetAtSign(0);
    VLXsetFilledHash(1);
    VLXstrokeText(780, 630, 0.08, 0, "OTHER 0 I @ #");
    VLXresetStrokeText();
    VLXsetLineWidth(3);
    VLXstrokeText(560, 680, 0.25, 0, "15c");
    VLXsetLineWidth(1);
    VLXsetTextScale(2, 1);
    VLXstrokeText(780, 720, 0.1, 20, "WIDE");
    VLXresetStrokeText();
}

void DrawTextPage(Sheet&)
{
    Caption({ 20, 16 }, "THE 72 GLYPHS");
    for (int glyph = 0; glyph < vlxGlyphCount; glyph++)
        VLXdrawSymbol(VLXglyphProgram(glyph), 24 + glyph % 24 * 41, 42 + glyph / 24 * 40, 0, 1.5);

    Caption({ 20, 170 }, "SIZES");
    for (int size = 0, y = 195; VLXisSizeClass(size); y += VLXgetFont(0)->GetHeight(size++) + 8)
        VLXtext({ 20, double(y) }, size, 0, vlxLeft, vlxTop,
            (std::string(vlxSizeNames[size]) + " ALT 4500").c_str());
    DrawAlignments();

    Caption({ 20, 430 }, "TURNED");
    for (int angle = 0; angle < 360; angle += 45)
        VLXtextAlternate({ 130, 520 }, vlxSizeS, angle, vlxLeft, vlxMiddle, "  VOR");
    Caption({ 300, 430 }, "VERTICAL");
    VLXtextVertical({ 300, 460 }, vlxSizeM, 0, vlxLeft, vlxTop, "FLAPS");
    VLXtextVerticalAlternate({ 380, 510 }, vlxSizeM, 20, vlxCentre, vlxMiddle, "TRIM");
    Caption({ 560, 430 }, "SEVERAL LINES");
    VLXtextLines({ 560, 460 }, vlxSizeM, vlxLeft, vlxTop, '|', 26, "GS 142|ETE 12:05||DTK 087'");
    VLXtextLinesAlternate(
        { 950, 460 }, vlxSizeM, vlxRight, vlxTop, '|', 26, "OAT -4c|WIND 230/15|{ 2.5 NM }");

    Caption({ 20, 605 }, "A FONT FROM A FILE");
    const int font = VLXloadFont("./round.fnt");
    VLXsetFontSize(font, vlxSizeXL, 28, 42, 9);
    VLXsetCurrentFont(font);
    VLXpenColor(cyanPen);
    VLXtext({ 20, 630 }, vlxSizeM, 0, vlxLeft, vlxTop, "LOCAL. ITALIC. [^p");
    VLXtext({ 20, 675 }, vlxSizeXL, 0, vlxLeft, vlxTop, "COIL TILT. [^p");
    DrawStrokeText();
}
