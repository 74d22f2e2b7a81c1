#include "kest/vlx2/text/stroketext.h"

#include "kest/vlx2/backend.h"
#include "kest/vlx2/draw/geometry.h"

#include <string_view>

constexpr VLXpoint cell { 12, 18 }, scaleAtSize1 { 9, 10 };

static struct {
    VLXpoint scale { 1, 1 }, offset;
    double spacing = vlxUsualCharSpacing;
    bool hasSlashedZero = false, hasSerifI = false, hasAtSign = true, hasFilledHash = false;
} settings;

void VLXresetStrokeText() { settings = {}; }
void VLXsetTextScale(double x, double y) { settings.scale = { x, y }; }
void VLXsetTextOffset(double x, double y) { settings.offset = { x, y }; }
void VLXsetCharSpacing(double factor) { settings.spacing = factor; }
double VLXcharSpacingFactor() { return settings.spacing; }
void VLXsetSlashedZero() { settings.hasSlashedZero = true; }
void VLXclearSlashedZero() { settings.hasSlashedZero = false; }
void VLXsetSerifI() { settings.hasSerifI = true; }
void VLXclearSerifI() { settings.hasSerifI = false; }
void VLXsetAtSign(int on) { settings.hasAtSign = on; }
void VLXsetFilledHash(int on) { settings.hasFilledHash = on; }

void VLXsetTextBitmap()
{
    VLXmessage("The function VLXsetTextBitmap is no longer used and should be removed from your code.");
}

static int GlyphOf(char character)
{
    // In the order of the glyphs. Where a character stands twice, a setting chooses the second.
    constexpr std::string_view characters
        = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-/.%:@~{_}*'+()c0><[]^!\"=#b?I$;@#|de";
    static_assert(characters.size() == vlxGlyphCount);
    const bool takesSecond = (character == '0' && settings.hasSlashedZero)
        || (character == 'I' && settings.hasSerifI) || (character == '@' && settings.hasAtSign)
        || (character == '#' && settings.hasFilledHash);
    return int(takesSecond ? characters.rfind(character) : characters.find(character));
}

VLXsymbol VLXstrokeGlyph(char character) { return VLXglyphProgram(GlyphOf(character)); }

static VLXpoint GlyphScale(double size) { return settings.scale * scaleAtSize1 * size; }

double VLXcharWidth(double size) { return cell.x * GlyphScale(size).x; }
double VLXcharHeight(double size) { return cell.y * GlyphScale(size).y; }
double VLXcharSpacing(double size) { return VLXcharWidth(size) * settings.spacing; }

void VLXstrokeText(double x, double y, double size, double angle, const char* text)
{
    VLXstrokeTextAt({ x, y }, size, angle, text);
}

void VLXstrokeTextAt(const VLXpoint& position, double size, double angle, const char* text)
{
    const VLXpoint advance = VLXrotated({ VLXcharWidth(size) + VLXcharSpacing(size), 0 }, angle);
    const VLXpoint scale = GlyphScale(size);
    for (VLXpoint at = position + settings.offset; text && *text; text++, at = at + advance)
        VLXrunSymbol(VLXstrokeGlyph(*text), at.x, at.y, angle, scale.x, scale.y);
}
