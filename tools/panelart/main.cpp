// panelart DESCRIPTION FOLDER: draws one panel's pictures and writes its panel file, named as the
// description.
//
// A description is a text of one part a line: KEY NAME X Y WIDTH HEIGHT [words or "labels"].
// Its first line is: panel NAME WIDTH HEIGHT [overlap] ["what it is"]. '#' begins a comment.
// "include FILE X Y" takes the parts of a file in the same folder, moved by that much.
// "scale FACTOR" draws the pictures in one more size.
#include "tools/panelart/parts.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <optional>
#include <sstream>
#include <stdexcept>

using std::filesystem::path;

static void ReadParts(const path& description, double x, double y, std::optional<Sketch>& panel);

static void ReadHeading(std::istringstream& text, std::optional<Sketch>& panel)
{
    std::string key, name;
    int width, height;
    if (!(text >> key >> name >> width >> height) || key != "panel")
        throw std::runtime_error("the first line is: panel NAME WIDTH HEIGHT");
    panel.emplace(name, width, height);
    for (std::string word; text >> std::quoted(word);) {
        if (word == "overlap")
            panel->overlaps = true;
        else
            panel->description = word;
    }
}

static void ReadPart(
    std::istringstream& text, const path& folder, double x, double y, std::optional<Sketch>& panel)
{
    Line line {};
    text >> line.key;
    if (double scale = 0; line.key == "scale") {
        if (!(text >> scale) || scale < 0.1 || scale > 4)
            throw std::runtime_error("a scale lies between 0.1 and 4");
        return panel->AddScale(scale);
    }
    text >> std::quoted(line.name) >> line.place.x >> line.place.y;
    line.place = line.place.Moved(x, y);
    if (text && line.key == "include")
        return ReadParts(folder / line.name, line.place.x, line.place.y, panel);
    if (!(text >> line.place.w >> line.place.h))
        throw std::runtime_error("a part takes a name, x, y, width and height");
    for (std::string word; text >> std::quoted(word);)
        line.rest.push_back(word);
    AddPart(*panel, line);
}

static void ReadParts(const path& description, double x, double y, std::optional<Sketch>& panel)
{
    std::ifstream file(description);
    if (!file)
        throw std::runtime_error("there is no file " + description.string());
    int number = 0;
    for (std::string content; std::getline(file, content);) {
        number++;
        if (content.empty() || content[0] == '#')
            continue;
        std::istringstream text(content);
        try {
            if (panel)
                ReadPart(text, description.parent_path(), x, y, panel);
            else
                ReadHeading(text, panel);
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
}

static void DrawPanel(const path& description, const char* folder)
{
    std::optional<Sketch> panel;
    ReadParts(description, 0, 0, panel);
    if (!panel)
        throw std::runtime_error("the description is empty");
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
        fprintf(stderr, "%s: %s\n", arguments[1], error.what());
        return 1;
    }
}
