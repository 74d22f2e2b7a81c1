#include "tools/panelart/fields.h"

#include "tools/panelart/materials.h"

#include <cmath>
#include <stdexcept>

// A negative height is that of the letters, a positive one that of the line.
static std::string Font(Sketch& panel, const std::string& face, double height, const char* weight = "BOLD")
{
    std::string fields = face + ",0," + std::to_string(std::lround(height)) + "," + weight + ",0,0";
    return "@FONT_" + Number(panel.Shared("@FONT", fields));
}

static std::string Ink(Sketch& panel, Color color)
{
    auto byte = [](double level) { return std::to_string(std::lround(level * 255)); };
    return "COLR_"
        + Number(panel.Shared("@COLR", byte(color.red) + "," + byte(color.green) + "," + byte(color.blue)));
}

static std::string NameAndPlace(const Line& line) { return "{" + line.name + "}:" + Place(line.place); }

static std::string Escaped(const std::string& text)
{
    std::string written;
    for (char character : text)
        written += character == ',' ? "\\<" : character == ':' ? "\\;" : std::string(1, character);
    return '"' + written + '"';
}

void AddText(Sketch& panel, const Line& line)
{
    constexpr double lineHeight = 15;
    const Box& box = line.place;
    const Box first { box.x, box.MiddleY() - lineHeight / 2, 0, 0 }, end { box.Right(), box.Bottom(), 0, 0 };
    std::string font = line.Has("light") ? Font(panel, "Arial", -11, "NORMAL")
                                         : Font(panel, "Arial", line.Has("small") ? -10 : -labels),
                ink = Ink(panel, line.Has("quiet") ? quiet : engraved);
    std::string clip = line.Has("cut") ? "," + Corner(box, ',') + "," + Corner(end, ',') : "";
    panel.Record("@TEXT",
        "{" + line.name + "}:" + Escaped(line.Label()) + "," + Corner(first, ',') + "," + font + "," + ink
            + clip);
}

static void Recess(Sketch& panel, const Box& place)
{
    panel.Art([=](Canvas& canvas) { DrawRecess(canvas, place.Inset(-2.5), 3, Gray(0.02)); });
}

void AddEdit(Sketch& panel, const Line& line)
{
    Recess(panel, line.place);
    std::string align = line.Has("center") ? ",CENTER," : ",";
    panel.Record("@EDIT", NameAndPlace(line) + align + Font(panel, "Arial", 22) + ",1,1");
}

void AddEntry(Sketch& panel, const Line& line)
{
    std::string align = line.Has("left") ? "," : ",RIGHT,";
    panel.Record("@EDIT",
        NameAndPlace(line) + align + Font(panel, "Arial", 20) + (line.Has("hidden") ? ",0,1" : ",1,1"));
    const std::string& first = line.Label();
    if (!first.empty() && first != "left" && first != "hidden")
        panel.Hotspot(first, line.place);
}

// Three looks: a row, the selected row, and one that only makes the rows higher.
static std::string ListLooks(Sketch& panel, const Line& line)
{
    if (line.Has("icons"))
        return ""; // without fonts the rows have room for large icons
    std::string row = Font(panel, "Courier New", 18), selected = row, height = row;
    if (line.Has("words")) {
        row = Font(panel, "Arial", 18, "NORMAL");
        selected = Font(panel, "Arial", 18);
        height = Font(panel, "Arial", 23);
    }
    return "," + row + ",WHITE, ," + selected + ",CYAN, ," + height + ",WHITE, ";
}

void AddList(Sketch& panel, const Line& line)
{
    Recess(panel, line.place);
    panel.Record("@LIST", NameAndPlace(line) + ",1,1" + ListLooks(panel, line));
}

void AddCombo(Sketch& panel, const Line& line) { panel.Record("@COMBOBOX", NameAndPlace(line) + ",1,1"); }

void AddListView(Sketch& panel, const Line& line)
{
    Recess(panel, line.place);
    panel.Record("@LISTVIEW", NameAndPlace(line) + ",1,1," + Font(panel, "Arial", -labels, "NORMAL"));
}

void AddTree(Sketch& panel, const Line& line)
{
    Recess(panel, line.place);
    panel.Record("@TREEVIEW",
        "{" + line.name + "}{WS_CHILD|WS_VISIBLE|WS_BORDER|TVS_SHOWSELALWAYS|TVS_DISABLEDRAGDROP}:"
            + Place(line.place) + "," + Font(panel, "Arial", 18, "NORMAL") + ",@IMAGELIST_000");
}

struct Icon {
    const char* name;
    Color color;
    int pointsTo; // degrees; -1 for a dot
};

static constexpr Icon icons[] = {
    { "closed", Gray(0.55), 0 },
    { "open", Gray(0.55), 90 },
    { "off", Gray(0.88), -1 },
    { "set", { 0.9, 0.1, 0.1 }, -1 },
    { "armed", amber, -1 },
};

static std::string IconPicture(Sketch& panel, const Box& box, const std::string& name, Color ground)
{
    const Icon* icon = std::ranges::find(icons, name, &Icon::name);
    if (icon == std::end(icons))
        throw std::runtime_error("there is no icon \"" + name + "\"");
    return panel.Picture(box, [=](Canvas& canvas) {
        double x = box.MiddleX(), y = box.MiddleY(), radius = box.w * 0.3;
        canvas.Fill(box.Inset(-1), 0, ground);
        if (icon->pointsTo >= 0)
            return canvas.Triangle(x, y, radius, icon->pointsTo, icon->color);
        canvas.Circle(x, y, radius, Gray(0.35));
        canvas.Circle(x, y, radius - 1, icon->color);
    });
}

void AddImageList(Sketch& panel, const Line& line)
{
    std::string pictures;
    for (const std::string& icon : line.rest)
        pictures += (pictures.empty() ? "" : ",")
            + IconPicture(panel, line.place, icon, Gray(1)); // a tree is white
    panel.Record("@IMAGELIST", "{" + line.name + "}:" + pictures);
}

void AddDrawObject(Sketch& panel, const Line& line)
{
    panel.Record(
        "@DRAWOBJECT", "{" + line.name + "}:" + IconPicture(panel, line.place, line.Label(), Gray(0)));
}
