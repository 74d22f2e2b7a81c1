#include "tools/panelart/parts.h"

#include "kest/components/nav/angles.h"
#include "tools/panelart/fields.h"
#include "tools/panelart/keys.h"
#include "tools/panelart/materials.h"

#include <cmath>
#include <stdexcept>

static void AddPlate(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) { canvas.Fill(line.place, 0, plate); });
}

static void AddUnit(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        DrawUnit(canvas, line.place);
        canvas.Text(line.Label(), line.place.MiddleX(), line.place.y + 18, lettering, engraved.Faded(0.75));
    });
}

// The dark glass, which the display's own picture covers.
static void AddScreen(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) { DrawGlass(canvas, line.place); });
    panel.Record("@DRAWREGION", "{" + line.name + "}:" + Place(line.place));
}

// The four looks of a lamp key: released, pressed, released and lit, pressed and lit.
static std::string LampStates(Sketch& panel, const Box& place, void (*draw)(Canvas&, const Box&, bool, Color))
{
    std::string states;
    for (int state = 0; state < 4; state++) {
        bool pressed = state & 1;
        Color legend = state & 2 ? backlit : unlit;
        states += "," + panel.Picture(place, [=](Canvas& canvas) { draw(canvas, place, pressed, legend); });
    }
    return states;
}

static void AddLineKey(Sketch& panel, const Line& line)
{
    std::string states
        = LampStates(panel, line.place, [](Canvas& canvas, const Box& box, bool pressed, Color legend) {
              DrawCap(canvas, box, 5, pressed);
              double y = box.MiddleY() + (pressed ? 0.5 : 0);
              canvas.Fill({ box.MiddleX() - 8, y - 1.5, 16, 3 }, 1.5, legend);
          });
    panel.Record("@ELEM", "{" + line.name + "_PB}:N," + Corner(line.place, ',') + states);
    panel.Hotspot(line.name + "_HS", line.place);
}

static void DrawKnob(Canvas& canvas, const Box& box, bool pressed, Color legend)
{
    double x = box.MiddleX(), y = box.MiddleY(), radius = box.w / 2 - 3;
    canvas.Circle(x, y + 2, radius + 1, Gray(0, 0.55));
    canvas.Circle(x, y, radius, Gray(0.30), Gray(0.10));
    for (int degrees = 0; degrees < 360; degrees += 10) { // the grip
        double dx = Cos(degrees), dy = Sin(degrees);
        canvas.Line(x + dx * radius * 0.84, y + dy * radius * 0.84, x + dx * radius, y + dy * radius,
            Gray(0.02, 0.75), 1.6);
    }
    double cap = radius * (pressed ? 0.70 : 0.74);
    canvas.Circle(x, y, cap + 1.5, Gray(0.02));
    if (pressed)
        canvas.Circle(x, y, cap, Gray(0.17), Gray(0.27));
    else
        canvas.Circle(x, y, cap, Gray(0.36), Gray(0.19));
    canvas.Arc(x, y, cap - 1, 200, 340, Gray(1, pressed ? 0.05 : 0.20), 1);
    canvas.Text("PUSH", x, y, 9.5, legend);
}

enum Turn { left = -1, right = 1 };

// Beside the knob, where its own pictures don't cover it.
static void DrawArrowHead(Canvas& canvas, const Box& box, Turn turn, Color color)
{
    double radius = box.w / 2 + 7, degrees = turn == left ? 196 : 344;
    canvas.Triangle(box.MiddleX() + radius * Cos(degrees), box.MiddleY() + radius * Sin(degrees), 5,
        degrees - (turn == left ? 90 : 270), color);
}

// The cap of the knob pushes; the ring around it and the arrows turn it. The arrow lights up meanwhile.
static void AddKnob(Sketch& panel, const Line& line)
{
    const Box& box = line.place;
    panel.Art([=](Canvas& canvas) {
        double x = box.MiddleX(), y = box.MiddleY(), radius = box.w / 2 + 7;
        canvas.Arc(x, y, radius, 200, 250, engraved.Faded(0.8), 1.6);
        canvas.Arc(x, y, radius, 290, 340, engraved.Faded(0.8), 1.6);
        DrawArrowHead(canvas, box, left, engraved);
        DrawArrowHead(canvas, box, right, engraved);
        canvas.Text(line.Label(), x, box.Bottom() + 13, lettering, engraved);
    });
    panel.Record("@ELEM", "{" + line.name + "}:N," + Corner(box, ',') + LampStates(panel, box, DrawKnob));
    panel.Hotspot(line.name + "_HS", box.Inset(std::round(box.w * 0.18)), line.Label(1));

    constexpr double arrows = 16; // how far they reach out
    for (Turn turn : { left, right }) {
        Box half = box.Inset(-arrows);
        half.w /= 2;
        half.x += turn == right ? half.w : 0;
        std::string turning
            = panel.Picture(half, [=](Canvas& canvas) { DrawArrowHead(canvas, box, turn, amber); });
        panel.Hotspot(line.name + (turn == left ? "_L_HS" : "_R_HS"), half,
            turn == left ? "Turn left" : "Turn right", "@N," + turning + ":" + Corner(half, ':') + ",@N",
            repeats); // @N: no picture but while it is pressed
    }
}

static void DrawSun(Canvas& canvas, double x, double y, double radius, Color color)
{
    canvas.Circle(x, y, radius, color);
    for (int degrees = 0; degrees < 360; degrees += 45) {
        double dx = Cos(degrees), dy = Sin(degrees);
        canvas.Line(x + dx * (radius + 1.8), y + dy * (radius + 1.8), x + dx * (radius + 4),
            y + dy * (radius + 4), color, 1.4);
    }
}

// One rocker for brightness: not lit, lit, pressed on its bright side, pressed on its dim side.
static void AddRocker(Sketch& panel, const Line& line)
{
    const Box box = line.place, dim { box.x, box.y, box.w / 2, box.h },
              bright { box.MiddleX(), box.y, box.w / 2, box.h };
    std::string states;
    for (int state = 0; state < 4; state++)
        states += "," + panel.Picture(box, [=](Canvas& canvas) {
            Color legend = state ? backlit : unlit;
            DrawCap(canvas, box, 7, false);
            if (state > 1)
                canvas.Fill((state == 2 ? bright : dim).Inset(2), 5, Gray(0, 0.45), Gray(0, 0.15));
            canvas.Line(box.MiddleX(), box.y + 5, box.MiddleX(), box.Bottom() - 5, Gray(0, 0.5), 1.2);
            DrawSun(canvas, dim.MiddleX(), box.MiddleY(), 2, legend);
            DrawSun(canvas, bright.MiddleX(), box.MiddleY(), 4, legend);
        });
    panel.Record("@ELEM", "{" + line.name + "}:N," + Corner(box, ',') + states);
    panel.Hotspot("Bright_HS", bright, "Brighter");
    panel.Hotspot("Dim_HS", dim, "Dimmer");
}

// An upright track from 100 at its top to 0 at its bottom. The slider draws the thumb; the program moves its
// hotspot along with it. The labels are the hotspot's name, its tip, and the numbers at the long marks. Those
// become texts that the program can change: "NAME_0" is the highest.
static void AddSlider(Sketch& panel, const Line& line)
{
    constexpr double thumbWidth = 50, thumbHeight = 20;
    const Box& box = line.place;
    const Box thumb { box.MiddleX() - thumbWidth / 2, box.y, thumbWidth, thumbHeight };
    constexpr int firstNumber = 2; // among the labels
    int numbers = 2; // at least
    while (!line.Label(firstNumber + numbers).empty())
        numbers++;
    panel.Art([=](Canvas& canvas) {
        double x = box.MiddleX();
        constexpr int longEvery = 2;
        const int marks = (numbers - 1) * longEvery;
        for (int mark = 0; mark <= marks; mark++) {
            bool isLong = mark % longEvery == 0;
            double y = box.y + thumbHeight / 2 + (box.h - thumbHeight) * mark / marks,
                   length = isLong ? 10 : 5;
            canvas.Line(x - 26 - length, y, x - 26, y, engraved.Faded(0.7), 1.2);
            canvas.Line(x + 26, y, x + 26 + length, y, engraved.Faded(0.7), 1.2);
        }
        DrawRecess(canvas, { x - 4, box.y, 8, box.h }, 4, Gray(0.03));
    });
    for (int number = 0; number < numbers; number++) {
        const double y = box.y + thumbHeight / 2 + (box.h - thumbHeight) * number / (numbers - 1);
        AddText(panel,
            { "text", line.name + "_" + std::to_string(number), { box.MiddleX() - 62, y - 7, 24, 15 },
                { line.Label(firstNumber + number), "small" } });
    }
    std::string picture = panel.Picture(thumb, [=](Canvas& canvas) {
        DrawCap(canvas, thumb, 4, false);
        canvas.Line(thumb.x + 6, thumb.MiddleY(), thumb.Right() - 6, thumb.MiddleY(), engraved, 2);
    });
    panel.Record("@SLDR",
        "{" + line.name + "}:VN," + Corner(box, ',') + "," + std::to_string(std::lround(box.h - thumbHeight))
            + ",100.0,0.0,@N," + picture + "," + std::to_string(std::lround(thumb.x - box.x)) + ",0");
    panel.Hotspot(line.Label(), thumb, line.Label(1));
}

static void AddLabel(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        canvas.Text(line.name, line.place.MiddleX(), line.place.MiddleY(), line.place.h, engraved);
    });
}

// A label under a display, field or key. The layout editor's thumbnails show it, to tell panels apart.
static void AddCovered(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        canvas.Text(line.name, line.place.MiddleX(), line.place.MiddleY(), line.place.h, Gray(0.4));
    });
}

// A thin painted frame around controls that belong together, its title set into the upper line.
static void AddGroup(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        const Box& box = line.place;
        canvas.Frame(box, 8, engraved.Faded(0.35), 1.2);
        double half = canvas.TextWidth(line.name, lettering + 1) / 2 + 8;
        canvas.Fill({ box.MiddleX() - half, box.y - 4, 2 * half, 9 }, 0, plate);
        canvas.Text(line.name, box.MiddleX(), box.y, lettering + 1, engraved);
    });
}

// A remark in quiet lettering, from the left edge of its place.
static void AddNote(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        canvas.TextFrom(line.name, line.place.x, line.place.MiddleY(), remarks, quiet);
    });
}

// The ground of a pop-up: a plate with a light edge and a title bar.
static void AddSheet(Sketch& panel, const Line& line)
{
    constexpr double titleHeight = 35;
    panel.Art([=](Canvas& canvas) {
        const Box& box = line.place;
        canvas.Fill(box, 0, plate);
        canvas.Fill({ box.x, box.y, box.w, titleHeight }, 0, unitTop);
        canvas.Frame(box, 0, Gray(0.45), 1.25);
        canvas.TextFrom(line.name, box.x + 20, box.y + titleHeight / 2, labels, engraved);
    });
}

// The dark ground of a row of tabs.
static void AddStrip(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) { canvas.Fill(line.place, 0, unitBottom); });
}

// A place that the program draws in.
static void AddRegion(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) { canvas.Fill(line.place, 0, Gray(0)); });
    panel.Record("@DRAWREGION", "{" + line.name + "}:" + Place(line.place));
}

struct PartKind {
    const char* key;
    void (*add)(Sketch&, const Line&);
};

static constexpr PartKind kinds[] = {
    { "plate", AddPlate },
    { "unit", AddUnit },
    { "screen", AddScreen },
    { "sheet", AddSheet },
    { "strip", AddStrip },
    { "region", AddRegion },
    { "label", AddLabel },
    { "covered", AddCovered },
    { "note", AddNote },
    { "group", AddGroup },
    { "linekey", AddLineKey },
    { "knob", AddKnob },
    { "rocker", AddRocker },
    { "slider", AddSlider },
    { "button", AddButton },
    { "faces", AddFaces },
    { "keyrow", AddKeyRow },
    { "tab", AddTab },
    { "check", AddCheck },
    { "choice", AddChoice },
    { "nameplate", AddNamePlate },
    { "lamp", AddLamp },
    { "light", AddLight },
    { "text", AddText },
    { "edit", AddEdit },
    { "entry", AddEntry },
    { "list", AddList },
    { "combo", AddCombo },
    { "listview", AddListView },
    { "tree", AddTree },
    { "imagelist", AddImageList },
    { "drawobject", AddDrawObject },
};

void AddPart(Sketch& panel, const Line& line)
{
    for (const PartKind& kind : kinds) {
        if (line.key == kind.key)
            return kind.add(panel, line);
    }
    std::string known;
    for (const PartKind& kind : kinds)
        known += std::string(" ") + kind.key;
    throw std::runtime_error("there is no part \"" + line.key + "\"; the parts are" + known);
}
