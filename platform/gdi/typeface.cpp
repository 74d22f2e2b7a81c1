#include "platform/gdi/typeface.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <ft2build.h>
#include <map>
#include <mutex>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include FT_SIZES_H
#include FT_TRUETYPE_TABLES_H

#include "platform/base/codepage.h"
#include "platform/gdi/faces.h"

namespace Layer {

static std::mutex drawingGlyphs; // the font library serves one thread at a time

// One open file for all sizes of a face.
static FT_Face OpenFace(const std::string& path)
{
    static const FT_Library library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        // Full hinting: smooth and aliased letters get the same widths, and texts keep their layout.
        FT_UInt version = 35;
        FT_Property_Set(opened, "truetype", "interpreter-version", &version);
        return opened;
    }();
    static std::map<std::string, FT_Face> faces;
    auto [place, isNew] = faces.try_emplace(path);
    if (isNew && FT_New_Face(library, path.c_str(), 0, &place->second) != 0)
        place->second = nullptr;
    return place->second;
}

static bool IsSame(const LOGFONTA& one, const LOGFONTA& other)
{
    return memcmp(&one, &other, offsetof(LOGFONTA, lfFaceName)) == 0
        && SameText(one.lfFaceName, other.lfFaceName);
}

std::shared_ptr<Typeface> Typeface::For(const LOGFONTA& description)
{
    static std::mutex lock;
    static auto& known = *new std::vector<std::pair<LOGFONTA, std::shared_ptr<Typeface>>>;
    std::lock_guard guard(lock);
    for (const auto& [other, typeface] : known) {
        if (IsSame(other, description))
            return typeface;
    }
    return known.emplace_back(description, std::make_shared<Typeface>(description)).second;
}

// The em square's height in pixels for a cell height.
static int EmForCell(FT_Face face, int cell)
{
    int cellUnits = face->ascender - face->descender;
    return std::max(1, int(std::lround(double(cell) * face->units_per_EM / cellUnits)));
}

constexpr int firstVisible = ' '; // control characters take no room
constexpr int defaultCell = 16, largest = 2000;

Typeface::Typeface(const LOGFONTA& description)
{
    std::ranges::fill(advances, -1);
    std::lock_guard guard(drawingGlyphs);
    const FaceFile found = FaceFileFor(description);
    file = found.path;
    face = OpenFace(file);
    widthFactor = found.widthFactor;
    double angle = description.lfEscapement / 10.0 * M_PI / 180;
    if (description.lfEscapement % 3600 != 0) {
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    int height = std::clamp(int(description.lfHeight), -largest, largest);
    if (height == 0)
        height = defaultCell;
    pixels = height < 0 ? -height : face ? EmForCell(face, height) : height;
    Measure(description, height);
}

void Typeface::Measure(const LOGFONTA& description, int height)
{
    metrics.tmHeight = std::abs(height);
    metrics.tmWeight = description.lfWeight ? description.lfWeight : FW_NORMAL;
    metrics.tmItalic = description.lfItalic;
    metrics.tmUnderlined = description.lfUnderline;
    metrics.tmStruckOut = description.lfStrikeOut;
    metrics.tmCharSet = ANSI_CHARSET;
    metrics.tmDigitizedAspectX = metrics.tmDigitizedAspectY = 96;
    metrics.tmFirstChar = 30;
    metrics.tmLastChar = 255;
    metrics.tmDefaultChar = 31;
    metrics.tmBreakChar = ' ';
    if (!face)
        return;
    auto scaled = [this](double units) { return units * pixels / face->units_per_EM; };
    auto* details = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
    double average = details ? details->xAvgCharWidth : face->max_advance_width / 2.0;
    if (description.lfWidth)
        widthFactor = std::abs(description.lfWidth) / scaled(average);
    // A positive height is the cell's, and kept exactly. From the em's height both parts of the cell follow.
    if (height > 0) {
        double share = double(face->ascender) / (face->ascender - face->descender);
        metrics.tmAscent = int(std::lround(height * share));
        metrics.tmDescent = height - metrics.tmAscent;
    } else {
        metrics.tmAscent = int(std::lround(scaled(face->ascender)));
        metrics.tmDescent = int(std::ceil(scaled(-face->descender)));
        metrics.tmHeight = metrics.tmAscent + metrics.tmDescent;
    }
    metrics.tmInternalLeading = std::max(0, metrics.tmHeight - pixels);
    metrics.tmExternalLeading = int(std::lround(scaled(face->height - face->ascender + face->descender)));
    metrics.tmAveCharWidth = std::max(1, int(scaled(average) * widthFactor));
    metrics.tmMaxCharWidth = int(std::lround(scaled(face->max_advance_width) * widthFactor));
    constexpr int outlines = 6; // a vector font, and TrueType
    bool isFixed = FT_IS_FIXED_WIDTH(face);
    metrics.tmPitchAndFamily
        = BYTE((isFixed ? 0 : TMPF_FIXED_PITCH) | outlines | (description.lfPitchAndFamily & 0xF0));
    FT_New_Size(face, &size);
    FT_Activate_Size(size);
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(pixels));
}

int Typeface::MeasureAdvance(char character) const
{
    int advance = 0;
    if (face && uint8_t(character) >= firstVisible) {
        std::lock_guard guard(drawingGlyphs);
        FT_Activate_Size(size);
        FT_Set_Transform(face, nullptr, nullptr);
        if (FT_Load_Char(face, ToUnicode(character), FT_LOAD_TARGET_MONO) == 0)
            advance = int(std::lround(double(face->glyph->advance.x) / 64 * widthFactor));
    }
    return advances[uint8_t(character)] = advance;
}

const Glyph& Typeface::At(char character, bool isSmooth)
{
    auto& place = glyphs[uint8_t(character) + (isSmooth ? 256 : 0)];
    if (const Glyph* glyph = place.load(std::memory_order_acquire))
        return *glyph;
    std::lock_guard guard(drawingGlyphs);
    if (!place)
        place = Draw(character, isSmooth).release();
    return *place;
}

std::unique_ptr<Glyph> Typeface::Draw(char character, bool isSmooth)
{
    auto glyph = std::make_unique<Glyph>();
    if (!face || uint8_t(character) < firstVisible)
        return glyph;
    FT_Matrix matrix = { FT_Fixed(cosine * widthFactor * 65536), FT_Fixed(-sine * 65536),
        FT_Fixed(sine * widthFactor * 65536), FT_Fixed(cosine * 65536) };
    bool isPlain = !IsTurned() && widthFactor == 1;
    FT_Activate_Size(size);
    FT_Set_Transform(face, isPlain ? nullptr : &matrix, nullptr);
    int flags = FT_LOAD_RENDER | (isSmooth ? FT_LOAD_TARGET_NORMAL : FT_LOAD_TARGET_MONO);
    if (IsTurned())
        flags |= FT_LOAD_NO_HINTING;
    if (FT_Load_Char(face, ToUnicode(character), flags) != 0)
        return glyph;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    glyph->left = face->glyph->bitmap_left;
    glyph->top = -face->glyph->bitmap_top;
    glyph->width = int(bitmap.width);
    glyph->height = int(bitmap.rows);
    for (int y = 0; y < glyph->height; y++) {
        const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        if (isSmooth) {
            glyph->coverage.insert(glyph->coverage.end(), row, row + bitmap.width);
            continue;
        }
        auto isSet = [&](int x) { return x < glyph->width && row[x >> 3] >> (7 - (x & 7)) & 1; };
        for (int x = 0, start = 0; x < glyph->width; x = start + 1) {
            for (start = x; isSet(start); start++) { }
            if (start > x)
                glyph->runs.push_back({ glyph->top + y, glyph->left + x, glyph->left + start });
        }
    }
    return glyph;
}

}
