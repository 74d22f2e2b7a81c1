// One panel while it is put together: its fixed picture, the pictures of what changes, and its records.
#pragma once

#include "tools/panelart/canvas.h"

#include <functional>
#include <map>
#include <vector>

constexpr auto repeats = "R01N"; // the flags of a hotspot that acts again and again while it is held down

class Sketch {
public:
    using Draw = std::function<void(Canvas&)>;

    Sketch(std::string name, int width, int height);

    // One more size at which a layout shows the panel.
    void AddScale(double scale);

    // Drawn once, in order, under everything else.
    void Art(Draw draw) { art.push_back(std::move(draw)); }

    // A picture of its own, drawn over the art; answers how a record refers to it.
    std::string Picture(const Box& place, Draw draw);

    // Adds "@KIND_nnn:fields" and answers nnn.
    int Record(const std::string& kind, const std::string& fields);

    // As above, but once for all that give the same fields: fonts, colours.
    int Shared(const std::string& kind, const std::string& fields);

    // Its states come in threes: released, pressed, held by the program.
    void Hotspot(const std::string& name, const Box& place, const std::string& tip = "",
        const std::string& states = "@N,@N,@N", const std::string& flags = "N");

    std::string description; // its tooltip
    bool overlaps = true; // without this it closes the panels that it covers

    // The panel file and its pictures, each at every usual scale, so that none is shown stretched.
    void Write(const std::string& folder, const std::string& base) const;

private:
    struct Part {
        Box place;
        Draw draw;
    };

    std::string WritePictures(const std::string& folder, const std::string& base) const;

    std::string name;
    int width, height;
    std::vector<double> scales;
    std::vector<Draw> art;
    std::vector<Part> pictures; // the first is the whole panel
    std::map<std::string, std::vector<std::string>> records;
};

std::string Number(int value); // with three digits
std::string Place(const Box& box); // x,y,w,h
std::string Corner(const Box& box, char separator); // x,y
