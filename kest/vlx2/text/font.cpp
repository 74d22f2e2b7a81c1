#include "kest/vlx2/text/font.h"

#include "kest/vlx2/calllists.h"
#include "kest/vlx2/text/text.h"

#include <cstdarg>
#include <cstdio>
#include <cstring>

VLXFont::Size VLXFont::SizeOf(int sizeClass) const
{
    return VLXisSizeClass(sizeClass) ? sizes[sizeClass] : Size { 0, 0, 0 };
}

void VLXFont::GetSize(int sizeClass, double* width, double* height, double* space) const
{
    if (!VLXisSizeClass(sizeClass))
        return;
    *width = sizes[sizeClass].width;
    *height = sizes[sizeClass].height;
    *space = sizes[sizeClass].space;
}

int VLXFont::SetSize(int sizeClass, double width, double height, double space)
{
    if (VLXisSizeClass(sizeClass))
        sizes[sizeClass] = { width, height, space };
    return sizeClass;
}

void VLXFont::AddPrimitive(VLXFontPrimitive* primitive, int code)
{
    if (primitive && IsCode(code))
        glyphs[code].primitives.AddTail(primitive);
}

void VLXFont::ClearGlyph(int code)
{
    if (!IsCode(code))
        return;
    for (VLXFontPrimitive* primitive : glyphs[code].primitives)
        delete primitive;
    glyphs[code].primitives.RemoveAll();
}

void VLXFont::Clear()
{
    for (int code = 1; IsCode(code); code++) {
        ClearGlyph(code);
        glyphs[code].width = -1;
    }
}

double VLXFont::Advance(const Size& size, char character) const
{
    const double own = glyphs[static_cast<unsigned char>(character)].width;
    return own > 0 ? own * size.width / design.width : size.width;
}

double VLXFont::StringWidth(int sizeClass, const char* text) const
{
    if (!text || !*text)
        return 0;
    const Size size = SizeOf(sizeClass);
    double width = -size.space;
    for (; *text; text++)
        width += Advance(size, *text) + size.space;
    return width;
}

VLXrect VLXFont::TextBox(
    int sizeClass, VLXvertical vertical, VLXhorizontal horizontal, const char* text) const
{
    const double width = StringWidth(sizeClass, text), height = GetHeight(sizeClass),
                 space = GetSpace(sizeClass);
    if (width == 0)
        return {};
    const VLXpoint corner { -VLXalignmentShift(horizontal, width), -VLXalignmentShift(vertical, height) };
    return VLXrect { -space, -space, width + space, height + space } + corner;
}

void VLXFont::DrawGlyph(char character, const VLXpoint& centre, double angle, const Size& size) const
{
    const double scaleX = size.width / design.width, scaleY = size.height / design.height;
    if (VLXfontIsListAllocated(VLXgetCurrentFont(), character))
        return VLXfontCallListExtended(VLXgetCurrentFont(), character, centre, angle, scaleX, scaleY);
    for (const VLXFontPrimitive* primitive : GetGlyph(character))
        primitive->Draw(centre, angle, scaleX, scaleY);
}

void VLXFont::Draw(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
    VLXhorizontal horizontal, const char* text) const
{
    if (!text || !VLXisSizeClass(sizeClass))
        return;
    const Size size = sizes[sizeClass];
    const double y = size.height / 2 - VLXalignmentShift(vertical, size.height);
    for (double x = -VLXalignmentShift(horizontal, StringWidth(sizeClass, text)); *text; text++) {
        const double advance = Advance(size, *text);
        DrawGlyph(*text, VLXrotated({ x + advance / 2, y }, angle) + position, angle, size);
        x += advance + size.space;
    }
}

void VLXFont::DrawVertical(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
    VLXhorizontal horizontal, const char* text) const
{
    if (!text || !VLXisSizeClass(sizeClass))
        return;
    const Size size = sizes[sizeClass];
    const double pitch = size.height + size.space, height = pitch * double(strlen(text)) - size.space;
    const double x = size.width / 2 - VLXalignmentShift(horizontal, size.width);
    for (double y = size.height / 2 - VLXalignmentShift(vertical, height); *text; text++, y += pitch)
        DrawGlyph(*text, VLXrotated({ x, y }, angle) + position, angle, size);
}

void VLXFont::Drawf(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
    VLXhorizontal horizontal, const char* format, ...) const
{
    char text[vlxLongestText + 1];
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    Draw(position, sizeClass, angle, vertical, horizontal, text);
}

void VLXFont::DrawVerticalf(const VLXpoint& position, int sizeClass, double angle, VLXvertical vertical,
    VLXhorizontal horizontal, const char* format, ...) const
{
    char text[vlxLongestText + 1];
    va_list arguments;
    va_start(arguments, format);
    vsnprintf(text, sizeof text, format, arguments);
    va_end(arguments);
    DrawVertical(position, sizeClass, angle, vertical, horizontal, text);
}
