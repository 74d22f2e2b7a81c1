#include "tools/panelart/keys.h"

#include "tools/panelart/materials.h"

#include <stdexcept>

struct Face {
    enum Lamp { none, dark, lit };

    std::string legend;
    Lamp lamp = none;
    bool glows = false;
    double size = lettering;
};

enum Look { released, pressed, held };

static void DrawLegend(Canvas& canvas, const Face& face, double x, double y, Color color)
{
    size_t bar = face.legend.find('|');
    if (bar == std::string::npos)
        return canvas.Text(face.legend, x, y, face.size, color);
    double apart = face.size / 2 + 0.5;
    canvas.Text(face.legend.substr(0, bar), x, y - apart, face.size, color);
    canvas.Text(face.legend.substr(bar + 1), x, y + apart, face.size, color);
}

static void DrawKey(Canvas& canvas, const Box& box, const Face& face, Look look)
{
    DrawCap(canvas, box, 5, look == pressed, look == held ? 0.7 : 1);
    double drop = look == pressed ? 0.5 : 0, y = box.MiddleY() + drop;
    if (face.lamp != Face::none) {
        canvas.Fill(
            { box.MiddleX() - 9, box.y + 6 + drop, 18, 3 }, 1.5, face.lamp == Face::lit ? amber : Gray(0.10));
        y += 4;
    }
    Color ink = face.glows ? amber : look == held ? unlit : engraved;
    DrawLegend(canvas, face, box.MiddleX(), y, ink.Faded(look == held ? 0.45 : 1));
}

static std::string States(Sketch& panel, const Box& box, const std::vector<Face>& faces)
{
    std::string states;
    for (const Face& face : faces) {
        for (Look look : { released, pressed, held }) {
            std::string picture
                = panel.Picture(box, [=](Canvas& canvas) { DrawKey(canvas, box, face, look); });
            states += (states.empty() ? "" : ",") + picture + ":" + Corner(box, ':');
        }
    }
    return states;
}

static bool IsButtonsFlag(const std::string& word)
{
    return word == "lamp" || word == "large" || word == "repeat";
}

// The tip may be left out.
static std::string ButtonsTip(const Line& line)
{
    const bool hasTip = !IsButtonsFlag(line.Label(1));
    for (size_t i = hasTip ? 2 : 1; i < line.rest.size(); i++) {
        if (!IsButtonsFlag(line.rest[i]))
            throw std::runtime_error("behind its legend and tip a button has lamp, large or repeat, and not '"
                + line.rest[i] + "'");
    }
    return hasTip ? line.Label(1) : "";
}

void AddButton(Sketch& panel, const Line& line)
{
    double size = line.Has("large") ? 18 : lettering;
    std::vector<Face> faces { { .legend = line.Label(), .size = size } };
    if (line.Has("lamp"))
        faces = { { line.Label(), Face::dark, false, size }, { line.Label(), Face::lit, false, size } };
    panel.Hotspot(line.name, line.place, ButtonsTip(line), States(panel, line.place, faces),
        line.Has("repeat") ? repeats : "N");
}

static Face ReadFace(const std::string& word)
{
    if (word.starts_with('*'))
        return { .legend = word.substr(1), .glows = true };
    if (word.starts_with('-') || word.starts_with('+'))
        return { .legend = word.substr(1), .lamp = word[0] == '+' ? Face::lit : Face::dark };
    return { .legend = word };
}

void AddFaces(Sketch& panel, const Line& line)
{
    std::vector<Face> faces;
    for (size_t i = 1; i < line.rest.size(); i++)
        faces.push_back(ReadFace(line.rest[i]));
    if (faces.empty())
        throw std::runtime_error("a key needs a face");
    panel.Hotspot(line.name, line.place, line.Label(), States(panel, line.place, faces));
}

// The program never holds these keys, so they have no picture for that.
void AddKeyRow(Sketch& panel, const Line& line)
{
    // By the numbers of their hotspots, as in entrydialogs.cpp; the gaps are keys without a character.
    constexpr std::string_view characters = "QWERTYUIOPASDFGHJKLZXCVBNM0123456789_     .-";
    constexpr double gap = 5;
    Box box = line.place;
    for (char character : line.name) {
        size_t number = characters.find(character);
        if (number == characters.npos || character == ' ')
            throw std::runtime_error(std::string("the keyboard has no key ") + character);
        Face face { .legend = { character }, .size = 15 };
        std::string states;
        for (Look look : { released, pressed }) {
            states += panel.Picture(box, [=](Canvas& canvas) { DrawKey(canvas, box, face, look); }) + ":"
                + Corner(box, ':') + ",";
        }
        panel.Hotspot("TBKEY" + std::to_string(number), box, "", states + "@N");
        box.x += box.w + gap;
    }
}

// The selected tab is of one piece with the page below it.
void AddTab(Sketch& panel, const Line& line)
{
    const Box& box = line.place;
    std::string states;
    for (bool isSelected : { true, false }) { // MarkTab shows the first look for the selected one
        states += "," + panel.Picture(box, [=](Canvas& canvas) {
            canvas.Fill({ box.x, box.y, box.w, box.h + 10 }, 6, isSelected ? plate : unitTop);
            if (isSelected)
                canvas.Fill({ box.x + 10, box.y, box.w - 20, 2.5 }, 1, amber);
            canvas.Text(
                line.Label(1), box.MiddleX(), box.MiddleY() + 1, remarks, isSelected ? backlit : quiet);
        });
    }
    panel.Record("@ELEM",
        "{" + line.Label() + "}:" + (line.Has("selected") ? "N," : "I1N,") + Corner(box, ',') + states);
    panel.Hotspot(line.name, box);
}

using DrawMark = void (*)(Canvas& canvas, const Box& mark, bool isOn);

static void AddMarked(Sketch& panel, const Line& line, DrawMark drawMark)
{
    constexpr double size = 20;
    const Box& box = line.place;
    const Box mark { box.x, box.MiddleY() - size / 2, size, size };
    std::string states;
    for (bool isOn : { false, true }) {
        states += "," + panel.Picture(box, [=](Canvas& canvas) {
            drawMark(canvas, mark, isOn);
            canvas.TextFrom(line.Label(), mark.Right() + 8, mark.MiddleY(), labels, engraved);
        });
    }
    states += "," + panel.Picture(box, [](Canvas&) {}); // a state without a picture would keep the last one
    const std::string& element = line.Label(1).empty() ? line.name : line.Label(1);
    panel.Record("@ELEM", "{" + element + "}:N," + Corner(box, ',') + states);
    panel.Hotspot(line.name, box);
}

void AddCheck(Sketch& panel, const Line& line)
{
    AddMarked(panel, line, [](Canvas& canvas, const Box& mark, bool isOn) {
        DrawRecess(canvas, mark, 4, Gray(0.05));
        canvas.Frame(mark, 4, quiet.Faded(0.6));
        if (!isOn)
            return;
        canvas.Line(mark.x + 4.5, mark.y + 10, mark.x + 9.2, mark.y + 14.7, amber, 2.4);
        canvas.Line(mark.x + 8, mark.y + 14.7, mark.x + 15.5, mark.y + 5.5, amber, 2.4);
    });
}

void AddChoice(Sketch& panel, const Line& line)
{
    AddMarked(panel, line, [](Canvas& canvas, const Box& mark, bool isOn) {
        canvas.Circle(mark.MiddleX(), mark.MiddleY(), mark.w / 2 - 0.5, quiet.Faded(0.6));
        canvas.Circle(mark.MiddleX(), mark.MiddleY(), mark.w / 2 - 1.5, Gray(0.05));
        if (isOn)
            canvas.Circle(mark.MiddleX(), mark.MiddleY(), 4.5, amber);
    });
}

void AddNamePlate(Sketch& panel, const Line& line)
{
    panel.Art([=](Canvas& canvas) {
        const Box& box = line.place;
        canvas.Text(line.Label(), box.MiddleX(), box.MiddleY(), labels, engraved.Faded(0.75));
    });
    panel.Hotspot(line.name, line.place);
}

void AddLamp(Sketch& panel, const Line& line)
{
    if (!line.Label(1).empty() && line.Label(1) != "red" && line.Label(1) != "green")
        throw std::runtime_error("a lamp is green, or red, and not '" + line.Label(1) + "'");
    const Box& box = line.place;
    const Color light = line.Has("red") ? red : green;
    const Color glow { light.red / 5, light.green / 5, light.blue / 5 };
    std::string states;
    for (bool lit : { false, true }) {
        states += "," + panel.Picture(box, [=](Canvas& canvas) {
            DrawRecess(canvas, box, 4, lit ? glow : Gray(0.05));
            canvas.Text(line.Label(), box.MiddleX(), box.MiddleY(), lettering, lit ? light : Gray(0.24));
        });
    }
    panel.Record("@ELEM", "{" + line.name + "}:N," + Corner(box, ',') + states);
}

void AddLight(Sketch& panel, const Line& line)
{
    const Box& box = line.place;
    std::string unseen = panel.Picture(box, [](Canvas&) {});
    std::string lit = panel.Picture(
        box, [=](Canvas& canvas) { canvas.Circle(box.MiddleX(), box.MiddleY(), box.w / 2 - 1, green); });
    panel.Record("@ELEM", "{" + line.name + "}:N," + Corner(box, ',') + "," + unseen + "," + lit);
}
