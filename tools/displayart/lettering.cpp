#include "tools/displayart/lettering.h"

#include <algorithm>
#include <ft2build.h>
#include <map>
#include <stdexcept>
#include <string>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

static constexpr double capUnits = 1493; // height of a capital in font units, in all these faces
static constexpr double addedWeight = 36; // font units: the display's smoothing thins light strokes

static FT_Face Load(Face face)
{
    static const std::map<Face, std::string> files = {
        { Face::Regular, "DejaVuSans.ttf" },
        { Face::Bold, "DejaVuSansCondensed-Bold.ttf" },
        { Face::RegularSerifs, "DejaVuSansMono.ttf" },
        { Face::BoldSerifs, "DejaVuSansMono-Bold.ttf" },
    };
    static std::map<Face, FT_Face> loaded;
    static FT_Library library = nullptr;
    if (!library)
        FT_Init_FreeType(&library);
    const std::string path = "/usr/share/fonts/truetype/dejavu/" + files.at(face);
    if (!loaded[face] && FT_New_Face(library, path.c_str(), 0, &loaded[face]))
        throw std::runtime_error(path + " is missing: install fonts-dejavu-core and fonts-dejavu-extra");
    return loaded[face];
}

static Point PointOf(const FT_Vector* vector) { return { vector->x / capUnits, vector->y / capUnits }; }

static int MoveTo(const FT_Vector* to, void* path)
{
    *static_cast<Path*>(path) += Polygon({ PointOf(to) });
    return 0;
}

static int CurveTo(const FT_Vector* control, const FT_Vector* to, void* path)
{
    constexpr int steps = 8;
    std::vector<Point>& points = static_cast<Path*>(path)->figures.back().points;
    const Point a = points.back(), b = PointOf(control), c = PointOf(to);
    for (int i = 1; i <= steps; i++) {
        const double t = double(i) / steps, s = 1 - t;
        points.push_back(
            { s * s * a.x + 2 * s * t * b.x + t * t * c.x, s * s * a.y + 2 * s * t * b.y + t * t * c.y });
    }
    return 0;
}

static int LineTo(const FT_Vector* to, void* path) { return CurveTo(to, to, path); }

Glyph GlyphOf(Face face, unsigned char character)
{
    const FT_Face letters = Load(face);
    if (FT_Load_Char(letters, character, FT_LOAD_NO_SCALE))
        throw std::runtime_error("a face lacks the character " + std::to_string(character));
    FT_Outline& outline = letters->glyph->outline;
    const double added = face == Face::Regular || face == Face::RegularSerifs ? addedWeight : 0;
    FT_Outline_Embolden(&outline, added); // grows to the right and upwards

    Path path;
    const FT_Outline_Funcs steps = { .move_to = MoveTo, .line_to = LineTo, .conic_to = CurveTo };
    FT_Outline_Decompose(&outline, &steps, &path);
    const double shrink = capUnits / (capUnits + added); // capitals stay 1 high
    return { path.Scaled(shrink, shrink), (letters->glyph->advance.x + added) / capUnits * shrink };
}

Path Lettering::At(double x, double baseline, std::string_view text) const
{
    Path ink;
    double pen = 0;
    for (const char character : text) {
        const Glyph glyph = GlyphOf(face, character);
        ink += glyph.outline.Moved(pen, 0);
        pen += glyph.advance;
    }
    ink = ink.Scaled(std::min(capHeight * stretch, widest / ink.Bounds().Width()), capHeight);
    const Edges bounds = ink.Bounds();
    const double anchor = align == Align::Left ? bounds.left
        : align == Align::Right                ? bounds.right
                                               : bounds.CentreX();
    return ink.Moved(x - anchor, baseline);
}
