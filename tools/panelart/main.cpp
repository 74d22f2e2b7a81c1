// panelart DESCRIPTION FOLDER: draws one panel's pictures and writes its panel file.
//
// A description is a text of one part a line: KEY NAME X Y WIDTH HEIGHT [words or "labels"].
// Its first line is: panel NAME WIDTH HEIGHT. '#' begins a comment.
#include "tools/panelart/parts.h"

#include <cstdio>
#include <fstream>
#include <iomanip>
#include <optional>
#include <sstream>
#include <stdexcept>

static Line ReadLine(std::istringstream& text)
{
    Line line;
    text >> line.key >> std::quoted(line.name);
    if (!(text >> line.place.x >> line.place.y >> line.place.w >> line.place.h))
        throw std::runtime_error("a part takes a name, x, y, width and height");
    for (std::string word; text >> std::quoted(word);)
        line.rest.push_back(word);
    return line;
}

static void DrawPanel(const char* description, const char* folder)
{
    std::ifstream file(description);
    if (!file)
        throw std::runtime_error("there is no such file");
    std::optional<Sketch> panel;
    int number = 0;
    for (std::string content; std::getline(file, content);) {
        number++;
        if (content.empty() || content[0] == '#')
            continue;
        std::istringstream text(content);
        try {
            if (panel) {
                AddPart(*panel, ReadLine(text));
                continue;
            }
            std::string key, name;
            int width, height;
            if (!(text >> key >> name >> width >> height) || key != "panel")
                throw std::runtime_error("the first line is: panel NAME WIDTH HEIGHT");
            panel.emplace(name, width, height);
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    if (!panel)
        throw std::runtime_error("the description is empty");
    panel->Write(folder);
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
