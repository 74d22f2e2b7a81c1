#include "kest/vlx2/text/text.h"

#include "kest/generic/include/text.h"
#include "kest/vlx2/text/stroketext.h"

constexpr double fallbackSize = 0.08; // of stroke text

static const VLXFont* CurrentFont() { return VLXgetFont(VLXgetCurrentFont()); }

static void DrawWith(decltype(&VLXFont::Drawf) draw, const VLXpoint& position, int sizeClass, double angle,
    VLXhorizontal horizontal, VLXvertical vertical, const char* text)
{
    if (!text || !VLXisSizeClass(sizeClass))
        return;
    if (const VLXFont* font = CurrentFont())
        (font->*draw)(position, sizeClass, angle, vertical, horizontal, "%s", text);
    else
        VLXstrokeTextAt(position, fallbackSize, angle, text);
}

static VLXpoint Inwards(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal)
{
    const VLXFont* font = CurrentFont();
    const double pad = (font ? font->GetSpace(sizeClass) : VLXcharSpacing(fallbackSize)) / 2;
    const int side = (horizontal == vlxLeft) - (horizontal == vlxRight);
    return position + VLXrotated({ side * pad, 0 }, angle);
}

void VLXtext(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text)
{
    DrawWith(&VLXFont::Drawf, position, sizeClass, angle, horizontal, vertical, text);
}

void VLXtextAlternate(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text)
{
    VLXtext(Inwards(position, sizeClass, angle, horizontal), sizeClass, angle, horizontal, vertical, text);
}

void VLXtextVertical(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text)
{
    DrawWith(&VLXFont::DrawVerticalf, position, sizeClass, angle, horizontal, vertical, text);
}

void VLXtextVerticalAlternate(const VLXpoint& position, int sizeClass, double angle, VLXhorizontal horizontal,
    VLXvertical vertical, const char* text)
{
    VLXtextVertical(
        Inwards(position, sizeClass, angle, horizontal), sizeClass, angle, horizontal, vertical, text);
}

void VLXtextLines(const VLXpoint& position, int sizeClass, VLXhorizontal horizontal, VLXvertical vertical,
    char delimiter, double lineStep, const char* text)
{
    std::string_view rest = text ? text : "";
    for (VLXpoint at = position; !rest.empty(); at.y += lineStep) {
        const size_t length = std::min(rest.find(delimiter), rest.size());
        char line[vlxLongestText + 1];
        SetText(line, rest.substr(0, length));
        VLXtext(at, sizeClass, 0, horizontal, vertical, line);
        rest.remove_prefix(std::min(length + 1, rest.size()));
    }
}

void VLXtextLinesAlternate(const VLXpoint& position, int sizeClass, VLXhorizontal horizontal,
    VLXvertical vertical, char delimiter, double lineStep, const char* text)
{
    VLXtextLines(Inwards(position, sizeClass, 0, horizontal), sizeClass, horizontal, vertical, delimiter,
        lineStep, text);
}

void VLXtextBox(
    VLXrect* box, int sizeClass, double, VLXhorizontal horizontal, VLXvertical vertical, const char* text)
{
    const VLXFont* font = CurrentFont();
    *box = font ? font->TextBox(sizeClass, vertical, horizontal, text) : VLXrect {};
}
