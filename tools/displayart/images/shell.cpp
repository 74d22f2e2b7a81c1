// The words on the keys and beside the knobs' hints.
#include "tools/displayart/images/images.h"

// A key stretches its caption's cell over the size that this text has in the regular font, plus a margin.
static Edges CaptionPlace(std::string_view measured, float margin)
{
    constexpr float size = 13, letterSpacing = 0.1f; // as in LabelKey::SetCaption and Font
    float width = 0;
    for (const uint8_t code : measured)
        width += glyphs::regular.boxes[code].right + letterSpacing;
    return Centred(width * size, glyphs::regular.boxes['A'].top * size + margin);
}

static void DrawCaptions(Canvas& canvas)
{
    const struct {
        Cell cell;
        const char* text;
        float margin;
        const char* measured = text;
    } captions[] = {
        { cells::navCaption, "Nav", 0 },
        { cells::bearingCaption, "Bearing", 3 },
        { cells::auxCaption, "Aux", 0 },
        { cells::hdgBugCaption, "Hdg Bug", 2 },
        { cells::altBugCaption, "Alt Bug", 2 },
        { cells::vsiBugCaption, "Vsi Bug", 2 },
        { cells::baroSetCaption, "Baro Set", 1 },
        { cells::dhSetCaption, "DH Set", 2, "Vsi Bug" },
        { cells::viewCaption, "View", 1 },
        { cells::viewCaption.Rows(cells::mapCaption.top - 15, cells::mapCaption.top - 2), "Map", 1, "View" },
    };
    for (const auto& [cell, text, margin, measured] : captions) {
        const Edges place = CaptionPlace(measured, margin);
        const Path ink
            = Lettering { Face::Regular, 9.2, Align::Centre, place.Width() - 2, 1.1 }.At(0, 0, text);
        canvas.On(cell, place).Fill(ink.Moved(0, -ink.Bounds().CentreY()));
    }
}

static void DrawSources(Canvas& canvas)
{
    const struct {
        Cell cell;
        const char* text;
        double widest = 42;
    } sources[] = {
        { cells::sourceGps1, "GPS 1" },
        { cells::sourceGps2, "GPS 2" },
        { cells::sourceGps, "GPS" },
        { cells::sourceVloc1, "VLOC 1" },
        { cells::sourceVloc2, "VLOC 2" },
        { cells::sourceVloc, "VLOC" },
        { cells::sourceOff, "OFF" },
        { cells::sourceAdf, "ADF" },
        { cells::sourceGpsH90, "GPS", 31 }, // these three share columns
        { cells::sourceDmeLeft, "DME L", 35 },
        { cells::sourceDmeRight, "DME R", 36 },
        { cells::sourceTacan, "TACAN" },
    };
    for (const auto& [cell, text, widest] : sources) {
        const Lettering lettering { Face::Regular, 10, Align::Centre, widest, 1.08 };
        canvas.InTexels(cell).Fill(lettering.At(cell.Width() / 2, cell.Height() < 13 ? 1 : 1.5, text));
    }
}

// A knob from the front, between an arrow for turning and one for pushing.
static void DrawKnob(Canvas& canvas)
{
    constexpr Point middle = { 0, 0 };
    Pen pen = canvas.On(cells::knob, Centred(30.4f, 17.6f));
    pen.Stroke(Circle(middle, 6.4), 1.6);
    pen.Fill(Circle(middle, 2.8));

    pen.Stroke(Arc(middle, 11.2, 160, 200), 1.3);
    for (const double side : { -1, 1 }) {
        pen.Fill(Polygon({ Polar(middle, 8.8, 180 + 17 * side), Polar(middle, 11.2, 180 + 42 * side),
            Polar(middle, 13.8, 180 + 17 * side) }));
    }
    pen.Fill(Polygon({ { 8.6, 0 }, { 13.4, 3.2 }, { 13.4, -3.2 } }));
}

static void DrawHints(Canvas& canvas)
{
    struct Hint {
        Cell cell;
        const char* text;
        double baseline = 4.6;
    };
    constexpr Lettering lettering { Face::Regular, 9.6, Align::Centre, 54, 1.05 };
    for (const auto& [cell, text, baseline] : std::initializer_list<Hint> { { cells::turnVsi, "VSI" },
             { cells::turnRange, "Range" }, { cells::turnCourse, "Course" }, { cells::turnHdg, "Hdg" },
             { cells::turnBaro, "Baro" }, { cells::turnAlt, "Alt" },
             { cells::turnDh, "DH", 3.1 } }) // its upper rows are another cell's too
        canvas.On(cell, { 0, 59, 0, 17 }).Fill(lettering.Aligned(Align::Right).At(56.5, baseline, text));

    for (const auto& [cell, text, baseline] :
        std::initializer_list<Hint> { { cells::pushTest, "Test" }, { cells::pushView, "View" },
            { cells::pushSyncCourse, "Sync" }, { cells::pushStd, "Std" }, { cells::pushSyncBug, "Sync" } })
        canvas.On(cell, { 0, 52, 0, 17 }).Fill(lettering.Aligned(Align::Left).At(2.5, baseline, text));
}

void DrawShellImage(Canvas& canvas)
{
    DrawCaptions(canvas);
    DrawSources(canvas);
    DrawKnob(canvas);
    DrawHints(canvas);
}
