#include "tools/panelart/sketch.h"

#include "kest/generic/include/text.h"

#include <cmath>
#include <fstream>
#include <stdexcept>

// The cockpit is drawn for 1280 x 960 and shown at that size or at 1024 x 768.
static const double scales[] = { 1.0, 0.8 };

std::string Number(int value)
{
    char digits[16];
    snprintf(digits, sizeof digits, "%03d", value);
    return digits;
}

std::string Corner(const Box& box, char separator)
{
    return std::to_string(std::lround(box.x)) + separator + std::to_string(std::lround(box.y));
}

std::string Place(const Box& box)
{
    return Corner(box, ',') + "," + std::to_string(std::lround(box.w)) + ","
        + std::to_string(std::lround(box.h));
}

Sketch::Sketch(std::string name, int width, int height)
    : name(std::move(name))
    , width(width)
    , height(height)
{
    Picture({ 0, 0, double(width), double(height) }, [](Canvas&) {});
}

std::string Sketch::Picture(const Box& place, Draw draw)
{
    pictures.push_back({ place, std::move(draw) });
    return "@BMAP_" + Number(int(pictures.size()) - 1);
}

int Sketch::Record(const std::string& kind, const std::string& fields)
{
    records[kind].push_back(fields);
    return int(records[kind].size()) - 1;
}

void Sketch::Write(const std::string& folder) const
{
    std::string base = LowerCase(name);
    std::ofstream file(folder + "/" + base + ".ibs");
    file << "@QXVIBISv1.0\n@VARE:@BMAP_" << Number(int(pictures.size()));
    for (const auto& [kind, lines] : records)
        file << ":" << kind << "_" << Number(int(lines.size()));
    file << "\n@PANEL_NAME=" << name << "\n\n//Bitmaps\n";

    for (size_t frame = 0; frame < std::size(scales); frame++) {
        Canvas background(width, height, scales[frame]);
        for (const Draw& draw : art)
            draw(background);
        for (size_t i = 0; i < pictures.size(); i++) {
            Canvas picture = background.Copy();
            pictures[i].draw(picture);
            std::string bitmap = base + "_" + Number(int(i)) + (frame ? "_small.bmp" : ".bmp");
            picture.Save(pictures[i].place, folder + "/" + bitmap);
            file << (frame ? "@BMAP" + std::to_string(frame) + "_" : "@BMAP_") << Number(int(i)) << ":"
                 << bitmap << ",0,0,0,0,0,0\n";
        }
    }
    for (const auto& [kind, lines] : records) {
        file << "\n";
        for (size_t i = 0; i < lines.size(); i++)
            file << kind << "_" << Number(int(i)) << ":" << lines[i] << "\n";
    }
    if (!file.flush())
        throw std::runtime_error("cannot write " + folder + "/" + base + ".ibs");
}
