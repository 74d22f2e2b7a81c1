#include "tools/panelart/sketch.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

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
    AddScale(1);
}

// The cockpit is drawn for 1280 x 960 and shown at that size or at 1024 x 768.
void Sketch::AddScale(double scale) { scales.insert(scales.end(), { scale, scale * 0.8 }); }

std::string Sketch::Picture(const Box& place, Draw draw)
{
    constexpr double rounding = 0.5;
    if (std::min(place.x, place.y) < -rounding || place.Right() > width + rounding
        || place.Bottom() > height + rounding)
        throw std::runtime_error("it reaches from " + Corner(place, ',') + " to "
            + Corner({ place.Right(), place.Bottom(), 0, 0 }, ',') + ", and the panel from 0,0 to "
            + std::to_string(width) + "," + std::to_string(height));
    pictures.push_back({ place, std::move(draw) });
    return "@BMAP_" + Number(int(pictures.size()) - 1);
}

// Separators would end a name and shift all fields behind it, which begin with ":" or "{".
static void CheckName(const std::string& fields)
{
    const size_t end = fields.find('}');
    const std::string name = fields.substr(1, end - 1);
    if (name.find_first_of("{:,") != name.npos || (fields[end + 1] != ':' && fields[end + 1] != '{'))
        throw std::runtime_error("a part's name has none of {}:, unlike '" + name + "'");
}

int Sketch::Record(const std::string& kind, const std::string& fields)
{
    if (fields.starts_with('{'))
        CheckName(fields);
    records[kind].push_back(fields);
    return int(records[kind].size()) - 1;
}

int Sketch::Shared(const std::string& kind, const std::string& fields)
{
    const std::vector<std::string>& lines = records[kind];
    auto same = std::ranges::find(lines, fields);
    return same == lines.end() ? Record(kind, fields) : int(same - lines.begin());
}

void Sketch::Hotspot(const std::string& name, const Box& place, const std::string& tip,
    const std::string& states, const std::string& flags)
{
    if (tip.find_first_of(",{}") != tip.npos)
        throw std::runtime_error("a tip can't hold a comma or braces");
    Record("@HOTS",
        "{" + name + "}:" + flags + "," + Place(place) + "," + (tip.empty() ? "" : "{" + tip + "},")
            + states);
}

// Answers the pictures' records. Pictures that look alike share one file.
std::string Sketch::WritePictures(const std::string& folder, const std::string& base) const
{
    std::string lines;
    std::map<std::string, std::string> fileOf;
    for (size_t frame = 0; frame < scales.size(); frame++) {
        Canvas background(width, height, scales[frame]);
        for (const Draw& draw : art)
            draw(background);
        for (size_t i = 0; i < pictures.size(); i++) {
            Canvas picture = background.Copy();
            pictures[i].draw(picture);
            auto [file, isNew] = fileOf.emplace(picture.Bitmap(pictures[i].place),
                base + "_" + Number(int(i)) + (frame ? "_" + std::to_string(frame) : "") + ".bmp");
            if (isNew)
                WriteFile(folder + "/" + file->second, file->first);
            lines += "@BMAP" + (frame ? std::to_string(frame) : "") + "_" + Number(int(i)) + ":"
                + file->second + ",0,0,0,0,0,0\n";
        }
    }
    return lines;
}

void Sketch::Write(const std::string& folder, const std::string& base) const
{
    std::string file = "@QXVIBISv1.0\n@VARE:@BMAP_" + Number(int(pictures.size()));
    for (const auto& [kind, lines] : records)
        file += ":" + kind + "_" + Number(int(lines.size()));
    file += "\n@PANEL_NAME=" + name + "\n";
    if (!description.empty())
        file += "@PANEL_DESCRIPTION=" + description + " \n"; // a tip has the name in brackets right behind it
    if (overlaps)
        file += "@OVERLAP_ENABLE=1\n";
    file += "\n//Bitmaps\n" + WritePictures(folder, base);
    for (const auto& [kind, lines] : records) {
        file += "\n";
        for (size_t i = 0; i < lines.size(); i++)
            file += kind + "_" + Number(int(i)) + ":" + lines[i] + "\n";
    }
    WriteFile(folder + "/" + base + ".ibs", file);
}
