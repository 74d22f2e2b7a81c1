// panelart DESCRIPTION FOLDER: draws one panel's pictures and writes its panel file, named as the
// description.
//
// A description is a text of one part a line: KEY NAME X Y WIDTH HEIGHT [words or "labels"].
// Its first line is: panel NAME WIDTH HEIGHT [closing] ["what it is"]. '#' begins a comment. A closing panel
// closes those that it covers; the others only cover them. "include FILE X Y" takes the parts of a file in
// the same folder, moved by that much. "scale FACTOR" draws the pictures in one more size.
#include "tools/panelart/parts.h"
#include "tools/tables/table.h"

#include <cstdio>
#include <filesystem>
#include <optional>
#include <programtext.h>

using std::filesystem::path;

static void ReadParts(const path& description, double x, double y, std::optional<Sketch>& panel);

constexpr Range pixels { -10000, 10000 };

static void ReadHeading(Table& line, std::optional<Sketch>& panel)
{
    if (line.Word() != "panel")
        line.Fail("the first line is: panel NAME WIDTH HEIGHT");
    const std::string name = line.Word("a name");
    if (name.find_first_of("{}:,;.") != name.npos)
        line.Fail("a panel's name has none of {}:,;. unlike '" + name + "'");
    const int width = line.Integer("a width", { 1, 10000 });
    panel.emplace(name, width, line.Integer("a height", { 1, 10000 }));
    while (line.MoreWords()) {
        const std::string word = line.Quoted("a description");
        if (word == "closing" || word == "overlap") // overlapping is the default
            panel->overlaps = word == "overlap";
        else
            panel->description = word;
    }
}

static void ReadPart(Table& line, const path& folder, double x, double y, std::optional<Sketch>& panel)
{
    Line part {};
    part.key = line.Word();
    if (part.key == "scale")
        return panel->AddScale(line.Number("a scale", { 0.1, 4 }));
    part.name = line.Quoted("a part's name");
    part.place.x = line.Number("x", pixels);
    part.place.y = line.Number("y", pixels);
    part.place = part.place.Moved(x, y);
    if (part.key == "include")
        return ReadParts(folder / part.name, part.place.x, part.place.y, panel);
    part.place.w = line.Number("a width", { 0, 10000 });
    part.place.h = line.Number("a height", { 0, 10000 });
    while (line.MoreWords())
        part.rest.push_back(line.Quoted("a label"));
    AddPart(*panel, part);
}

static void ReadParts(const path& description, double x, double y, std::optional<Sketch>& panel)
{
    constexpr int deepest = 10; // a file that includes itself has no end
    static int depth = 0;
    if (depth > deepest)
        throw std::runtime_error(description.filename().string() + " includes itself");
    depth++;
    Table line(description, Table::Comments::WholeLines, Utf8Text);
    if (!panel && line.NextLine())
        ReadHeading(line, panel);
    line.ReadLines([&] {
        try {
            ReadPart(line, description.parent_path(), x, y, panel);
        } catch (const WrongLine&) {
            throw;
        } catch (const std::exception& error) {
            line.Fail(error.what());
        }
    });
    depth--;
}

static void DrawPanel(const path& description, const char* folder)
{
    std::optional<Sketch> panel;
    ReadParts(description, 0, 0, panel);
    if (!panel)
        throw WrongLine(description.string() + ": the description is empty");
    panel->Write(folder, description.stem().string());
}

int main(int count, char** arguments)
{
    if (count != 3) {
        fprintf(stderr, "usage: panelart DESCRIPTION FOLDER\n");
        return 2;
    }
    try {
        DrawPanel(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
