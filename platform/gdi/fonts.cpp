// Making fonts.
#include <cstring>

#include "platform/gdi/typeface.h"

using namespace Layer;

HFONT CreateFontIndirectA(const LOGFONTA* description)
{
    auto font = std::make_shared<Font>();
    font->description = *description;
    font->description.lfFaceName[LF_FACESIZE - 1] = 0;
    font->typeface = Typeface::For(font->description);
    return HFONT(AddGraphic(std::move(font)));
}

HFONT CreateFontA(int height, int width, int escapement, int orientation, int weight, DWORD italic,
    DWORD underline, DWORD strikeOut, DWORD charSet, DWORD outPrecision, DWORD clipPrecision, DWORD quality,
    DWORD pitchAndFamily, LPCSTR face)
{
    LOGFONTA font
        = { height, width, escapement, orientation, weight, BYTE(italic), BYTE(underline), BYTE(strikeOut),
              BYTE(charSet), BYTE(outPrecision), BYTE(clipPrecision), BYTE(quality), BYTE(pitchAndFamily) };
    if (face)
        strncpy(font.lfFaceName, face, LF_FACESIZE - 1);
    return CreateFontIndirectA(&font);
}
