#include <algorithm>

#include "kest/display/draw/images.h"
#include "kest/display/draw/text.h"

static constinit Font regularFont(&VerdanaImage), boldFont(&TahomaImage);

Font& GetRegularFont() { return regularFont; }

Font& GetBoldFont() { return boldFont; }

void Font::Bind()
{
    if (!glyphs && image)
        glyphs = image->glyphs;
}

bool Font::IsDefined(int& character) const
{
    if (!glyphs)
        return false;
    if (character > 0 && character < 256 && glyphs->defined[character])
        return true;
    if (!glyphs->defined['?'])
        return false;
    character = '?';
    return true;
}

void Font::Measure(const char* text, TextExtent* extent) const
{
    if (!extent)
        return;
    TextExtent ems;
    float x = 0, y = 0;
    for (; *text; text++) {
        int character = uint8_t(*text);
        if (character == '\n') {
            x = 0;
            y -= lineSpacing;
        } else if (IsDefined(character)) {
            const GlyphBox& box = glyphs->boxes[character];
            ems.left = std::min(ems.left, x + box.left);
            x += letterSpacing + box.right;
            ems.right = std::max(ems.right, x);
            ems.top = std::max(ems.top, y + box.top);
            ems.bottom = std::min(ems.bottom, y + box.bottom);
        }
    }
    *extent = { ems.top * size, ems.bottom * size, ems.left * size, ems.right * size };
}

void Font::DrawString(const char* text, TextRenderer& renderer)
{
    penX = penY = 0;
    for (; *text; text++) {
        if (*text == '\n') {
            penX = 0;
            penY -= size * lineSpacing;
        } else {
            DrawChar(uint8_t(*text), renderer);
        }
    }
}

void Font::DrawChar(int character, TextRenderer& renderer)
{
    if (!IsDefined(character))
        return;
    const GlyphBox& box = glyphs->boxes[character];
    const GlyphCell& cell = glyphs->cells[character];
    const float left = box.left * size + penX, right = box.right * size + penX;
    const float emsPerTexel = (box.top - box.bottom) / (cell.top - cell.bottom);
    const float top = box.top * size + penY;
    const float bottom = (box.bottom - GlyphTables::overhang * emsPerTexel) * size + penY;
    const float lastRow = cell.bottom - GlyphTables::overhang;
    renderer.SetTexture(image);
    renderer.DrawTexturedTriangle(
        left, top, left, bottom, right, top, cell.left, cell.top, cell.left, lastRow, cell.right, cell.top);
    renderer.TexturedStripVertex(right, bottom, cell.right, lastRow);
    penX += (letterSpacing + box.right) * size;
}
